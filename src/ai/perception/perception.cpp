/*
 * Runs one step of an NPC's perception, with ai_perception_step in charge. The present contact is
 * probed first; then, when a probe pass is due, the nearest player and a batch of NPCs get a look.
 * What is seen goes through ai_perception_sight into execution.knowledge, while timers, alert
 * meter and scan cursor stay in execution.perception from step to step. Fading memory, the return
 * to an earlier contact and tracking come last, because they depend on what the looks have found.
 */
#include "ai/perception/perception.h"

#include "ai/core/execution.h"
#include "ai/perception/actors.h"
#include "world/location.h"

namespace {

using ai::execution_record;

// Drains the meter after a pass that did not see the player: from 30 it takes 60 steps to reach
// zero.
constexpr double alert_decay = 0.5;  // in a step
constexpr double ghillie_share = 0.5;

// True when an enemy who has come into view is a better target than the present contact.
bool ai_perception_prefer(
    const execution_record& execution, const instance& candidate, const ai::observation& seen, const ai::view& view)
{
    const ai::knowledge_record& knowledge = execution.knowledge;
    const auto& config = execution.config().targeting;
    if (!knowledge.valid || knowledge.target == candidate)
        return true;
    if (!config.enabled)
        return false;
    // Measured to the place the NPC knows, which may no longer be where the old contact stands.
    const double old_distance = distance(execution.npc.position(), knowledge.place);
    // An enemy inside the near circle wins at once, without cooldown or margin, unless the present
    // contact is in sight inside that circle too.
    if (seen.distance <= view.minimum && (old_distance > view.minimum || !knowledge.visible))
        return true;
    // Both margins must hold, or the NPC would flick between enemies at similar distances. With a
    // ratio of 0.8 and a gain of 50, a contact 200 away yields to an enemy at 140 but not at 155,
    // which is under 160 yet gains only 45.
    return execution.now >= execution.perception.switch_at + config.switch_cooldown_seconds
        && seen.distance < old_distance * config.closer_ratio && old_distance - seen.distance >= config.min_gain_px;
}

void check_contact(execution_record& execution, const ai::view& view)
{
    if (!execution.knowledge.valid)
        return;
    const instance* const target = execution.knowledge.target.active();
    if (!ai_perception_hostile(execution.npc, target))
        ai_perception_forget(execution, ai::forget_reason::invalid_target);
    else if (const std::optional<ai::observation> seen = ai_perception_probe(execution, target, view))
        ai_perception_sight(execution, *target, *seen);
}

double ai_perception_alert_gain(double distance, double view_distance, bool ghillie, int steps)
{
    // A step adds 1 at the limit of the view distance and 2 at half of it. Three steps at 200 with
    // a view distance of 400 add 6, or 3 with a ghillie suit. The floor of 1 prevents a division
    // by zero.
    return steps * view_distance / std::max(1.0, distance) * (ghillie ? ghillie_share : 1);
}

double trained_gain(
    const execution_record& execution, const player& watched, const ai::observation& seen, const ai::view& view, int steps)
{
    static const item_id ghillie_suit{"armor_ghillie"};
    const ai::profile_config& config = execution.config();
    const npc& self = execution.npc;
    const bool ghillie = watched.armor_now == ghillie_suit;

    double gain = ai_perception_alert_gain(seen.distance, view.distance, ghillie, steps);
    if (config.awareness.enabled) {
        gain *= config.awareness.acquisition_multiplier;
        if (config.training > ai::training_tier::intermediate)
            gain *= config.awareness.trained_multiplier;
    }
    const double off_centre = std::abs(angle_difference(direction(self.position(), seen.place), self.weapon_pointing_direction));
    // A master fills the meter in one look at a player inside the cone, or in two at most against
    // a ghillie suit. A player noticed through the near circle from behind brings just the
    // ordinary gain.
    if (config.training == ai::training_tier::master && off_centre <= view.angle / 2)
        gain = std::max(gain, self.alert_player_max * (ghillie ? ghillie_share : 1));
    return gain;
}

// A player is noticed only when the meter is full, or from very near.
void watch_player(execution_record& execution, const ai::view& view, int steps)
{
    ai::perception_record& perception = execution.perception;
    const double full = execution.npc.alert_player_max;
    const player* const watched = player_nearest_instance(execution.npc.position());
    const std::optional<ai::observation> seen = ai_perception_probe(execution, watched, view);
    // The meter belongs to one player, so another who becomes the nearest must fill it from zero.
    if (perception.alert_target != watched) {
        perception.alert = 0;
        perception.alert_visible = false;
        perception.alert_target = watched;
    }
    if (seen) {
        // The steps since the last pass count only if the player was in view then too; a first
        // glimpse counts as one.
        perception.alert += trained_gain(execution, *watched, *seen, view, perception.alert_visible ? steps : 1);
        if ((perception.alert >= full || seen->distance <= view.minimum)
            && ai_perception_prefer(execution, *watched, *seen, view))
            ai_perception_sight(execution, *watched, *seen);
    }
    perception.alert_visible = seen.has_value();
    // Capped after the test, so that a long look cannot store up alert that would take longer to
    // drain.
    perception.alert = std::max(0.0, std::min(perception.alert, full));
}

// Looks at a few NPCs in each pass, going on where the last pass stopped.
void scan_npcs(execution_record& execution, const ai::view& view)
{
    constexpr int while_fighting = 4, while_free = 12;
    const int crowd = count(family::npc_parent);
    int& cursor = execution.perception.scan_cursor;
    const instance* nearest_enemy = nullptr;
    ai::observation nearest_seen;
    // Without NPCs the count is 0, so the modulo by crowd is never reached. A free NPC among 30
    // others of the family needs three passes of 12 to get round them all.
    for (int left = std::min(crowd, execution.knowledge.valid ? while_fighting : while_free); left > 0; --left) {
        const instance* const candidate = nth(family::npc_parent, cursor % crowd);
        cursor = (cursor + 1) % crowd;
        // check_contact has already looked at the contact in this step. It still uses up a place
        // in the batch.
        if (execution.knowledge.target == candidate)
            continue;
        const std::optional<ai::observation> seen = ai_perception_probe(execution, candidate, view);
        if (seen && ai_perception_prefer(execution, *candidate, *seen, view)
            && (!nearest_enemy || seen->distance < nearest_seen.distance)) {
            nearest_enemy = candidate;
            nearest_seen = *seen;
        }
    }
    // Reported after the loop, so that a scan takes over one enemy at most and the candidates are
    // all weighed against the same contact.
    if (nearest_enemy)
        ai_perception_sight(execution, *nearest_enemy, nearest_seen);
}

void probe_pass(execution_record& execution, const ai::view& view)
{
    ai::perception_record& perception = execution.perception;
    const int interval = ai_perception_interval(execution);
    const double frames = (execution.now - perception.last_probe) * frames_a_second;
    // The cap keeps a late pass from crediting steps in which nobody looked: with an interval of
    // 6, a pass 9 frames after the last counts 6. std::clamp needs an interval of at least 1.
    const int steps = std::clamp(static_cast<int>(nearest_whole(frames)), 1, interval);
    perception.last_probe = execution.now;
    perception.next_probe = execution.now + static_cast<double>(interval) / frames_a_second;
    watch_player(execution, view, steps);
    if (!execution.knowledge.valid || execution.config().targeting.enabled)
        scan_npcs(execution, view);
}

bool memory_has_faded(const execution_record& execution)
{
    const ai::knowledge_record& knowledge = execution.knowledge;
    return knowledge.valid && !knowledge.visible && execution.now >= execution.perception.search_until
        && execution.now - knowledge.observed_at >= ai_perception_memory_seconds(execution);
}

}

