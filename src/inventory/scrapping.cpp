/*
 * Turns a stack into scrap. The item names its kind, and the kind's row in the table gives the
 * scrap item and the rate. loot_action_scrap is the entry for the player and either goes straight
 * on to loot_action_scrap_now or opens a confirmation first. The latter repeats the checks on the
 * stack itself, makes sure of the space, and only then removes the stack and adds the scrap.
 */
#include "inventory/scrapping.h"

#include "core/find.h"
#include "foundation/player_messages.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "inventory/loot_actions.h"
#include "items/item_getters.h"
#include "mods/held_events.h"
#include "progression/hub_base.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"

#include <algorithm>

namespace {

struct scrap_kind {
    std::string_view name, item;
    double per_rouble;  // of one unit's value
    bool wears;         // a worn item gives less
};
// clang-format off
constexpr scrap_kind scrap_kinds[] = {
    {"none", "no_item", 0, false},
    {"material", "scrap_material", 0.002, true},
    {"food", "scrap_food", 0.01, false},
    {"med", "scrap_med", 0.002, false},
    {"weapon", "scrap_weapon", 0.004, true},
    {"armor", "scrap_armor", 0.002, true},
    {"ammo", "scrap_ammo", 0, false},  // by weight
};
// clang-format on

const scrap_kind& kind_named(key name)
{
    const auto* found = find_in(scrap_kinds, name.view(), &scrap_kind::name);
    if (!found)
        trace_error("Scrap type \"", name, "\" not recognised");
    return *found;
}

double yield_factor()
{
    constexpr double away_from_home = 0.5;
    const double perk = perk_bonus("scraplord", "scrapped_material_multiplier");
    // The factors multiply: a skill factor of 1, a perk of 0.5 and a place outside the hub give 1
    // * 1.5 * 0.5 = 0.75.
    return sk_k(sk::more_scrap_from_item) * (1 + perk) * (is_in_hub() ? 1 : away_from_home);
}

}

bool scrapping_is_possible_here() { return is_in_hub() || base_module_get_level(base_component::forge) > 2; }

bool item_can_be_scrapped(item_id item)
{
    const key kind = item_get_scrap(item);
    // No kind at all and the kind "none" both mean that the item can't be scrapped.
    return !kind.view().empty() && kind != "none";
}

item_id scrap_get_item(key kind) { return kind_named(kind).item; }

double scrap_get_quantity(key kind_name, const loot& stack)
{
    constexpr double per_kg_of_ammo = 50;
    const scrap_kind& kind = kind_named(kind_name);
    // Ammo is rounded once for the whole stack, because rounding each light cartridge would
    // distort the yield. At a factor of 1, 60 rounds of 0.01 kg give 50 * 60 * 0.01 = 30.
    if (kind.name == "ammo")
        return round_up(per_kg_of_ammo * stack.quantity() * item_get_weight(stack.item()) * yield_factor());
    // A weapon worth 1000 at durability 50 counts as 500 and gives 500 * 0.004 = 2 at a factor of
    // 1. Here one unit is rounded and then multiplied by the quantity, so equal units yield the
    // same in a small stack as in a large one.
    const double worth = item_get_value(stack.item()) * (kind.wears ? stack.durability() / 100 : 1);
    return stack.quantity() * round_up(worth * kind.per_rouble * yield_factor());
}

void loot_action_scrap(const loot& stack)
{
    if (!scrapping_is_possible_here())
        return tell_player("You can't scrap items here");
    if (loot_get_autoscrap(stack))
        return loot_action_scrap_now(stack);
    // The stack is put into the shared screen data before the confirmation layer is added, so that
    // the layer can find it there.
    uiGetData().set("context_menu_loot", stack.data());
    uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/context_menu_confirm_scrap.ui", key("confirm scrap"));
}

void loot_action_scrap_now(const loot& stack)
{
    constexpr double most = 999;
    if (stack.quantity() <= 0 || !item_exists(stack.item()) || !item_can_be_scrapped(stack.item()))
        return;
    // A container with something in it is refused, because its content would vanish with it.
    if (stack.container_amount() > 0)
        return tell_player("item.scrap.empty_first");
    inventory_write_to_db();
    const key kind = item_get_scrap(stack.item());
    const item_id scrap = scrap_get_item(kind);
    // Even a nearly worthless stack gives 1 unit, and a result of 1200 is cut to 999.
    const double yield = std::clamp(scrap_get_quantity(kind, stack), 1.0, most);
    // Tested while the stack still exists, so a refusal costs the player nothing.
    if (!inventory_check_for_space(scrap, yield))
        return tell_player("Not enough inventory space to scrap this item");
    // This object lives until the function returns and so spans the unloading, the removal and the
    // addition. As an unnamed temporary it would end on its own line.
    const held_mod_events events;
    // When the rounds find no room the weapon is kept, since removing it would destroy them.
    if (stack.ammo_quantity() > 0 && !loot_action_unload_now(stack, true))
        return;
    loot_decrement(stack, stack.quantity());
    inventory_forget_stack(stack);  // a container would stay
    inventory_add_item(scrap, yield);
    ui_inventory_changed();
}
