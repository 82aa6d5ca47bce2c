#pragma once
// An NPC keeps a memory of the fight with its contact: where it shot from, where it came under fire, where the enemy keeps
// showing up, and the spots that it has given up. Only profiles that relocate have one.

#include "engine/world/instance.h"

#include <string_view>
#include <vector>

namespace ai {

struct execution_record;

// Why an NPC wants to fight from elsewhere.
enum class relocation_reason {
    none,
    hunter_change_angle,
    stalled_contact,
    player_focused_on_ally,
    ally_covering_fire,
    position_under_fire,
    failed_peek,
    repeated_enemy_peek,
    relocate_after_exchange,
    failed_local_angle,
    seek_new_angle,
    count
};
std::string_view name_of(relocation_reason reason);  // empty for none

struct remembered_spot {
    point place;
    double at = -1000;
};

struct combat_memory {
    handle<> target = {};
    remembered_spot shot = {}, pressure = {}, seen = {}, probe = {};  // the last of each
    relocation_reason pressure_reason = relocation_reason::none;
    int peeks = 0;               // appearances of the contact at the same patch, up to 3
    double consumed_at = -1000;  // the end of the last real relocation; what happened before it is no reason for another
    std::vector<remembered_spot> retired = {};  // up to 3, the oldest first
    int cover_count = 0;                        // of the probe's 8 rays, those that met a wall
};

}

// Null without a contact, and for profiles that never relocate. For a new contact it begins an empty memory.
ai::combat_memory* ai_human_memory(ai::execution_record& e);

void ai_human_memory_sight(ai::execution_record& e, point seen, bool new_exposure);
void ai_human_memory_shot(ai::execution_record& e);
void ai_human_memory_retire(ai::execution_record& e, point place, double at);
void ai_human_memory_pressure(ai::execution_record& e, ai::relocation_reason reason, double age = 0);

bool ai_human_memory_avoid(ai::execution_record& e, point place);  // true when it lies in a spot that was given up lately
ai::relocation_reason ai_human_memory_reason(ai::execution_record& e);
