/*
 * Puts together the behaviour tree of a human NPC from the actions of the other modules. The top
 * level lists what an NPC may do from the most to the least urgent, each entry behind a gate that
 * reads the execution record, with idling at the end. In combat a tactic is chosen first and
 * stored in the record, and `execute_tactic` then picks the action that belongs to it. The small
 * helpers at the top only wrap gates and actions in the form that the tree takes. The whole is
 * built once and shared, so the tree itself holds no state of any NPC.
 */
#include "ai/behaviours/human_tree.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/aim_reaction.h"
#include "ai/behaviours/daily_life/return_home.h"
#include "ai/behaviours/daily_life/routes.h"
#include "ai/behaviours/daily_life/routines.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/behaviours/fighting/angles.h"
#include "ai/behaviours/fighting/covering_fire.h"
#include "ai/behaviours/fighting/grenade_tactic.h"
#include "ai/behaviours/fighting/hit_reaction.h"
#include "ai/behaviours/fighting/peek.h"
#include "ai/behaviours/fighting/reload.h"
#include "ai/behaviours/fighting/shoot.h"
#include "ai/behaviours/fighting/shoot_retreat.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/moving/combat_move.h"
#include "ai/behaviours/moving/defense.h"
#include "ai/behaviours/moving/flank.h"
#include "ai/behaviours/moving/peek_reposition.h"
#include "ai/behaviours/moving/position.h"
#include "ai/behaviours/moving/prepared_approach.h"
#include "ai/behaviours/moving/scatter.h"
#include "ai/behaviours/moving/suppression.h"
#include "ai/behaviours/moving/withdrawal.h"
#include "ai/behaviours/searching/assignments.h"
#include "ai/behaviours/searching/chase.h"
#include "ai/behaviours/searching/interception.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/searching/search.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/tactic_choice.h"
#include "ai/core/execution.h"
#include "core/find.h"

