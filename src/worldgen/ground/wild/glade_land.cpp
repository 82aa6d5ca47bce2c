#include "worldgen/ground/wild/glade_land.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>

using namespace worldgen;
using namespace glade_land;

namespace {

// Glades are lightest around what draws the eye. At the mall, their hollows are dark, elsewhere they are green along the
// thickets.
int tone_of_glade(const map_generator& map, point place, double openness)
{
    constexpr std::array<double, 2> in_the_open{0.515, 0.59}, on_the_hill{0.34, 0.56};
    constexpr double sunny = 62, bright = 94, uneven = 13, green_belt = 0.05;  // px from the middle of a scene
    const bool is_mall = map.area == area_id::mall;
    const double height = is_mall ? height_at(place) : openness;
    const auto& [low, high] = is_mall ? on_the_hill : in_the_open;
    const int tone = (height > low) + (height > high);
    const double to_the_scene = distance_to_scene(place) + uneven * meander(place * 1.4);
    if (!is_mall && openness < thicket_below + green_belt)  // or a hard edge would part the scene from the thicket
        return tone;
    return to_the_scene < sunny ? 3 : to_the_scene < bright ? std::max(tone, 2) : tone;
}

// The land reaches a little over the edge of trodden yards, which are planned as rectangles.
bool is_wild(const map_generator& map, cell c, point place)
{
    constexpr double bend = 0.7;
    const ground_shown own = ground_shown_on(map, c);
    return own.is_wild
        || (own.floor == floor_kind::dirt && ground_shown_on(map, cell_at(place + (wandering(place) - place) * bend)).is_wild);
}

land grown_on(const map_generator& map, cell half)
{
    constexpr double bank = 12, heart_of_thicket = 0.35, rim_of_thicket = 0.41;
    if (!is_wild(map, {cell_of(half.column, 2), cell_of(half.row, 2)}, middle_of(half)))
        return {};
    const point place = wandering(middle_of(half));
    const blight poison = poison_around(place);
    const auto is_mire = [&](cell way) { return blight_at(place + way.as_point() * bank) == blight::mire; };
    if (poison == blight::mire && std::ranges::all_of(headings, is_mire))
        return {};
    const bool is_poisoned = poison >= blight::withered;
    const double here = openness_beside_wood(map, place);
    if (here < thicket_below)
        return {is_poisoned ? dead_thicket : thicket, (here > heart_of_thicket) + (here > rim_of_thicket)};
    return {is_poisoned ? straw : glade, tone_of_glade(map, place, here)};
}

room_state<kept_by_cell<land>> known_land;  // by half cell

}

land glade_land::land_on(const map_generator& map, cell half)
{
    const int columns = map.grid_tile_w * 2, rows = map.grid_tile_h * 2;
    if (!area_of({}, columns, rows).contains(half))
        return {};
    return known_land->at(half, columns, rows, [&] { return grown_on(map, half); });
}
