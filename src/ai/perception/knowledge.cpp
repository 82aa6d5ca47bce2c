/*
 * Decides which enemy an NPC deals with and where it believes that enemy to be.
 * `ai_perception_observe` tests the news, sets the old contact aside when the target changes, and
 * then overwrites the knowledge; `ai_perception_forget` ends a contact, and
 * `ai_perception_resume_previous` takes up the latest earlier one that still holds. The steps
 * depend on their order, since the old knowledge must be stored and compared before it is
 * replaced. `knowledge.revision` goes up through all of these, so a change of contact can be told
 * from its number.
 */
#include "ai/perception/knowledge.h"

#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/core/execution.h"
#include "ai/perception/actors.h"
#include "ai/roaming/roaming.h"

namespace {

using ai::contact_source;
using ai::execution_record;

constexpr std::size_t most_previous = 3;
constexpr double revision_distance = 8;  // px that a contact may move before plans are made again

bool makes_sense(const execution_record& execution, point place, contact_source source, double observed_at, double uncertainty)
{
    // The small allowance absorbs rounding in the times. The last test relies on the order of
    // `contact_source`: footsteps and heard actions are refused here, as they live as clues in the
    // hearing record.
    return std::isfinite(place.x) && std::isfinite(place.y) && std::isfinite(uncertainty) && uncertainty >= 0 && observed_at >= 0
        && observed_at <= execution.now + 1e-7 && source != contact_source::none && source < contact_source::footstep;
}

// True when the news may replace the contact. Older news never replaces newer. When an NPC has only just changed its
// target, sight and hits may change it again, but reports, near misses and the sound of shots may not. Otherwise friends who see
// different enemies would make it change every few frames, and it would plan anew each time instead of moving.
bool outranks_contact(const execution_record& execution, handle<> target, contact_source source, double observed_at)
{
    const ai::knowledge_record& knowledge = execution.knowledge;
    if (!knowledge.valid)
        return true;
    // Sight may replace news of the same moment, while other sources must be strictly newer.
    // Within one moment a sighting therefore wins, whichever comes first.
    if (source == contact_source::sight)
        return observed_at >= knowledge.observed_at;
    if (observed_at <= knowledge.observed_at)
        return false;
    // The later of the two changes counts. After a change at 10 with a cooldown of 2 s, a report
    // of another enemy is accepted from 12 on.
    const double turned_at = std::max(execution.perception.switch_at, execution.perception.told_at);
    return target == knowledge.target || source == contact_source::damage
        || execution.now >= turned_at + execution.config().targeting.switch_cooldown_seconds;
}

// Must run before the knowledge is overwritten, since it stores the present contact. The new
// target leaves the list because it becomes the contact, and the present one leaves it so that it
// is not stored twice.
void ai_perception_remember(execution_record& execution, handle<> new_target)
{
    const ai::knowledge_record& knowledge = execution.knowledge;
    ai::perception_record& perception = execution.perception;
    std::erase_if(perception.previous, [&](const ai::previous_contact& entry) {
        return entry.knowledge.target == new_target || entry.knowledge.target == knowledge.target || execution.now >= entry.until;
    });
    // A running search may extend the time: observed at 50 with a memory of 30 s gives 80, but a
    // search until 95 gives 95.
    const double until = std::max(perception.search_until, knowledge.observed_at + ai_perception_memory_seconds(execution));
    if (!knowledge.valid || !ai_perception_hostile(execution.npc, knowledge.target) || execution.now >= until)
        return;
    // The oldest contact is at the front and makes room; `ai_perception_resume_previous` takes
    // from the back.
    if (perception.previous.size() == most_previous)
        perception.previous.erase(perception.previous.begin());
    perception.previous.push_back({knowledge, perception.escape_valid, perception.escape_direction, until});
}

// Drops what the NPC has noticed about its last enemy, as it says nothing about the next.
void drop_impressions(execution_record& execution)
{
    ai::perception_record& perception = execution.perception;
    perception.wound.reset();
    perception.flash.reset();
    perception.aim_threat.reset();
    perception.aim_ally.reset();
    perception.aim_ally_step = -1;
    perception.close_ready_until = 0;
    perception.tracking = {};
    perception.hearing.clue.reset();
    perception.hearing.ready.reset();
    execution.commands.camera_fire = {};
    execution.team.support.reset();
}

// Zero stands for no search at all, which `ai_perception_search_over` does not take for one that
// has run out.
void end_search(execution_record& execution)
{
    ai_investigation_reset(execution);
    execution.perception.search_until = 0;
}

bool is_investigating(const execution_record& execution, handle<> target)
{
    const auto& plan = execution.investigation.plan;
    return plan && plan->target == target && execution.now < execution.perception.search_until;
}

// Works out in which direction the contact moves. That takes two sightings close in time.
void follow_motion(ai::perception_record& perception, point place, double at, bool seen_again)
{
    constexpr double least_move = 2, longest_pause = 0.75;
    const bool recent = at - perception.motion_at <= longest_pause;
    // The reference point stays put on a tiny move, so slow movement adds up: two moves of 1.5 px
    // in one line make 3 px and give a direction. If that takes longer than 0.75 s, the direction
    // does not count as valid.
    if (seen_again && distance(perception.motion, place) < least_move) {
        perception.escape_valid = perception.escape_valid && recent;
        return;
    }
    perception.escape_valid = seen_again && recent;
    if (seen_again)
        perception.escape_direction = direction(perception.motion, place);
    perception.motion = place;
    perception.motion_at = at;
}

void take_back(execution_record& execution, const ai::previous_contact& entry)
{
    ai::knowledge_record& knowledge = execution.knowledge;
    // Counts on from the present revision, not from the stored one, which may have been used
    // since. With 12 now and 7 stored, the result is 13.
    const int revision = knowledge.revision + 1;
    knowledge = entry.knowledge;
    knowledge.revision = revision;
    knowledge.visible = false;

    ai::perception_record& perception = execution.perception;
    perception.revision_place = knowledge.place;
    perception.motion = knowledge.place;
    perception.motion_at = knowledge.observed_at;
    perception.search_until = entry.until;
    perception.escape_valid = entry.escape_valid;
    perception.escape_direction = entry.escape_direction;
    // Starts the cooldown, so that a mere report of another enemy does not at once push out the
    // contact just taken back.
    perception.switch_at = execution.now;
    perception.last_reason = "previous_target";
    perception.resumed_step = execution.step;
    // Brings the next look forward, and leaves it alone if it is due even sooner.
    perception.next_probe = std::min(perception.next_probe, execution.now + ai::step_seconds);
}

}

