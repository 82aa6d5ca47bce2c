/*
 * Decides what an NPC sees and turns a sighting into knowledge. A probe tests hostility, the view
 * and the line between the two, and yields an observation; ai_perception_sight then passes it to
 * the knowledge, the cues, the exposure and tracking. The fields named last_direct in the
 * perception record link one sighting to the next and tell whether an exposure goes on or begins
 * anew. ai_perception_can_fire runs the same two stages again for the contact, outside the regular
 * pass.
 */
#include "ai/perception/sight.h"

#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/perception/actors.h"
#include "ai/spatial/places.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "world/location.h"

namespace {

using ai::execution_record;

double turn_to(const npc& self, point place)
{
    return std::abs(angle_difference(direction(self.position(), place), self.weapon_pointing_direction));
}

bool is_in_view(const npc& self, const instance& target, const ai::view& view)
{
    return ai_perception_in_view(self.position(), target.position(), self.weapon_pointing_direction, view);
}

ai::observation observation_of(const npc& self, const instance& target)
{
    return {target.position(), distance(self.position(), target.position())};
}

// An NPC that runs past the player with its back turned still notices a gun raised right beside it.
bool ai_perception_close_relocation(const execution_record& execution, const instance& target)
{
    // This replaces just the test of the view; a wall in between still hides the target.
    const ai::action_data* const running = execution.running_data();
    return running && running->close_aim_watch && execution.knowledge.valid && execution.knowledge.target == target
        && ai::player_of(&target)
        && distance(execution.npc.position(), target.position()) <= execution.config().relocation.close_aim_stop_px;
}

void see_dead(execution_record& execution, const instance& target)
{
    // A dead target is dropped from the contacts pushed aside as well, or the NPC could later go
    // back to it.
    ai_perception_previous_remove(execution, target);
    if (!execution.knowledge.valid || execution.knowledge.target != target)
        return;
    ai_compat_callout(execution.npc, "target_down");
    ai_perception_forget(execution, ai::forget_reason::observed_dead);
}

// The target shows itself again where it was last seen, and the NPC has kept its gun on that spot.
bool was_expected(const execution_record& execution, const instance& target, point place)
{
    // Has to be asked before the new sighting overwrites last_direct. The watch must have lasted
    // long enough and still have been held in this step or the one before.
    const ai::perception_record& perception = execution.perception;
    const ai::command_record& commands = execution.commands;
    const auto& config = execution.config().firing;
    return perception.last_direct_target == target && execution.now - perception.last_direct_at <= config.expected_memory_seconds
        && distance(perception.last_direct, place) <= execution.npc.reflex_min_distance_last_known
        && commands.watch_target == target && commands.watch_step >= execution.step - 1
        && execution.now - commands.watch_since >= config.expected_prepare_seconds
        && turn_to(execution.npc, place) <= config.expected_angle_degrees;
}

void begin_exposure(execution_record& execution, point place, bool expected, bool alerted)
{
    ai::perception_record& perception = execution.perception;
    ++perception.sight_serial;
    perception.visible_steps = 1;
    perception.expected = expected;
    // The NPC's shortest reflex plus 0.15 seconds, but at least 0.35: a reflex of 0.4 seconds
    // gives 0.55, and one of 0.1 gives 0.35.
    perception.expected_until =
        expected ? execution.now + std::max(0.35, execution.npc.reflexes_minimum / frames_a_second + 0.15) : 0;
    perception.reaction_alerted = alerted;
    perception.reaction_angle = turn_to(execution.npc, place);
}

}

ai::view ai_perception_view(const npc& self)
{
    constexpr double night_without_profile = 0.8;
    // The default view is not enabled, so in such a room both probes return nothing.
    if (!room_has_day_and_night())
        return {};
    const double at_night =
        self.ai_execution ? self.ai_execution->config().awareness.night_sight_multiplier : night_without_profile;
    // Distance and angle shrink together. With a multiplier of 0.8 in full darkness, a distance of
    // 400 becomes 320 and an angle of 90 becomes 72.
    const double scale = mix(1, at_night, darkness_at(time_get_hours_fraction()));
    return {.enabled = true,
        .distance = npc_get_alert_visual_distance(self.npc_id) * scale,
        .angle = npc_get_alert_radius(self.npc_id) * scale,
        .minimum = npc_get_alert_min_distance(self.npc_id)};
}

