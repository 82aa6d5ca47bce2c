// Decides who is a team-mate, and passes on what mates tell each other. How they take turns is in team_leases.cpp.

#include "ai/core/team.h"

#include "ai/behaviours/searching/checked_areas.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/core/ai_human.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/places.h"
#include "core/find.h"
#include "world/families.h"

using namespace ai;

namespace {

constexpr int most_visits = 12;  // of NPCs in one step, for all reports and the scan together
constexpr std::size_t most_remembered = 16;

template <typename T> void append_dropping_oldest(std::vector<T>& list, T entry, std::size_t most)
{
    // Entries are added at the back only, so the first is the oldest. `most` must be at least 1,
    // as an empty list has nothing to erase.
    if (list.size() >= most)
        list.erase(list.begin());
    list.push_back(entry);
}

double apart(const execution_record& a, const execution_record& b) { return distance(a.npc.position(), b.npc.position()); }
bool hunts_alone(const execution_record& e) { return e.config().profile == "hunter"; }

// A squad consists of the NPCs with the same `ai_team_id`; an NPC without that id belongs to none. Two NPCs of different squads
// never work together. If either has none, they work together only when no squad is needed; hunters need one.
bool squads_agree(const npc& a, const npc& b, bool squad_needed)
{
    if (ai_team_id(a).is_undefined() || ai_team_id(b).is_undefined())
        return !squad_needed;
    return ai_team_id(a) == ai_team_id(b);
}

bool is_news(const execution_record& sender, const execution_record& receiver, double age)
{
    // News is for a receiver who does not see its target. The stricter of the two age limits
    // applies: with limits of 5 and 3 seconds, a report 4 seconds old is refused. An age above
    // `receiver.now` would put the observation before time zero.
    return !receiver.knowledge.visible && age <= receiver.now
        && age
        <= std::min(sender.config().communication.report_max_age_seconds, receiver.config().communication.report_max_age_seconds)
        && ai_team_members(sender, receiver);
}

// Returns a random point within the unit circle, evenly distributed.
point random_error(random_stream& rng)
{
    const double angle = ai_profile_random(rng) * 360;
    // The square root makes the spread even; without it the points would crowd the centre. A draw
    // of 0.25 gives radius 0.5, and the circle of that radius holds a quarter of the area.
    return step_towards(angle, std::sqrt(ai_profile_random(rng)));
}

// Goes on through the NPCs of the room from the cursor, and returns how many it has passed.
template <typename Visit> int visit_others(team_record& team, int& cursor, int wanted, Visit visit)
{
    const int all = count(family::npc_parent);
    // With 10 visits used, 4 wanted and 30 NPCs in the room, 2 are left. In an empty room this
    // gives 0, so the loop never divides by `all`.
    const int visits = std::min({wanted, all, most_visits - team.scans});
    for (int i = 0; i < visits; ++i) {
        // The remainder brings back a cursor that was left over from a fuller room. An NPC without
        // a usable record is passed over but still uses up a visit.
        if (execution_record* const other = ai_team_execution(as_npc(nth(family::npc_parent, cursor % all))))
            visit(*other);
        cursor = (cursor + 1) % all;
    }
    team.scans += visits;
    return visits;
}

template <typename Packet> void send(report_round<Packet>& round, Packet packet)
{
    round.packet = packet;
    // One round makes as many visits as there are NPCs now, starting wherever the cursor stands.
    // At 12 visits a step, a room of 30 takes three steps: 12, 12 and 6.
    round.remaining = count(family::npc_parent);
}

template <typename Packet, typename Deliver> void pass_on(execution_record& e, report_round<Packet>& round, Deliver deliver)
{
    // The packet must be set, as each delivery reads it. It stays until the round is complete, and
    // clearing it then makes way for the next report.
    round.remaining -= visit_others(
        e.team, round.cursor, round.remaining, [&](execution_record& receiver) { deliver(e, receiver, *round.packet); });
    if (round.remaining <= 0)
        round.packet.reset();
}

void ai_team_approach_note(execution_record& e, const execution_record& mate)
{
    if (!(e.config().approach.enabled || e.config().flank_opportunity.enabled) || !ai_team_same_target(e, mate))
        return;
    // Removes the mate's earlier entry along with the expired ones, so each neighbour is listed
    // once, with its latest frame.
    std::erase_if(e.team.approach_neighbors,
        [&](const npc_at_frame& old) { return old.npc.id() == mate.npc.id() || ai_world_frame() - old.frame > neighbor_frames; });
    append_dropping_oldest(e.team.approach_neighbors, {mate.npc, ai_world_frame()}, most_neighbors);
}

void ai_team_deliver(execution_record& sender, execution_record& receiver, const contact_packet& packet)
{
    // Adds the time spent under way to the age at sending: 0.1 seconds old when sent and 0.3 on
    // the way makes 0.4. The observation is then dated `receiver.now - 0.4`.
    const double age = packet.age + ai_world_age(packet.frame);
    const received_packet receipt{sender.npc, packet.serial, packet.frame};
    // The call to `ai_perception_observe` stands last because it acts on the receiver, so stale or
    // repeated packets must be sorted out first. A receipt is kept only for a report that was
    // accepted.
    if (!is_news(sender, receiver, age) || contains(receiver.team.received, receipt)
        || !ai_perception_observe(receiver, packet.target, packet.place, contact_source::ally_report, receiver.now - age))
        return;
    append_dropping_oldest(receiver.team.received, receipt, most_remembered);
    receiver.team.support = packet;
    ai_tracking_sighting(receiver, true);
    ai_team_approach_note(receiver, sender);
    // Read by `report_contact`, which calls out only if a mate took the report in.
    ++sender.team.delivered;
}

void ai_team_reload_deliver(const execution_record& sender, execution_record& receiver, const reload_packet& packet)
{
    const double age = ai_world_age(packet.frame);
    const perception_record& senses = receiver.perception;
    // An entry for the same target, as recent as the packet or newer, in which `reload_seen` is
    // not set, overrules the report.
    const bool knows_better = senses.reload_target == packet.target && !senses.reload_seen && senses.reload_frame >= packet.frame;
    // A receiver busy with another target is left alone, and so is one whose chance has passed:
    // with `opportunity_seconds` at 2, an age of 2 is already too late.
    if (!is_news(sender, receiver, age) || !ai_perception_hostile(receiver.npc, packet.target)
        || (receiver.knowledge.valid && receiver.knowledge.target != packet.target) || knows_better
        || age >= receiver.config().reload_push.opportunity_seconds)
        return;
    // The result is not tested, so the reload notice below follows even if the observation is not
    // accepted.
    ai_perception_observe(receiver, packet.target, packet.place, contact_source::ally_report, receiver.now - age,
        receiver.config().communication.uncertainty_px);
    ai_human_reload_notice(receiver, packet.target, packet.place, age, true);
}

void report_contact(execution_record& e)
{
    constexpr double dust = 1e-6;
    const auto& config = e.config().communication;
    const knowledge_record& contact = e.knowledge;
    team_record& team = e.team;
    std::optional<contact_packet>& packet = team.contact_report.packet;
    const double age = std::max(0.0, e.now - contact.observed_at);
    // Only a contact the NPC sees for itself starts a report, so a report received from a mate is
    // not handed on in turn. `dust` allows for rounding when the age is exactly one step. A packet
    // under way is not replaced by a newer one.
    if (!packet && e.now >= team.next_report && contact.valid && contact.visible && contact.source == contact_source::sight
        && age <= step_seconds + dust) {
        team.next_report = e.now + config.sight_update_seconds;
        send(team.contact_report, {++team.serial, ai_world_frame(), age, contact.target, contact.place});
    }
    // Reload reports may have used up the visits of this step; the packet then waits for the next
    // one.
    if (!packet || team.scans >= most_visits)
        return;
    // An overaged packet is dropped even in the middle of its round, which frees the place for a
    // fresh sighting.
    if (packet->age + ai_world_age(packet->frame) > config.report_max_age_seconds)
        return packet.reset();
    pass_on(e, team.contact_report, ai_team_deliver);
    if (team.delivered > 0 && e.now >= team.next_callout) {
        team.next_callout = e.now + config.callout_cooldown_seconds;
        ai_compat_callout(e.npc, "contact");
    }
}

bool ai_team_can_support_combat(const execution_record& e, const execution_record& mate)
{
    // The limits come from `e` alone, so one NPC may count on a mate who, with other settings,
    // cannot count on it.
    const auto& config = e.config().defensive_reposition;
    return mate.active && ai_team_members(e, mate) && ai_team_same_target(e, mate) && ai_team_can_fire(mate)
        && (mate.knowledge.visible || mate.now - mate.knowledge.observed_at <= config.support_memory_seconds)
        && apart(e, mate) <= config.support_radius_px;
}

void compare_notes(execution_record& e, execution_record& mate)
{
    // Hearing and flashes are shared in both directions, so the mate need not wait for its own
    // scan to learn of them. The investigation is shared with one call only.
    ai_investigation_share(mate, e);
    ai_hearing_share(mate, e);
    ai_hearing_share(e, mate);
    ai_team_flash_share(mate, e);
    ai_team_flash_share(e, mate);
}

void ai_team_nearby_step(execution_record& e)
{
    constexpr double between_scans = 0.1;
    constexpr int visits = 4;
    team_record& team = e.team;
    if (!e.knowledge.valid || e.now < team.nearby_next)
        return;
    team.nearby_next = e.now + between_scans;
    // The search starts from the mate already remembered, since one scan sees only part of the
    // room. A closer mate replaces it, with both distances measured anew.
    const execution_record* nearest_mate = ai_team_nearby_ally(e);
    // Drops an ally who no longer qualifies before looking for another, so no outdated one remains
    // if the scan finds none.
    if (!ai_team_combat_ally(e))
        team.fighting_ally = nullptr;
    // At most four visits each time: a room of 20 NPCs takes at least five scans. The reports sent
    // earlier in the step draw on the same allowance, so there may be fewer.
    visit_others(team, team.nearby_cursor, visits, [&](execution_record& mate) {
        if (!ai_team_members(e, mate))
            return;
        ai_team_approach_note(e, mate);
        if (ai_team_can_support_combat(e, mate))
            team.fighting_ally = mate.npc;
        compare_notes(e, mate);
        if (!nearest_mate || apart(e, mate) < apart(e, *nearest_mate))
            nearest_mate = &mate;
    });
    team.nearby = nearest_mate ? &nearest_mate->npc : nullptr;
}

bool heeds_flashes(const execution_record& e)
{
    const auto& config = e.config().flash_push;
    return config.enabled && !e.npc.grenade_flash && e.traits().teamwork >= config.report_teamwork_min;
}

bool may_hear_from(const execution_record& receiver, const npc& sender)
{
    using enum npc_state;
    const npc& self = receiver.npc;
    const bool is_at_liberty = sender.is_active() && sender.hp > 0 && !sender.follow_path && !sender.force_moving_towards_player
        && (sender.state == human_general || sender.state == human_alert || sender.state == human_shoot);
    const auto holds_back = [&](const npc_at_frame& last) {
        // The stored frame is the end of the waiting time, not the arrival of the last report, so
        // the sender is refused while that frame lies ahead.
        return last.npc.id() == sender.id() && last.frame > ai_world_frame();
    };
    return is_at_liberty && &sender != &self && sender.faction == self.faction
        && faction_get_rep_temp(sender.faction, self.faction) >= friendly_standing
        && squads_agree(sender, self, hunts_alone(receiver))
        && distance(sender.position(), self.position()) <= receiver.config().communication.radius_px
        && !receiver.knowledge.visible && std::ranges::none_of(receiver.team.legacy_received, holds_back);
}

void take_legacy_observation(npc& sender, random_stream& rng)
{
    // The first request in a frame takes the observation and later ones reuse it. So all receivers
    // in that frame work from the same target, place and random offset, and the offset is drawn
    // once, from the first receiver's stream.
    if (std::exchange(sender.ai_legacy_report_frame, ai_world_frame()) == ai_world_frame())
        return;
    const legacy_observation seen = ai_compat_legacy_observation(sender).value_or(legacy_observation{});
    sender.ai_legacy_report_target = seen.target;
    sender.ai_legacy_report_place = seen.place;
    sender.ai_legacy_report_offset = random_error(rng);
}

}

