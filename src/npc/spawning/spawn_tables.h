#pragma once
// The NPCs that come to a map besides those of its buildings: travelling groups, and the waves in the mall and the city. The
// table of waves is made when a room first uses it, from the quests as they stand then.

#include "core/geometry.h"
#include "world/location.h"

#include <span>
#include <string_view>
#include <vector>

// A sort of travelling group. Its number is its place in `dynamic_npc_kinds`.
struct dynamic_npc_kind {
    std::string_view object;  // the kind of its members
    int amount;
    std::string_view roaming_template;
    std::string_view quest_req = {};  // a quest that must be complete
    bool unique = false;              // at most one such group in a raid
};
std::span<const dynamic_npc_kind> dynamic_npc_kinds();
constexpr int dynamic_boss_arman = 9, dynamic_boss_phantom = 10;

std::vector<int> dynamic_npc_weights(area_id area);  // the weight of each kind when groups are drawn for that map

struct wave_row {
    std::string_view object;
    int amount;  // created together, at one point
    int weight;
    bool only_begin = false;  // comes with the map, never later
};

struct spawn_waves {
    std::vector<wave_row> rows;
    std::vector<point> points;  // where waves may appear; the map generator adds them
};
spawn_waves& waves_of_this_map();  // has rows in the mall and the city only

void spawn_wave(const wave_row& row, point at);
