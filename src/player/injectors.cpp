/*
 * Keeps the list of working injections and, in each step, counts their timers down and adds their
 * effects up into one total per effect. Since injector_factor returns the stored totals, a new
 * injection shows there only after the next step, while its food and water arrive at once.
 */
#include "player/injectors.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "items/item_getters.h"
#include "player/player.h"

namespace {

constexpr int effect_count = static_cast<int>(injector_effect::count);
using effects = std::array<double, effect_count>;

struct injections {
    std::vector<running_injector> running;
    effects factor{};
};
room_state<injections> state;

// In the order of `injector_effect`.
effects effects_of(item_id id)
{
    return {item_inj_get_max_hp(id), item_inj_get_hp_regen(id), item_inj_get_bleed_rec(id), double(item_inj_get_bleed_immune(id)),
        item_inj_get_stamina_max(id), item_inj_get_stamina_regen(id), item_inj_get_max_weight(id), item_inj_get_rad_regen(id),
        item_inj_get_rad_def(id), item_inj_get_hunger(id), item_inj_get_hunger_regen(id), item_inj_get_thirst(id),
        item_inj_get_thirst_regen(id)};
}

}

std::span<const running_injector> injector_active() { return state->running; }
double injector_factor(injector_effect effect) { return state->factor[static_cast<int>(effect)]; }

void injector_start(item_id injector)
{
    const double duration = item_inj_get_duration(injector);
    if (running_injector* same = find_in(state->running, injector, &running_injector::id)) {
        same->timer = duration;
        return;
    }
    state->running.push_back({injector, duration});
    if (player* const who = local_player()) {
        who->energy += item_inj_get_hunger(injector);
        who->thirst += item_inj_get_thirst(injector);
    }
}

void player_step_injector_values()
{
    for (running_injector& injector : state->running)
        --injector.timer;
    // Ended injections leave before the sum is made: one that starts with 3 frames counts in two
    // sums and is gone at the third step.
    std::erase_if(state->running, [](const running_injector& injector) { return injector.timer <= 0; });
    // Summed afresh instead of adjusted, so the totals are exactly 0 again after the last
    // injection, without rounding errors.
    state->factor = {};
    for (const running_injector& injector : state->running)
        std::ranges::transform(state->factor, effects_of(injector.id), state->factor.begin(), std::plus());
}
