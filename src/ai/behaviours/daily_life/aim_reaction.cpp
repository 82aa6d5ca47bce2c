/*
 * Keeps a timed reaction to a player who aims at or talks to a peaceful NPC.
 * ai_aim_reaction_refresh() looks for such a player and pushes `aim_until` forward through
 * prolong(); the reaction lasts while `now` is before that time. ai_aim_reaction_ready() decides
 * whether it may start, and ai_aim_reaction_update() then holds the NPC still, turns it and speaks
 * a pending line. All of them share e.aim_reaction.
 */
#include "ai/behaviours/daily_life/aim_reaction.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/roaming/roaming.h"
#include "ai/roaming/roaming_attention.h"
#include "npc/states/manners.h"
#include "player/local_player.h"
#include "player/player.h"

using ai::bt_status;

namespace {

// Either test is enough: the aim point lies within the configured radius of the NPC's position, or
// inside its bounding box widened by 2 px on each side.
bool points_at(const player& who, const ai::execution_record& e)
{
    constexpr double margin_px = 2;
    const point aim = who.aim_point();
    const rectangle box = e.npc.bounding_box();
    return distance(aim, e.npc.position()) <= e.config().routines.aim_cursor_radius_px
        || (aim.x >= box.left - margin_px && aim.x <= box.right + margin_px && aim.y >= box.top - margin_px
            && aim.y <= box.bottom + margin_px);
}

bool is_peaceful_and_in_sight(const ai::execution_record& e, const instance& who, double max_distance)
{
    return distance(who.position(), e.npc.position()) <= max_distance
        && ai_routines_player_relation(e.npc, who) != relation::hostile
        && ai_routines_line_is_clear(e.npc.position(), who.position());
}

// Returns the player who aims at the NPC, or null. Only the state `move` counts, as the player can't shoot in any other. In many
// of those the pointer is on a screen, such as the bag.
const player* peaceful_aiming_player(const ai::execution_record& e)
{
    const player* const who = player_nearest_instance(e.npc.position());
    if (!who || who->state != player_state::move || !item_exists(who->arma_now))
        return nullptr;
    return points_at(*who, e) && is_peaceful_and_in_sight(e, *who, e.config().routines.aim_notice_distance_px) ? who : nullptr;
}

// A new reaction gets the minimum time, and a running one is extended by the linger time but never
// shortened. If the minimum were 3 s and the linger 1 s, a reaction begun at 10 would last until
// 13; a look at 11 leaves 13, and a look at 12.5 moves it to 13.5.
void prolong(ai::execution_record& e, const instance& who)
{
    ai::aim_reaction_record& reaction = e.aim_reaction;
    const auto& rules = e.config().routines;
    reaction.aim_player = who;
    reaction.aim_until = e.now < reaction.aim_until ? std::max(reaction.aim_until, e.now + rules.aim_linger_seconds)
                                                    : e.now + rules.aim_min_seconds;
}

// Returns the player who talks to the NPC, or null. In a dialogue the pointer may pass over the NPC, which is no threat.
const player* talking_player(const ai::execution_record& e) { return is_spoken_to(e.npc) ? local_player() : nullptr; }

void look_for_aiming_player(ai::execution_record& e)
{
    ai::aim_reaction_record& reaction = e.aim_reaction;
    const auto& rules = e.config().routines;
    // The dialogue is tested first and returns, so a talk prolongs the reaction without making a
    // warning due or reporting the player to the group.
    if (const player* const partner = talking_player(e))
        return prolong(e, *partner);
    if (const player* const who = peaceful_aiming_player(e)) {
        prolong(e, *who);
        if (e.now >= reaction.aim_next_line_at) {
            reaction.aim_line_pending = true;
            reaction.aimed_at_ally = ai_routines_player_relation(e.npc, *who) == relation::friendly;
            reaction.aim_next_line_at = e.now + rules.aim_line_repeat_seconds;
        }
        return ai_roaming_group_report_aiming_player(e.npc, *who);
    }
    // An NPC that learns of the player from its group must still see that player and not be
    // hostile to them. It stops and turns, but no line becomes due for it here.
    const instance* const reported = ai_roaming_group_aiming_player(e.npc);
    if (reported && is_peaceful_and_in_sight(e, *reported, rules.aim_group_distance_px))
        prolong(e, *reported);
}

}

relation ai_routines_player_relation(const npc& self, const instance& player)
{
    const faction_id side = faction_of(player);
    const relation by_standing = get_relation(self.faction, side);
    // Hostility is settled before shared service, so an NPC hostile to this player stays hostile
    // even when both belong to one faction.
    if (ai_roaming_npc_is_hostile_to(self, player) || by_standing == relation::hostile)
        return relation::hostile;
    const bool serve_together = self.faction == side || (faction_joined() && self.faction == faction_joined());
    return serve_together ? relation::friendly : by_standing;
}

bool ai_aim_reaction_refresh(ai::execution_record& e)
{
    constexpr int steps_between_looks = 4;
    ai::aim_reaction_record& reaction = e.aim_reaction;
    // The initial -1000 makes the first look happen at once: at step 0 the difference is 1000.
    // After a look at step 10 the next comes at step 14 at the earliest.
    if (e.step - reaction.aim_checked_step >= steps_between_looks) {
        reaction.aim_checked_step = e.step;
        look_for_aiming_player(e);
    }
    return e.now < reaction.aim_until;
}

bool ai_aim_reaction_ready(ai::execution_record& e)
{
    // The refresh stands last because it changes the record: no look is taken while there is a
    // valid contact or the retry delay runs.
    return !e.knowledge.valid && ai_human_ready(e) && ai_aim_reaction_refresh(e);
}

bt_status ai_aim_reaction_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::aim_reaction_record& reaction = e.aim_reaction;
    if (e.knowledge.valid || !ai_aim_reaction_refresh(e))
        return bt_status::success;
    // The player's instance may be gone although `aim_until` still lies ahead, and then the
    // reaction ends early.
    const instance* const who = reaction.aim_player.active();
    if (!who)
        return bt_status::success;
    ai_commands_stop(e, slot.token);
    ai_commands_aim(e, slot.token, who->position());
    // Clearing the flag while reading it makes the line sound once, although this runs again on
    // later steps.
    if (std::exchange(reaction.aim_line_pending, false))
        ai_compat_callout(e.npc, reaction.aimed_at_ally ? "aimed_at_ally" : "aimed_at_neutral");
    return bt_status::running;
}