std::string_view ai::name_of(forget_reason reason)
{
    constexpr std::string_view names[] = {"observed_dead", "invalid_target", "memory_expired", "search_complete",
        "investigation_complete", "hub", "target_destroyed", "culled", "resumed_after_gap"};
    // Checks the number of names but not their order, which must follow the enum. `count` itself
    // has no name and must not be passed.
    static_assert(std::size(names) == std::size_t(forget_reason::count));
    return names[static_cast<std::size_t>(reason)];
}

ai::knowledge_record ai_perception_create(execution_record& execution)
{
    // The seed spreads the looking and listening of a crowd over the frames.
    constexpr int hearing_phases = 6;
    const std::int64_t seed = execution.profile.seed;
    ai::perception_record& perception = execution.perception;
    perception = {};
    perception.last_probe = execution.now;
    // Seed 17 with an interval of 6 gives a first look after 1 + 5 = 6 frames, and a first
    // listening after 5. The record is cleared before these times are set.
    perception.next_probe = execution.now + static_cast<double>(1 + seed % ai_perception_interval(execution)) / frames_a_second;
    perception.hearing.next_at = execution.now + static_cast<double>(seed % hearing_phases) / frames_a_second;

    ai::knowledge_record knowledge;
    knowledge.engagement = execution.npc.position();
    return knowledge;
}

// The shortest interval wins: with 6 steps in the schedule and 4 from awareness, an NPC looks
// every 4 steps, and a master every 2.
int ai_perception_interval(const execution_record& execution)
{
    constexpr int masters_interval = 2;
    const ai::profile_config& config = execution.config();
    int steps = config.schedule.perception_steps;
    if (config.awareness.enabled)
        steps = std::min<int>(steps, config.awareness.perception_steps);
    return config.training == ai::training_tier::master ? std::min(steps, masters_interval) : steps;
}

