#pragma once
// Places to go in a fight, among the cells near the NPC. They test hundreds of lines of sight: for decisions, not for every
// frame.

#include "core/geometry.h"

#include <optional>
#include <vector>

class npc;

// These set `move_point`.
void enemy_search_cover_position(npc& self);  // behind a wall a short way off; its own place when there is none
void enemy_change_cover(npc& self);           // behind a wall farther off; unchanged when there is none
bool enemy_search_shoot_position(npc& self);  // with a view of the last seen point; unchanged, and false, when there is none

std::optional<point> enemy_change_cover_2(const npc& self);  // the place itself, for the weighted AI

std::optional<point> any_place_of(const std::vector<point>& found);  // drawn at random
