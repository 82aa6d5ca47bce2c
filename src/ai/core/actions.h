#pragma once
// The actions of a person's tree, by which the dispatch and the tactics tell what is running.

#include "ai/tree/behaviour_tree.h"

namespace ai {

struct execution_record;

enum class action : std::uint8_t {
    none,  // between two actions
    danger,
    assignment,
    hit_reaction,
    withdraw,
    reload,
    suppression_cover,
    choose_tactic,
    shoot_retreat,
    panic,
    scatter,
    relocation,
    defensive_reposition,
    prepare_advance,
    reload_push,
    flash_push,
    heal_push,
    peek_reposition,
    flank,
    interception,
    chase,
    find_angle,
    covering_fire,
    hold_angle,
    peek,
    grenade,
    combat_move,
    position,
    shoot,
    investigate,
    hold_position,
    search,
    aim_reaction,
    route,
    return_assignment,
    scene_assignment,
    routine,
    idle,
    count
};
std::string_view name_of(action which);  // empty for none

// The callbacks of an action. They are called like those of any tree, but get the NPC's record instead of the tree's context.
using action_enter = std::function<void(execution_record&, bt_slot&)>;
using action_update = std::function<bt_status(execution_record&, bt_slot&)>;
using action_exit = std::function<void(execution_record&, bt_slot&, bt_reason reason)>;

}

// Returns a node that carries the action's name and tag.
ai::bt_definition ai_bt_action(ai::action which, ai::action_enter enter, ai::action_update update, ai::action_exit exit);
