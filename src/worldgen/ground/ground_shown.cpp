/*
 * Combines the poison, lie and height at a cell's middle with the floor of a cell somewhat beside
 * it. The first question about a cell inside the map works this out and puts it into a grid, from
 * which later questions are answered. Cells outside have no place in the grid and are worked out
 * on each call.
 */
#include "worldgen/ground/ground_shown.h"

#include "core/lifetime.h"
#include "worldgen/ground/meander.h"
#include "worldgen/map_generator.h"

#include <optional>

using namespace worldgen;

namespace {

room_state<grid<std::optional<ground_shown>>> seen;

// The sides of patches swing far in long bends and a little in short ones.
cell cell_beside(cell c)
{
    constexpr double far = 18, little = 13;
    const point at = c.middle();
    // A factor below 1 makes the bend change more slowly along that axis, one above 1 faster.
    const point bend{meander({at.x / 3, at.y * 0.7}), meander({at.x * 0.7, at.y / 3})};
    const double bay = meander({at.y * 1.6, at.x * 1.3});
    return cell_at(at + bend * far + point{bay, -bay} * little);
}

bool is_paved(floor_kind kind) { return kind == floor_kind::concrete || kind == floor_kind::rail_bed; }

ground_shown look_at(const map_generator& map, cell c)
{
    const point middle = c.middle();
    ground_shown shown{blight_at(middle), lie_at(middle), height_at(middle), cell_beside(c)};
    const floor_kind own = map.grid_floor2.get(c.column, c.row);
    const floor_kind other = map.grid_floor2.get(shown.beside.column, shown.beside.row);
    shown.floor = is_paved(own) || is_paved(other) ? own : other;  // so that paving keeps its straight edges
    return shown;
}

}

ground_shown ground_shown_on(const map_generator& map, cell c)
{
    if (!map.grid_floor2.inside(c.column, c.row))
        return look_at(map, c);
    // No columns means that nothing has been kept yet, so the grid takes the map's size here,
    // before it is indexed.
    if (!seen->columns())
        *seen = {map.grid_floor2.columns(), map.grid_floor2.rows(), {}, {}};
    std::optional<ground_shown>& kept = seen->cells()[std::size_t(c.row) * std::size_t(seen->columns()) + std::size_t(c.column)];
    if (!kept)
        kept = look_at(map, c);
    return *kept;
}
