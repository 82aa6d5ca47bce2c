/*
 * Joins lumps of flesh on the floor with veins and lays slime beneath them. grown_in gathers the
 * lumps in and around the view and turns each vein into a row of small squares, which are kept for
 * the view. draw_flesh_veins then draws the slime and the squares over it. The bend of a vein
 * comes from its two cells alone, so it keeps its shape while the view moves.
 */
#include "worldgen/ground/town/flesh_veins.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;

namespace {

// A piece of a vein is a small square out of the middle of a blot.
struct bead {
    // The upper left corner, on a whole pixel; add_vein has already taken off half the size.
    point at;
    double size;
    colour tint;
};
struct nest_ground {
    std::vector<cell> lumps;
    std::vector<bead> beads;
};
room_state<kept_for_view<nest_ground>> nests_in_view;

constexpr int farthest = 6;  // cells from a lump to the next

// Shift and extra width are in px.
struct vein_layer {
    point shift;
    double wider;
    colour tint;
};
// Listed from the bottom up. A vein is 2 to 4 px thick, so its shade is 3 to 5 and its wet edge at
// most 2.
constexpr vein_layer vein_layers[] = {{{1, 1}, 1, rgb(62, 26, 36)}, {{}, 0, rgb(136, 54, 58)},
    {{}, -2, rgb(186, 92, 82)}};  // its shade, itself, its wet upper edge

double cells_between(cell a, cell b) { return std::hypot(a.column - b.column, a.row - b.row); }

// Two lumps that are next to each other share one vein.
bool comes_first(cell a, cell b) { return a.row != b.row ? a.row < b.row : a.column < b.column; }

// A vein is thick at both lumps and thin in the middle.
void add_vein(cell from, cell to, const vein_layer& look, std::vector<bead>& beads)
{
    constexpr double stride = 2, thick = 4, thin = 2;
    // The sum of the cells is the same for each layer, so shade, vein and edge follow one bend.
    random_source looks = looks_of(from + to);
    const point way = to.middle() - from.middle();
    const double length = std::hypot(way.x, way.y), bend = looks.real(3, 9) * either_way(looks);
    // A step of 1 px across the vein. The two lumps must be different cells, or the length would
    // be 0.
    const point aside{-way.y / length, way.x / length};
    for (double along = 0; along < length; along += stride) {
        // The large bend is 0 at both lumps and greatest halfway; the small sine adds a ripple of
        // 1.5 px.
        const double share = along / length, swing = std::sin(share * std::numbers::pi) * bend + 1.5 * std::sin(along / 5);
        // At a lump the last factor is 1 and the size 4, a quarter of the way along it is 0.5 and
        // the size 3, and halfway it is 0 and the size 2.
        const double size = std::round(thin + (thick - thin) * std::abs(2 * share - 1)) + look.wider;
        const point at = from.middle() + way * share + aside * swing + look.shift;
        // The wet edge comes to 0 around the middle, where the vein is too thin to carry one.
        if (size >= 1)
            beads.push_back({nearest_pixel(at - point{size / 2, size / 2}), size, look.tint});
    }
}

nest_ground grown_in(const map_generator& map, const cell_area& view)
{
    constexpr tile flesh = 805;
    constexpr std::size_t most = 2;  // veins that a lump sends out
    nest_ground grown;
    each_cell(view.grown(farthest), [&](cell c) {
        if (map.layer_floor_detail->get(c) == flesh)
            grown.lumps.push_back(c);
    });
    // The layers are the outer loop, so that where veins cross, no shade falls on a vein.
    for (const vein_layer& look : vein_layers)
        for (const cell from : grown.lumps) {
            std::vector<cell> others;
            std::ranges::copy_if(grown.lumps, std::back_inserter(others),
                [&](cell to) { return !(to == from) && cells_between(from, to) <= farthest; });
            // Lumps at equal distances stay in the order in which they were found.
            std::ranges::stable_sort(others, {}, [&](cell to) { return cells_between(from, to); });
            // A lump with no other in reach sends out nothing. When two lumps choose each other,
            // min and max put them in the same order, so both veins have the same beads and lie
            // exactly on each other.
            for (std::size_t i = 0; i < std::min(most, others.size()); ++i)
                add_vein(std::min(from, others[i], comes_first), std::max(from, others[i], comes_first), look, grown.beads);
        }
    return grown;
}

}

void draw_flesh_veins(const map_generator& map)
{
    // Each bead is cut from around this spot of the first blot, where the picture is filled.
    constexpr double middle_of_blot = 13;
    constexpr colour slime = rgb(96, 40, 46);
    static const sprite_id blots("s_floor_spilled");
    const int variants = std::max(1, sprite_info(blots).frames / 2);  // the others are grains
    const cell_area view = cells_in_view(map);
    const nest_ground& grown = nests_in_view->in(view, [&] { return grown_in(map, view); });
    for (const cell lump : grown.lumps)
        draw_sprite(blots, double(looks_of(lump).whole(0, variants - 1)), lump.middle(), 1, 1, 0, slime, 0.55);
    for (const bead& one : grown.beads)
        draw_sprite_part(blots, 0, middle_of_blot, middle_of_blot, one.size, one.size, one.at, 1, 1, one.tint);
}
