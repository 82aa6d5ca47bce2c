/*
 * Keeps each NPC's short memory of places it looked into without finding the target, and answers
 * whether a point is covered by such a look. A look is stored only after the target has been
 * probed for, then tested for freshness whenever it is read, so nothing has to clear outdated
 * entries. Newer knowledge or a newer clue nearby makes a look worthless. Mates exchange copies,
 * which are judged by the receiver's own knowledge and settings.
 */
#include "ai/behaviours/searching/checked_areas.h"

#include "ai/core/execution.h"
#include "ai/spatial/places.h"
#include "engine/space/collision.h"
#include "world/families.h"

namespace {

constexpr double epsilon = 0.000001;

// Returns the frame of the clue that the NPC follows, which may be newer than a look. Without a clue it returns -1, because
// `ai_investigation_fresh` already drops looks that are older than the knowledge.
double evidence_frame(const ai::execution_record& e, const ai::contact& focus)
{
    const ai::contact_clue* const clue = focus.clue();
    if (!clue)
        return -1;
    // A heard clue carries its frame; for others the age is turned into frames. At 60 frames a
    // second, a clue sampled 0.5 s ago lies 30 frames back. The lower bound of 0 keeps the result
    // from lying in the future.
    return ai_hearing_source(focus) ? clue->frame : ai_world_frame() - std::max(0.0, e.now - clue->sampled_at) * frames_a_second;
}

// Returns the radius around the place that the NPC can see. It is halved until no solid stands between the eye and the circle,
// as that could hide the target.
double radius_in_plain_view(point eye, point place, double radius)
{
    constexpr double smallest = 2;
    // A radius of 32 is tried as 32, 16, 8, 4 and 2. If even 2 fails, the result is 0 and the look
    // covers just the point itself.
    for (; radius >= smallest; radius /= 2) {
        // The box encloses the eye and the whole circle, so a solid beside the line of sight can
        // also shrink the radius.
        const rectangle swept{std::min(eye.x, place.x - radius), std::min(eye.y, place.y - radius),
            std::max(eye.x, place.x + radius), std::max(eye.y, place.y + radius)};
        if (!in_rectangle(swept, family::solid))
            return radius;
    }
    return 0;
}

// Returns false for a look that is already known, which stops a mate's copy from being kept twice.
bool store(ai::execution_record& e, const ai::checked_area& area)
{
    std::vector<ai::checked_area>& checked = e.investigation.checked;
    const auto is_the_same = [&](const ai::checked_area& kept) {
        return kept.owner == area.owner && kept.frame == area.frame && kept.place == area.place;
    };
    if (std::ranges::any_of(checked, is_the_same))
        return false;
    // New looks are appended, so the first entry is the one stored longest ago. The test for empty
    // ends the loop when the limit is 0; one look is then still kept.
    while (!checked.empty() && std::ssize(checked) >= e.config().investigation.memory_limit)
        checked.erase(checked.begin());
    checked.push_back(area);
    return true;
}

}

bool ai_investigation_fresh(const ai::execution_record& e, const ai::checked_area& area)
{
    const double age = std::max(0.0, ai_world_age(area.frame));
    // The shorter of the look's own lifetime and the reader's memory counts, which matters for
    // copies from a mate with other settings.
    return e.knowledge.valid && area.target == e.knowledge.target
        && age < std::min(area.lifetime, e.config().investigation.memory_seconds)
        && e.now - age + epsilon >= e.knowledge.observed_at;
}

bool ai_investigation_checked(const ai::execution_record& e, point place)
{
    if (e.investigation.checked.empty() || !ai_investigation_enabled_for(e))
        return false;
    const ai::contact& focus = ai_contact_focus(e);
    const double evidence = evidence_frame(e, focus);
    return std::ranges::any_of(e.investigation.checked, [&](const ai::checked_area& area) {
        // The clue must be newer than the look and its area of uncertainty must touch the checked
        // circle. With a radius of 30 and an uncertainty of 20, that is up to 50 px apart.
        const bool is_voided =
            evidence > area.frame + epsilon && distance(focus.place, area.place) <= area.radius + focus.uncertainty;
        // Being inside the circle is not enough: the point must also lie in the view of that look,
        // with a clear line from where the eye was then.
        return !is_voided && ai_investigation_fresh(e, area)
            && distance(place, area.place) <= std::min(area.radius, e.config().investigation.checked_radius_px) + epsilon
            && ai_perception_in_view(area.eye, place, area.direction, area.view) && ai_spatial_clear_line(area.eye, place);
    });
}

bool ai_investigation_check(ai::execution_record& e, point place)
{
    const npc& self = e.npc;
    if (!ai_investigation_enabled_for(e) || e.knowledge.visible || self.grenade_flash)
        return false;
    const ai::view view = ai_perception_view(self);
    const point eye = self.position();
    if (!view.enabled || !ai_perception_in_view(eye, place, self.weapon_pointing_direction, view)
        || !ai_world_position_valid(e, place) || !ai_spatial_clear_line(eye, place))
        return false;

    const instance* const target = e.knowledge.target.active();
    // The probe comes before the record. If the target is in sight, it is reported to the
    // perception and the place must not be remembered as empty.
    if (const std::optional<ai::observation> seen = ai_perception_probe(e, target, view)) {
        ai_perception_sight(e, *target, *seen);
        return false;
    }
    const auto& rules = e.config().investigation;
    return store(e,
        {.target = e.knowledge.target,
            .place = place,
            .radius = radius_in_plain_view(eye, place, rules.checked_radius_px),
            .eye = eye,
            .direction = self.weapon_pointing_direction,
            .view = view,
            .frame = ai_world_frame(),
            .owner = self,
            .lifetime = rules.memory_seconds});
}

void ai_investigation_share(const ai::execution_record& sender, ai::execution_record& receiver)
{
    constexpr int most_sent = 2;
    const std::vector<ai::checked_area>& checked = sender.investigation.checked;
    if (checked.empty() || !sender.config().investigation.enabled || !ai_investigation_enabled_for(receiver)
        || receiver.knowledge.visible || !sender.npc.can_talk || !ai_team_members(sender, receiver))
        return;
    // Both must reach the stricter of the two limits: with 0.4 and 0.6, each needs 0.6.
    const double threshold =
        std::max(sender.config().investigation.share_teamwork_min, receiver.config().investigation.share_teamwork_min);
    if (sender.traits().teamwork < threshold || receiver.traits().teamwork < threshold)
        return;

    int sent = 0;
    // Runs from the newest look backwards. Copies are skipped, so a look goes from its owner to a
    // mate but no further.
    for (auto area = checked.rbegin(); area != checked.rend() && sent < most_sent; ++area) {
        if (area->shared || !ai_investigation_fresh(receiver, *area))
            continue;
        // Frame and owner stay those of the original, so the copy ages from the moment of the look
        // and can be recognised as a duplicate.
        ai::checked_area copy = *area;
        copy.shared = true;
        store(receiver, copy);
        ++sent;
    }
}
