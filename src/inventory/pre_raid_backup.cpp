/*
 * Carries belongings between the databases "pre_raid" and "raid" when a raid begins and ends. On
 * departure the raid gets all stacks and the slot keeps those that can't be lost; on the way back
 * the slot receives the raid's stacks or, after a death, its own again. Between the two,
 * inventory_backup_add_item puts rewards into the slot. The rules for what is lost sit in is_lost,
 * which both the departure and the rewards use.
 */
#include "inventory/pre_raid_backup.h"

#include "core/find.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "inventory/loot_arrays.h"
#include "inventory/placements.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "items/loot_grid.h"
#include "player/vitals.h"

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

// What can't be sold is never lost, nor what doesn't say whether it can.
bool is_lost(item_id item)
{
    if (!item_exists(item) || !item_get_can_be_sold(item).value_or(false))
        return false;
    // A category without a row, such as "book", follows hardcore_lose_other.
    const auto* row = find_in(risks, item_get_category(item).view(), &risk_row::category);
    return difficulty_get(row ? row->lost : difficulty::hardcore_lose_other);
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
        // Deep copies keep later changes to these stacks apart from the database they were read
        // from. A missing list becomes an empty one, so the code that follows can use it without a
        // test.
        stacks = stacks.is_array() ? deep_copy(stacks) : value(make_ref<array>());
        quest_givers = quest_givers.is_record() ? deep_copy(quest_givers) : value(make_ref<record>());
    }
};

// The conditions come from the database named by from, but the stacks and quest givers come from
// wherever all was read. After a death these differ: the conditions are the raid's and the stacks
// the slot's.
void hand_over(const belongings& all, const char* from, const char* to)
{
    db_open(to);
    // A value that was never stored gets the default of its row, for instance 90 for energy.
    for (const auto& [section, name, otherwise] : conditions)
        db_write(section, name, db_read_ext(from, section, name, otherwise));
    db_write("Inventory", "items", all.stacks);
    db_section_write("NPC", all.quest_givers);
    db_close();
}

// A reward that found no room in the slot's bag lies on other stacks there, until a death makes the bag the player's again.
void take_rewards_without_room_to_stash(array& stacks)
{
    class_loot_grid grid(inventory_columns, inventory_rows);
    // The grid starts empty and fills in list order, so of two overlapping stacks the earlier
    // keeps its cells. Rewards are pushed at the end of the list, which makes them the ones that
    // move.
    std::erase_if(stacks.items, [&](const value& v) {
        const loot stack(v);
        if (stack.quantity() <= 0 || stack.placement() != placement::grid)
            return false;
        // The stack leaves the list only if stash_put returns true; otherwise it stays where it
        // lies.
        if (!grid.is_free_for(stack))
            return stash_put(stack);
        grid.Place(stack);
        return false;
    });
}

void depart()
{
    // The full belongings are read before the slot is thinned out, since the raid is to get all of
    // them. The removal works on a second copy for the same reason.
    const belongings all(slot);
    const value kept = deep_copy(all.stacks);
    loot_array_remove_gambled_items(*kept.as_array());
    db_open(slot);
    db_write("Inventory", "items", kept);
    db_close();
    // The status is saved ahead of hand_over, which reads the conditions from the slot.
    save_player_status();
    hand_over(all, slot, raid);
}

}

void inventory_backup_add_item(item_id item, double received)
{
    // The reward goes straight into the array that db_read_ext returns. No db_write follows, so a
    // deep copy here would lose it.
    const ref<array> backup(db_read_ext(slot, "Inventory", "items").as_array());
    if (!backup || received <= 0 || is_lost(item))
        return;
    // Stacks that are already there are topped up first, and received shrinks to what is left
    // over.
    for (const value& v : backup->items)
        if (const loot stack(v);
            stack.quantity() > 0 && loot_stacks_with(stack, item, false) && inventory_position_takes_more(stack.placement()))
            received = loot_fill(stack, received);
    class_loot_grid grid(inventory_columns, inventory_rows);
    grid.PlaceFromInventoryLootArray(*backup, placement::grid);
    while (received > 0) {
        // With a maximum of 60, a rest of 130 becomes stacks of 60, 60 and 10.
        const loot stack = class_loot(item, std::min<double>(received, item_get_stack_max(item)), 0, 0, 0, placement::grid);
        loot_grid_put(grid, stack);  // without room it stays in the corner, over other stacks
        loot_set_from_chest(stack, true, 100, false);
        backup->push(stack.data());
        received -= stack.quantity();
    }
}

void loot_array_remove_gambled_items(array& stacks)
{
    std::erase_if(stacks.items, [](const value& v) { return is_lost(loot(v).item()); });
}

void inventory_handle_pre_raid_backup(bool going, bool survived)
{
    // The value of survived plays no part on departure.
    if (going)
        return depart();
    const belongings all(survived ? raid : slot);
    if (!survived)
        take_rewards_without_room_to_stash(*all.stacks.as_array());
    hand_over(all, raid, slot);
}
