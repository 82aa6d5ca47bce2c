/*
 * Builds the indoor tile set from walls, floors and details, adds the numbered town and outskirts
 * tiles, and gives the album the finished picture.
 */
#include "album.h"
#include "indoor_tiles.h"
#include "outskirts_tiles.h"
#include "town_tiles.h"

namespace interior {

void draw(album& art)
{
    indoor_tiles set;
    draw_indoor_walls(set);
    draw_indoor_floors(set);
    draw_indoor_details(set);
    for (const auto& [number, picture] : town_tiles())
        set.put(number, picture);
    for (const auto& [number, picture] : outskirts_tiles())
        set.put(number, picture);
    art.draw("ts_indoor", set.picture());
}

}
