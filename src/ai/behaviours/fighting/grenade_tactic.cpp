/*
 * Chooses a landing place and an item for a grenade, books the throw among mates and has an arms
 * animation play it. The readiness test leaves its choice in the record, and the start uses it at
 * once to book the throw and create the arms, tied together by the slot's token. The arms keep
 * asking whether the throw is still valid, and their commit is what the update reports as success.
 * Exit always cancels, which removes the arms but gives the booking back only if nothing was
 * thrown. The bookings form one shared table of sixteen entries.
 */
#include "ai/behaviours/fighting/grenade_tactic.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/ai_human.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "combat/weapons/grenade.h"
#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "items/item_getters.h"
#include "npc/actors/activity_arms.h"
#include "npc/actors/sleeves.h"
#include "world/families.h"

using ai::bt_status;

namespace {

constexpr double least_blast_px = 80, longest_throw = 3;
constexpr std::size_t most_listed = 32;  // obstacles or people; more count as unsafe

struct carried_grenade {
    item_id item;
    npc_getter<double> weight;
};
// The position in this list is also the index into `grenade_choice::weights`, so the two must keep
// the same order and length.
const carried_grenade carried[] = {
    {"grenade_f1", npc_get_prob_grenade_f1},
    {"grenade_rgd5", npc_get_prob_grenade_rgd},
    {"grenade_flash", npc_get_prob_grenade_flash},
};

// A booked throw, with what other NPCs need to tell whether theirs would clash with it. Entries
// are not cleared: one whose frame has passed counts as vacant and gets overwritten.
struct reservation {
    handle<npc> owner;
    ai::bt_token token = ai::no_token;
    handle<> target;
    faction_id faction;
    value squad;
    bool hunter = false;
    point origin, aim;
    int until = 0;  // a frame

