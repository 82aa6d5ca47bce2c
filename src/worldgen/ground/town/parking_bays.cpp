#include "worldgen/ground/town/parking_bays.h"

#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/town/courtyard_pieces.h"
#include "worldgen/ground/town/paved_view.h"
#include "worldgen/ground/town/square_pattern.h"
#include "worldgen/ground/town/wrecks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>
#include <vector>

using namespace worldgen;

namespace {

constexpr double bay_height = 34, half_length = 45;  // cars stand across the view, so bays lie above each other

bool can_be_painted(const paved_view& seen, cell c)
{
    const map_generator& map = seen.map;
    return seen.is_paved(c) && map.is_walkable(c) && is_plain_paving(c) && map.layer_tileset_road->at(c.middle()) == 0
        && map.layer_tileset_parking->at(c.middle()) == 0 && !lies_in_a_centrepiece(map, c);
}

// A bay may have lost a corner to a kerb or to the rails.
bool has_room_for_a_bay(const paved_view& seen, point middle)
{
    constexpr double enough = 0.6;
    const point reach{half_length, bay_height / 2};
    const cell first = cell_at(middle - reach), last = cell_at(middle + reach);
    int room = 0, all = 0;
    each_cell({first.column, first.row, last.column, last.row}, [&](cell c) {
        room += can_be_painted(seen, c);
        ++all;
    });
    return room > enough * all;
}

point bay_of(const wreck& one, int row) { return one.foot + point{0, row * bay_height}; }

// Does another wreck have a bay there? Of two that would share the place, the one with a car in it is drawn, else the upper left
// one. Only the two count, so that it doesn't matter which others are in view.
bool is_taken(const wreck& one, int row, const std::vector<wreck>& wrecks)
{
    const point middle = bay_of(one, row);
    return std::ranges::any_of(wrecks, [&](const wreck& other) {
        return !other.is_long() && other.foot != one.foot && std::ranges::any_of(std::array{0, -1, 1}, [&](int others_row) {
            const point away = bay_of(other, others_row) - middle;
            return std::abs(away.x) < 2 * half_length && std::abs(away.y) < bay_height
                && std::tuple(others_row != 0, other.foot.y, other.foot.x) < std::tuple(row != 0, one.foot.y, one.foot.x);
        });
    });
}

// Two lines and a closed end.
void draw_bay(const paved_view& seen, point middle)
{
    constexpr double piece = 30, half_height = bay_height / 2;
    constexpr double faded = 0.7;
    static const sprite_id lines("s_floor_courtyard");
    const auto lay = [&](int frame, point place) {
        if (can_be_painted(seen, cell_at(place)))
            draw_sprite(lines, frame, nearest_pixel(place), 1, 1, 0, white, faded);
    };
    for (const double side : {-half_height, half_height})
        for (double along = -half_length + piece / 2; along < half_length; along += piece)
            lay(courtyard_pieces::painted_line, middle + point{along, side});
    for (const double down : {-half_height / 3, half_height / 3})
        lay(courtyard_pieces::painted_line_upright, middle + point{half_length, down});
}

}

void draw_parking_bays(const paved_view& seen)
{
    constexpr int farthest = 8;  // cells to a wreck whose bays reach into view
    const cell_area near = cells_in_view(seen.map).grown(farthest);
    std::vector<wreck> wrecks = wrecks_in(near.grown(farthest));
    std::erase_if(wrecks, [](const wreck& one) { return one.is_overgrown; });
    for (const wreck& one : wrecks) {
        const cell at = cell_at(one.foot);
        if (one.is_long() || !near.contains(at))
            continue;
        for (const int row : {0, -1, 1}) {
            const bool has_room = has_room_for_a_bay(seen, bay_of(one, row)) && !is_taken(one, row, wrecks);
            if (has_room)
                draw_bay(seen, bay_of(one, row));
            else if (row == 0)  // nobody paints bays beside a car that stands in none
                break;
        }
    }
}