execution_record* ai_team_execution(const npc* who)
{
    const bool is_free =
        who && who->is_active() && who->hp > 0 && who->state == npc_state::human_general && !who->force_moving_towards_player;
    // Even a free NPC may have no record, so callers must test the result for null.
    return is_free ? who->ai_execution.get() : nullptr;
}

execution_record* ai_team_execution(handle<npc> who) { return ai_team_execution(who.living()); }
const value& ai_team_id(const npc& who) { return who.ai_team_id; }

bool ai_team_members(const execution_record& a, const execution_record& b)
{
    // The smaller radius counts, which makes the answer the same from both sides: 400 and 300 give
    // 300. The faction's standing with itself is checked too; if it falls below
    // `friendly_standing`, its members are no longer mates.
    return &a != &b && a.npc.faction == b.npc.faction
        && apart(a, b) <= std::min(a.config().communication.radius_px, b.config().communication.radius_px)
        && squads_agree(a.npc, b.npc, hunts_alone(a) || hunts_alone(b))
        && faction_get_rep_temp(a.npc.faction, a.npc.faction) >= friendly_standing;
}

bool ai_team_same_target(const execution_record& a, const execution_record& b)
{
    return a.knowledge.valid && b.knowledge.valid && a.knowledge.target == b.knowledge.target;
}

