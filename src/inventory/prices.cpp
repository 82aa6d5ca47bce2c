#include "inventory/prices.h"

#include "core/find.h"
#include "dialogue/prologue.h"
#include "foundation/difficulty.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "quests/quest_state.h"
#include "world/location.h"

namespace {

// Attachments keep their full value on a worn weapon, whatever the difficulty does to weapons.
double value_of_attachments(const loot& stack)
{
    const item_id item = stack.item();
    return item_fits_category(item, "weapon") && item_weapon_get_moddable(item) ? loot_mod_cont_get_value(stack.mods()) : 0;
}

double price_factor(item_id item)
{
    struct category_price {
        std::string_view category;
        difficulty factor;
    };
    // clang-format off
    static constexpr category_price prices[] = {
        {"weapon", difficulty::trade_price_weapon}, {"armor", difficulty::trade_price_armor}, {"backpack", difficulty::trade_price_backpack},
        {"ammo", difficulty::trade_price_ammo}, {"medication", difficulty::trade_price_medication},
    };
    // clang-format on
    const auto* found = find_in(prices, item_get_category(item).view(), &category_price::category);
    return found ? difficulty_get(found->factor) : 1;
}

// The share of the value that traders pay. They change money even where they pay nothing for goods.
double share_paid_for(item_id item)
{
    const double share = difficulty_get(difficulty::trade_sell_mult);
    return share <= 0 && item == "roubles" ? 1 : share;
}

// The factor of skills and perks on sale prices; in the menu no slot is loaded, so there is none.
double bargaining()
{
    if (is_in_menu())
        return 1;
    return sk_k(sk::sell_price) * (1 + perk_bonus("eyeforvalue", "sell_multiplier"));
}

}

double loot_get_value_per_unit(const loot& stack)
{
    const double worth = item_get_value(stack.item()) * stack.durability() / 100 + value_of_attachments(stack);
    // Traders pay a share of the value, but money is worth what it says.
    return stack.item() == "roubles" ? worth / share_paid_for(stack.item()) : worth;
}

double loot_get_value_sell_per_unit(const loot& stack)
{
    return loot_get_value_per_unit(stack) * share_paid_for(stack.item()) * bargaining() * item_get_resale_share(stack.item());
}

double loot_get_value_per_unit_diff_multiplier(const loot& stack)
{
    const item_id item = stack.item();
    constexpr double share_in_prologue = 0.25;
    const double price = item_get_value(item) * price_factor(item) * stack.durability() / 100 + value_of_attachments(stack);
    return prologue_companion_exists() ? price * share_in_prologue : price;
}

double loot_get_value(const loot& stack) { return stack.quantity() * loot_get_value_per_unit(stack); }
double loot_get_value_sell(const loot& stack) { return stack.quantity() * loot_get_value_sell_per_unit(stack); }
double loot_get_value_diff_multiplier(const loot& stack)
{
    return stack.quantity() * loot_get_value_per_unit_diff_multiplier(stack);
}

double item_get_resale_share(item_id item)
{
    constexpr double share_for_backpacks = 0.2;
    return item_fits_category(item, "backpack") ? share_for_backpacks : 1;
}

bool item_can_be_traded(item_id item)
{
    if (item_get_can_be_sold(item) == false)
        return false;
    return !item_get_quest_item(item) || !quest_asks_for(item);
}