void ai_perception_step(execution_record& execution)
{
    ai::perception_record& perception = execution.perception;
    npc& self = execution.npc;
    if (perception.last_step == execution.step)
        return;
    perception.last_step = execution.step;
    perception.checks = 0;
    perception.los_checks = 0;
    // Goes by the last probe pass, so between passes the meter of a player who was in view stands
    // still.
    if (!perception.alert_visible)
        perception.alert = std::max(0.0, perception.alert - alert_decay);
    execution.knowledge.visible = false;

    // A blinded NPC keeps its contact but gives up tracking. next_probe is left alone, so an
    // overdue pass runs in the first step after the flash.
    if (self.grenade_flash) {
        perception.alert_visible = false;
        perception.tracking.armed = false;
        perception.tracking.active = false;
        perception.tracking.clue.reset();
        return;
    }
    if (is_in_hub()) {
        ai_perception_forget(execution, ai::forget_reason::hub);
        self.alert_player = 0;
        return;
    }

    const ai::view view = ai_perception_view(self);
    // Comes before the pass, so that candidates are compared with a contact whose place and
    // visibility are up to date.
    check_contact(execution, view);
    // The tolerance keeps a rounding error in the summed times from delaying the pass by a step.
    if (execution.now + 1e-7 >= perception.next_probe)
        probe_pass(execution, view);
    self.alert_player = perception.alert;
    if (memory_has_faded(execution))
        ai_perception_forget(execution, ai::forget_reason::memory_expired);
    ai_perception_resume_previous(execution);
    ai_tracking_step(execution);
}
