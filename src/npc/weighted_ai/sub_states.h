#pragma once
// The sub-states of the older, weighted AI. Each says what the NPC is doing, and `human_state_now` holds its number.

#include "core/find.h"
#include "npc/actors/npc.h"
#include "npc/weighted_ai/weighted_mind.h"

#include <initializer_list>

namespace sub_state {
// clang-format off
enum : int {
    none = -1,
    patrol = 0, idle, eat, drink, smoke, work, guard, campfire, guitar, go_back,
    follow_route = 10, shoot, cover, hit_cover, relocate, reposition, chase, close_in, assist, search,
    reload = 20, look,
    listen = 23, aim, aim_moving, spread_out, hit_cover_wait, check_body, space_out,
    evade = 30, flashed, grenade, shelter,
    watch = 36, warn, approach,
};
// clang-format on
}

inline bool in_sub_state(const npc& self, std::initializer_list<int> codes)
{
    return contains(codes, self.weighted->human_state_now);
}
