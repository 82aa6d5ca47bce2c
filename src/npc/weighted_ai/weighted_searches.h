#pragma once
// Places to go for the weighted AI, among the cells near the NPC.

#include "core/geometry.h"

#include <optional>

class grenade;
class npc;
struct range_bands;

std::optional<point> enemy_search_cover_position_2(const npc& self);  // out of the target's sight
std::optional<point> enemy_search_shoot_position_2(const npc& self);  // in the target's sight
std::optional<point> enemy_search_cover_grenade(const npc& self, const grenade& danger);

// Returns the nearest place from which the last seen point is within the gun's effective range. It searches once in 31 calls,
// and returns the same place in between.
std::optional<point> enemy_search_range_position(npc& self, const range_bands& bands);

// Returns a place from which nothing hides either `hideout` or the NPC. It is no nearer to `hideout` than the NPC is.
std::optional<point> enemy_search_aim_moving(const npc& self, point hideout);
