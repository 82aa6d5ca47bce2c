#include "inventory/prices.h"

#include "foundation/difficulty.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapons.h"

double loot_get_value_per_unit(const loot& stack)
{
    const item_id item = stack.item();
    double worth = item_get_value(item) * stack.durability() / 100;
    if (item_fits_category(item, "weapon") && item_weapon_get_moddable(item))
        worth += loot_mod_cont_get_value(stack.mods());
    // Traders pay a share of the value, but money is worth what it says.
    if (const double share = difficulty_get(difficulty::trade_sell_mult); item == "roubles" && share > 0)
        worth /= share;
    return worth;
}

double loot_get_value(const loot& stack) { return stack.quantity() * loot_get_value_per_unit(stack); }
