#include "worldgen/ground/wild/wood_places.h"

#include "core/grid.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/map_generator.h"

#include <array>

using namespace worldgen;

namespace {

// There is one place in each of these blocks of cells, of which a view shows about six.
constexpr int across = 11, down = 9, tries_of_a_kind = 16, tries = 3 * tries_of_a_kind;

// Each kind keeps so many cells of wood above itself that it hides no ground, and so many on both sides.
struct room {
    int above, beside, below;
};
constexpr std::array<room, 3> rooms{{{7, 3, 2}, {6, 3, 3}, {6, 3, 3}}};

// How many cells above and to the left of each one aren't wood. The wood goes on beyond the map's edge.
grid<int> count_open_cells(const map_generator& map)
{
    grid<int> open(map.grid_tile_w + 1, map.grid_tile_h + 1, 0, 0);
    each_cell(area_of({0, 0}, map.grid_tile_w, map.grid_tile_h), [&](cell c) {
        open.set(c.column + 1, c.row + 1,
            open.get(c.column, c.row + 1) + open.get(c.column + 1, c.row) - open.get(c) + !is_rock(map, c));
    });
    return open;
}

bool has_room(const grid<int>& open, cell c, const room& needed)
{
    const int left = std::max(0, c.column - needed.beside), right = std::min(open.columns() - 1, c.column + needed.beside + 1),
              top = std::max(0, c.row - needed.above), bottom = std::min(open.rows() - 1, c.row + needed.below + 1);
    return open.get(right, bottom) - open.get(left, bottom) - open.get(right, top) + open.get(left, top) == 0;
}

// Kinds take turns, so that neighbours differ. Where there is no room for the one whose turn it is, the next one is tried.
void find_place(const grid<int>& open, cell block, std::vector<place_in_wood>& places)
{
    constexpr std::array order{wood_place::mighty_tree, wood_place::misty_hollow, wood_place::mighty_tree, wood_place::sunny_gap};
    random_source looks = looks_of(block);
    const int column = block.column / across, row = block.row / down;
    const std::size_t turn = std::size_t(column + 2 * row) + map_seed();
    const int variant = (5 * column + 3 * row) % 12;  // neither the same for neighbours nor for those beyond them
    for (int i = 0; i < tries; ++i) {
        const wood_place kind = order[(turn + std::size_t(i / tries_of_a_kind)) % order.size()];
        const cell c = block + cell{int(looks.whole(1, across - 2)), int(looks.whole(1, down - 2))};
        if (has_room(open, c, rooms[std::size_t(kind)]))
            return places.push_back({kind, c.middle(), variant});
    }
}

}

std::vector<place_in_wood> places_in_wood(const map_generator& map)
{
    const grid<int> open = count_open_cells(map);
    std::vector<place_in_wood> places;
    for (int row = 0; row < map.grid_tile_h; row += down)
        for (int column = 0; column < map.grid_tile_w; column += across)
            find_place(open, {column, row}, places);
    return places;
}