namespace {

using ai::action;
using ai::tactic;

// The reload action has no limit of its own for the work on the gun, only for the walk, so the
// tree sets one around it.
constexpr double longest_reload_seconds = 8;

// Lets a gate be an ordinary question about the execution record. The gate is captured by value,
// because the branch lives on in the tree after this call has returned.
template <typename Gate> ai::bt_branch when(Gate gate, ai::bt_definition child)
{
    return ai_bt_branch([gate](ai::bt_context& context) { return gate(execution_of(context)); }, std::move(child));
}

// Its gate is always open, so it belongs at the end of a list; a branch after it would never get
// its turn.
ai::bt_branch otherwise(ai::bt_definition child)
{
    return ai_bt_branch([](ai::bt_context&) { return true; }, std::move(child));
}

// One action may serve several tactics, as `combat_move` does for strafing and spacing. The list
// is copied into the gate, since the argument is gone by the time the tree runs.
ai::bt_branch on(std::vector<tactic> tactics, ai::bt_definition child)
{
    const auto chosen = [tactics](const ai::execution_record& e) { return contains(tactics, e.combat.tactic); };
    return when(chosen, std::move(child));
}

// For actions that need nothing beyond the common enter and exit, so only the update differs.
ai::bt_definition plain(action name, ai::action_update update)
{
    return ai_bt_action(name, ai_human_action_enter, std::move(update), ai_human_action_exit);
}

// These moves differ only in how they begin: the enter function sets them up, and all share one
// update and one exit. A change to `ai_human_adapt_move` therefore touches each of them,
// suppression cover included.
ai::bt_definition adaptation(action name, ai::action_enter enter)
{
    return ai_bt_action(name, std::move(enter), ai_human_adapt_move, ai_human_adapt_exit);
}

// Relocation and finding an angle are the same behaviour under two names, so they can be told
// apart by action name.
ai::bt_definition gain_angle(action name)
{
    return ai_bt_action(name, ai_human_gain_angle_enter, ai_human_gain_angle, ai_human_gain_angle_exit);
}

// Puts a preparation before the approach, as a sequence: the approach starts only after the
// preparation has succeeded.
ai::bt_definition prepared(ai::bt_definition approach, ai::action_enter enter = ai_human_prepare_enter)
{
    // Must be read before the `std::move` below, which may leave the name of `approach` empty.
    const std::string name = approach.name + "_prepared";
    return ai_bt_sequence(name,
        {ai_bt_action(action::prepare_advance, std::move(enter), ai_human_prepare_update, ai_human_prepare_exit),
            std::move(approach)});
}

// For moves that don't always lead towards the enemy. The optional enter takes the place of the
// normal one, while update and exit stay the same.
ai::bt_definition prepared_if_forward(ai::bt_definition move)
{
    return prepared(std::move(move), ai_human_prepare_optional_enter);
}

// Used both as the advance tactic and for regaining a lost contact; each call builds a definition
// of its own.
ai::bt_definition chase()
{
    return prepared(ai_bt_action(action::chase, ai_human_chase_enter, ai_human_chase, ai_human_chase_exit));
}

// clang-format off
ai::bt_definition execute_tactic()
{
    // Each tactic stands in one branch only, so at most one of the `on` gates is open and their
    // order doesn't matter. A tactic without a branch falls through to plain shooting, which is
    // why a new one needs its line here.
    return ai_bt_priority("execute_tactic", {
        on({tactic::shoot_retreat},        ai_bt_action(action::shoot_retreat, ai_human_shoot_retreat_enter,
                                                        ai_human_shoot_retreat_update, ai_human_shoot_retreat_exit)),
        on({tactic::panic},                ai_bt_action(action::panic, ai_human_panic_enter, ai_human_hit_update, ai_human_hit_exit)),
        on({tactic::scatter},              adaptation(action::scatter, ai_human_scatter_enter)),
        on({tactic::relocation},           gain_angle(action::relocation)),
        on({tactic::defensive_reposition}, ai_bt_action(action::defensive_reposition, ai_human_defense_enter,
                                                        ai_human_defense_move, ai_human_defense_exit)),
        on({tactic::reload_push},          prepared(adaptation(action::reload_push, ai_human_reload_push_enter))),
        on({tactic::flash_push},           prepared(adaptation(action::flash_push, ai_human_flash_push_enter))),
        on({tactic::peek_reposition},      adaptation(action::peek_reposition, ai_human_peek_reposition_enter)),
        on({tactic::flank},                prepared(adaptation(action::flank, ai_human_flank_enter))),
        on({tactic::interception},         ai_bt_action(action::interception, ai_human_intercept_enter,
                                                        ai_human_intercept, ai_human_intercept_exit)),
        on({tactic::advance},              chase()),
        on({tactic::angle},                gain_angle(action::find_angle)),
        on({tactic::heal_push},            prepared(adaptation(action::heal_push, ai_human_heal_push_enter))),
        on({tactic::covering_fire},        ai_bt_action(action::covering_fire, ai_human_covering_enter,
                                                        ai_human_covering_update, ai_human_covering_exit)),
        on({tactic::hold_angle},           ai_bt_action(action::hold_angle, ai_human_action_enter,
                                                        ai_human_hold_angle, ai_human_hold_angle_exit)),
        on({tactic::peek},                 ai_bt_action(action::peek, ai_human_peek_enter, ai_human_peek, ai_human_peek_exit)),
        on({tactic::grenade},              ai_bt_action(action::grenade, ai_grenade_enter, ai_grenade_update, ai_grenade_exit)),
        on({tactic::strafe, tactic::spacing},
            prepared_if_forward(ai_bt_action(action::combat_move, ai_human_combat_move_enter,
                                             ai_human_combat_move, ai_human_combat_move_exit))),
        on({tactic::cover, tactic::push, tactic::reposition},
            prepared_if_forward(ai_bt_action(action::position, ai_human_position_enter, ai_human_position, ai_human_position_exit))),
        otherwise(plain(action::shoot, ai_human_shoot)),
    });
}

// What to do about an enemy that is out of reach of the combat branch. An investigation comes
// before holding, holding before a chase, and the search is last. Its gate is the same one that
// let the NPC into this list, so it catches what the others leave.
ai::bt_definition recover_contact()
{
    return ai_bt_priority("recover_contact", {
        when(ai_investigation_ready, prepared(ai_bt_action(action::investigate, ai_investigation_enter,
                                                           ai_investigation_update, ai_investigation_exit))),
        when(ai_human_should_hold,   plain(action::hold_position, ai_human_hold)),
        when(ai_human_can_chase,     chase()),
        when(ai_human_can_search,    prepared(ai_bt_action(action::search, ai_human_search_enter,
                                                           ai_human_search, ai_human_search_exit))),
    });
}

ai::bt_definition human()
{
    // The order is the priority, and moving a line changes behaviour. A reaction to a hit comes
    // before reloading, and reloading before combat, so an NPC with an empty gun doesn't first
    // choose a tactic. Combat is a sequence because `execute_tactic` reads the tactic that
    // `choose_tactic` has just stored. The duties of daily life come after combat and search, so
    // they wait until neither applies.
    return ai_bt_priority("human", {
        when(ai_compat_danger,       ai_bt_action(action::danger, ai_compat_danger_enter, ai_compat_danger_update, ai_compat_danger_exit)),
        when(ai_assignments_pending, ai_bt_action(action::assignment, ai_assignments_enter, ai_assignments_update, ai_assignments_exit)),
        when(ai_human_hit_due,       ai_bt_action(action::hit_reaction, ai_human_hit_enter, ai_human_hit_update, ai_human_hit_exit)),
        when(ai_withdrawal_ready,    ai_bt_action(action::withdraw, ai_withdrawal_enter, ai_withdrawal_update, ai_withdrawal_exit)),
        when(ai_human_need_reload,   ai_bt_timeout("reload_deadline", longest_reload_seconds,
                                         ai_bt_action(action::reload, ai_human_reload_enter, ai_human_reload, ai_human_reload_exit))),
        when(ai_human_can_suppress,  adaptation(action::suppression_cover, ai_human_suppression_enter)),
        when(ai_human_can_combat,    ai_bt_sequence("engage_target", {
                                         ai_bt_action(action::choose_tactic, nullptr, ai_human_choose_tactic, nullptr),
                                         execute_tactic()})),
        when(ai_human_can_search,    recover_contact()),
        when(ai_aim_reaction_ready,  plain(action::aim_reaction, ai_aim_reaction_update)),
        when(ai_routes_pending,      ai_bt_action(action::route, ai_routes_enter, ai_routes_update, ai_routes_exit)),
        when(ai_human_should_return, ai_bt_action(action::return_assignment, ai_human_return_enter, ai_human_return, ai_human_action_exit)),
        when(ai_scene_assignments_ready, ai_bt_action(action::scene_assignment, ai_scene_assignments_enter,
                                                      ai_scene_assignments_update, ai_scene_assignments_exit)),
        when(ai_routines_ready,      ai_bt_action(action::routine, ai_routines_enter, ai_routines_update, ai_routines_exit)),
        otherwise(plain(action::idle, ai_human_wait)),
    });
}
// clang-format on

}

const ai::bt_tree& ai_human_basic_tree()
{
    // Built on the first call and kept until the program ends, so the returned reference stays
    // valid. Since all callers get the same tree, whatever belongs to one NPC has to be kept in
    // its slots and its execution record.
    static const ai::bt_tree tree = ai_bt_tree(human());
    return tree;
}
