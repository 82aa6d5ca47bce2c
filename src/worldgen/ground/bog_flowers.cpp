/*
 * Draws the swamp's flowers as many small cushions on a staggered lattice. For a new view,
 * `cushions_in` walks the lattice, asks the ground at each place what grows there and how thickly,
 * and sorts what it finds from back to front. The list is kept in `kept` and drawn again unchanged
 * until the view moves to other cells.
 */
#include "worldgen/ground/bog_flowers.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/ground_shown.h"
#include "worldgen/ground/meander.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

struct cushion {
    double frame, flip;
    point at;
    colour tint;
};
struct cushions_in_view {
    // Empty at first, so the first draw never matches and always builds the list.
    std::optional<cell_area> view;
    std::vector<cushion> cushions;
};
room_state<cushions_in_view> kept;

// Cushions stand in staggered rows, and each hides the foot of those behind it.
constexpr int apart = 21, rows_apart = 11;

// A drift lies in the sun or in the shade, and turns from one to the other in a few steps.
colour light_on(point place)
{
    constexpr std::array<colour, 4> steps{rgb(138, 134, 184), rgb(176, 168, 202), rgb(216, 208, 216), rgb(250, 244, 226)};
    // A meander of 0 gives step 2, 0.5 gives int(3.3) = 3, and -0.5 gives int(0.7) = 0. The clamp
    // holds stronger swings to the four steps.
    return steps[std::size_t(std::clamp(int(2 + 2.6 * meander(place * 0.45)), 0, 3))];
}

std::vector<cushion> cushions_in(const map_generator& map, const cell_area& view)
{
    static const sprite_id flowers("s_floor_bog_flowers");
    constexpr int kinds = 3, single = 2;
    constexpr double low = 0.25, thin = 0.3, bare_moss = 0.42;
    // The picture holds the sizes of one kind after another: with 5 sizes, kind 1 and size 2 is
    // frame 7.
    const int sizes = std::max(1, sprite_info(flowers).frames / kinds);
    // One cell more on each side, so that cushions rooted just outside the view still reach into
    // it.
    const point from = cell{view.left - 1, view.top - 1}.corner(), to = cell{view.right + 2, view.bottom + 2}.corner();
    std::vector<cushion> found;
    each_cell(
        {cell_of(from.x, apart), cell_of(from.y, rows_apart), cell_of(to.x, apart), cell_of(to.y, rows_apart)}, [&](cell one) {
            // The looks come from the place on the lattice, so a cushion stays the same however
            // the view moves.
            random_source looks = looks_of(one);
            const point at{(one.column + 0.5 * (one.row % 2 != 0)) * apart + double(looks.whole(-4, 4)),
                double(one.row * rows_apart + looks.whole(-2, 2))};
            const cell c = cell_at(at);
            if (!map.grid_tile.inside(c.column, c.row) || !map.is_walkable(c.column, c.row))
                return;
            const ground_shown& ground = ground_shown_on(map, c);
            const auto [thickness, kind] = ground.flowers;
            if (thickness <= 0 || ground.height < low || ground.floor == floor_kind::dirt || is_paved(ground.floor))
                return;
            // Bare moss breaks up a drift: thickness 0.8 where the meander is 0.62 leaves 0.8 - 2
            // * 0.2 = 0.4.
            const double fullness = thickness - 0.5 * std::max(0.0, meander(at * 2.4) - bare_moss) * 4;
            const bool is_single = fullness < thin;
            if (fullness <= 0 || (is_single && looks.chance(45)))
                return;
            // A fullness of 0.4 gives 2 + 1 less 0 to 2, held to at least 2, because smaller sizes
            // are single plants.
            const int size = is_single ? int(looks.whole(0, single - 1))
                                       : std::clamp(single + int(fullness * 4) - int(looks.whole(0, 2)), single, sizes - 1);
            found.push_back({double(kind * sizes + size), looks.chance(50) ? -1.0 : 1.0, at, light_on(at)});
        });
    // Rows come in order already, but places within a row differ by up to 4 px in height.
    std::ranges::stable_sort(found, {}, [](const cushion& one) { return one.at.y; });
    return found;
}

}

void draw_bog_flowers(const map_generator& map, const cell_area& view)
{
    static const sprite_id flowers("s_floor_bog_flowers");
    if (kept->view != view)
        *kept = {view, cushions_in(map, view)};
    for (const auto& [frame, flip, at, tint] : kept->cushions)
        draw_sprite(flowers, frame, at.x, at.y, flip, 1, 0, tint);
}
