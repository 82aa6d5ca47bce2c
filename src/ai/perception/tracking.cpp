/*
 * Follows a player for a short time after sight is lost, then leaves a frozen guess to search
 * around. A sighting arms the tracking, the first step without sight starts it, and
 * ai_tracking_step moves the clue along with the player until the time runs out and the clue
 * settles. ai_contact_focus keeps the moving clue from being acted on and afterwards weighs the
 * settled one against sounds and newer knowledge. All of this state sits in the tracking record,
 * and a sighting must reach the knowledge before ai_tracking_sighting reads it.
 */
#include "ai/perception/tracking.h"

#include "ai/core/execution.h"
#include "ai/perception/actors.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"

#include <cstdio>

namespace {

using ai::execution_record;

bool can_track(const execution_record& execution)
{
    return execution.config().pursuit.tracking_seconds > 0 && execution.knowledge.valid && !execution.npc.grenade_flash;
}

// Null when the NPC does not track, or its contact is no player.
const player* tracked_player(const execution_record& execution)
{
    return can_track(execution) ? ai::player_of(execution.knowledge.target.active()) : nullptr;
}

void start(execution_record& execution)
{
    ai::tracking_record& tracking = execution.perception.tracking;
    const double uncertainty = execution.config().pursuit.tracking_uncertainty_px;
    tracking.active = true;
    if (!tracking.offset) {
        const double angle = ai_profile_random(execution.rng) * 360;
        // Without the square root the guesses would crowd round the centre. A draw of 0.25 gives
        // half the radius, and the inner half of the radius holds just a quarter of the area.
        tracking.offset = step_towards(angle, uncertainty * std::sqrt(ai_profile_random(execution.rng)));  // even over the disc
    }
    ai::contact_clue& clue = tracking.clue.emplace();
    clue.valid = true;
    clue.source = ai::contact_source::delayed_track;
    clue.target = execution.knowledge.target;
    clue.place = tracking.seen;
    clue.uncertainty = uncertainty;
    clue.revision = ++tracking.serial;
    clue.observed_at = tracking.seen_at;
    clue.sampled_at = tracking.seen_at;
    // Counted from the sighting and not from the end of tracking, so the guess does not prolong
    // the NPC's memory.
    clue.expires = tracking.seen_at + ai_perception_memory_seconds(execution);
    clue.from_ally = tracking.from_ally;
    clue.escape_direction = ai_contact_direction(execution, execution.knowledge);
}

// A settled clue stops counting as soon as the contact changes, its time runs out, the search ends
// or the NPC is blinded.
bool has_settled_clue(const execution_record& execution)
{
    const std::optional<ai::contact_clue>& clue = execution.perception.tracking.clue;
    return clue && clue->settled && can_track(execution) && clue->target == execution.knowledge.target
        && execution.now < clue->expires && !ai_perception_search_over(execution);
}

}

void ai_tracking_sighting(execution_record& execution, bool from_ally)
{
    const ai::knowledge_record& knowledge = execution.knowledge;
    ai::tracking_record& tracking = execution.perception.tracking;
    const double until = knowledge.observed_at + execution.config().pursuit.tracking_seconds;
    // Reports can arrive late. With 2 seconds of tracking, a sighting made at 10 still arms at
    // 11.5 and runs until 12, but is ignored at 12.5. One older than the sighting already held is
    // ignored as well.
    if (!tracked_player(execution) || until <= execution.now || knowledge.observed_at < tracking.seen_at)
        return;
    tracking.armed = true;
    tracking.active = false;
    tracking.clue.reset();
    tracking.seen_at = knowledge.observed_at;
    tracking.seen = knowledge.place;
    tracking.from_ally = from_ally;
    tracking.until = until;
}

