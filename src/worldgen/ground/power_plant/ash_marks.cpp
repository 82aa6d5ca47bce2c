/*
 * Land is split into boxes of 32 x 20 cells, and each box yields at most one mark. Marks are
 * worked out again on each draw, from random numbers tied to the box, the map and the test for
 * soaked ground. Drawing also adds the glowing ones to two stores that belong to the room, and the
 * two functions at the end answer from these, so they know only of marks that have been drawn.
 */
#include "worldgen/ground/power_plant/ash_marks.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "environment/light/scenery_light.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/power_plant/land_steps.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/power_plant/shining_places.h"

#include <algorithm>
#include <array>
#include <optional>

using namespace worldgen;

namespace {

constexpr int box_width = 32, box_height = 20;  // cells that share a mark
// The value itself goes to `draw_sprite`, so a new order here would change which picture each kind
// gets.
enum kind_of_mark { crater, star, grass_ring, vanished_house, sunken_sign, dish, mushroom_ring, keel, felled_ring };
// `wasteland_at` gives the index of the row, so the rows must keep the order of its values.
const std::array<std::vector<kind_of_mark>, 4> in_turn{{
    {crater, grass_ring, vanished_house, sunken_sign},   // on ash
    {dish, crater, mushroom_ring, star},                 // on salt
    {mushroom_ring, felled_ring, vanished_house, star},  // in red grass
    {keel, mushroom_ring, keel, grass_ring},             // in a river bed
}};

struct mark {
    point at;
    kind_of_mark kind;
};
room_state<shining_places> shining_marks, rings;

// The share of a mark around `middle` that would lie on dry land.
double room_at(const map_generator& map, point middle, const pool_test& is_soaked)
{
    constexpr double half_width = 64, half_height = 40, from_ways = 0.8;
    int dry = 0, all = 0;
    for (const double across : {-1.0, -0.5, 0.0, 0.5, 1.0})
        for (const double down : {-1.0, 0.0, 1.0}) {
            const point at = middle + point{across * half_width, down * half_height};
            const cell c = cell_at(at);
            // One point on water or too near a way rules out the whole place, while a crystal pool
            // only lowers the share.
            if (distance_from_ways(map, at) < from_ways || map.is_water(c))
                return 0;
            dry += depth_of_crystal_pool(at, is_soaked) == 0;
            ++all;
        }
    return double(dry) / all;
}

// The best of a few places in a box of cells. Neighbouring boxes show different marks.
std::optional<mark> mark_in(const map_generator& map, cell box, const pool_test& is_soaked)
{
    constexpr int tries = 24, margin_across = 6, margin_down = 4;
    // Of the 15 points tested, 13 must be dry, as 13 / 15 is 0.87 but 12 / 15 is only 0.8.
    constexpr double enough = 0.85;
    random_source looks = looks_of(box + cell{900, 900});
    double most = enough;
    std::optional<mark> best;
    // A share of 1 can't be beaten, so the search ends there.
    for (int i = 0; i < tries && most < 1; ++i) {
        const cell place{box.column * box_width + int(looks.whole(margin_across, box_width - margin_across)),
            box.row * box_height + int(looks.whole(margin_down, box_height - margin_down))};
        // Boxes at the edge of the map can reach beyond it, so this is asked before the land is
        // looked at.
        if (!map.grid_tile.inside(place) || is_near_a_fence(map, place.middle()))
            continue;
        if (const double room = room_at(map, place.middle(), is_soaked); room > most) {
            most = room;
            const auto& marks = in_turn[std::size_t(wasteland_at(place.middle()))];
            // A step across adds 1 and a step down adds 3, so with four marks in a row, neighbours
            // on the same kind of land differ. Box 2, 1 with a seed that leaves 5 gives 10 % 4 =
            // 2, a vanished house on ash.
            best = {place.middle(), marks[std::size_t(box.column + 3 * box.row + int(map_seed() % 8)) % marks.size()]};
        }
    }
    return best;
}

std::vector<mark> marks_in(const map_generator& map, const cell_area& view, const pool_test& is_soaked)
{
    // A mark whose middle lies outside the view can still reach into it.
    constexpr int reach = 5;  // cells
    std::vector<mark> found;
    const cell_area seen = view.grown(reach);
    each_cell({std::max(0, seen.left / box_width), std::max(0, seen.top / box_height), seen.right / box_width,
                  seen.bottom / box_height},
        [&](cell box) {
            if (const std::optional<mark> one = mark_in(map, box, is_soaked); one && seen.contains(cell_at(one->at)))
                found.push_back(*one);
        });
    return found;
}

}

void draw_ash_marks(const map_generator& map, const pool_test& is_soaked)
{
    const sprite_id picture("s_floor_ash_marks");
    const std::vector<mark> marks = marks_in(map, cells_in_view(map, 0), is_soaked);
    for (const mark& one : marks)
        draw_sprite(picture, one.kind, one.at);
    // Light follows in a second pass, so that no mark's picture covers the light of another.
    for (const mark& one : marks)
        if (one.kind == mushroom_ring) {
            draw_light_in_steps(one.at, 64, rgb(8, 50, 46));
            rings->add(one.at);
        } else if (one.kind == crater || one.kind == star) {
            draw_light_in_steps(one.at, 48, rgb(110, 40, 170));
            shining_marks->add(one.at);
        }
}

std::vector<point> shining_marks_in(const rectangle& area) { return shining_marks->around(area); }

std::vector<point> mushroom_rings_in(const rectangle& area) { return rings->around(area); }
