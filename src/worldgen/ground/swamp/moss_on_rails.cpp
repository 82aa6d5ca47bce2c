/*
 * Lays moss and flowers over the swamp's railway. Both rest on depth_in_moss, which measures how
 * far a place lies inside a wavy green edge, so that flowers follow the moss. Moss is placed by
 * map cell, flowers on a finer staggered grid of their own. Places near water are left out of
 * both.
 */
#include "worldgen/ground/swamp/moss_on_rails.h"

#include "engine/world/tiles.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/ragged.h"
#include "worldgen/ground/swamp/bog_flowers.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/ways/straight_ways.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <optional>

using namespace worldgen;

namespace {

constexpr double bare = -way_size;

// How far inside the green a place lies, in px. It is negative on bare stones, and `bare` farther than `beside` the ballast.
double depth_in_moss(const map_generator& map, point place, double beside)
{
    constexpr double usual = 8, long_wave = 16, short_wave = 9;
    constexpr double across_from = 0.16, steepness = 130;
    constexpr double up_to_the_rails = 14;  // where willowherb grows between them
    constexpr tile plain_tracks = 3;
    const std::optional<place_on_way> way = way_at(map, place);
    if (!way || !way->is_rail || way->to_the_verge() < -beside)
        return bare;
    // The offsets move the two sides of a line, and different lines, to different parts of the
    // same wave, so that their edges don't mirror each other.
    const double side = way->aside < 0 ? -150 : 150, line = way->line * 77.0;
    const double reach = usual + long_wave * meander({way->along * 0.6 + side, line + side})
        + short_wave * meander({way->along * 1.7, line - side});
    // Where this wave exceeds 0.16, the green reaches much farther in: a value of 0.26 adds 0.1 *
    // 130 = 13 pixels, which can close the gap between both sides.
    const double across = meander({way->along * 0.3 + way->aside * 0.25 + 60, line}) - across_from;
    const cell tracks = cell_at(place, way_size);
    const bool has_willowherb = map.layer_tileset_railroad->get(tracks) > plain_tracks;
    // With a reach of 8, a place 5 pixels from the verge is 3 deep and one 12 pixels away is at
    // -4. Beside the ballast the distance is negative and adds to the depth.
    return (has_willowherb ? std::min(reach, up_to_the_rails) : reach + steepness * std::max(0.0, across)) - way->to_the_verge();
}

// Moss would lie over the edge of the water.
bool is_at_the_water(const map_generator& map, cell c)
{
    constexpr int reach = 2;
    bool is_wet = false;
    each_cell(area_of(c).grown(reach), [&](cell near) { is_wet = is_wet || map.is_water(near); });
    return is_wet;
}

std::vector<laid_picture> moss_in(const map_generator& map, const cell_area& view)
{
    struct layer {
        int part;  // of the frames, the second of which are torn
        double from;
    };
    // Torn pieces are laid first and reach 9 pixels beyond the edge; full ones follow from a depth
    // of 2. At a depth of 0 there are only torn ones, at 5 both.
    constexpr layer layers[] = {{1, -9}, {0, 2}};
    constexpr double beside = 4, off_the_land = 8;  // whose flowers it would cover
    static const sprite_id moss("s_floor_moor_moss");
    std::vector<laid_picture> laid;
    for (const auto& [part, from] : layers)
        each_cell(view, [&](cell c) {
            random_source looks = looks_of(c);
            const int row = c.row % tiles_a_way;
            // The outer rows of a way move towards its middle, the first one down and the last one
            // up.
            const double inwards = row == 0 ? off_the_land : row == tiles_a_way - 1 ? -off_the_land : 0;
            if (depth_in_moss(map, c.middle(), beside) > from && !is_at_the_water(map, c))
                laid.push_back(ragged(moss, c, looks, {0, inwards}, {tint_of_moor(c.middle()), part, 2, 1, 0}));
        });
    return laid;
}

// Drifts of flowers go on from the land, and single groups of the same kind stand between them.
std::vector<laid_picture> flowers_in(const map_generator& map, const cell_area& view)
{
    constexpr int apart = 19, rows_apart = 10, largest = 4;
    constexpr double inside = 2, in_groups = -0.1, thick = 0.3, over_the_rim = 16;  // of the moss, which would cut a drift off
    const rectangle all = pixels_of(view);
    std::vector<laid_picture> laid;
    each_cell(
        {cell_of(all.left, apart), cell_of(all.top, rows_apart), cell_of(all.right, apart), cell_of(all.bottom, rows_apart)},
        [&](cell one) {
            random_source looks = looks_of(one + cell{0, 5});
            // Odd rows are shifted by half a step, so that the flowers don't stand in columns:
            // column 4 begins at 76 in an even row and at 85.5 in an odd one.
            const double staggered = one.column + (one.row % 2 ? 0.5 : 0);
            const point at = point{staggered * apart, double(one.row * rows_apart)} + point{looks.real(-5, 5), looks.real(-2, 2)};
            const auto [thickness, kind] = flowers_of_bog(at);
            const bool is_in_drift = thickness > thick;
            // Single groups have to stand on the ballast, since anything beside it counts as bare.
            // Drifts may begin up to 16 pixels outside.
            const double deep = depth_in_moss(map, at, is_in_drift ? over_the_rim : 0), group = meander(at * 1.3 + point{40, 10});
            if (deep < inside || (group < in_groups && !is_in_drift) || is_at_the_water(map, cell_at(at)))
                return;
            // A drift of thickness 0.5 gives size 3. A group at 0.2 and 24 pixels deep gives 0.8 +
            // 2, cut to 2.
            const int size = int(is_in_drift ? 2 + 2 * thickness : group * 4 + deep / 12);
            laid.push_back(bog_cushion(kind, std::clamp(size, 0, largest), at, looks));
        });
    return laid;
}

}

greenery moss_on_rails(const map_generator& map, const cell_area& view) { return {moss_in(map, view), flowers_in(map, view)}; }
