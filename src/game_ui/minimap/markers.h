#pragma once
// The marks on the PDA's map. They are dropped at the end of the room. A cell of 16 room pixels is 4 minimap pixels wide.

#include "core/geometry.h"

#include <string>
#include <vector>

constexpr double minimap_pixels_a_cell = 4, room_pixels_a_minimap_pixel = 4;

struct minimap_markers {
    struct pin {
        point at;  // minimap pixels
        std::string id;
    };
    struct objective {
        point at;  // room pixels
        int quest_slot;
        std::string quest_id;
        int radius;  // cells
        int objective_index;
    };
    struct place_of_interest {
        point cell;
        int kind;  // of marker_kinds, game_ui/map_marks.h
    };

    std::vector<pin> pins;  // set by the player
    std::vector<objective> objectives;
    std::vector<point> extractions;  // room pixels
    std::vector<place_of_interest> places;
};
minimap_markers& minimap_markers_now();

void minimap_add_extraction_marker(point place);
void minimap_add_interesting_marker(double column, double row, int kind);
void minimap_remove_interesting_marker_by_id(int kind);  // all of that kind
void minimap_add_quest_marker(point place, int quest_slot, std::string quest_id, int radius, int objective_index = 0);
// The same, but the marker is placed at random near the objective. So its circle shows the area without giving the spot away.
void add_objective_map_to_list(point place, int quest_slot, std::string quest_id, int radius, int objective_index = 0);