bool ai_team_can_fire(const execution_record& e) { return !e.npc.grenade_flash && !e.npc.reloading && e.npc.ammo_now > 0; }

void ai_team_step(execution_record& e)
{
    team_record& team = e.team;
    // A second call in the same step ends here, so the allowance of visits is not renewed and
    // nothing is sent twice.
    if (std::exchange(team.last_step, e.step) == e.step)
        return;
    team.scans = 0;
    team.delivered = 0;
    const bool takes_part = ai_team_execution(&e.npc);
    // An NPC that cannot take part loses its reload report. Its contact report stays, but does not
    // advance, as the function returns before `report_contact`.
    if (!takes_part)
        team.reload_report.packet.reset();
    // Goes first because the visits are shared: if this report uses 9 of the 12, the contact
    // report and the scan have 3 between them.
    if (team.reload_report.packet)
        pass_on(e, team.reload_report, ai_team_reload_deliver);
    ai_team_renew(e);
    if (!takes_part)
        return;
    report_contact(e);
    ai_team_nearby_step(e);
}

void ai_team_cancel(execution_record& e)
{
    // The cooldowns and the lists of received reports are kept, so cancelling does not let the NPC
    // report again any sooner.
    e.team.fighting_ally = nullptr;
    e.team.reload_report.packet.reset();
    e.team.contact_report.packet.reset();
    e.team.support.reset();
    ai_team_release(e);
}