bool ai_perception_in_view(point eye, point place, double facing, const ai::view& view)
{
    const double away = distance(eye, place);
    // Inside the circle the facing does not matter. Beyond it the full angle is split over both
    // sides, so 90 degrees allow 45 to the left and 45 to the right.
    return away <= view.minimum
        || (away <= view.distance && std::abs(angle_difference(direction(eye, place), facing)) <= view.angle / 2);
}

// The tests run from cheap to costly, with the line test after the view. Death is checked last, so
// an NPC learns of it only by seeing the body; that look can end the contact, and callers must not
// rely on the knowledge being unchanged afterwards.
std::optional<ai::observation> ai_perception_probe(execution_record& execution, const instance* target, const ai::view& view)
{
    const npc& self = execution.npc;
    ai::perception_record& perception = execution.perception;
    ++perception.checks;
    if (!view.enabled || !ai_perception_hostile(self, target))
        return {};
    if (!is_in_view(self, *target, view) && !ai_perception_close_relocation(execution, *target))
        return {};
    ++perception.los_checks;
    if (!ai_spatial_clear_line(self.position(), target->position()))
        return {};
    if (ai::is_dead_actor(*target)) {
        see_dead(execution, *target);
        return {};
    }
    return observation_of(self, *target);
}

std::optional<ai::observation> ai_perception_probe(const npc& self, const instance* target, const ai::view& view)
{
    // The order matters: the later tests dereference the target, so hostility has to be settled
    // first. There is no record here, hence no exception for a gun raised close by.
    if (!view.enabled || !ai_perception_hostile(self, target) || ai::is_dead_actor(*target) || !is_in_view(self, *target, view)
        || !ai_spatial_clear_line(self.position(), target->position()))
        return {};
    return observation_of(self, *target);
}

bool ai_perception_sight(execution_record& execution, const instance& target, const ai::observation& seen)
{
    ai::perception_record& perception = execution.perception;
    // One missed step ends the run. A target seen in steps 9 and 10 stays in the same exposure,
    // while one seen in 8 and then in 10 begins a new one.
    const bool new_exposure = perception.last_direct_target != target || perception.last_direct_step < execution.step - 1;
    const bool expected = new_exposure && was_expected(execution, target, seen.place);
    // Read before ai_perception_observe, which may make this target the contact and so hide
    // whether it was one already.
    const bool alerted = execution.knowledge.valid && execution.knowledge.target == target;
    // A refused sighting leaves the exposure and the last_direct fields as they were.
    if (!ai_perception_observe(execution, target, seen.place, ai::contact_source::sight, execution.now))
        return false;

    ai_human_memory_sight(execution, seen.place, new_exposure);
    ai_perception_read_cues(execution, target, seen.place);
    // Several looks may succeed in one step, for example the regular one and the one before a
    // shot. They count once, so visible_steps measures steps and not calls.
    if (new_exposure)
        begin_exposure(execution, seen.place, expected, alerted);
    else if (perception.last_direct_step != execution.step)
        ++perception.visible_steps;
    perception.last_direct_step = execution.step;
    perception.last_direct_at = execution.now;
    perception.last_direct_target = target;
    perception.last_direct = seen.place;
    ai_tracking_sighting(execution, false);
    ai_perception_read_actions(execution, target, seen.place);
    return true;
}

bool ai_perception_can_fire(execution_record& execution)
{
    if (!execution.knowledge.valid || is_in_hub() || execution.npc.grenade_flash)
        return false;
    const instance* const target = execution.knowledge.target.active();
    // The view is built afresh, because the weapon may have turned since the NPC's last look.
    const std::optional<ai::observation> seen = ai_perception_probe(execution, target, ai_perception_view(execution.npc));
    execution.knowledge.visible = seen.has_value();
    return seen && ai_perception_sight(execution, *target, *seen);
}
