/*
 * Works out the rim of burnt soil once and then paints soil and rim as stacks of tinted shapes.
 * burnt_land_on takes the finished soil and burst lists and adds singed grass and tongues where no
 * soil would hide them. paint_burnt_land sorts the pieces near the view into groups and lays them
 * from the bottom up. Frames and variations follow from a piece's position, so repainting gives
 * the same picture without any stored look.
 */
#include "environment/hazards/burnt_land.h"

#include "engine/graphics/draw.h"
#include "environment/hazards/hazard_land.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <span>
#include <utility>

namespace {

constexpr int step = 20, steps = 4;  // after which the pattern repeats

// Flat shapes in several colours lie on top of each other. Together they are a bed of ash, dark around the heat.
struct layer {
    int first_frame;
    point shift;
    colour tint;
    double alpha = 1;
};
// Each is the first frame of a group within one sprite, and lay adds an offset below soil_shapes
// to it.
constexpr int large = 4, small = 8;
constexpr colour grey = rgb(92, 82, 75), dark_grey = rgb(70, 60, 56), sooty = rgb(56, 47, 46), black = rgb(44, 36, 38);
constexpr layer soot_on_slabs[] = {{large, {-8, 4}, rgb(34, 30, 34), 0.3}, {large, {8, -4}, rgb(34, 30, 34), 0.3}};
constexpr layer tongue[] = {{small, {0, 0}, dark_grey}};
constexpr layer dark_ash[] = {{large, {0, 0}, dark_grey}};
constexpr layer ash[] = {{large, {3, 2}, grey}};
constexpr layer ash_around_heat[] = {
    {large, {-13, 7}, dark_grey}, {large, {13, -7}, dark_grey}, {large, {12, 7}, grey}, {large, {-12, -7}, grey}};
constexpr layer soot[] = {{large, {-7, 4}, sooty}, {large, {7, -3}, sooty}, {large, {0, 0}, black}};

void lay(std::span<const layer> layers, const std::vector<point>& pieces)
{
    static const sprite_id shape("s_fuming_soil");
    // Layers are the outer loop, so one colour is laid for all pieces before the next covers it.
    // With the loops swapped, each piece would cover its neighbour's upper layers and seams would
    // show.
    for (const layer& one : layers)
        for (const point piece : pieces) {
            const point place = piece + one.shift;
            draw_sprite(
                shape, one.first_frame + std::fmod(frame_of_land(piece), soil_shapes), place, 1, 1, 0, one.tint, one.alpha);
        }
}

void lay(sprite_id picture, const std::vector<point>& pieces)
{
    for (const point piece : pieces)
        draw_sprite(picture, std::fmod(frame_of_land(piece), std::max(1, sprite_info(picture).frames)), piece);
}

bool lies_on_paving(point place)
{
    const map_generator* map = raid_map();
    const worldgen::cell there = worldgen::cell_at(place);
    return map && is_paved(map->grid_floor2.get(there));
}

std::vector<point> those_near(const std::vector<point>& pieces, const rectangle& area)
{
    std::vector<point> near;
    std::ranges::copy_if(pieces, std::back_inserter(near), [&](point piece) { return area.contains(piece); });
    return near;
}

}

point on_pattern_of_land(point place)
{
    // Adding half a step rounds to the nearest one: x = 47 becomes 57, column 2, and so 40.
    // Negative places end up at 0.
    const int column = std::max(0, cell_of(place.x + step / 2.0, step)), row = std::max(0, cell_of(place.y + step / 2.0, step));
    return {double(column * step), double(row * step)};
}

// Rows count in fours: (40, 100) is column 2 and row 5, which wraps to 1, so the frame is 1 * 4 +
// 2 = 6.
double frame_of_land(point place) { return double(int(place.y) / step % steps * steps + int(place.x) / step % steps); }

burnt_land burnt_land_on(std::vector<point> soil, std::vector<point> burst)
{
    constexpr double hidden = 14;  // from the middle of a piece of soil, whose ash covers all there
    constexpr point around[] = {{-21, 3}, {21, -3}, {4, 17}, {-4, -15}}, tongues[] = {{-31, 9}, {30, -8}, {11, 24}, {-9, -23}};
    // The soil has to be moved in before add runs, because covers reads land.soil.
    burnt_land land{std::move(soil), std::move(burst), {}, {}};
    const auto add = [&](point place, std::vector<point>& to) {
        const auto covers = [&](point piece) {
            return std::abs(piece.x - place.x) < hidden && std::abs(piece.y - place.y) < hidden;
        };
        // Soil at (100, 100) would send a tongue to (130, 92). Soil at (120, 100) is 10 and 8 px
        // away from that, both under 14, so the tongue is dropped.
        if (std::ranges::none_of(land.soil, covers) && is_dry_hazard_land(place))
            to.push_back(nearest_pixel(place));
    };
    for (const point piece : land.soil) {
        constexpr double wanders = 0.25;
        if (lies_on_paving(piece))
            continue;
        // A quarter of the wandering offset loosens the rim, which would otherwise repeat the
        // soil's regular pattern.
        for (const point aside : around)
            add(piece + aside + (wandering(piece) - piece) * wanders, land.singed);
        for (const point aside : tongues)
            if (meander((piece + aside) * 1.7) > 0.1)
                add(piece + aside, land.tongues);
    }
    return land;
}

void paint_burnt_land(const burnt_land& land)
{
    constexpr double beside = 16;  // what is laid beside its place
    static const sprite_id grass("s_charred_ground"), drift("s_ash_drift"), plates("s_scorched_soil");
    // The extra 16 px exceed the largest shift of a layer, 13 px, so shifted shapes do not vanish
    // at the edge of the view.
    const rectangle around = around_view(grass, beside);
    const std::vector<point> soil = those_near(land.soil, around), burst = those_near(land.burst, around);
    std::vector<point> slabs, calm, drifts;
    std::ranges::copy_if(soil, std::back_inserter(slabs), lies_on_paving);
    std::ranges::copy_if(soil, std::back_inserter(calm), [](point piece) { return meander(piece * 1.7) > -0.1; });
    // A remainder of 0 gets no drift. Soil at (40, 20) gives 260 / 20 = 13 and a remainder of 1,
    // so it gets one.
    std::ranges::copy_if(soil, std::back_inserter(drifts), [](point piece) { return int(piece.x * 3 + piece.y * 7) / step % 3; });
    // The order matters from here on: grass goes under the ash that overlaps it, and soot and
    // plates cover the ash where soil has burst.
    lay(soot_on_slabs, slabs);
    lay(grass, those_near(land.singed, around));
    lay(tongue, those_near(land.tongues, around));
    lay(dark_ash, soil);
    lay(ash_around_heat, burst);
    lay(ash, calm);
    lay(drift, drifts);
    lay(soot, burst);
    lay(plates, burst);
}
