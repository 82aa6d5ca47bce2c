#pragma once
// Three dangers come before any fight: being blinded, a live grenade nearby, and an emission while outdoors.

#include "ai/tree/behaviour_tree.h"
#include "engine/world/instance.h"

namespace ai {

struct execution_record;

enum class danger_mode : std::uint8_t { none, flash, grenade, emission };

struct danger_record {
    int last_step = -1;
    danger_mode mode = danger_mode::none;
    handle<> grenade;
    handle<> fled;  // the last grenade that the NPC got away from
    int grenade_cursor = 0;
    bool emission_moved = false;  // the NPC has made its one dash for shelter
    double retry_at = 0;
    std::string_view last_reason = "initial";
};

}

void ai_compat_step(ai::execution_record& execution);
bool ai_compat_danger(const ai::execution_record& execution);

// The action "danger".
void ai_compat_danger_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_compat_danger_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_compat_danger_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
