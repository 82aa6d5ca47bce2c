/*
 * Sorts water tiles by their number within a block of tiles, and tests whole areas cell by cell
 * until one fails.
 */
#include "worldgen/ground/pond_parts.h"

#include "worldgen/steps/water_tiles.h"

using namespace worldgen;

bool is_natural_water(tile shown) { return (shown & tile_index_mask) / tiles_a_block == natural_shore / tiles_a_block; }

bool is_open_water(tile shown)
{
    constexpr tile first_corner_of_land = 15;
    const tile number = (shown & tile_index_mask) % tiles_a_block;
    return is_natural_water(shown) && (number == open_water || number >= first_corner_of_land);
}

// Both edges of `area` count, and an area without cells passes as open.
bool is_open_around(const tile_map& water, const cell_area& area)
{
    for (int row = area.top; row <= area.bottom; ++row)
        for (int column = area.left; column <= area.right; ++column)
            if (!is_open_water(water.get(column, row)))
                return false;
    return true;
}