void ai_team_reload_report(execution_record& e, handle<> target, point place)
{
    if (!ai_team_execution(&e.npc) || e.now < e.team.reload_report_at || !e.npc.can_talk)
        return;
    e.team.reload_report_at = e.now + e.config().reload_push.cooldown_seconds;
    // The error is drawn once, when sending, so every mate is told the same slightly wrong place,
    // at most `uncertainty_px` off. A reload report still under way is replaced.
    send(e.team.reload_report, {target, place + random_error(e.rng) * e.config().communication.uncertainty_px, ai_world_frame()});
    ai_compat_callout(e.npc, "reload_spotted");
}

bool ai_team_flash_share(const execution_record& from, execution_record& to)
{
    const std::optional<flash_cue>& seen = from.perception.flash;
    std::optional<flash_cue>& known = to.perception.flash;
    // A cue marked `shared` came from a mate and goes no further, so a flash spreads only from
    // those who noticed it themselves.
    if (!seen || !seen->active || seen->shared || !heeds_flashes(from) || !heeds_flashes(to) || !to.knowledge.valid
        || to.knowledge.target != seen->target)
        return false;
    const double age = std::max(0.0, ai_world_age(seen->frame));
    // The receiver needs nothing if its cue for this target is at least as recent, or is still
    // active and concerns the same effect.
    const bool knows_it = known && known->target == seen->target
        && (known->frame >= seen->frame || (known->active && known->effect == seen->effect));
    if (age >= seen->remaining || !is_news(from, to, age) || knows_it)
        return false;
    known = seen;
    // Marks the receiver's copy only. The frame is copied as it was, so the age still counts from
    // the original cue.
    known->shared = true;
    return ai_human_opportunity_notice(to, adaptation_kind::flash_push, seen->target, seen->place, age, true, seen->remaining);
}

