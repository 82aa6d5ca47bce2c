/*
 * Turns what an NPC sees of its target into cues: wounds, blindness, the aim of a gun, reloading
 * and healing. ai_perception_read_cues and ai_perception_read_actions store them in the perception
 * and combat records and pass on notices, and the functions at the end judge the stored cues by
 * age, step and target. Wound, flash and aim cues come from players only, while a reload is also
 * read from an NPC. The aim checks accept only a cue written in the same step, so the cues must be
 * read before they are asked for.
 */
#include "ai/perception/cues.h"

#include "ai/behaviours/tactics/openings.h"
#include "ai/core/execution.h"
#include "ai/perception/actors.h"
#include "ai/perception/player_signals.h"
#include "items/item_definitions.h"

namespace {

using ai::execution_record;

bool is_wounded(const execution_record& execution, const ai::wound_cue& wound)
{
    return wound.low || wound.bleeding || execution.now - wound.hit_at <= execution.config().vulnerability.hit_memory_seconds;
}

// Infers hits and retreats by comparing successive sightings. A drop in health since the last one
// counts as a hit, whoever caused it.
void ai_perception_wound_sight(execution_record& execution, const player& target, point place)
{
    const auto& config = execution.config().vulnerability;
    if (!config.enabled)
        return;
    const double now = execution.now;
    const point own_place = execution.npc.position();
    std::optional<ai::wound_cue>& wound = execution.perception.wound;
    // Sightings may lie one step further apart than the perception interval. After a longer gap
    // the cue starts afresh, so that health lost out of sight is not taken for a hit seen now.
    const bool continues = wound && wound->target == target && now - wound->at <= config.retreat_window_seconds
        && execution.step - execution.perception.last_direct_step <= ai_perception_interval(execution) + 1;
    if (!continues)
        wound = {.target = target, .hp = target.hp, .sample_at = now, .origin = own_place, .place = place};

    // Must come before the stored health is overwritten below.
    if (target.hp < wound->hp)
        wound->hit_at = now;
    wound->at = now;
    wound->hp = target.hp;
    // The floor of 1 avoids a division by zero.
    wound->low = target.hp / std::max(1.0, target.hp_max) <= config.low_health_ratio;
    wound->bleeding = target.bleed > 0;

    // Measured from where the NPC stood, so that its own steps don't count as the player's retreat.
    const bool window_open = now - wound->sample_at <= config.retreat_window_seconds;
    // If the player was 300 px from the origin at the sample and is 380 px from it now, the
    // retreat is 80 px.
    const bool retreats = continues && window_open && is_wounded(execution, *wound)
        && distance(wound->origin, place) - distance(wound->origin, wound->place) >= config.retreat_distance_px;
    if (retreats)
        wound->retreat_at = now;
    // A new sample makes the next retreat cover the full distance again, and keeps slow drifting
    // from adding up over several windows.
    if (retreats || !window_open) {
        wound->sample_at = now;
        wound->place = place;
        wound->origin = own_place;
    }
}

void ai_perception_flash_sight(execution_record& execution, const player& target, point place)
{
    const auto& config = execution.config().flash_push;
    if (!config.enabled)
        return;
    const double blind_seconds = ai_perception_blind_seconds(target);
    std::optional<ai::flash_cue>& flash = execution.perception.flash;
    // Has to be read before the cue is replaced. A new effect on a player who is still blind
    // counts as unknown and gives a fresh notice, while the same effect gives only one as long as
    // the cue stays active.
    const bool known = flash && flash->active && flash->target == target && flash->effect == target.ai_flash_effect;
    flash = {.target = target,
        .effect = target.ai_flash_effect,
        .active = blind_seconds > 0,
        .place = place,
        .frame = ai_world_frame(),
        .remaining = std::min(blind_seconds, config.opportunity_seconds)};
    if (blind_seconds <= 0)
        execution.combat.adaptation.flash_cue.reset();
    else if (!known)
        ai_human_opportunity_notice(execution, ai::adaptation_kind::flash_push, target, place, 0, false, blind_seconds);
}

// Keeps the time since which the aim has held. A missed step, another target or another ally
// starts it again.
void renew(const execution_record& execution, std::optional<ai::aim_cue>& cue, const player& target, handle<npc> ally = {})
{
    const bool unbroken = cue && cue->target == target && cue->ally == ally && cue->step >= execution.step - 1;
    if (!unbroken)
        cue = {.target = target, .ally = ally, .since = execution.now};
    cue->step = execution.step;
}

// `gunman` is null unless the target is a player with a gun in hand.
void ai_perception_aim_sight(execution_record& execution, const player* gunman, point place)
{
    std::optional<ai::aim_cue>& cue = execution.perception.aim_threat;
    const double cone = execution.config().relocation.aim_cone_degrees;
    if (gunman
        && std::abs(angle_difference(gunman->weapon_pointing_direction, direction(place, execution.npc.position()))) <= cone)
        renew(execution, cue, *gunman);
    else
        cue.reset();
}

void ai_perception_ally_aim_sight(execution_record& execution, const player* gunman, point place)
{
    ai::perception_record& perception = execution.perception;
    // Only the first call in a step does the work; later ones leave the cue as it is.
    if (!execution.config().flank_opportunity.enabled || perception.aim_ally_step == execution.step)
        return;
    perception.aim_ally_step = execution.step;
    const handle<npc> ally = gunman && execution.config().relocation.route_enabled
        ? ai_team_observed_aim_ally(execution, place, gunman->weapon_pointing_direction)
        : nullptr;
    // The ally is looked up only when there is a gunman, so a living ally means that the pointer
    // is not null.
    if (ally.living())
        renew(execution, perception.aim_ally, *gunman, ally);
    else
        perception.aim_ally.reset();
}

bool is_current(const execution_record& execution, const std::optional<ai::aim_cue>& cue)
{
    return cue && execution.knowledge.visible && cue->target == execution.knowledge.target && cue->step == execution.step;
}

}

