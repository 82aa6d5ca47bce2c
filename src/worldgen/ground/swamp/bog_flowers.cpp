#include "worldgen/ground/swamp/bog_flowers.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <vector>

using namespace worldgen;

namespace {

room_state<kept_for_view<std::vector<laid_picture>>> kept;

// A drift lies in the sun or in the shade, and turns from one to the other in a few steps. Its colours stay clear in the shade.
colour light_on(point place, bool is_golden)
{
    using steps = std::array<colour, 4>;
    constexpr steps cool{rgb(182, 164, 192), rgb(196, 180, 198), rgb(210, 198, 202), rgb(222, 212, 202)};
    constexpr steps warm{rgb(200, 190, 172), rgb(198, 188, 170), rgb(194, 184, 166), rgb(190, 180, 162)};
    return (is_golden ? warm : cool)[std::size_t(std::clamp(int(2 + 2.6 * meander(place * 0.45)), 0, 3))];
}

// Cushions stand in staggered rows, and each hides the foot of those behind it. They are largest where a drift is thickest, and
// moss shows in its gaps.
std::vector<laid_picture> cushions_in(const map_generator& map, const cell_area& view)
{
    static const sprite_id flowers("s_floor_bog_flowers");
    constexpr int apart = 21, rows_apart = 11, kinds = 3, white_tufts = 0, golden = 1, single = 2, large = 4;
    constexpr double wet_below = 0.25, thin = 0.3, bare_moss = 0.42, pale = 0.55;
    constexpr std::array<double, kinds> gaps{0.5, 0.2, 0};  // cotton grass stands in islands, and heather in whole carpets
    const int sizes = std::max(1, sprite_info(flowers).frames / kinds);
    const point from = cell{view.left - 1, view.top - 1}.corner(), to = cell{view.right + 2, view.bottom + 2}.corner();
    std::vector<laid_picture> found;
    each_cell(
        {cell_of(from.x, apart), cell_of(from.y, rows_apart), cell_of(to.x, apart), cell_of(to.y, rows_apart)}, [&](cell one) {
            random_source looks = looks_of(one);
            const double aside = double(looks.whole(-4, 4)), down = double(looks.whole(-2, 2));
            const point at{(one.column + 0.5 * (one.row % 2 != 0)) * apart + aside, one.row * rows_apart + down};
            const cell c = cell_at(at);
            if (!map.grid_tile.inside(c.column, c.row) || !map.is_walkable(c.column, c.row))
                return;
            const ground_shown& ground = ground_shown_on(map, c);
            const double thickness = ground.flowers.thickness;
            const int kind = ground.height < wet_below ? white_tufts : ground.flowers.kind;
            if (thickness <= 0 || ground.floor == floor_kind::dirt || is_paved(ground.floor))
                return;
            const double fullness = thickness - 2 * std::max(0.0, meander(at * 2.4) - bare_moss) - gaps[std::size_t(kind)];
            const bool is_single = fullness < thin;
            if (fullness <= 0 || (is_single && looks.chance(45)))
                return;
            const int size = is_single ? int(looks.whole(0, single - 1))
                                       : std::clamp(single + int(fullness * large) - int(looks.whole(0, 2)), single, sizes - 1);
            const colour light = light_on(at, kind == golden);
            found.push_back({flowers, double(kind * sizes + size), at, either_way(looks),
                kind == white_tufts ? mix_colours(light, white, pale) : light});
        });
    std::ranges::stable_sort(found, {}, [](const laid_picture& one) { return one.at.y; });
    return found;
}

}

void draw_bog_flowers(const map_generator& map, const cell_area& view)
{
    for (const laid_picture& cushion : kept->in(view, [&] { return cushions_in(map, view); }))
        cushion.draw();
}
