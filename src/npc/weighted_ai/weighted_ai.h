#pragma once
// The older AI, which still drives armed mutants. Every few frames it proposes sub-states (sub_states.h), and the heaviest wins.
//
//     weighted_ai.cpp         the weights, the frame, and when one sub-state replaces another
//     weighted_mind.h         what it keeps about an NPC
//     weighted_hearsay.cpp    what an NPC learns from its allies
//     weighted_proposals.cpp  what is proposed when
//     weighted_searches.h     the places that are proposed
//     weighted_actions.cpp    what each sub-state does

#include "npc/actors/npc.h"
#include "npc/weighted_ai/weighted_mind.h"

#include <optional>

void ai_legacy_mutant_general(npc& self);  // one frame
void leave_weighted_ai(npc& self);         // another mind drives the NPC from now on

double sub_ai_peso(int sub_state);  // its weight
bool sub_ai_stop(int sub_state);    // a heavier one may interrupt it

// The heaviest proposal of a decision, and the places that were found on the way.
struct weighted_choice {
    void propose(int sub_state);  // of equal weights the first stays

    std::optional<int> heaviest;
    std::optional<point> cover, new_cover, shoot_position, range_position, aim_point, hiding_place;
    std::optional<point> crowding_ally;
    item_id grenade = no_item;
};

weighted_choice weigh_options(npc& self);
void begin_sub_state(npc& self, const weighted_choice& choice);
void run_sub_state(npc& self);  // sets `state_finito` when it is done

void enemy_alert_others(npc& self);         // it learns what allies nearby know
const npc* crowding_ally(const npc& self);  // one that stands too close