    bool is_live() const { return until > ai_world_frame(); }
    bool is_of(const ai::execution_record& e, ai::bt_token throw_token) const
    {
        // The token tells this throw from an earlier one by the same NPC, whose booking may still
        // be live during the group cooldown.
        return owner.id() == e.npc.id() && token == throw_token;
    }
};
room_state<std::array<reservation, 16>> grenade_throws;

bool is_hunter(const ai::execution_record& e) { return e.config().profile == "hunter"; }

// Sharing a faction is not enough, as its standing with itself must be friendly too. If both have
// a squad, the squads decide; if either has none, they are mates unless one of them is a hunter.
bool is_a_mates(const ai::execution_record& e, const reservation& other)
{
    if (other.faction != e.npc.faction || faction_get_rep_temp(e.npc.faction, other.faction) < ai::friendly_standing)
        return false;
    const value& squad = ai_team_id(e.npc);
    if (!squad.is_undefined() && !other.squad.is_undefined())
        return squad == other.squad;
    return !is_hunter(e) && !other.hunter;
}

// Refuses when a mate within communication radius has a live booking for the same target or for a
// place close by: aims 90 px apart clash even with different targets, aims 100 px apart do not. It
// also refuses when the table is full.
bool group_free(const ai::execution_record& e, point aim, ai::bt_token token = ai::no_token)
{
    constexpr double same_place_px = 96;
    bool has_room = false;
    for (const reservation& other : *grenade_throws) {
        if (!other.is_live())
            has_room = true;
        else if (other.is_of(e, token))
            return true;
        else if (is_a_mates(e, other) && distance(other.origin, e.npc.position()) <= e.config().communication.radius_px
            && (other.target == e.knowledge.target || distance(other.aim, aim) <= same_place_px))
            return false;
    }
    return has_room;
}

// The booking must outlast the animation, which the update gives up after 3 seconds. With a group
// cooldown of 2 seconds it therefore runs for 3.1, and with one of 8 for 8.
bool reserve(const ai::execution_record& e, point aim, ai::bt_token token)
{
    const auto vacant = std::ranges::find_if_not(*grenade_throws, &reservation::is_live);
    if (!group_free(e, aim, token) || vacant == grenade_throws->end())
        return false;
    *vacant = {e.npc, token, e.knowledge.target, e.npc.faction, ai_team_id(e.npc), is_hunter(e), e.npc.position(), aim,
        ai_world_frame_after(std::max(longest_throw + 0.1, e.config().grenade.group_cooldown_seconds))};
    return true;
}

// Frame 0 frees the booking at once, because no live entry can end there.
void keep_reservation_until(const ai::execution_record& e, ai::bt_token token, int frame)
{
    for (reservation& own : *grenade_throws)
        if (own.is_of(e, token))
            own.until = frame;
}

// Out of sight, a pocket that the NPC has not checked yet goes before the last known place. With
// the contact in view, cover is not considered.
point aim_point_of(const ai::execution_record& e)
{
    const ai::cover_result* const cover = e.knowledge.visible ? nullptr : ai_cover_current(e);
    return cover && cover->pocket && !ai_investigation_checked(e, cover->place) ? cover->place : e.knowledge.place;
}

bool arc_is_clear(point from, point to)
{
    hit_list obstacles;
    hits_on_segment(from, to, family::solid, obstacles);
    return obstacles.size() <= most_listed
        && std::ranges::all_of(obstacles, [](const hit& obstacle) { return grenade_flies_over(*obstacle.object); });
}

// The thrower is left out because its own distance from the blast is tested in
// `ai_grenade_destination_safe`. Players count as allies if their faction is on friendly terms.
bool ally_is_near(const npc& thrower, point landing, double radius)
{
    hit_list people;
    hits_in_circle(landing, radius, {family::npc_parent, family::player_parent}, people, {.compare = shapes::boxes});
    return people.size() > most_listed || std::ranges::any_of(people, [&](const hit& person) {
        return person.object != &thrower
            && faction_get_rep_temp(thrower.faction, faction_of(*person.object)) >= ai::friendly_standing;
    });
}

// A damage radius of 60 px gives 72 with the margin and is raised to 80; one of 150 px gives 162.
double blast_radius(item_id item)
{
    constexpr double margin_px = 12;
    return std::max(least_blast_px, item_grenade_get_radius_min_damage(item) + margin_px);
}

bool suits(ai::execution_record& e, item_id item, point aim)
{
    const double away = ai_human_distance(e, aim), radius = blast_radius(item);
    // The caller has already tested the place with the default radius of 80 px, so only a wider
    // blast needs another test. This holds as long as that default equals `least_blast_px`.
    return away >= item_grenade_get_throw_min(item) && away <= item_grenade_get_throw_max(item)
        && (radius <= least_blast_px || ai_grenade_destination_safe(e, aim, radius));
}

// The record keeps only a view of the verdict, so the text must outlive it, as string literals do.
bool refuse(ai::execution_record& e, std::string_view verdict)
{
    e.grenade.reason = verdict;
    return false;
}

// Picks an item in proportion to its weight. With weights 20, 30 and 50, a draw of 0.35 starts at
// 35, falls to 15 and then to -15, which picks the second. An item of weight 0 cannot turn the
// rest negative, so the loop passes it over. The last line only catches a rest that never does.
item_id draw_item(ai::execution_record& e, const ai::grenade_choice& choice)
{
    double left = ai_profile_random(e.rng) * choice.total;
    for (std::size_t i = 0; i < choice.weights.size(); ++i) {
        left -= choice.weights[i];
        if (left < 0)
            return carried[i].item;
    }
    return carried[0].item;
}

// Returns the record of the NPC whose throw these arms play, or null.
ai::execution_record* thrower_of(const arms_grenade& arms)
{
    const npc* const self = arms.linked_id.active();
    ai::execution_record* const e = self && ai_human_migrated(*self) ? self->ai_execution.get() : nullptr;
    // Comparing the arms keeps leftover ones from acting on a newer throw by the same NPC.
    return e && e->grenade.operation && e->grenade.operation->arms.id() == arms.id() ? e : nullptr;
}

}

