#include "worldgen/ground/town/chalk_drawings.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/centrepieces.h"

#include <array>

using namespace worldgen;

namespace {

// Where the pattern of the paving leaves room for one; the corners of these places.
constexpr int pattern = 32, columns = 8, rows = 4;  // cells
constexpr std::array<cell, 4> places{{{13, 27}, {2, 28}, {3, 20}, {22, 8}}};

// Of a drawing whose larger part is covered, one couldn't tell what it is.
bool can_be_seen(const map_generator& map, const cell_area& place)
{
    constexpr int enough = columns * rows * 2 / 3;
    int seen = 0;
    each_cell(place, [&](cell c) { seen += has_slabs(map, c.column, c.row) && !lies_in_a_centrepiece(map, c); });
    return seen >= enough;
}

void draw_on_slabs(const map_generator& map, const cell_area& place, int drawing)
{
    static const sprite_id chalk("s_floor_chalk");
    each_cell(place, [&](cell c) {
        const double left = (c.column - place.left) * tile_size, top = (c.row - place.top) * tile_size;
        if (has_slabs(map, c.column, c.row))
            draw_sprite_part(
                chalk, drawing % sprite_info(chalk).frames, left, top, tile_size, tile_size, c.corner().x, c.corner().y);
    });
}

}

// Each repeat of the pattern has one drawing, which lies elsewhere in the next.
void draw_chalk(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    const cell first{cell_of(view.left, pattern), cell_of(view.top, pattern)},
        last{cell_of(view.right, pattern), cell_of(view.bottom, pattern)};
    each_cell({first.column, first.row, last.column, last.row}, [&](cell repeat) {
        const int number = repeat.column + 2 * repeat.row, all = int(places.size());
        const cell_area place = area_of(repeat * pattern + places[std::size_t((number % all + all) % all)], columns, rows);
        const bool is_in_view =
            place.left <= view.right && place.right >= view.left && place.top <= view.bottom && place.bottom >= view.top;
        if (is_in_view && can_be_seen(map, place))
            draw_on_slabs(map, place, repeat.column + 3 * repeat.row);
    });
}
