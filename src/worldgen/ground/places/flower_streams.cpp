/*
 * Lays low flowers along winding streams through the meadows and tells how much sun falls beside
 * them. Both answers rest on the same distance to a stream, so the light follows the flowers
 * without any shared state. The flowers thin out towards the scenes, and take their kind from the
 * nearest scene's colour, or in the forest from the carpet.
 */
#include "worldgen/ground/places/flower_streams.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/leading_flowers.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/trodden_yards.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

// How far a place is from the middle of the nearest stream, where 1 is about 130 px.
double away_from_stream(point place)
{
    // A stream runs where the slow noise crosses zero, which gives long lines and not blots. The
    // finer second term only makes their course uneven.
    constexpr double long_bends = 0.25;
    return std::abs(meander(place * long_bends) + 0.08 * meander(place * 1.3));
}

// Scenes have flowers and sun of their own. From 0 there to 1.
double apart_from_scenes(point place)
{
    // Gives 0 up to 115 px from a scene, 0.5 at 145 and 1 from 175 on.
    constexpr double from = 115, fades_over = 60;
    return std::clamp((distance_to_scene(place) - from) / fades_over, 0.0, 1.0);
}

bool is_meadow(const map_generator& map, cell c)
{
    if (!map.is_walkable(c) || !is_natural_soil(map, c) || lies_on_a_way(map, c.middle()))
        return false;
    if (map.area != area_id::forest)
        return ground_shown_on(map, c).is_wild && ground_shown_on(map, c).openness >= thicket_below;  // shaded grass is plain
    const wood_carpet grass = carpet_on(map, c);
    return (grass == wood_carpet::meadow || grass == wood_carpet::hay) && !is_yard_in_the_woods(map, c);
}

flowers_of_a_colour flowers_at(const map_generator& map, cell c)
{
    using enum flower_field::bloom;
    if (map.area == area_id::forest)
        return {carpet_on(map, c) == wood_carpet::hay ? cornflowers : daisies, flower_field::sizes - 1};
    return flowers_in(flowers_around(c.middle()));
}

}

double sun_along_streams(point place)
{
    // The light reaches farther than the flowers, whose half width is 0.11. It eases in and out:
    // at 0.25 from the middle, inside is 0.5 and the result 0.375.
    constexpr double half_width = 0.5, brightest = 0.75;
    const double inside = std::clamp(1 - away_from_stream(place) / half_width, 0.0, 1.0);
    return brightest * inside * inside * (3 - 2 * inside);
}

void add_flower_streams(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    // Flowers rooted just outside the view can reach into it.
    constexpr int overhang = 2;
    constexpr double fullness = 2, chance = 96, half_width = 0.11, thin = 0.1;
    constexpr colour calm = rgb(204, 208, 200);  // so that people stand out
    static const sprite_id flowers("s_floor_flower_field");
    each_cell(view.grown(overhang), [&](cell c) {
        // Leaves one cell in four, the one with an even column and an even row.
        if (c.column % 2 || c.row % 2)
            return;
        random_source looks = looks_of(c);
        if (!is_meadow(map, c) || !looks.chance(chance))
            return;
        const auto [kind, largest] = flowers_at(map, c);
        // The smaller of both depths counts, so a stream fades at its banks as well as near a
        // scene. Beyond the banks the depth is negative, and the next test drops it.
        const double depth = std::min(1 - away_from_stream(c.middle()) / half_width, apart_from_scenes(c.middle()));
        if (depth <= thin)  // where single flowers would only be specks
            return;
        // Flowers reach their largest size well before the middle: a depth of 0.5 already gives
        // `sizes`, which is cut to `largest`.
        const int size = std::clamp(int(fullness * depth * flower_field::sizes), 0, largest);
        const point aside{double(looks.whole(-8, 8)), double(looks.whole(-6, 6))};
        laid.push_back({flowers, double(flower_field::frame_of(kind, size)), c.middle() + aside, either_way(looks), calm});
    });
}
