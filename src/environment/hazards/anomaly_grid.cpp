// Fire and gas in the path grid, and the AI's questions about them.

#include "engine/space/collision.h"
#include "engine/space/paths.h"
#include "environment/hazards/anomalies.h"
#include "environment/hazards/anomaly_emitters.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/map_generator.h"

namespace {

// Cells up to 8 px outside a hazard's box are blocked too. Blocking and the test for other hazards
// must share this margin, or a cell that is still covered could be freed.
constexpr double path_cell = path_grid::cell_size, margin = 8;
constexpr asking by_boxes{.compare = shapes::boxes, .seen = who::asleep_too};

kind_filter hazards() { return {anomaly_fire_kind, anomaly_gas_kind}; }

rectangle pixels_of(int column, int row, double around = 0)
{
    return {column * path_cell - around, row * path_cell - around, (column + 1) * path_cell - 1 + around,
        (row + 1) * path_cell - 1 + around};
}

bool anomaly_grid_cell_blocked_by_world(int column, int row)
{
    if (in_rectangle(pixels_of(column, row), {family::solid, family::solid_can_see}))
        return true;
    const map_generator* map = raid_map();
    if (!map)
        return false;
    // Rows within the tile grid are judged by its walls. Rows past its end belong to the indoor
    // floor layer, where a void tile blocks.
    if (row < map->grid_tile.rows())
        return map->grid_tile.get(column, row) == worldgen::wall;
    return map->layer_tileset_floor_indoor && map->layer_tileset_floor_indoor->get(column, row) == worldgen::void_tile;
}

bool anomaly_grid_other_emitter_covers(const instance& self, int column, int row)
{
    // The hazard that is going still exists while it cleans up, so it must be left out or it would
    // hold its own cells.
    asking how = by_boxes;
    how.except = &self;
    return in_rectangle(pixels_of(column, row, margin), hazards(), how) != nullptr;
}

}

bool anomaly_hazard_at_point(point p) { return at_point(p, hazards(), by_boxes) != nullptr; }
bool anomaly_hazard_near_point(point p, double radius) { return in_circle(p, radius, hazards(), by_boxes) != nullptr; }
bool anomaly_hazard_on_line(point from, point to) { return blocked(from, to, hazards(), by_boxes); }

void anomaly_grid_block_all()
{
    const kind_filter all = hazards();
    for (const kind_id kind : all.kinds())
        for (instance& patch : each(kind, who::asleep_too))
            if (auto* hazard = dynamic_cast<blocking_anomaly*>(&patch))
                hazard->anomaly_grid_block();
}

void blocking_anomaly::on_create()
{
    anomaly_emitter::on_create();
    anomaly_grid_block();
    // The ground is checked one step later through the timer. A hazard that overlaps something
    // solid is then destroyed, and on_destroy gives its cells back.
    set_timer(timer_check_ground, 1);
}

void blocking_anomaly::on_timer(int number)
{
    if (number != timer_check_ground)
        anomaly_emitter::on_timer(number);
    else if (overlap(*this, family::solid))
        destroy(id());
}

void blocking_anomaly::on_destroy()
{
    anomaly_emitter::on_destroy();
    anomaly_grid_unblock();
}

void blocking_anomaly::anomaly_grid_block()
{
    path_grid* paths = room_path_grid();
    if (!paths)
        return;
    const rectangle box = bounding_box();
    // The range is clamped to the grid, so a hazard at the border does not index outside it.
    const int left = std::max(0, cell_of(box.left - margin, path_cell)), top = std::max(0, cell_of(box.top - margin, path_cell));
    const int right = std::min(paths->columns() - 1, cell_of(box.right - 1 + margin, path_cell));
    const int bottom = std::min(paths->rows() - 1, cell_of(box.bottom - 1 + margin, path_cell));
    blocked_cells_.clear();
    // Cells that the world blocks are skipped, so that freeing this hazard's cells cannot open a
    // wall. Cells that another hazard has blocked are listed again here, which lets whichever goes
    // last free them.
    for (int column = left; column <= right; ++column)
        for (int row = top; row <= bottom; ++row)
            if (!anomaly_grid_cell_blocked_by_world(column, row)) {
                paths->block_cell(column, row);
                this_room().grid_motion.set(column, row, -1);
                blocked_cells_.emplace_back(column, row);
            }
}

void blocking_anomaly::anomaly_grid_unblock()
{
    path_grid* paths = room_path_grid();
    // The list is emptied before the loop, so a second call frees nothing. World and neighbours
    // are asked again now, since either may have changed since the cells were blocked.
    for (const auto& [column, row] : std::exchange(blocked_cells_, {}))
        if (paths && !anomaly_grid_cell_blocked_by_world(column, row) && !anomaly_grid_other_emitter_covers(*this, column, row)) {
            paths->free_cell(column, row);
            this_room().grid_motion.set(column, row, 0);
        }
}
