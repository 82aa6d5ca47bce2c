#pragma once
// Finds places on the outdoor map where a group may be put, or to which it may be sent. Each is the middle of a free cell.
// Random places are tried; when none of them is good, nothing is returned.

#include "ai/roaming/state.h"

bool ai_roaming_cell_is_free(point in_cell);
bool ai_roaming_is_cut_off(point place);     // an island or a closed yard: no way leads from it to an exit
bool ai_roaming_is_on_the_map(point place);  // also false for numbers that are not finite

std::vector<point> ai_roaming_spawn_points(point around);  // in sight of it; never empty
std::optional<point> ai_roaming_pick_destination(point from);
std::optional<point> ai_roaming_pick_cell_near(point place, double min_px, double max_px);
std::optional<point> ai_roaming_pick_arrival_position(const ai::roaming_room_state& state);  // at an edge, far from the player
point ai_roaming_path_start(const npc& who);  // the middle of its cell, or of a free one beside it
