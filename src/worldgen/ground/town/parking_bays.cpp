#include "worldgen/ground/town/parking_bays.h"

#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/centrepieces.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/town/courtyard_pieces.h"
#include "worldgen/ground/town/paved_view.h"
#include "worldgen/ground/town/square_pattern.h"
#include "worldgen/ground/town/wrecks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

constexpr double bay_height = 34;  // cars stand across the view, so bays lie above each other

bool can_be_painted(const paved_view& seen, cell c)
{
    const map_generator& map = seen.map;
    return seen.is_paved(c.column, c.row) && map.is_walkable(c.column, c.row) && is_plain_paving(c)
        && map.layer_tileset_road->at(c.middle()) == 0 && map.layer_tileset_parking->at(c.middle()) == 0
        && !lies_in_a_centrepiece(map, c);
}

// A bay may have lost a corner to a kerb or to the rails.
bool has_room_for_a_bay(const paved_view& seen, point middle, double half_length)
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

// Two lines and a closed end.
void draw_bay(const paved_view& seen, point middle, double half_length)
{
    constexpr double piece = 30, half_height = bay_height / 2;
    constexpr double faded = 0.7;
    static const sprite_id lines("s_floor_courtyard");
    const auto lay = [&](int frame, point place) {
        if (can_be_painted(seen, cell_at(place)))
            draw_sprite(lines, frame, std::round(place.x), std::round(place.y), 1, 1, 0, white, faded);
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
    constexpr double half_length = 45;
    std::vector<point> painted;
    for (const wreck& one : wrecks_in(cells_in_view(seen.map).grown(farthest)))
        for (const int row : {0, -1, 1}) {
            const point middle = one.foot + point{0, row * bay_height};
            const bool is_painted = std::ranges::any_of(painted, [&](point other) {
                return std::abs(other.x - middle.x) < 2 * half_length && std::abs(other.y - middle.y) < bay_height;
            });
            if (one.is_long() || is_painted || !has_room_for_a_bay(seen, middle, half_length)) {
                if (row == 0)  // nobody paints bays beside a car that stands in none
                    break;
                continue;
            }
            painted.push_back(middle);
            draw_bay(seen, middle, half_length);
        }
}
