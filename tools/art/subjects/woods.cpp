// The dense wood on top of the rock, which src/worldgen/ground/wild/dense_wood.cpp plants.

#include "album.h"
#include "old_trees.h"
#include "wood_plants.h"

namespace woods {

void draw(album& art)
{
    art.draw("s_wood",
        [](canvas& c, int frame) { draw_wood_plant(c, wood_plant(frame / wood_plant_sizes), frame % wood_plant_sizes); });
    art.draw("s_old_wood", old_trees::draw);
}

}
