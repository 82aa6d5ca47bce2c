#pragma once
// The tactic "grenade": a throw at the contact, or at the pocket where it is likely to hide. Mates reserve their throws, so a
// squad throws only one grenade at a time at the same target.

#include "ai/tree/behaviour_tree.h"
#include "engine/world/instance.h"

#include <array>
#include <optional>
#include <string_view>

class arms_grenade;

namespace ai {

struct execution_record;

struct grenade_choice {
    point aim = {};
    std::array<double, 3> weights{};  // of the three grenades that NPCs carry
    double total = 0;
};

struct grenade_operation {
    handle<> arms;
    bt_token token{};
    handle<> target;
    bool committed = false;       // the grenade has left the hand
    bool complete_action = true;  // false while another action drives the throw
};

struct grenade_record {
    std::optional<grenade_operation> operation;
    double retry_at = 0;
    std::string_view reason = "initial";  // the verdict of the last test
    std::optional<grenade_choice> choice;
};

}

// These three choose where to throw and what suits that place, and keep the choice and the verdict in the record.
bool ai_grenade_ready(ai::execution_record& e);
double ai_grenade_weight(ai::execution_record& e);
bool ai_grenade_isolated_opportunity(ai::execution_record& e);

bool ai_grenade_destination_safe(ai::execution_record& e, point landing, double radius = 80);  // a refusal becomes the verdict

void ai_grenade_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_grenade_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_grenade_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

bool ai_grenade_start(ai::execution_record& e, ai::bt_slot& slot, bool complete_action = true);
void ai_grenade_cancel(ai::execution_record& e);

// These are for the arms that play the throw. They call `ai_grenade_valid` before the grenade leaves the hand, and
// `ai_grenade_commit` afterwards.
bool ai_grenade_animation_step(arms_grenade& arms);  // false for arms of the older AI
bool ai_grenade_valid(const arms_grenade& arms);
void ai_grenade_commit(const arms_grenade& arms);