bool ai_perception_observe(
    execution_record& execution, handle<> target, point place, contact_source source, double observed_at, double uncertainty)
{
    if (!makes_sense(execution, place, source, observed_at, uncertainty)
        || !outranks_contact(execution, target, source, observed_at))
        return false;

    ai::knowledge_record& knowledge = execution.knowledge;
    ai::perception_record& perception = execution.perception;
    const bool is_new = !knowledge.valid || knowledge.target != target;
    const bool seen = source == contact_source::sight;
    if (is_new) {
        ai_perception_remember(execution, target);
        // A first contact starts no cooldown, and neither does a change caused by damage. Sight
        // and the other sources have separate times, and `outranks_contact` goes by the later one.
        if (knowledge.valid && source != contact_source::damage)
            (seen ? perception.switch_at : perception.told_at) = execution.now;
        drop_impressions(execution);
        knowledge.engagement = execution.npc.position();
    }
    // Seeing the contact again normally ends the search, but a running investigation of that same
    // target is kept. News of the same target from other sources leaves the search alone.
    if (is_new || (seen && !is_investigating(execution, target)))
        end_search(execution);
    // Reads the old `knowledge.source`, so it must come before the assignments below: a direction
    // needs two sightings in a row, not a report followed by a sighting.
    follow_motion(perception, place, observed_at, seen && !is_new && knowledge.source == contact_source::sight);
    // Measured from the place of the last revision, not from the last sighting, so that small
    // moves add up. At 3 px a time in one line, the third move makes 9 px and raises the revision.
    if (is_new || source != knowledge.source || distance(place, perception.revision_place) >= revision_distance) {
        ++knowledge.revision;
        perception.revision_place = place;
    }

    knowledge.valid = true;
    knowledge.target = target;
    knowledge.place = place;
    knowledge.source = source;
    knowledge.observed_at = observed_at;
    knowledge.uncertainty = uncertainty;
    knowledge.visible = seen;
    return true;
}

void ai_perception_forget(execution_record& execution, ai::forget_reason reason)
{
    ai::perception_record& perception = execution.perception;
    // Relies on the order of `forget_reason`. For the earlier reasons the list is kept, so that
    // `ai_perception_resume_previous` can choose from it.
    if (reason >= ai::forget_reason::hub)
        perception.previous.clear();
    end_search(execution);
    ai_human_adapt_reset(execution);
    execution.combat.hunter = {};

    ai::knowledge_record& knowledge = execution.knowledge;
    if (knowledge.valid)
        ++knowledge.revision;
    // `observed_at` keeps its value. The hearing of a withdrawing NPC still compares sounds with
    // it after the contact has gone.
    knowledge.valid = false;
    knowledge.target = {};
    knowledge.visible = false;
    knowledge.source = contact_source::none;

    drop_impressions(execution);
    perception.last_reason = name_of(reason);
    perception.escape_valid = false;
    perception.alert = 0;
    perception.alert_target = {};
    perception.alert_visible = false;
    perception.last_direct_target = {};
    perception.expected = false;
    perception.heal_seen = false;
    perception.hearing.medicine.reset();
    // With no target here, a reload or medicine still in progress counts as new if the NPC meets
    // this enemy again.
    perception.hearing.action_target = {};
    perception.hearing.reload_active = false;

    execution.commands.reflex_target = {};
    execution.commands.watch_target = {};
    execution.cover_assessment.reset();
}

bool ai_perception_hostile(const npc& self, const instance* other)
{
    if (!other || !other->is_active() || other == &self)
        return false;
    if (const player* const person = ai::player_of(other); person && is_out_of_world(person->state))
        return false;
    const faction_id faction = faction_of(*other);
    // Without a faction an instance is no enemy, whatever roaming says of it. Otherwise either of
    // the two tests is enough.
    return faction && (ai_roaming_npc_is_hostile_to(self, *other) || get_relation(self.faction, faction) == relation::hostile);
}

void ai_perception_previous_remove(execution_record& execution, handle<> target)
{
    std::erase_if(
        execution.perception.previous, [&](const ai::previous_contact& entry) { return entry.knowledge.target == target; });
}

bool ai_perception_resume_previous(execution_record& execution)
{
    std::vector<ai::previous_contact>& previous = execution.perception.previous;
    while (!execution.knowledge.valid && !previous.empty()) {
        // A copy, as `pop_back` destroys the entry. Entries that have run out or are no longer
        // hostile are dropped for good on the way to an older one.
        const ai::previous_contact entry = previous.back();
        previous.pop_back();
        if (execution.now < entry.until && ai_perception_hostile(execution.npc, entry.knowledge.target)) {
            take_back(execution, entry);
            return true;
        }
    }
    return false;
}

bool ai_perception_search_over(const execution_record& execution)
{
    return execution.perception.search_until > 0 && execution.now >= execution.perception.search_until;
}

double ai_perception_memory_seconds(const execution_record& execution)
{
    // Counted from the last observation: 5 s for the lost contact and 20 s for the search keep it
    // for 25 s.
    return execution.config().pursuit.lost_contact_seconds + execution.config().pursuit.search_seconds;
}
