// A reload outlives the command that starts it: the NPC's timer ends it, and tells the tree.

#include "ai/behaviours/tactics/hunter.h"
#include "ai/core/ai_human.h"
#include "ai/core/execution.h"
#include "items/armed_weapon.h"

using namespace ai;

namespace {

int magazine_of(const npc& self) { return item_weapon_get_modded_magazine_size(self.arma_now, self.mod_container); }

bool holds_the_gun_of(const npc& self, const reload_operation& reload)
{
    // The magazine size depends on the weapon and its mods, so a change in either ends the match.
    return self.arma_now == reload.weapon && self.mod_container == reload.mods;
}

void slow_down(execution_record& e, bt_token token)
{
    const double walk = ai_commands_walk_speed(e);
    // A follower of a path is held to walking pace: speed 4 with a walk of 1.5 becomes 1.5, and a
    // slower one keeps its pace. Without a path or a walking speed, a moving NPC stops.
    if (e.npc.is_following() && walk > 0)
        e.npc.set_path_speed(std::min(std::abs(e.npc.path_speed()), walk));
    else if (e.commands.moving)
        ai_commands_stop(e, token);
}

}

reload_status ai_commands_reload(execution_record& e, bt_token token, bool complete_action)
{
    constexpr double fewest_frames = 80, most_frames = 180;
    if (!ai_commands_owned(e, token))
        return reload_status::failed;
    npc& self = e.npc;
    if (!ai_hunter_sprint_reload(e))
        slow_down(e, token);
    std::optional<reload_operation>& reload = e.commands.reload_operation;
    // Repeated calls do not start the reload again; they report on the one under way, which fails
    // once the gun has changed.
    if (reload && reload->active)
        return holds_the_gun_of(self, *reload) ? reload_status::running : reload_status::failed;
    if (self.ammo_now >= magazine_of(self))
        return reload_status::complete;
    if (self.reloading)
        return reload_status::failed;
    reload = {.token = token, .weapon = self.arma_now, .mods = self.mod_container, .complete_action = complete_action};
    self.reloading = true;
    self.have_to_reload = false;
    // The extra 1 before rounding down gives 180 frames the same chance as the other lengths: a
    // draw of 180.7 becomes 180.
    self.set_timer(npc::timer_reload, std::floor(ai_random_range(e.rng, fewest_frames, most_frames + 1)));
    return reload_status::running;
}

bool ai_commands_reload_complete(npc& self)
{
    if (!self.ai_execution || !self.ai_execution->commands.reload_operation)
        return false;
    execution_record& e = *self.ai_execution;
    reload_operation& reload = *e.commands.reload_operation;
    if (reload.cancelled && self.reloading) {
        e.commands.reload_operation.reset();
        return false;
    }
    // Clears `active` as it tests it, so a reload is completed once and a later call changes
    // nothing.
    if (!std::exchange(reload.active, false))
        return true;
    // Cleared before the checks below, so a failed reload does not leave the NPC marked as
    // reloading.
    self.reloading = false;
    if (!ai_team_execution(&self) || !holds_the_gun_of(self, reload)) {
        ai_bt_complete(e.tree_context, reload.token, bt_status::failure, "reload_invalidated");
        return true;
    }
    self.ammo_now = magazine_of(self);
    self.have_to_reload = false;
    // Without `complete_action` the magazine is filled just the same, but the action that asked
    // for it goes on.
    if (reload.complete_action)
        ai_bt_complete(e.tree_context, reload.token, bt_status::success, "reload_complete");
    return true;
}
