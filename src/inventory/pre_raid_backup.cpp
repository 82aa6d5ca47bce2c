#include "inventory/pre_raid_backup.h"

#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "game/saves/hub_savers.h"
#include "inventory/inventory.h"
#include "inventory/loot_arrays.h"
#include "inventory/room_for_items.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/item_definitions.h"
#include "items/loot_grid.h"
#include "items/mod_container.h"

#include <algorithm>

namespace {

constexpr const char *slot = "pre_raid", *raid = "raid";

struct risk_row {
    std::string_view category;
    difficulty lost;
};
// clang-format off
constexpr risk_row risks[] = {
    {"weapon", difficulty::hardcore_lose_equipment},      {"armor", difficulty::hardcore_lose_equipment},
    {"headset", difficulty::hardcore_lose_equipment},     {"backpack", difficulty::hardcore_lose_equipment},
    {"medication", difficulty::hardcore_lose_medication}, {"ammo", difficulty::hardcore_lose_ammo},
    {"consumable", difficulty::hardcore_lose_consumable}, {"key", difficulty::hardcore_lose_keys},
};
// clang-format on

// What can't be sold is never lost. Without that field, only quest items are safe.
bool is_lost(item_id item)
{
    if (!item_exists(item) || !item_get_can_be_sold(item).value_or(!item_get(item).basic.quest_item))
        return false;
    const auto row = std::ranges::find(risks, item_get_category(item).view(), &risk_row::category);
    return difficulty_get(row == std::end(risks) ? difficulty::hardcore_lose_other : row->lost);
}

struct condition_row {
    const char *section, *name;
    double otherwise;
};
// clang-format off
constexpr condition_row conditions[] = {
    {"player", "hp", 100},      {"player", "hp_max", 100},  {"player", "energy", 90}, {"player", "thirst", 90},
    {"player", "fatigue", 100}, {"player", "radiation", 0}, {"player", "wound", 0},   {"stats", "money", 0},
};
// clang-format on

struct belongings {
    value stacks, quest_givers;