void ai_tracking_step(execution_record& execution)
{
    ai::tracking_record& tracking = execution.perception.tracking;
    if (tracking.last_step == execution.step)
        return;
    tracking.last_step = execution.step;
    const player* const target = tracked_player(execution);
    if (!target) {
        // Clears the offset too, so the next player tracked gets a new error, and the serial
        // starts again from 0.
        tracking = {};
        return;
    }
    // Leaves armed set, so tracking waits for the first step in which the target is out of sight.
    if (execution.knowledge.visible)
        return;

    const bool time_is_up = execution.now >= tracking.until;
    // Armed is cleared even when the time is up, so one sighting starts tracking at most once.
    if (std::exchange(tracking.armed, false) && !time_is_up)
        start(execution);
    if (!tracking.active)
        return;
    if (time_is_up) {
        tracking.active = false;
        // An active tracking has a clue, since start sets both and a sighting or a flash clears
        // both. The place and sampled_at stay as the last step of following left them.
        tracking.clue->settled = true;
    } else {
        tracking.clue->place = target->position() + *tracking.offset;
        tracking.clue->sampled_at = execution.now;
    }
}

// Returns a reference into the execution record, which holds no longer than the clue or knowledge
// behind it; ai_movement_snapshot makes a copy.
const ai::contact& ai_contact_focus(const execution_record& execution)
{
    // While the clue still follows the player nobody may act on it, or the NPC would aim through walls.
    const ai::knowledge_record& knowledge = execution.knowledge;
    const ai::tracking_record& tracking = execution.perception.tracking;
    if (knowledge.visible || ((tracking.armed || tracking.active) && execution.now < tracking.until && can_track(execution)))
        return knowledge;

    const std::optional<ai::contact_clue>& heard = execution.perception.hearing.clue;
    const bool hears = ai_hearing_fresh(execution, heard);
    const double sensed_at = hears ? execution.now - ai_world_age(heard->frame) : knowledge.observed_at;
    // The settled clue gives way to anything sensed after its last sample. If that was at 12.0, a
    // sound from 11.5 loses to the clue and one from 12.4 wins.
    if (has_settled_clue(execution) && sensed_at <= tracking.clue->sampled_at + 1e-6)
        return *tracking.clue;
    if (hears)
        return *heard;
    return knowledge;
}

double ai_contact_direction(const execution_record& execution, const ai::contact& focus)
{
    if (const ai::contact_clue* const clue = focus.clue())
        return clue->escape_direction;
    const ai::perception_record& perception = execution.perception;
    // Without a measured direction of movement, the line from the engagement point to the focus
    // stands in for it.
    return perception.escape_valid ? perception.escape_direction : direction(execution.knowledge.engagement, focus.place);
}

ai::threat_point ai_movement_snapshot(const execution_record& execution)
{
    const ai::contact& focus = ai_contact_focus(execution);
    ai::threat_point threat = threat_at(focus);
    threat.escape_direction = ai_contact_direction(execution, focus);
    // Serials of trackings start at 1, so 0 tells that the threat does not come from a tracking
    // clue.
    threat.tracking_serial = focus.source == ai::contact_source::delayed_track ? focus.revision : 0;
    return threat;
}

void ai_tracking_draw(const execution_record& execution)
{
    const ai::tracking_record& tracking = execution.perception.tracking;
    // Compares addresses: a frozen clue is drawn only while it is the very object that the NPC
    // acts on.
    if (!tracking.clue || (!tracking.active && &ai_contact_focus(execution) != &*tracking.clue))
        return;
    const ai::contact_clue& clue = *tracking.clue;
    char running[32];
    std::snprintf(running, sizeof running, "tracking %.1f", std::max(0.0, tracking.until - execution.now));

    const draw_scope scope;
    drawing().colour = rgb(255, 160, 64);
    drawing().alpha = 0.65;
    draw_circle(clue.place, std::max(4.0, clue.uncertainty), true);
    draw_text(clue.place + point{5, 0},
        std::string(clue.from_ally ? "ally " : "") + (tracking.active ? running : "movement clue (frozen)"));
}
