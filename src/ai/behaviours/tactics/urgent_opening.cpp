/*
 * Breaks off the running action when a blinded or very close target calls for a new choice at
 * once. Both signs are checked against what is running, since an action that already answers the
 * opening should go on. On a break, the tree is aborted and the timers that could hold up the next
 * choice are cleared.
 */
#include "ai/behaviours/tactics/urgent_opening.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/core/execution.h"

namespace {

using ai::action;

bool right_in_front(const ai::execution_record& e)
{
    const auto& firing = e.config().firing;
    return e.knowledge.visible && ai_human_distance(e, e.knowledge.place) <= firing.close_reflex_distance_px
        && ai_human_aim_error(e) <= firing.close_reflex_angle_degrees;
}

bool yields_to_flash(const ai::execution_record& e)
{
    switch (e.running()) {
    // Shooting already serves a flash within reach, so it gives way only when the target is
    // further off.
    case action::shoot: return !ai_human_flash_close(e);
    case action::prepare_advance: return e.combat.tactic != ai::tactic::flash_push;
    case action::hold_angle:
    case action::combat_move:
    case action::interception:
    case action::find_angle:
    case action::relocation:
    case action::flank:
    case action::chase:
    case action::investigate:
    case action::search:
    case action::hold_position: return true;
    default: return false;
    }
}

bool yields_to_close_threat(const ai::execution_record& e)
{
    switch (e.running()) {
    case action::chase:
    case action::investigate: return true;
    case action::hold_angle:
    case action::find_angle: return ai_commands_heard_ready(e);
    default: return false;
    }
}

}

bool ai_human_flash_close(const ai::execution_record& e)
{
    const auto& flash = e.perception.flash;
    if (!e.config().flash_push.enabled || !e.knowledge.visible || !flash || !flash->active || flash->target != e.knowledge.target)
        return false;
    // The remaining time was measured at flash->frame: with 1.5 seconds left then and 1 second
    // gone since, the flash still counts.
    return ai_world_age(flash->frame) < flash->remaining && ai_human_distance(e, e.knowledge.place) <= ai_human_flash_reach(e);
}

bool ai_human_urgent_opening(ai::execution_record& e)
{
    if (e.running() == action::none || e.combat.peek_return || e.npc.grenade_flash || !ai_human_can_shoot(e))
        return false;
    const bool flash = ai_human_can_flash_push(e) || ai_human_flash_close(e);
    const bool close = right_in_front(e);
    if (!(flash && yields_to_flash(e)) && !(close && yields_to_close_threat(e)))
        return false;

    // Until then ai_human_can_combat lets the NPC fight a visible target even in a committed
    // pursuit, and by_precedence can keep firing as the tactic.
    if (close)
        e.perception.close_ready_until = e.now + e.config().firing.heard_reflex_seconds;
    ai_bt_abort(e.tree_context, flash ? "confirmed_flash" : "close_threat");
    e.combat.blocked_until = 0;
    // Lets ai_human_situation report may_move again in the next choice.
    e.combat.movement_until = 0;
    return true;
}
