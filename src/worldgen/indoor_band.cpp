/*
 * Searches the grid of taken indoor cells for a free rectangle, row by row, and skips past
 * whatever stands in the way.
 */
#include "worldgen/indoor_band.h"

#include "worldgen/map_generator.h"

using worldgen::cell;

namespace {

std::optional<int> last_taken_column(const map_generator& map, const worldgen::cell_area& area)
{
    for (int column = area.right; column >= area.left; --column)
        if (map.grid_indoor.holds(column, area.top, column, area.bottom, true))
            return column;
    return std::nullopt;
}

}

std::optional<cell> find_free_indoor(const map_generator& map, int width, int height, int first_column, int first_row)
{
    for (int row = first_row; row <= map.g_indoor_h - height - indoor_margin; ++row)
        for (int column = first_column; column <= map.g_indoor_w - width - indoor_margin; ++column) {
            const std::optional<int> taken = last_taken_column(map, worldgen::area_of({column, row}, width, height));
            if (!taken)
                return cell{column, row};
            // The loop adds one more, so the search goes on right behind the obstacle. With column
            // 25 the last one taken, the next try is 26; no start before it could be free.
            column = *taken;
        }
    trace("Warning! Failed to place building");
    return std::nullopt;
}
