/*
 * Builds the context menu of a stack and carries out the entry that the player picks. The names
 * from loot_action_get_array come back to loot_action_execute, which compares them with the same
 * constants, so a new entry needs a branch there as well. Detaching goes through two parallel
 * tables that link a weapon position with its action. Unloading and detaching write the inventory
 * to its database before they change the weapon, and what comes off goes back through
 * inventory_add_item.
 */
#include "inventory/loot_actions.h"

#include "core/find.h"
#include "core/log.h"
#include "foundation/player_messages.h"
#include "foundation/save_files.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "inventory/scrapping.h"
#include "inventory/stash_pages.h"
#include "inventory/using_items.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "ui/root.h"
#include "world/location.h"

#include <algorithm>

namespace {

constexpr std::string_view consume = "Consume", use = "Use", read_letter = "faction.inter.read", collect = "Collect";
constexpr std::string_view unload = "Unload", scrap = "Scrap";

// Entry i belongs to entry i of detach_actions, for instance index 1 to "scope" and "Detach
// scope". Both lists need the same order and length, because the two lookups below carry an index
// from one to the other.
const key raid_positions[] = {
    key("brake"), key("scope"), key("magazine"), key("att_1"), key("att_2"), key("att_3"), key("att_4")};
constexpr std::string_view detach_actions[] = {
    "Detach suppressor", "Detach scope", "Detach magazine", "Detach att 1", "Detach att 2", "Detach att 3", "Detach att 4"};

constexpr std::string_view usable_categories[] = {"medication", "repair_weapon", "repair_armor", "injector", "book",
    "upgrade_base_kit", "book_r", "base_storage_use", "grenade", "container"};

void detach(const loot& weapon, key position)
{
    const item_id mounted = loot_mod_cont_get(weapon.mods(), position);
    if (!item_exists(mounted))
        return;
    tell_player(std::string(get_detach_type_from_mod_pos(position)));
    // The rounds have to leave before the magazine does. Without room for them the magazine stays
    // on the weapon. The quiet flag only silences the message about an empty weapon, not the one
    // about missing space.
    if (position == "magazine" && !loot_action_unload_now(weapon, true))
        return;
    inventory_write_to_db();
    loot_mod_cont_delete(*weapon.mods(), position);
    inventory_add_item(mounted, 1);
}

// Moves as much into the box as it still takes.
void collect_from(const loot& stack, const loot& box)
{
    // A box takes one kind of item, so other stacks pass through untouched.
    if (stack.item() != item_container_get_item_id(box.item()))
        return;
    // With room for 30 in the box and 50 on the stack, 30 move and 20 stay. The inner max keeps
    // the upper bound of clamp from falling below 0, and a box that is already over its limit
    // takes 0 instead of giving units back.
    const double taken = std::clamp(most_in_container - box.container_amount(), 0.0, std::max(stack.quantity(), 0.0));
    box.set(loot_key::container_amount, box.container_amount() + taken);
    stack.set_quantity(stack.quantity() - taken);
    if (stack.quantity() <= 0)
        inventory_screen_forget(stack);
}

}

std::span<const key> moddable_pos_in_raid() { return raid_positions; }

std::string_view get_detach_type_from_mod_pos(key position)
{
    const key* const found = std::ranges::find(raid_positions, position);
    return found == std::end(raid_positions) ? std::string_view() : detach_actions[found - raid_positions];
}

key get_mod_pos_from_detach_type(std::string_view action)
{
    // The empty key for an unknown action tests as false, which is how loot_action_execute tells a
    // detach action from a mistake.
    const std::string_view* const found = std::ranges::find(detach_actions, action);
    return found == std::end(detach_actions) ? key() : raid_positions[found - detach_actions];
}