bool ai_grenade_destination_safe(ai::execution_record& e, point landing, double radius)
{
    constexpr double clearance_px = 4;
    const auto& rules = e.config().grenade;
    const double away = ai_human_distance(e, landing);
    // Keeps the thrower out of its own blast: with a radius of 162 px and a configured minimum of
    // 100, a landing place 150 px away is refused.
    if (away < std::max(radius, rules.min_distance_px) || away > rules.max_distance_px)
        return refuse(e, "range");
    // The arc test accepts solid objects that a grenade flies over, so the landing place needs a
    // test of its own.
    if (in_circle(landing, clearance_px, family::solid) || !arc_is_clear(e.npc.position(), landing))
        return refuse(e, "blocked_throw");
    if (ally_is_near(e.npc, landing, radius))
        return refuse(e, "ally_near_landing");
    return true;
}

bool ai_grenade_ready(ai::execution_record& e)
{
    const npc& self = e.npc;
    const auto& rules = e.config().grenade;
    // Cleared first, so that a refusal does not leave an older choice behind.
    e.grenade.choice.reset();
    if (!rules.enabled || self.grenade_amount_thrown >= self.grenade_amount_max)
        return refuse(e, "no_grenades");
    if (e.now < e.grenade.retry_at)
        return refuse(e, "cooldown");
    if (!e.knowledge.valid || ai_human_contact_age(e) > rules.memory_seconds || self.grenade_flash)
        return refuse(e, "stale_contact");
    if (const ai::contact& focus = ai_contact_focus(e); focus.is_clue())
        return refuse(e, ai_hearing_source(focus) ? "sound_only" : "tracking_only");

    ai::grenade_choice choice{.aim = aim_point_of(e)};
    if (!group_free(e, choice.aim))
        return refuse(e, "ally_throw");
    if (!ai_grenade_destination_safe(e, choice.aim))
        return false;
    // A wider blast that fails its test overwrites the verdict, but one of the two verdicts below
    // replaces it in the end.
    for (std::size_t i = 0; i < choice.weights.size(); ++i) {
        const double weight = carried[i].weight(e.npc_id);
        if (weight > 0 && suits(e, carried[i].item, choice.aim))
            choice.weights[i] = weight;
        choice.total += choice.weights[i];
    }
    if (choice.total <= 0)
        return refuse(e, "no_safe_item");
    e.grenade.choice = choice;
    e.grenade.reason = "ready";
    return true;
}

double ai_grenade_weight(ai::execution_record& e)
{
    if (!ai_grenade_ready(e))
        return 0;
    const auto& rules = e.config().grenade;
    // The NPC's own figure is a percentage: 25 with a scale of 2 gives 0.5, and anything above 100
    // counts as 100.
    const double weight = std::clamp(npc_get_prob_grenade_throw(e.npc_id) / 100, 0.0, 1.0) * rules.base_weight_scale;
    const ai::cover_result* const cover = e.knowledge.visible ? nullptr : ai_cover_current(e);
    if (cover && cover->kind == ai::cover_kind::isolated)
        return weight * rules.isolated_weight_multiplier;
    if (cover && cover->kind == ai::cover_kind::continuous)
        return weight * rules.cover_weight_multiplier;
    return weight;
}

bool ai_grenade_isolated_opportunity(ai::execution_record& e)
{
    if (e.knowledge.visible || !e.config().grenade.isolated_priority || npc_get_prob_grenade_throw(e.npc_id) <= 0)
        return false;
    const ai::cover_result* const cover = ai_cover_current(e);
    // The readiness test comes last because it replaces the stored choice and verdict, which stay
    // as they were when there is no isolated cover.
    return cover && cover->kind == ai::cover_kind::isolated && ai_grenade_ready(e);
}

