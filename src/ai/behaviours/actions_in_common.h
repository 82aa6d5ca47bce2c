#pragma once
// What the actions of people have in common: questions about the NPC, and functions that take the command over it, find a place
// for it and send it there.

#include "ai/core/commands.h"
#include "ai/tree/behaviour_tree.h"

namespace ai {
constexpr double at_place_px = 6;                 // an NPC so near to its cover or its home counts as being there
constexpr double stop_slack_px = 8;               // added to the distance at which a pursuit stops
constexpr double unmoved_cooldown_seconds = 0.5;  // the cooldown of a move that got nowhere
}

bool ai_human_ready(const ai::execution_record& e);    // the retry delay after a failed action is over
double ai_human_speed(const ai::execution_record& e);  // running, in px a frame
bool ai_human_in_cover(const ai::execution_record& e);
bool ai_human_can_shoot(const ai::execution_record& e);                               // it has rounds, and is not reloading
bool ai_human_contact_is(const ai::execution_record& e, handle<> target);             // and still valid
double ai_human_contact_age(const ai::execution_record& e);                           // seconds since it was last observed
bool ai_human_contact_sighted(const ai::execution_record& e, double within_seconds);  // by the NPC or a mate
double ai_human_aim_error(const ai::execution_record& e);                             // degrees between the gun and the contact
double ai_human_distance(const ai::execution_record& e, point place);
bool ai_human_withdrawing(const ai::execution_record& e);  // for as long as this is true it pursues nobody

// Most actions call the enter first and the exit last. They take and give back the command over the NPC.
void ai_human_action_enter(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_action_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

// Asks the position search for a place against the slot's `threat`. What is found is claimed and becomes the slot's `result`; a
// place that can't be claimed counts as none.
ai::query_status ai_human_take_place(ai::execution_record& e, ai::bt_slot& slot, ai::query_kind kind);
ai::path_status ai_human_go_to_place(ai::execution_record& e, ai::bt_slot& slot, bool sprint, double arrive_px = 2);
// Returns how near an NPC must come to the slot's place when that was chosen because it sees the threat from there. That view
// may be a narrow one, so an NPC that doesn't have it yet goes all the way.
double ai_human_near_enough_to_see(const ai::execution_record& e, ai::bt_slot& slot, double arrive_px);
ai::bt_status ai_human_status_of(ai::path_status move);  // arrival is success
void ai_human_give_up_place(ai::execution_record& e);    // gives back the claim and the push lease
