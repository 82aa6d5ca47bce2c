#include "worldgen/ground/wild_land.h"

#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/ground_shown.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;

namespace {

// In the order in which they are laid. Each map has these four in `s_floor_carpet`.
enum carpet { thicket, dead_thicket, glade, straw, carpets, bare = carpets };

constexpr int half_cell = tile_size / 2;  // carpets are cut out in half cells, which give them a round outline

int place_of(area_id area) { return area == area_id::mall ? 0 : area == area_id::makeshift_camp ? 1 : 2; }

carpet carpet_on(const map_generator& map, cell half)
{
    constexpr double thicket_below = 0.43, glade_from = 0.55;
    const cell own{cell_of(half.column, 2), cell_of(half.row, 2)};
    const ground_shown ground = ground_shown_on(map, own);
    if (is_paved(ground.floor) || ground.surface == blight::mire
        || (map.area == area_id::makeshift_camp && ground.floor == floor_kind::dirt))  // which is a yard
        return bare;
    // A half cell lies three times as close to the middle of its own cell as to those of its neighbours.
    const int across = half.column % 2 ? 1 : -1, down = half.row % 2 ? 1 : -1;
    const auto openness = [&](int column, int row) { return ground_shown_on(map, own + cell{column, row}).openness; };
    const double here = std::lerp(std::lerp(ground.openness, openness(across, 0), 0.25),
        std::lerp(openness(0, down), openness(across, down), 0.25), 0.25);
    const bool is_dead = ground.poison >= blight::withered;
    return here < thicket_below ? (is_dead ? dead_thicket : thicket) : here > glade_from ? (is_dead ? straw : glade) : bare;
}

struct layer {
    point shift;
    colour tint;
    bool only_the_rim;
};
// The foot of a carpet lies in its own shade, and its far rim in the light.
constexpr std::array<layer, 3> layers{
    {{{1, 3}, rgb(92, 96, 120), true}, {{-1, -1}, white, true}, {{0, 1}, rgb(226, 226, 230), false}}};

}

void add_wild_land(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    static const sprite_id picture("s_floor_carpet"), edge("s_floor_carpet_edge");
    constexpr int variants = 4;
    const cell_area halves = cell_area{view.left * 2, view.top * 2, view.right * 2 + 1, view.bottom * 2 + 1}.grown(1);
    const cell_area known = halves.grown(1);
    grid<carpet> lying(known.right - known.left + 1, known.bottom - known.top + 1, bare, bare);
    each_cell(known, [&](cell half) { lying.set(half.column - known.left, half.row - known.top, carpet_on(map, half)); });
    const auto at = [&](int column, int row) { return lying.get(column - known.left, row - known.top); };
    const int first_frame = place_of(map.area) * carpets * variants;
    for (int kind = 0; kind < carpets; ++kind) {
        const auto is_same = [&](int column, int row) { return at(column, row) == kind; };
        std::vector<growth> rim;
        for (const auto& [shift, tint, only_the_rim] : layers)
            each_cell(halves, [&](cell half) {
                if (!is_same(half.column, half.row))
                    return;
                const neighbours same(half, is_same);
                const bool is_whole = same.all();
                if (is_whole && (only_the_rim || (half.column + half.row) % 2))
                    return;
                random_source looks = looks_of(half);
                const double full = ground_shown_on(map, {cell_of(half.column, 2), cell_of(half.row, 2)}).growth;
                const int variant = std::clamp(int(full * variants) + int(looks.whole(-1, 1)), 0, variants - 1);
                const point middle{(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell};
                const double frame = double(first_frame + kind * variants + variant), flip = looks.chance(50) ? -1 : 1;
                const point aside{double(looks.whole(-2, 2)), double(looks.whole(-2, 2))};
                growths.push_back({picture, frame, middle + aside + shift, flip, tint});
                if (!is_whole && !only_the_rim && looks.chance(38)) {
                    const point outwards{double(same.left - same.right), double(same.up - same.down)};
                    rim.push_back({edge, frame, middle + outwards * 9 + aside, flip});
                }
            });
        growths.insert(growths.end(), rim.begin(), rim.end());
    }
}