bool ai_grenade_start(ai::execution_record& e, ai::bt_slot& slot, bool complete_action)
{
    if (!ai_grenade_ready(e))
        return false;
    const ai::grenade_choice& choice = *e.grenade.choice;
    const item_id item = draw_item(e, choice);
    // Nothing has been started yet, so a refused booking costs the NPC neither its movement nor
    // the wait before the next try.
    if (!reserve(e, choice.aim, slot.token))
        return false;
    e.grenade.retry_at = e.now + e.config().grenade.retry_seconds;
    ai_commands_stop(e, slot.token);

    auto& arms = static_cast<arms_grenade&>(npc_create_animation(e.npc, activity::grenade));
    arms.set_sprite(with_sleeves_of(e.npc, item_grenade_get_animation(item)));
    arms.target = choice.aim;
    arms.grenade_id = item;
    arms.faction = e.npc.faction;
    arms.ai_token = slot.token;
    e.grenade.operation = {.arms = arms, .token = slot.token, .target = e.knowledge.target, .complete_action = complete_action};
    ai_compat_callout(e.npc, "grenade_out");
    return true;
}

void ai_grenade_cancel(ai::execution_record& e)
{
    // The operation leaves the record before the arms are destroyed. From then on `thrower_of` no
    // longer finds it for those arms, and a second cancel does nothing.
    const std::optional<ai::grenade_operation> operation = std::exchange(e.grenade.operation, std::nullopt);
    if (!operation)
        return;
    // After a commit the booking stays, since it now carries the group cooldown.
    if (!operation->committed)
        keep_reservation_until(e, operation->token, 0);
    destroy(operation->arms);
    e.npc.draw_weapon = true;
}

void ai_grenade_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    // The result can be ignored: without an operation, the first update returns failure.
    ai_grenade_start(e, slot);
}

bt_status ai_grenade_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_commands_stop(e, slot.token);
    const std::optional<ai::grenade_operation>& operation = e.grenade.operation;
    if (!operation)
        return bt_status::failure;
    // Tested before the arms, which may be gone by now without the throw having failed.
    if (operation->committed)
        return bt_status::success;
    return operation->arms.active() && e.now - slot.started_at < longest_throw ? bt_status::running : bt_status::failure;
}

void ai_grenade_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    ai_grenade_cancel(e);
    ai_human_action_exit(e, slot, reason);
}

// Repeats the test of the place with the blast radius of the item actually drawn, since people may
// have moved since the start. A refusal here also changes the verdict in the record.
bool ai_grenade_valid(const arms_grenade& arms)
{
    ai::execution_record* const e = thrower_of(arms);
    if (!e)
        return false;
    const npc& self = e->npc;
    const ai::grenade_operation& operation = *e->grenade.operation;
    return self.state == npc_state::human_general && !self.grenade_flash && !self.force_moving_towards_player
        && ai_commands_active(*e, operation.token) && !operation.committed && ai_human_contact_is(*e, operation.target)
        && ai_grenade_destination_safe(*e, arms.target, blast_radius(arms.grenade_id));
}

// True means that the arms were dealt with here, even if that meant destroying them.
bool ai_grenade_animation_step(arms_grenade& arms)
{
    if (arms.ai_token == ai::no_token)
        return false;
    if (ai_grenade_valid(arms))
        arms.keep_to(*arms.linked_id.active());
    else
        destroy(arms);
    return true;
}

void ai_grenade_commit(const arms_grenade& arms)
{
    ai::execution_record* const e = thrower_of(arms);
    if (!e)
        return;
    ai::grenade_operation& operation = *e->grenade.operation;
    // Must be set before anything can cancel the throw, or the cancel would free the booking. The
    // group cooldown starts afresh at this moment, not at the start of the animation.
    operation.committed = true;
    keep_reservation_until(*e, operation.token, ai_world_frame_after(e->config().grenade.group_cooldown_seconds));
    ++e->npc.grenade_amount_thrown;
    e->npc.draw_weapon = true;
    // Comes last because an exit empties the operation that the reference points to.
    if (operation.complete_action)
        ai_bt_complete(e->tree_context, operation.token, bt_status::success, "grenade_committed");
}
