#include "worldgen/ground/town/chalk_drawings.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/town/paved_view.h"

#include <array>

using namespace worldgen;

namespace {

// Where the pattern of the paving leaves room for one; the corners of these places.
constexpr int pattern = 32, columns = 8, rows = 4;  // cells
constexpr std::array<cell, 4> places{{{13, 27}, {2, 28}, {3, 20}, {22, 8}}};

// One place in each repeat of the pattern stays bare, and no drawing lies where the next repeat has it.
void draw_part_of_a_drawing(cell c)
{
    static const sprite_id chalk("s_floor_chalk");
    const cell repeat{cell_of(c.column, pattern), cell_of(c.row, pattern)};
    for (int number = 0; number < int(places.size()); ++number) {
        const cell corner = repeat * pattern + places[std::size_t(number)];
        const bool stays_bare = (repeat.column + 2 * repeat.row + number) % int(places.size()) == 0;
        if (stays_bare || !area_of(corner, columns, rows).contains(c))
            continue;
        const int drawing = (repeat.column + repeat.row + number) % sprite_info(chalk).frames;
        const double left = (c.column - corner.column) * tile_size, top = (c.row - corner.row) * tile_size;
        draw_sprite_part(chalk, drawing, left, top, tile_size, tile_size, c.corner().x, c.corner().y);
    }
}

}

void draw_chalk(const paved_view& seen)
{
    for (const std::vector<cell>* cells : {&seen.inner, &seen.ends})
        for (const cell c : *cells)
            draw_part_of_a_drawing(c);
}
