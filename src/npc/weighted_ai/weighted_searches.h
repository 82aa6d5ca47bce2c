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

// The nearest place at a good distance from the last seen point. Searches once in 31 calls, and repeats that answer between.
std::optional<point> enemy_search_range_position(npc& self, const range_bands& bands);

// A place around a point with a view both of the point and of the NPC.
std::optional<point> enemy_search_aim_moving(const npc& self, point hideout);
