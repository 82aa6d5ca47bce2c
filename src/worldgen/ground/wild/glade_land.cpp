#include "worldgen/ground/wild/glade_land.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"

#include <algorithm>

using namespace worldgen;
using namespace glade_land;

namespace {

land grown_on(const map_generator& map, cell half)
{
    constexpr double bank = 12, ragged = 4, heart_of_thicket = 0.31, heart_of_glade = 0.65;
    constexpr double scattered = 4;  // single leaves lie around a field of them, so that no edge is straight
    if (!ground_shown_on(map, {cell_of(half.column, 2), cell_of(half.row, 2)}).is_wild)
        return {};
    random_source looks = looks_of(half);
    const point aside{looks.real(-ragged, ragged), looks.real(-ragged, ragged)};
    const point place = wandering(middle_of(half) + aside);
    const blight poison = poison_around(place);
    const auto is_mire = [&](cell way) { return blight_at(place + way.as_point() * bank) == blight::mire; };
    if (poison == blight::mire && std::ranges::all_of(headings, is_mire))
        return {};
    const bool is_poisoned = poison >= blight::withered;
    const double here = openness_beside_wood(map, is_poisoned ? place + aside * scattered : place);
    if (here < thicket_below)
        return {is_poisoned ? dead_thicket : thicket, here < heart_of_thicket};
    if (here >= meadow_from())
        return {is_poisoned ? straw : glade, here > heart_of_glade};
    return {};
}

room_state<kept_by_cell<land>> known;  // by half cell

}

land glade_land::land_on(const map_generator& map, cell half)
{
    const int columns = map.grid_tile_w * 2, rows = map.grid_tile_h * 2;
    if (!area_of({}, columns, rows).contains(half))
        return {};
    return known->at(half, columns, rows, [&] { return grown_on(map, half); });
}
