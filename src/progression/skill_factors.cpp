/*
 * Keeps one array of factors, indexed by the number of `sk`, and rebuilds it in place from the
 * skill levels and then from the modules of the base.
 */
#include "progression/skill_factors.h"

#include "core/lifetime.h"
#include "progression/skill_factor_table.h"

namespace {

struct skill_factors {
    skill_factor_set now = default_skill_factors();
};
slot_state<skill_factors> factors;

}

double sk_k(sk factor) { return factors->now[static_cast<int>(factor)]; }
void sk_k_set(sk factor, double amount) { factors->now[static_cast<int>(factor)] = amount; }
void sk_k_add(sk factor, double amount) { factors->now[static_cast<int>(factor)] += amount; }

void lista_skill_factor()
{
    skill_level_set levels;
    for (std::size_t skill = 0; skill < levels.size(); ++skill)
        levels[skill] = skill_get_level(legacy_skill(skill));
    // This replaces the whole array, so the modules have to be added afterwards, or their amounts
    // would be lost.
    factors->now = skill_factors_from(levels);
    for (int slot = 0; slot < base_slot_count; ++slot)
        if (const base_component module = base_get_module(slot); module != base_component::none)
            add_module_factors(factors->now, module, base_module_get_level(module));
}
