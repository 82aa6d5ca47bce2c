/*
 * Draws tyre tracks and high grass for the vehicles that stand on natural soil. For each wreck a
 * kerb is sought, a bend is laid from the wreck to it, and two rings of grass are grown around the
 * foot. Tracks and plants are gathered in two lists over all wrecks and drawn at the end, so that
 * no track covers the grass of another wreck.
 */
#include "worldgen/ground/town/wrecks_on_lawns.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/town/courtyards.h"
#include "worldgen/ground/town/wrecks.h"
#include "worldgen/ground/ways/track_pictures.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

// Where it left the street or the yard: so far away that one sees the bend that it took.
std::optional<point> kerb_it_crossed(const map_generator& map, const wreck& one)
{
    constexpr int farthest = 14;
    constexpr double best = 150, beside_it = 24;
    std::optional<point> found;
    double least = farthest * tile_size;
    each_cell(area_of(cell_at(one.foot)).grown(farthest), [&](cell c) {
        const point way = c.middle() - one.foot;
        // Steps across and down are added up, and the best cell is 150 px beyond the half length.
        // For a half length of 30, a cell 100 px across and 80 px down costs nothing.
        const double cost = std::abs(std::abs(way.x) + std::abs(way.y) - one.half_length - best);
        // The cell has to lie well past the end of the vehicle, since the tracks leave it
        // lengthwise. The test for being inside the grid comes before the map is asked about the
        // cell. Of equally good cells the first one stays.
        if (std::abs(way.x) < one.half_length + beside_it || cost >= least || !map.grid_tile.inside(c) || !map.is_walkable(c)
            || is_natural_soil(map, c))
            return;
        found = c.middle();
        least = cost;
    });
    return found;
}

// Its wheels have ploughed the lawn in one bend, from the kerb to where it stands.
void add_tyre_tracks(const map_generator& map, const wreck& one, std::vector<laid_picture>& laid)
{
    constexpr double stride = 4;
    constexpr int from_an_end = 60;
    const std::optional<point> kerb = kerb_it_crossed(map, one);
    if (!kerb)
        return;
    const double side = kerb->x < one.foot.x ? -1 : 1;
    // The tracks start 14 px inside the outline, below the vehicle. The kerb is at least 24 px
    // outside it, so the length is 38 px or more and can be divided by.
    const point begins = one.foot + point{side * (one.half_length - 14), 0}, ends = *kerb;
    const double length = distance(begins, ends);
    // The bend is level with the start, so the curve leaves the wreck straight along its axis and
    // only then turns to the kerb.
    const point bend = begins + point{side * length * 0.62, 0};
    std::vector<step_of_track> steps;
    for (double along = 0; along <= length; along += stride) {
        const double t = along / length;
        const point place = begins * ((1 - t) * (1 - t)) + bend * (2 * t * (1 - t)) + ends * (t * t),
                    way = (bend - begins) * (1 - t) + (ends - bend) * t;
        const cell c = cell_at(place);
        // Something in the way drops the whole track, as nothing has been added yet. Reaching
        // ground that is not soil only ends it, and the steps so far are kept.
        if (!map.is_walkable(c) || lies_in_a_centrepiece(map, c) || lies_in_a_courtyard(map, c))
            return;
        if (!is_natural_soil(map, c))
            break;
        steps.push_back({place, way * (1 / std::hypot(way.x, way.y)), int(steps.size()), from_an_end});
    }
    add_tracks(map, steps, laid);
}

// Nobody mows around a wreck. Grass stands highest at its wheels and thins out in uneven rings.
void grow_around(const map_generator& map, const wreck& one, std::vector<laid_part>& parts)
{
    struct ring {
        double out, apart, chance;
    };
    constexpr ring rings[] = {{0, 10, 70}, {9, 15, 44}};
    constexpr double half_height = 9;
    static const sprite_id grass("s_floor_high_grass");
    const int variants = std::max(1, sprite_info(grass).frames / 2);  // green ones, then golden ones
    random_source looks = looks_of(cell_at(one.foot));
    // An index and not an iterator, because the list may move as it grows. Only this wreck's grass
    // is sorted below, which leaves the earlier wrecks as they are.
    const std::size_t first = parts.size();
    for (const auto& [out, apart, chance] : rings) {
        const double across = one.half_length + out, down = half_height + out * 0.7;
        // The angle grows in smaller steps along the sides than at the ends. For a half length of
        // 40 the inner ring steps by 10 / 9 = 1.11 at an end and 10 / 41 = 0.24 at the middle of a
        // side. As `down` is at least 9, the divisor is never zero.
        for (double angle = 0; angle < 2 * std::numbers::pi; angle += apart / std::hypot(across * std::sin(angle), down)) {
            const double bend = 1 + 0.08 * meander(one.foot + point{angle * 40, out * 9});
            const point place = one.foot + point{std::cos(angle) * across, std::sin(angle) * down} * bend;
            // The variant and the chance are drawn for each place before its soil is looked at, so
            // that the ground does not shift later draws.
            const int any = int(looks.whole(0, variants - 1));
            if (!looks.chance(chance) || !is_natural_soil(map, cell_at(place)))
                continue;
            const ground_shown& ground = ground_shown_on(map, cell_at(place));
            parts.push_back(whole_picture(grass, any + (ground.poison == blight::none ? 0 : variants), place, ground.tint));
        }
    }
    std::ranges::stable_sort(
        parts.begin() + std::ptrdiff_t(first), parts.end(), {}, [](const laid_part& part) { return part.at.y; });
}

}

void draw_wrecks_on_lawns(const map_generator& map, const cell_area& view)
{
    // It has to stay above the 14 cells within which a kerb is sought, or tracks would disappear
    // when their wreck leaves the view.
    constexpr int farthest = 16;  // cells to a wreck whose tracks reach into view
    std::vector<laid_picture> tracks;
    std::vector<laid_part> plants;
    for (const wreck& one : wrecks_in(view.grown(farthest))) {
        if (!is_natural_soil(map, cell_at(one.foot)))
            continue;
        if (!one.is_overgrown)
            add_tyre_tracks(map, one, tracks);
        grow_around(map, one, plants);
    }
    draw_all(tracks);
    draw_all(plants);
}