void ai_perception_read_cues(execution_record& execution, const instance& target, point place)
{
    const player* const person = ai::player_of(&target);
    if (person) {
        ai_perception_wound_sight(execution, *person, place);
        ai_perception_flash_sight(execution, *person, place);
    }
    // For an NPC or an unarmed player this is null, which makes the calls below drop the aim cue.
    const player* const gunman = person && item_fits_category(person->arma_now, "weapon") ? person : nullptr;
    ai_perception_aim_sight(execution, gunman, place);
    ai_perception_ally_aim_sight(execution, gunman, place);
}

void ai_perception_read_actions(execution_record& execution, const instance& target, point place)
{
    ai::perception_record& perception = execution.perception;
    ai::hearing_record& hearing = perception.hearing;
    ai::adaptation_record& adaptation = execution.combat.adaptation;
    // Tells whether the remembered medicine belongs to this target. It is read before the call at
    // the end hands over the new state.
    const bool followed = hearing.action_target == target;

    const bool reloading = ai::is_reloading_actor(target);
    // A reload that hearing already follows is not announced again.
    if (reloading && !ai_hearing_follows_reload(execution, target)) {
        ai_human_reload_notice(execution, target, place, 0, false);
        ai_team_reload_report(execution, target, place);
    }
    if (!reloading && adaptation.reload_cue && adaptation.reload_cue->target == target)
        adaptation.reload_cue.reset();

    ai::medication medicine = ai_perception_medication(target);
    if (!medicine)
        adaptation.heal_cue.reset();
    else if (!followed || medicine != hearing.medicine)
        ai_human_opportunity_notice(execution, ai::adaptation_kind::heal_push, target, place, 0, false);

    // Must precede the last call, which moves the medicine away.
    perception.heal_seen = medicine != nullptr;
    perception.reload_target = target;
    perception.reload_seen = reloading;
    perception.reload_frame = ai_world_frame();
    ai_hearing_note_actions(hearing, target, reloading, std::move(medicine));
}

bool ai_perception_aimed_at(const execution_record& execution)
{
    // The small tolerance keeps rounding in the clock from delaying the confirmation by a step.
    const std::optional<ai::aim_cue>& cue = execution.perception.aim_threat;
    return is_current(execution, cue) && execution.now - cue->since + 1e-7 >= execution.config().relocation.aim_confirm_seconds;
}

// Unlike ai_perception_aimed_at, this needs no confirmation time: at close range, aim seen in this
// step is enough.
bool ai_perception_close_aimed_at(const execution_record& execution)
{
    return is_current(execution, execution.perception.aim_threat)
        && distance(execution.npc.position(), execution.knowledge.place) <= execution.config().relocation.close_aim_stop_px;
}

bool ai_perception_aimed_at_ally(const execution_record& execution)
{
    const auto& config = execution.config().flank_opportunity;
    const std::optional<ai::aim_cue>& cue = execution.perception.aim_ally;
    if (!config.enabled || !is_current(execution, cue) || execution.now - cue->since < config.aim_confirm_seconds)
        return false;
    // The mate may have changed since the cue was made, so it must still be on the team and
    // fighting the gunman.
    const execution_record* const ally = ai_team_execution(cue->ally);
    return ally && ai_team_members(execution, *ally) && ally->knowledge.valid && ally->knowledge.target == cue->target;
}

double ai_perception_vulnerability(const execution_record& execution)
{
    const auto& config = execution.config().vulnerability;
    const std::optional<ai::wound_cue>& wound = execution.perception.wound;
    if (!config.enabled || !execution.knowledge.valid || !wound || wound->target != execution.knowledge.target
        || execution.now - wound->at > config.memory_seconds)
        return 0;
    // The larger strength counts, not the sum: 0.4 for a wound and 0.7 for a retreat give 0.7,
    // which a tier scale of 0.5 turns into 0.35.
    double strength = is_wounded(execution, *wound) ? config.wounded_strength : 0;
    if (execution.now - wound->retreat_at <= config.memory_seconds)
        strength = std::max(strength, config.retreat_strength);
    return strength * ai::tier_scale(config, execution.config().training);
}