execution_record* ai_team_nearby_ally(const execution_record& e)
{
    // The remembered mate may have died, moved off or changed its state since the scan, so it is
    // checked again at each call.
    execution_record* const mate = ai_team_execution(e.team.nearby);
    return mate && ai_team_members(e, *mate) ? mate : nullptr;
}

execution_record* ai_team_combat_ally(const execution_record& e)
{
    execution_record* const mate = ai_team_execution(e.team.fighting_ally);
    return mate && ai_team_can_support_combat(e, *mate) ? mate : nullptr;
}

bool ai_team_legacy_report(npc& sender, npc& receiver)
{
    execution_record* const e = ai_team_execution(&receiver);
    if (!e || !may_hear_from(*e, sender))
        return ai_human_migrated(receiver);
    take_legacy_observation(sender, e->rng);
    if (!sender.ai_legacy_report_target.active())
        return true;
    const auto& config = e->config().communication;
    // Entered before the observation is tried, so a report that is not accepted also starts the
    // sender's waiting time for this receiver.
    append_dropping_oldest(
        e->team.legacy_received, {sender, ai_world_frame_after(config.report_cooldown_seconds)}, most_remembered);
    const point place = sender.ai_legacy_report_place + sender.ai_legacy_report_offset * config.uncertainty_px;
    // The observation stands first in the condition, so the receiver learns of the target even
    // while the callout is on cooldown. That cooldown is kept on the sender, so several receivers
    // in one frame cause one callout.
    if (ai_perception_observe(
            *e, sender.ai_legacy_report_target, place, contact_source::ally_report, e->now, config.uncertainty_px)
        && ai_world_frame() >= sender.ai_legacy_callout_frame) {
        sender.ai_legacy_callout_frame = ai_world_frame_after(config.callout_cooldown_seconds);
        ai_compat_callout(sender, "contact");
    }
    return true;
}

void ai_team_announce_death(const npc& dead)
{
    if (!ai_human_migrated(dead) || dead.hp > 0)
        return;
    // The dead NPC's record is read directly from `ai_execution`, because `ai_team_execution`
    // gives null for anyone without hit points. Each mate with a clear line to the body calls out.
    for (npc& other : each_npc())
        if (const execution_record* const mate = ai_team_execution(&other);
            mate && ai_team_members(*mate, *dead.ai_execution) && ai_spatial_clear_line(other.position(), dead.position()))
            ai_compat_callout(other, "ally_down");
}
