/*
 * Scatters leaves, grass tufts and a few flowers along the verges of roads. For each half cell
 * near the view, cover_half finds the road there and lets slow waves of meander choose between
 * leaves and grass and set how far they reach. The three layers go into one cover, which is asked
 * for by view through covers, and are then drawn one after the other.
 */
#include "worldgen/ground/ways/leaves_on_roads.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/ways/straight_ways.h"
#include "worldgen/ground/wild/glade_land.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;
using glade_land::middle_of;

namespace {

struct cover {
    std::vector<laid_picture> grass, leaves, flowers;
};
room_state<kept_for_view<cover>> covers;

// How far leaves and grass reach over the road from its verges, in px. They take turns along it, and leave its middle free.
double reach_at(double drift)
{
    // The reach grows by 36 px for each unit of drift above 0.22. A drift of 0.4 gives about 6.5
    // px, and from about 0.58 on it stays at 13. Below 0.22 it is negative, so only places outside
    // the verge can still be covered.
    constexpr double swing = 36, turn = 0.22, farthest = 13;
    return std::min(farthest, swing * (std::abs(drift) - turn));
}

void cover_half(const map_generator& map, cell half, cover& found)
{
    constexpr double over_the_verge = 7, drifted = 17, edge = 6, to_a_bend = 20;
    constexpr int in_flower = 5;  // percent
    constexpr colour calm = rgb(194, 198, 196);
    static const sprite_id tuft("s_floor_tuft"), flower("s_floor_flower_field");
    random_source looks = looks_of(half + cell{0, 59});
    const point place = middle_of(half) + point{double(looks.whole(-4, 4)), double(looks.whole(-3, 3))};
    const std::optional<place_on_way> way = way_at(map, place);
    if (!way || way->is_rail || way->to_its_end < to_a_bend)
        return;
    const double from_the_verge = way->to_the_verge();
    // One side of the road reads the waves elsewhere, so that both verges don't change between
    // leaves and grass together.
    const point other_side = way->aside < 0 ? point{190, 70} : point{};
    // The sign of the drift chooses leaves or grass, and its size sets the reach.
    const double drift = meander(place * 0.6 + other_side) + 0.3 * meander(place * 1.9),
                 inside = reach_at(drift) - from_the_verge;
    const bool are_leaves = drift > 0;
    if (inside < 0 || from_the_verge < -(are_leaves ? drifted : over_the_verge) * (1 + meander(place * 2.3)))
        return;
    // The bar rises with the distance from the verge, from 0.05 at the verge itself to 0.55 at 17
    // px, so heaps grow rarer away from it.
    if (are_leaves && meander(place * 2.1) < 0.05 + std::abs(from_the_verge) / (2 * drifted))  // they lie in heaps
        return;
    const double flip = either_way(looks);
    const bool thins_out = inside < edge || from_the_verge < 0;
    const int kind = int(are_leaves ? wood_carpet::leaves : wood_carpet::meadow), thin = are_leaves ? loose_leaves : torn_tufts;
    // Each carpet's frames start with its thin pictures, and full ones follow from thin on. Thin
    // ones go to the inner edge and beyond the verge.
    const int frame =
        kind * tufts_of_a_carpet + int(thins_out ? looks.whole(0, thin - 1) : looks.whole(thin, tufts_of_a_carpet - 1));
    (are_leaves ? found.leaves : found.grass).push_back({tuft, double(frame), place, flip, calm});
    if (are_leaves || thins_out || !looks.chance(in_flower))
        return;
    const int size = int(looks.whole(0, 1));
    found.flowers.push_back({flower, double(flower_field::frame_of(flower_field::tansy, size)), place, flip, calm});
}

cover cover_in(const map_generator& map, const cell_area& view)
{
    cover found;
    // Cell 10 has the halves 20 and 21, so adding 4 on the right leaves the same margin of three
    // halves as taking 3 on the left.
    each_cell(cell_area{view.left * 2 - 3, view.top * 2 - 3, view.right * 2 + 4, view.bottom * 2 + 4},
        [&](cell half) { cover_half(map, half, found); });
    return found;
}

}

void draw_leaves_on_roads(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    const cover& found = covers->in(view, [&] { return cover_in(map, view); });
    // Flowers come last, because each stands at the very place of a grass tuft.
    for (const auto* layer : {&found.grass, &found.leaves, &found.flowers})
        draw_all(*layer);
}
