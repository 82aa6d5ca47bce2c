/*
 * Puts an execution record into its starting state and works out the range at which a weapon is
 * best used. The clock and the random state are set before the other parts are created.
 */
#include "ai/behaviours/tactics/combat_record.h"

#include "ai/behaviours/daily_life/home.h"
#include "ai/behaviours/daily_life/routes.h"
#include "ai/behaviours/daily_life/routines.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/core/execution.h"
#include "combat/bullets/glance.h"
#include "items/weapons.h"

void ai_human_combat_init(ai::execution_record& e)
{
    e.now = 0;
    e.rng = {e.profile.random_state};
    ai_home_create(e);
    e.knowledge = ai_perception_create(e);
    ai_commands_init(e);
    e.combat = {};
    // This must follow the reset of `combat`, which would clear it.
    e.combat.weapon_range = ai_human_weapon_range(e.npc.arma_now);
    ai_bridge_create(e);
    ai_routines_create(e);
    ai_scene_assignments_create(e);
    ai_routes_create(e);
}

double ai_human_weapon_range(item_id weapon)
{
    constexpr double shortest = 32, longest = 480, without_full_damage = 160;
    if (!item_exists(weapon))
        return without_full_damage;
    std::optional<double> first, last;
    for (const range_point& step : glance_get_eff_range(item_weapon_get_type_effective_range(weapon))) {
        const bool usable = std::isfinite(step.distance) && std::isfinite(step.factor) && step.distance >= 0;
        if (!usable || step.factor < 1)
            continue;
        // `first` stays at the first usable step with full damage, while `last` moves on. With
        // full damage at 0 and 200 and a factor of 0.7 at 400, the result is 100.
        first = first.value_or(step.distance);
        last = step.distance;
    }
    return first ? std::clamp((*first + *last) / 2, shortest, longest) : without_full_damage;
}