std::vector<std::string_view> loot_action_get_array(const loot& stack)
{
    std::vector<std::string_view> actions;
    const item_id item = stack.item();
    if (!item_exists(item))
        return actions;
    // The menu shows entries in the order of these calls. An action that two rules offer appears
    // once, at its first place.
    const auto offer = [&](bool applies, std::string_view action) {
        if (applies && !contains(actions, action))
            actions.push_back(action);
    };
    const key category = item_get_category(item);
    offer(category == "consumable", consume);
    offer(contains(usable_categories, category.view()), use);
    offer(category == "container", collect);
    if (category == "weapon") {
        offer(true, unload);
        for (const key position : raid_positions)
            offer(loot_weapon_get_position_moddable(stack, position) && loot_mod_cont_exists(stack.mods(), position),
                get_detach_type_from_mod_pos(position));
    }
    offer(item == "natale_luci_kit" || item == "weather_kit", use);
    offer(scrapping_is_possible_here() && item_can_be_scrapped(item), scrap);
    offer(item == "paper_phantom", use);
    offer(item == "letter_mv2", read_letter);
    return actions;
}

double loot_action_get_y_offset(const loot& stack, double row_height)
{
    constexpr double screen_height = 1080;
    // With the pointer at 900 and 6 rows of 40 the menu would end at 1140, so the offset is -60.
    // With 3 rows it ends at 1020 and the offset is 0, since min never lets the menu move down. A
    // bottom that is not finite gives 0 too.
    const double bottom = uiPointer().y + double(loot_action_get_array(stack).size()) * row_height;
    return std::isfinite(bottom) ? std::min(screen_height - bottom, 0.0) : 0;
}

void loot_action_execute(const loot& stack, std::string_view action)
{
    // Returns before the screen is told of a change, because nothing has happened.
    if (stack.quantity() <= 0)
        return;  // used up while its menu was open
    if (action == consume)
        loot_action_consume_now(stack);
    else if (action == use || action == read_letter)
        loot_action_use_now(stack);
    else if (action == scrap)
        loot_action_scrap(stack);
    else if (action == unload)
        loot_action_unload_now(stack);
    else if (action == collect)
        loot_action_container_collect(stack);
    else if (const key position = get_mod_pos_from_detach_type(action))
        detach(stack, position);
    else
        trace_error("Loot action \"", action, "\" not recognised");
    ui_inventory_changed();
}

void loot_action_container_collect(const loot& box)
{
    // The stash is part of the search, so the whole action is refused outside the hub, even for
    // stacks on the open screen.
    if (!is_in_hub())
        return tell_player("You can Auto Collect only in the bunker");
    // The open screen is emptied first and the stash pages after it, so when the box has little
    // room the stash keeps its units.
    for (const loot& stack : inventory_screen_get_all_items())
        collect_from(stack, box);
    for (const ref<array>& page : stash_get_unlocked_pages())
        for (const value& stack : page->items)
            collect_from(loot(stack), box);
    // Units can pass from the stash to a box in the inventory. Both databases are saved, because
    // with only one of them stored the units could be lost or count twice.
    db_force_save_soft("chest");
    db_force_save_soft("pre_raid");
}

bool loot_action_unload_now(const loot& weapon, bool quiet)
{
    // Both values are read before the weapon is changed; the rounds are still needed after the
    // weapon has been set to 0.
    const key ammo = weapon.ammo_id();
    const double rounds = weapon.ammo_quantity();
    inventory_write_to_db();
    // An item without ammo, like an empty weapon below, counts as success: nothing stands in the
    // way of a caller that goes on to remove the magazine.
    if (!ammo) {
        trace("Warning! Trying to unload an item (", weapon.item(), ") not marked as a weapon");
        return true;
    }
    if (rounds <= 0) {
        if (!quiet)
            tell_player("This weapon has no ammo");
        return true;
    }
    // Space is checked before the weapon is emptied, so a refusal leaves the rounds where they
    // were.
    if (!inventory_check_for_space(ammo, rounds)) {
        tell_player("Not enough inventory space to unload this weapon");
        return false;
    }
    weapon.set_ammo_quantity(0);
    inventory_add_item(ammo, rounds);
    return true;
}
