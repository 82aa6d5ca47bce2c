#pragma once
// "aim_reaction": people who are not the player's enemies stop, turn and warn the player who points a gun at them or at their
// group. An NPC to which the player talks also stops and turns, without a warning, and goes on after the talk.

#include "ai/tree/behaviour_tree.h"
#include "engine/world/instance.h"

#include <string_view>

class npc;
enum class relation : int;

namespace ai {

struct execution_record;

struct aim_reaction_record {
    handle<> aim_player;
    double aim_until = 0, aim_next_line_at = 0;
    bool aim_line_pending = false;
    bool aimed_at_ally = false;  // which of the two warnings is due
    int aim_checked_step = -1000;
};

}

relation ai_routines_player_relation(const npc& self, const instance& player);

// Both look for such a player now and then, and prolong the reaction when there is one.
bool ai_aim_reaction_refresh(ai::execution_record& e);  // true while the reaction lasts
bool ai_aim_reaction_ready(ai::execution_record& e);
ai::bt_status ai_aim_reaction_update(ai::execution_record& e, ai::bt_slot& slot);  // between the common enter and exit
