#pragma once
// Searches for places to go in a fight, among the cells near the NPC. Each tests hundreds of lines of sight, so call them when
// a decision is due and not in every frame.

#include "core/geometry.h"

#include <optional>
#include <vector>

class npc;

// These set `move_point`.
void enemy_search_cover_position(npc& self);  // behind a wall a short way off; its own place when there is none
void enemy_change_cover(npc& self);           // behind a wall farther off; unchanged when there is none
bool enemy_search_shoot_position(npc& self);  // with a view of the last seen point; unchanged, and false, when there is none

std::optional<point> enemy_change_cover_2(const npc& self);  // returns a place like that of enemy_change_cover()

std::optional<point> any_place_of(const std::vector<point>& found);  // one at random; none when the list is empty
