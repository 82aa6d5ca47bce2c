#include "worldgen/ground/wild/wood_places.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/map_generator.h"

#include <array>

using namespace worldgen;

namespace {

// There is one place in each of these blocks of cells, of which a view shows about six. Neighbours are of another kind.
constexpr int across = 11, down = 9, tries = 40;

// Each kind keeps so many cells of wood above itself that it hides no ground, and so many on both sides.
struct room {
    int above, beside, below;
};
constexpr std::array<room, 3> rooms{{{7, 3, 2}, {6, 3, 3}, {6, 3, 3}}};

bool has_room(const map_generator& map, cell c, const room& needed)
{
    for (int row = c.row - needed.above; row <= c.row + needed.below; ++row)
        for (int column = c.column - needed.beside; column <= c.column + needed.beside; ++column)
            if (map.grid_tile.inside(column, row) && !is_rock(map, {column, row}))
                return false;
    return true;
}

}

std::vector<place_in_wood> places_in_wood(const map_generator& map)
{
    constexpr std::array order{wood_place::mighty_tree, wood_place::misty_hollow, wood_place::mighty_tree, wood_place::sunny_gap};
    std::vector<place_in_wood> places;
    for (int row = 0; row < map.grid_tile_h; row += down)
        for (int column = 0; column < map.grid_tile_w; column += across) {
            random_source looks = looks_of({column, row});
            const wood_place kind = order[(std::size_t(column / across + row / down * 2) + map_seed()) % order.size()];
            for (int i = 0; i < tries; ++i) {
                const cell c{column + int(looks.whole(1, across - 2)), row + int(looks.whole(1, down - 2))};
                const int variant = int(looks.whole(0, 11));
                if (!has_room(map, c, rooms[std::size_t(kind)]))
                    continue;
                places.push_back({kind, c.middle(), variant});
                break;
            }
        }
    return places;
}
