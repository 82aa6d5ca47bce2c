#pragma once
// Places to go in a fight, among the cells near the NPC. They test hundreds of lines of sight: for decisions, not for every
// frame.

#include "core/geometry.h"

#include <optional>

class grenade;
class npc;
struct range_bands;

// These set `move_point`.
void enemy_search_cover_position(npc& self);  // behind a wall a short way off; its own place when there is none
void enemy_change_cover(npc& self);           // behind a wall farther off; unchanged when there is none
bool enemy_search_shoot_position(npc& self);  // with a view of the last seen point; unchanged, and false, when there is none

std::optional<point> enemy_change_cover_2(const npc& self);
std::optional<point> enemy_search_cover_position_2(const npc& self);  // out of the target's sight
std::optional<point> enemy_search_shoot_position_2(const npc& self);  // in the target's sight
std::optional<point> enemy_search_cover_grenade(const npc& self, const grenade& danger);

// The nearest place at a good distance from the last seen point. Searches once in 31 calls, and repeats that answer between.
std::optional<point> enemy_search_range_position(npc& self, const range_bands& bands);

// A place around a point with a view both of the point and of the NPC.
std::optional<point> enemy_search_aim_moving(const npc& self, point hideout);
