#pragma once
// The older AI. It drives only NPCs of the faction "Mutants" that a mod puts into the state `human_general`. Every few frames
// it proposes sub-states (sub_states.h), and the one with the greatest weight wins.
//
//     weighted_ai.cpp         the weights, the frame, and when one sub-state replaces another
//     weighted_mind.h         the data that it keeps about an NPC
//     weighted_hearsay.cpp    what an NPC learns from its allies
//     weighted_proposals.cpp  when each sub-state is proposed
//     weighted_searches.h     the places that are proposed
//     weighted_actions.cpp    what each sub-state does

#include "npc/actors/npc.h"
#include "npc/weighted_ai/weighted_mind.h"

#include <optional>

void ai_legacy_mutant_general(npc& self);  // one frame
void leave_weighted_ai(npc& self);         // called when another AI takes the NPC over

double sub_ai_peso(int sub_state);  // the weight of a sub-state
bool sub_ai_stop(int sub_state);    // true when one with a greater weight may interrupt it

// The result of a decision: the proposed sub-state with the greatest weight, and the places and things that it may need.
struct weighted_choice {
    void propose(int sub_state);  // the first of several with the same weight counts

    std::optional<int> heaviest;
    std::optional<point> cover, new_cover, shoot_position, range_position, aim_point, hiding_place;
    std::optional<point> crowding_ally;
    item_id grenade = no_item;
};

weighted_choice weigh_options(npc& self);
void begin_sub_state(npc& self, const weighted_choice& choice);
void run_sub_state(npc& self);  // one frame; sets `state_finito` when the sub-state is over

// In spite of its name, the NPC learns here what allies nearby know. It tells only those whom the newer AI drives.
void enemy_alert_others(npc& self);
const npc* crowding_ally(const npc& self);  // an ally that stands too close, or null