    explicit belongings(const char* database)
        : stacks(db_read_ext(database, "Inventory", "items")), quest_givers(db_get_data(database)->get("NPC"))
    {
        stacks = stacks.is_array() ? deep_copy(stacks) : value(make_ref<array>());
        quest_givers = quest_givers.is_record() ? deep_copy(quest_givers) : value(make_ref<record>());
    }
};

void hand_over(const belongings& all, const char* from, const char* to)
{
    db_open(to);
    for (const auto& [section, name, otherwise] : conditions)
        db_write(section, name, db_read_ext(from, section, name, otherwise));
    db_write("Inventory", "items", all.stacks);
    db_section_write("NPC", all.quest_givers);
    db_close();
}

ref<array> backup_stacks() { return ref<array>(db_read_ext(slot, "Inventory", "items").as_array()); }

// Attachments and rounds can be taken off a weapon in the field, and sold apart from it.
double units_on_weapon(const loot& stack, item_id item)
{
    if (stack.quantity() <= 0)
        return 0;
    const auto is_mounted = [&](key position) { return loot_mod_cont_get(stack.mods(), position) == item; };
    return double(std::ranges::count_if(mod_positions(), is_mounted)) + (stack.ammo_id() == item ? stack.ammo_quantity() : 0);
}

double units_in(const array& stacks, item_id item)
{
    double units = loot_array_get_total_of_item(stacks, item);
    for (const value& entry : stacks.items)
        units += units_on_weapon(loot(entry), item);
    return units;
}

// Gives how many came off. Rounds that the weapon can't hold without its magazine stay the player's.
double take_off_weapon(const loot& weapon, item_id item, double wanted)
{
    const double taken = std::min(wanted, units_on_weapon(weapon, item));
    if (taken <= 0)
        return 0;
    if (weapon.ammo_id() == item) {
        weapon.set_ammo_quantity(weapon.ammo_quantity() - taken);
        return taken;
    }
    double left = taken;
    for (const key position : mod_positions())
        if (left > 0 && loot_mod_cont_get(weapon.mods(), position) == item) {
            loot_mod_cont_delete(*weapon.mods(), position);
            --left;
        }
    const double holds = item_weapon_get_modded_magazine_size(weapon.item(), weapon.mods());
    if (const double loose = weapon.ammo_quantity() - holds; loose > 0) {
        weapon.set_ammo_quantity(holds);
        inventory_backup_add_item(weapon.ammo_id(), loose);
    }
    return taken;
}

// Gives how many came out.
double take_out_of_box(const loot& box, item_id item, double wanted)
{
    const double taken = loot_holds_item(box, item) ? std::min(wanted, box.container_amount()) : 0;
    if (taken > 0)
        box.set(loot_key::container_amount, box.container_amount() - taken);
    return taken;
}

// What was taken off a weapon, or out of a box, before that was handed over is still the player's.
void keep_what_was_taken_out(const array& backup, const loot& gone)
{
    const auto keep = [&](item_id item, double units) {
        if (units > 0)
            inventory_backup_add_item(item, std::min(units, units_in(*inventory_get_items(), item) - units_in(backup, item)));
    };
    keep(gone.ammo_id(), gone.ammo_quantity());
    for (const key position : mod_positions())
        if (const item_id mounted = loot_mod_cont_get(gone.mods(), position); item_exists(mounted))
            keep(mounted, 1);
    if (const double content = gone.container_amount(); content > 0) {
        gone.set(loot_key::container_amount, 0);
        keep(item_container_get_item_id(gone.item()), content);
    }
}

void depart()
{
    const belongings all(slot);
    const value kept = deep_copy(all.stacks);
    loot_array_remove_gambled_items(*kept.as_array());
    db_open(slot);
    db_write("Inventory", "items", kept);
    db_close();
    save_player_status();
    hand_over(all, slot, raid);
}

}

void inventory_backup_add_item(item_id item, double received)
{
    const ref<array> backup = backup_stacks();
    if (!backup || received <= 0 || is_lost(item))
        return;
    class_loot_grid grid(inventory_columns, inventory_rows);
    grid.PlaceFromInventoryLootArray(*backup, placement::grid);
    while (received > 0) {
        const loot stack = class_loot(item, std::min<double>(received, item_get_stack_max(item)), 0, 0, 0, placement::grid);
        loot_grid_put(grid, stack);  // without room it lies on other stacks, until the inventory's screen finds it some
        loot_set_from_chest(stack, true, 100, false);
        backup->push(stack.data());
        received -= stack.quantity();
    }
}

void inventory_backup_remove_item(item_id item, double handed_over)
{
    const ref<array> backup = backup_stacks();
    if (!backup)
        return;
    double surplus = std::min(handed_over, units_in(*backup, item) - units_in(*inventory_get_items(), item));
    const value_list stacks = backup->items;
    for (const value& entry : stacks) {
        if (const loot stack(entry); stack.item() == item && surplus > 0) {
            const double taken = std::min(surplus, stack.quantity());
            stack.set_quantity(stack.quantity() - taken);
            surplus -= taken;
            if (stack.quantity() <= 0)
                keep_what_was_taken_out(*backup, stack);
        }
    }
    for (const value& entry : stacks)
        surplus -= take_out_of_box(loot(entry), item, surplus);
    for (const value& entry : stacks)
        surplus -= take_off_weapon(loot(entry), item, surplus);
    loot_array_clean_up_empty_items(*backup);
}

void loot_array_remove_gambled_items(array& stacks)
{
    std::erase_if(stacks.items, [](const value& v) { return is_lost(loot(v).item()); });
}

void inventory_handle_pre_raid_backup(bool going, bool survived)
{
    if (going)
        depart();
    else
        hand_over(belongings(survived ? raid : slot), raid, slot);
}
