/*
 * Adds up what the local player carries, works out the limit and picks the colour that marks a
 * stack. inventory_check_weight() goes through the stacks once and writes player_weight,
 * backpack_now and max_weight into the player. The limit comes last because it depends on the
 * backpack found on the way. The other functions return their result without storing it.
 */
#include "inventory/carry_weight.h"

#include "foundation/difficulty.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "items/item_getters.h"
#include "player/player.h"
#include "player/vitals.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"

#include <algorithm>
#include <array>

namespace {

constexpr double most_weight = 9999;

bool is_weapon_slot(key where) { return where == placement::weapon_1 || where == placement::weapon_2; }

int free_weapon_slots() { return !inventory_find_loot(placement::weapon_1) + !inventory_find_loot(placement::weapon_2); }

// Weapons in their slots weigh nothing.
double weight_of(const loot& stack) { return is_weapon_slot(stack.placement()) ? 0 : inventory_weight_in_bag(stack); }

std::vector<loot> carried_stacks()
{
    if (auto on_screen = inventory_screen_get_items())
        return *on_screen;
    std::vector<loot> stacks;
    for (const value& v : inventory_get_items()->items)
        stacks.emplace_back(v);
    return stacks;
}

}

double inventory_weight_in_bag(const loot& stack)
{
    return item_get_weight(stack.item()) * loot_get_worn_factor(stack) * stack.quantity();
}

double inventory_calculate_max_weight(item_id backpack)
{
    const double own =
        difficulty_get(difficulty::pro_min_carry_weight) + sk_k(sk::max_weight) + injector_factor(injector_effect::max_weight);
    // The second perk pays for each empty weapon slot: a bonus of 3 gives 6 with both slots empty,
    // 3 with one and 0 with none.
    const double skills =
        perk_bonus("mule", "carry_weight_bonus") + perk_bonus("bighands", "carry_weight_bonus_per") * free_weapon_slots();
    return std::clamp(own + (item_exists(backpack) ? item_backpack_get_weight(backpack) : 0) + skills, 0.0, most_weight);
}

void inventory_check_weight()
{
    player* const who = local_player();
    if (!who)
        return;
    who->player_weight = 0;
    who->backpack_now = no_item;
    for (const loot& stack : carried_stacks()) {
        who->player_weight += weight_of(stack);
        // A backpack stack of quantity 0 does not count as worn, and the limit is then worked out
        // without a backpack.
        if (stack.placement() == placement::backpack && stack.quantity() > 0)
            who->backpack_now = stack.item();
    }
    who->max_weight = inventory_calculate_max_weight(who->backpack_now);
}

colour item_overlay_get_color(const loot& stack, item_overlay kind)
{
    constexpr std::array ramp{rgb(0, 255, 0), rgb(255, 237, 0), rgb(255, 135, 0), rgb(255, 68, 0), rgb(255, 0, 0)};
    constexpr double heavy = 2, dear = 10000;
    const bool by_weight = kind == item_overlay::weight;
    const double amount = stack.quantity() * (by_weight ? item_get_weight(stack.item()) : item_get_value(stack.item()));
    const double bands = std::clamp(amount / (by_weight ? heavy : dear), 0.0, 1.0) * ramp.size();
    const auto at = [&](std::size_t band) { return ramp[by_weight ? band : ramp.size() - 1 - band]; };
    // For a weight of 2 or more, bands is 5, one past the last index, and min() brings it back to
    // 4, which is red. For value, at() reads the ramp backwards: a worth of 0 gives band 0 and
    // red, 10000 or more gives band 4 and green.
    const std::size_t band = std::min<std::size_t>(std::size_t(bands), ramp.size() - 1);
    if (band == ramp.size() - 1)
        return at(band);
    return mix_colours(at(band), at(band + 1), (bands - band) / (band + 1));
}
