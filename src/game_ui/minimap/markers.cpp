#include "game_ui/minimap/markers.h"

#include "core/lifetime.h"
#include "core/log.h"

namespace {

room_state<minimap_markers> markers;

}

minimap_markers& minimap_markers_now() { return *markers; }

void minimap_add_extraction_marker(point place) { markers->extractions.push_back(place); }
void minimap_add_interesting_marker(double column, double row, int kind) { markers->places.push_back({{column, row}, kind}); }

void minimap_remove_interesting_marker_by_id(int kind)
{
    std::erase_if(markers->places, [&](const auto& place) { return place.kind == kind; });
}

void minimap_add_quest_marker(point place, int quest_slot, std::string quest_id, int radius, int objective_index)
{
    markers->objectives.push_back({place, quest_slot, std::move(quest_id), radius, objective_index});
}

void add_objective_map_to_list(point, int, std::string, int, int) { NOT_BUILT("the map of the PDA"); }
