/*
 * Carries hostile events from the moment they happen to the NPC's own step, where they become
 * reactions and knowledge. `ai_human_ingest` puts hits, near misses and shots in the queue of the
 * execution record, and `ai_bridge_step` empties that queue before it looks for a bullet passing
 * close by. Such a bullet is queued too, so the NPC reacts to it one step later. The other
 * functions link the older NPC code to the contact in `knowledge`: they read it, drop it when its
 * target is destroyed, or probe for a target on behalf of the older states.
 */
#include "ai/core/bridge.h"

#include "ai/behaviours/fighting/hit_reaction.h"
#include "ai/behaviours/moving/suppression.h"
#include "ai/core/ai_human.h"
#include "ai/core/ai_signals.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "combat/bullets/bullet.h"
#include "core/find.h"
#include "npc/weighted_ai/weighted_mind.h"
#include "world/families.h"

using namespace ai;

namespace {

constexpr std::size_t most_events = 8, most_near_bullets = 16;
constexpr double most_uncertainty = 256;

std::optional<contact_source> source_named(std::string_view name)
{
    for (const contact_source source : {contact_source::damage, contact_source::near_miss, contact_source::legacy_shot})
        if (name == name_of(source))
            return source;
    return std::nullopt;
}

void queue_event(execution_record& e, const instance* culprit, point place, contact_source source, double uncertainty)
{
    // A NaN or an infinity in either coordinate makes the sum non-finite, so one test covers both.
    // A NaN uncertainty fails the comparisons.
    const bool makes_sense = uncertainty >= 0 && uncertainty <= most_uncertainty && std::isfinite(place.x + place.y);
    if (!makes_sense || e.npc.hp <= 0 || !ai_perception_hostile(e.npc, culprit))
        return;
    std::vector<hostile_event>& events = e.bridge.events;
    // When eight events wait, the oldest makes room for the ninth.
    if (events.size() >= most_events)
        events.erase(events.begin());
    const double blur_direction = ai_profile_random(e.rng) * 360;
    const double blur = ai_profile_random(e.rng) * uncertainty;
    events.push_back({
        .target = culprit,
        .place = place + step_towards(blur_direction, blur),
        .source = source,
        .uncertainty = uncertainty,
        .frame = ai_world_frame(),
        .hit_angle = std::abs(angle_difference(direction(e.npc.position(), place), e.npc.weapon_pointing_direction)),
        .hit_distance = distance(e.npc.position(), place),
    });
}

void take_event(execution_record& e, const hostile_event& event)
{
    constexpr double oldest = 3;
    const double age = std::max(0.0, ai_world_age(event.frame));
    // Hostility is tested again because it may have changed while the event waited. An event older
    // than the NPC's own clock is dropped, or `e.now - age` below would be negative: at 1 s, an
    // age of 2 s would give -1.
    if (age > oldest || age > e.now || !ai_perception_hostile(e.npc, event.target))
        return;
    if (event.source == contact_source::damage)
        ai_human_hit_schedule(e, event, age);
    if (event.source == contact_source::near_miss)
        ai_human_near_miss(e, event, age);
    // An inexact place must not replace what the NPC sees for itself. The reactions above happen
    // even so.
    if (!(e.knowledge.valid && e.knowledge.visible))
        ai_perception_observe(e, event.target, event.place, event.source, e.now - age, event.uncertainty);
}

void notice_near_bullet(execution_record& e)
{
    constexpr double uncertainty = 48;
    const auto& config = e.config().suppression;
    bridge_record& bridge = e.bridge;
    const instance* const found = nearest(family::bullet_parent, e.npc.position());
    if (!found || found->id() == bridge.last_bullet || distance(found->position(), e.npc.position()) >= config.radius_px)
        return;
    // `last_bullet` only stops the same bullet from being taken twice in a row. If another was
    // nearest in between, the search in `near_bullets` catches the repeat.
    bridge.last_bullet = found->id();
    std::erase_if(
        bridge.near_bullets, [&](const counted_bullet& old) { return ai_world_age(old.frame) > config.window_seconds; });
    if (contains(bridge.near_bullets, found->id(), &counted_bullet::bullet))
        return;
    if (bridge.near_bullets.size() >= most_near_bullets)
        bridge.near_bullets.erase(bridge.near_bullets.begin());
    bridge.near_bullets.push_back({found->id(), ai_world_frame()});
    // The place of the event is the bullet's start, not the point where it passes the NPC.
    if (const auto* const passing = dynamic_cast<const bullet*>(found))
        queue_event(e, passing->shooter_id.active(), passing->start(), contact_source::near_miss, uncertainty);
}

}

bool ai_human_migrated(const npc& self) { return self.ai_execution != nullptr; }

bool ai_human_ingest(npc& self, const instance& source, point place, std::string_view what, double uncertainty)
{
    if (!ai_human_migrated(self))
        return false;
    if (const std::optional<contact_source> known = source_named(what))
        queue_event(*self.ai_execution, &source, place, *known, uncertainty);
    // True means that the NPC has an execution record. It is returned even when the name is
    // unknown or the event was dropped.
    return true;
}

ai_contact ai_human_contact(const npc& self)
{
    // Needs an NPC with an execution record, as nothing here tests for one.
    const knowledge_record& contact = self.ai_execution->knowledge;
    return contact.valid ? ai_contact{contact.target, contact.visible} : ai_contact{};
}

void ai_human_target_destroyed(npc& self, const npc& gone)
{
    execution_record& e = *self.ai_execution;
    if (e.knowledge.target.id() != gone.id())
        return;
    // A dead NPC is destroyed in its own step. Those who step after it in this frame
    // can't see it dead any more, so they learn of it here.
    const bool saw_it_die = gone.hp <= 0 && e.knowledge.visible;
    if (saw_it_die)
        ai_compat_callout(self, "target_down");
    ai_perception_forget(e, saw_it_die ? forget_reason::observed_dead : forget_reason::target_destroyed);
}

void ai_bridge_create(execution_record& e) { e.bridge.last_frame = ai_world_frame(); }

void ai_bridge_step(execution_record& e)
{
    // Nothing called in this loop may queue an event for the same NPC, since that could move the
    // vector's elements under the loop.
    for (const hostile_event& event : e.bridge.events)
        take_event(e, event);
    // Cleared before the bullet search, or the near miss queued there would be lost.
    e.bridge.events.clear();
    notice_near_bullet(e);
}

std::optional<legacy_observation> ai_compat_legacy_observation(const npc& self)
{
    const instance* const target = self.target.active();
    if (self.hp <= 0 || self.grenade_flash || !ai_perception_hostile(self, target))
        return std::nullopt;
    // A player counts only once `target_visto` is set or the alert has reached its maximum. Other
    // targets go straight to the probe.
    if (target->is_a(family::player_parent) && !self.weighted->target_visto && self.alert_player < self.alert_player_max)
        return std::nullopt;
    const std::optional<observation> seen = ai_perception_probe(self, target, ai_perception_view(self));
    return seen ? std::optional<legacy_observation>({target, seen->place}) : std::nullopt;
}
