/*
 * Holds the map's markers for the current room and adds to or removes from their lists. Places are
 * stored as given, in the unit of each list, but add_objective_map_to_list first moves an
 * objective to a random cell nearby and then hands it to minimap_add_quest_marker.
 */
#include "game_ui/minimap/markers.h"

#include "core/lifetime.h"
#include "core/random.h"
#include "worldgen/map_generator.h"

namespace {

room_state<minimap_markers> all_markers;

// Returns a random walkable cell near another one, or that cell itself when none is found.
point cell_near(point cell, int farthest)
{
    constexpr int tries = 32;
    const map_generator* map = raid_map();
    for (int i = 0; i < tries; ++i) {
        const auto away = double(game_random().whole(0, farthest));
        const point candidate = cell + step_towards(double(game_random().whole(0, 360)), away);
        // Without a raid map the first candidate is taken unchecked.
        if (!map || map->is_walkable(worldgen::cell_at(candidate, 1)))
            return candidate;
    }
    return cell;
}

}

minimap_markers& minimap_markers_now() { return *all_markers; }

void minimap_add_extraction_marker(point place) { all_markers->extractions.push_back(place); }
void minimap_add_interesting_marker(double column, double row, int kind) { all_markers->places.push_back({{column, row}, kind}); }

void minimap_remove_interesting_marker_by_id(int kind)
{
    std::erase_if(all_markers->places, [&](const auto& place) { return place.kind == kind; });
}

void minimap_add_quest_marker(point place, int quest_slot, std::string quest_id, int radius, int objective_index)
{
    all_markers->objectives.push_back({place, quest_slot, std::move(quest_id), radius, objective_index});
}

void add_objective_map_to_list(point place, int quest_slot, std::string quest_id, int radius, int objective_index)
{
    // Radius 8 allows a shift of int(8 * 1.5 / 2) = 6 cells, less than the radius, so the circle
    // still covers the objective.
    const point cell = cell_near(worldgen::cell_at(place).as_point(), int(radius * 1.5 / 2));
    minimap_add_quest_marker(cell * worldgen::tile_size, quest_slot, std::move(quest_id), radius, objective_index);
}
