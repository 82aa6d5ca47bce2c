#pragma once
// Who comes to a map besides those that its buildings bring: travelling groups, and the waves inside the mall and the city.
// The tables are made for each room from the quests as they stand at their first use.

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
    std::string_view quest_req = {};  // must be complete
    bool unique = false;              // at most one such group in a raid
};
std::span<const dynamic_npc_kind> dynamic_npc_kinds();
constexpr int dynamic_boss_arman = 9, dynamic_boss_phantom = 10;

std::vector<int> dynamic_npc_weights(area_id area);  // by kind

struct wave_row {
    std::string_view object;
    int amount;  // created at one point, for one draw
    int weight;
    bool only_begin = false;  // comes with the map, never later
};

struct spawn_waves {
    std::vector<wave_row> rows;
    std::vector<point> points;  // the map generator notes them
};
spawn_waves& waves_of_this_map();  // without rows anywhere but in the mall and the city

void spawn_wave(const wave_row& row, point at);
