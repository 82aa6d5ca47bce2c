/*
 * Works out pool depths in half cells and keeps them block by block. `depth_at` measures a block
 * when it is first asked for with a test: the soaked ground is flooded, rounded off and rid of
 * puddles, then deepened inwards from its edges. `prepare` has to size the grid of blocks before
 * that. The basins are a separate matter, found anew from the place at each call.
 */
#include "worldgen/ground/power_plant/pool_depths.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

using namespace worldgen;
using namespace pool_depths;

namespace {

// Depths are measured block by block, when a block is first seen.
constexpr int block_size = 32, beyond_block = 8;  // whatever lies farther away changes no depth in the block
constexpr box_of_places basins{31, 21, 84};
constexpr int salt_of_basins = 703;
using depth_grid = grid<std::uint8_t>;
room_state<grid<depth_grid>> blocks;

// Corners wear off, and notches fill up.
void round_off(depth_grid& depths)
{
    // Counts come from a copy, so cells already changed don't sway their neighbours. The cell
    // counts itself, so 5 of 9 is a majority.
    const depth_grid before = depths;
    each_cell(whole(depths), [&](cell c) {
        int near = 0;
        each_cell(area_of(c).grown(1), [&](cell other) { near += before.get(other); });
        depths.set(c, near >= 5);
    });
}

void deepen(depth_grid& depths, int depth)
{
    // Calls must come with rising depths, since each one builds on the last. Across a pool five
    // cells wide, 1 1 1 1 1 becomes 1 2 2 2 1, then 1 2 3 2 1.
    const depth_grid before = depths;
    each_cell(whole(depths), [&](cell c) {
        const auto lies_inside = [&](cell way) { return before.get(c + way) >= depth; };
        if (before.get(c) == depth && std::ranges::all_of(headings, lies_inside))
            depths.set(c, std::uint8_t(depth + 1));
    });
}

// A puddle would be nothing but a shore.
void dry_up_puddles(depth_grid& flooded)
{
    constexpr int deep_enough = 3, near = 3;
    // The deepening happens on a copy, so that `flooded` still holds nothing but 0 and 1.
    depth_grid depths = flooded;
    for (int depth = 1; depth < deep_enough; ++depth)
        deepen(depths, depth);
    each_cell(whole(flooded), [&](cell c) {
        bool is_near_the_deep = false;
        each_cell(
            area_of(c).grown(near), [&](cell other) { is_near_the_deep = is_near_the_deep || depths.get(other) == deep_enough; });
        if (!is_near_the_deep)
            flooded.set(c, 0);
    });
}

// Bays and tongues of land, and islands where the ground rises within a pool.
bool is_flooded(point place, const pool_test& is_soaked)
{
    constexpr double swing = 15, island_from = 0.42, to_the_shore = 36;
    const point bend{meander(place * 2.1), meander({place.y * 2.3, place.x * 1.9})};
    // Islands need soaked ground 36 pixels away along all headings, which keeps them off the
    // shore.
    const auto is_open = [&](cell way) { return is_soaked(place + way.as_point() * to_the_shore); };
    return is_soaked(place + bend * swing)
        && (meander({place.y * 1.9 + 40, place.x * 1.7}) < island_from || !std::ranges::all_of(headings, is_open));
}

depth_grid measured(cell corner, const pool_test& is_soaked)
{
    constexpr int size = block_size + 2 * beyond_block;
    depth_grid depths(size, size, 0, 0);
    each_cell(whole(depths), [&](cell c) {
        depths.set(c, is_flooded(middle_of(corner + c + cell{-beyond_block, -beyond_block}), is_soaked));
    });
    // Rounding writes only 0 or 1, so it must come before the deepening, which it would wipe out.
    round_off(depths);
    round_off(depths);
    dry_up_puddles(depths);
    for (int depth = 1; depth < deepest; ++depth)
        deepen(depths, depth);
    return depths;
}

}

std::vector<cell> pool_depths::middles_of_basins(const cell_area& view)
{
    std::vector<cell> middles;
    each_large_place(view, basins, salt_of_basins, [&](cell middle, random_source&) { middles.push_back(middle); });
    return middles;
}

bool pool_depths::lies_in_a_basin(point place)
{
    constexpr double smallest = 64, largest = 108, flat = 0.66, bays = 0.34, beside = 1.25, smaller = 0.42;
    const double lobes = 1 + bays * meander(place * 1.3 + point{70, 30});
    bool is_inside = false;
    each_large_place(area_of(cell_at(place)), basins, salt_of_basins, [&](cell middle, random_source& looks) {
        const double size = looks.real(smallest, largest), turn = looks.real(0, 2 * std::numbers::pi);
        const auto lies_in = [&](point basin, double reach) {
            return std::hypot(place.x - basin.x, (place.y - basin.y) / flat) < reach * lobes;
        };
        // With a size of 100 and even lobes, the pond's middle lies 125 pixels away if the turn is
        // level, and its reach is 42, so it overlaps the basin.
        const point pond = middle.middle() + point{std::cos(turn), std::sin(turn) * flat} * (size * beside);
        is_inside = is_inside || lies_in(middle.middle(), size) || lies_in(pond, size * smaller);
    });
    return is_inside;
}

void pool_depths::prepare(const map_generator& map)
{
    if (!blocks->columns())
        *blocks = {map.grid_tile_w * 2 / block_size + 1, map.grid_tile_h * 2 / block_size + 1, {}, {}};
}

int pool_depths::depth_at(cell half, const pool_test& is_soaked)
{
    const cell block = half / block_size;
    if (half.column < 0 || half.row < 0 || !blocks->inside(block))
        return 0;
    const cell corner{block.column * block_size, block.row * block_size};
    depth_grid& depths = blocks->cells()[std::size_t(block.row * blocks->columns() + block.column)];
    // An unseen block stays empty without a test, so a later call can still measure it. Once
    // measured, it keeps its depths whatever test is passed.
    if (!depths.columns() && is_soaked)
        depths = measured(corner, is_soaked);
    // Half column 40 lies in block 1, whose corner is 32, and is read from column 40 - 32 + 8 =
    // 16.
    return depths.columns() ? depths.get(half.column - corner.column + beyond_block, half.row - corner.row + beyond_block) : 0;
}
