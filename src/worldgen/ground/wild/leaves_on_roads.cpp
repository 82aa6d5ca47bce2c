/*
 * Strews tufts of leaves and moss, and now and then a flower, along the verges of the roads in
 * view. Each half cell decides from its own random numbers and its distance to the verge whether
 * it gets a tuft, and which. The result is kept for the view and drawn in layers, moss first and
 * flowers last.
 */
#include "worldgen/ground/wild/leaves_on_roads.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/wild/glade_land.h"
#include "worldgen/ground/wild/straight_ways.h"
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
    std::vector<laid_picture> moss, leaves, flowers;
};
room_state<kept_for_view<cover>> covers;

// How far leaves and moss reach over the road from its verges, in px. They take turns along it.
double reach_at(double drift)
{
    constexpr double swing = 42, turn = 0.2;
    // Negative while the drift is within 0.2 of zero, which leaves bare road between moss and
    // leaves. A drift of 0.7 reaches 42 * 0.5 = 21 px.
    return swing * (std::abs(drift) - turn);
}

void cover_half(const map_generator& map, cell half, cover& found)
{
    constexpr int variants = 8, loose = 3, torn = 2;  // of s_floor_tuft
    constexpr double over_the_verge = 7, edge = 6, to_a_bend = 20;
    static const sprite_id tuft("s_floor_tuft"), flower("s_floor_flower_field");
    // Seeded by the half cell, so that a tuft looks the same when the view moves and the cover is
    // gathered anew. Another order of draws would change the looks.
    random_source looks = looks_of(half + cell{0, 59});
    const point place = middle_of(half) + point{double(looks.whole(-4, 4)), double(looks.whole(-3, 3))};
    const std::optional<place_on_way> way = way_at(map, place);
    if (!way || way->is_rail || way->to_the_verge() < -over_the_verge * (1 + meander(place * 2.3)) || way->to_its_end < to_a_bend)
        return;
    const double drift = meander(place * 0.6) + 0.3 * meander(place * 1.9), inside = reach_at(drift) - way->to_the_verge();
    if (inside < 0)
        return;
    const double flip = either_way(looks);
    const bool is_at_the_edge = inside < edge || way->to_the_verge()<0, are_leaves = drift> 0;
    const wood_carpet kind = are_leaves ? wood_carpet::leaves : wood_carpet::meadow;
    // The first frames are for the edge: there leaves take 0 to 2 and moss 0 to 1, further in
    // leaves take 3 to 7 and moss 2 to 7.
    const int whole = are_leaves ? loose : torn, first = is_at_the_edge ? 0 : whole,
              last = is_at_the_edge ? whole - 1 : variants - 1;
    const double frame = double(int(kind) * variants + looks.whole(first, last));
    (are_leaves ? found.leaves : found.moss).push_back({tuft, frame, place, flip, rgb(194, 198, 196)});
    constexpr double in_flower = 5;  // percent
    if (!are_leaves && !is_at_the_edge && looks.chance(in_flower))
        found.flowers.push_back({flower, double(flower_field::frame_of(flower_field::tansy, int(looks.whole(0, 1)))), place, flip,
            rgb(214, 214, 206)});
}

cover cover_in(const map_generator& map, const cell_area& view)
{
    cover found;
    // There are two half cells to a cell each way. A few more on each side bring in tufts whose
    // pictures reach into the view.
    each_cell(cell_area{view.left * 2 - 3, view.top * 2 - 3, view.right * 2 + 4, view.bottom * 2 + 4},
        [&](cell half) { cover_half(map, half, found); });
    return found;
}

}

void draw_leaves_on_roads(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    const cover& found = covers->in(view, [&] { return cover_in(map, view); });
    for (const auto* layer : {&found.moss, &found.leaves, &found.flowers})
        draw_all(*layer);
}
