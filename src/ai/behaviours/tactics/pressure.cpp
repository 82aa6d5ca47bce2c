/*
 * Keeps one number for how hard an NPC is being shot at and turns it into aggression. No timer
 * drives the fading: a read takes off what has decayed since pressure.at and stamps the current
 * time, so a second read in the same step changes nothing. ai_human_pressure_add starts from such
 * a read.
 */
#include "ai/behaviours/tactics/pressure.h"

#include "ai/core/execution.h"

namespace {

bool feels_pressure(const ai::execution_record& e)
{
    return e.config().suppression.enabled && e.config().suppression.pressure_enabled;
}

double sensitivity(const ai::execution_record& e)
{
    const bool hardened = e.config().training >= ai::training_tier::expert;
    // Runs from 1.2 without risk tolerance to 0.8 with full tolerance; at full tolerance an expert
    // feels 0.8 * 0.85 = 0.68 of a hit.
    return mix(1.2, 0.8, e.traits().risk_tolerance) * (hardened ? 0.85 : 1);
}

}

double ai_human_pressure(ai::execution_record& e)
{
    ai::pressure_record& pressure = e.combat.pressure;
    const double decay = std::max(0.0, e.now - pressure.at) * e.config().suppression.decay_per_second;
    pressure.value = feels_pressure(e) ? std::max(0.0, pressure.value - decay) : 0;
    pressure.at = e.now;
    return pressure.value;
}

bool ai_human_pressure_high(ai::execution_record& e) { return ai_human_pressure(e) >= e.config().suppression.heavy_threshold; }

void ai_human_pressure_add(ai::execution_record& e, const ai::hostile_event& event, double age, bool hit)
{
    const auto& config = e.config().suppression;
    ai::pressure_record& pressure = e.combat.pressure;
    const double before = ai_human_pressure(e);
    if (!feels_pressure(e) || age < 0 || age > config.window_seconds || !ai_perception_hostile(e.npc, event.target))
        return;
    if (event.frame == pressure.frame)
        return;  // the pellets of one shell count once
    pressure.frame = event.frame;
    const double added = (hit ? config.hit_pressure : config.near_miss_pressure) * sensitivity(e);
    // The event is charged for its age: 0.4 that arrives 2 seconds late, at a decay of 0.1, adds
    // 0.2.
    pressure.value = std::clamp(before + added - age * config.decay_per_second, 0.0, 1.0);
}

double ai_human_aggression(ai::execution_record& e)
{
    const double eagerness = e.traits().aggression + ai_perception_vulnerability(e) * e.config().vulnerability.aggression_bonus;
    return std::clamp(eagerness, 0.0, 1.0) * mix(1, e.config().suppression.risk_floor, ai_human_pressure(e));
}
