/*
 * Brings a loaded slot into a state that the rest of the game can work with. Single numbers, stash
 * icons and the loadout are corrected where they are stored. Stacks are then sorted into those
 * that lie well and strays, and the strays are fitted in around the others, first in the inventory
 * and then on each page of the stash. The stacks come last and need the game data, since their
 * sizes and categories depend on it.
 */
#include "game/saves/slot_repair.h"

#include "core/find.h"
#include "foundation/save_database.h"
#include "inventory/inventory.h"
#include "inventory/placements.h"
#include "inventory/stash_pages.h"
#include "items/item_definitions.h"
#include "items/loot_grid.h"
#include "world/gamedata.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr double hub_width = 1984, hub_height = 1504;

struct stored_number {
    const char *database, *section, *name;
    double least, most;
    bool is_clamped = true;  // otherwise a number outside the range is deleted, and its reader takes the default
};
// clang-format off
constexpr stored_number numbers[] = {
    {"pre_raid", "player", "x", 0, hub_width, false}, {"pre_raid", "player", "y", 0, hub_height, false},
    {"pre_raid", "player", "hp_max", 1, 1000},        {"pre_raid", "player", "hp", 0, 2000},
    {"pre_raid", "player", "stamina_max", 1, 1000},   {"pre_raid", "player", "wound", 0, 100},
    {"pre_raid", "player", "energy", 0, 100},         {"pre_raid", "player", "thirst", 0, 100},
    {"pre_raid", "player", "fatigue", -100, 100},     {"pre_raid", "player", "radiation", 0, 100},
    {"pre_raid", "stats", "money", 0, 999'999'999},   {"chest", "Storage", "slot now", 1, most_stash_pages},
};
// clang-format on

void repair(const stored_number& row)
{
    // Null when the section is missing or isn't a record; the value then counts as undefined and
    // nothing is changed.
    record* const section = db_get_data(row.database)->get(row.section).as_record();
    const value stored = section ? section->get(row.name) : value();
    if (stored.is_undefined() || (stored.is_number() && stored.number() >= row.least && stored.number() <= row.most))
        return;
    trace("The slot's \"", row.section, "\" / \"", row.name, "\" can't be ", stored);
    // A thirst of 130 becomes 100, while a player's x of 2500 is deleted, because a place at the
    // hub's edge would be no better than the default. Something that isn't a number can't be
    // clamped and is deleted in either case.
    if (stored.is_number() && row.is_clamped)
        section->set(row.name, std::clamp(stored.number(), row.least, row.most));
    else
        section->erase(key(row.name));
}

void repair_stash_icons()
{
    array* const icons = db_read_ext("chest", "Storage", "stash_sprite").as_array();
    if (!icons)
        return;
    for (value& icon : icons->items)
        if (icon.whole(-1) < 0 || icon.whole() >= stash_sprite_count)
            icon = 0;
}

// In the prologue, the player finds this loadout in the chests. If it came from a mod that is gone, another takes its place.
void repair_loadout()
{
    record* const chosen = db_get_data("pre_raid")->get("loadout").as_record();
    const gamedata_table& loadouts = gamedata("loadouts");
    // The list must have an entry before `front` is used below. A slot without a chosen loadout
    // stays without one.
    if (!chosen || loadouts.ids.empty() || loadouts.records->get(item_id(chosen->get("id"))).is_record())
        return;
    trace("The slot's loadout \"", chosen->get("id"), "\" is unknown and gives way to \"", loadouts.ids.front(), "\"");
    chosen->set("id", loadouts.ids.front());
}

bool lies_inside_grid(const loot& stack)
{
    const loot_footprint size = loot_get_footprint(stack.item(), stack.rotation());
    // Positions are stored in pixels and rounded to the nearest cell, so a small offset does no
    // harm. The whole footprint has to fit: a stack two cells wide in the last column fails.
    // Overlaps with other stacks aren't checked here.
    const double column = std::round(stack.x() / loot_cell), row = std::round(stack.y() / loot_cell);
    return column >= 0 && row >= 0 && column + size.width <= inventory_columns && row + size.height <= inventory_rows;
}

// With no room left a stack lies in the corner, over others, from where it can be dragged away.
void find_room(const std::vector<loot>& strays, const array& placed, key where)
{
    class_loot_grid grid(inventory_columns, inventory_rows);
    // The stacks that lie well are entered first, so that strays go around them and not the other
    // way round.
    grid.PlaceFromInventoryLootArray(placed);
    for (const loot& stack : strays) {
        trace("Moving a stored \"", stack.item(), "\" from \"", stack.placement(), "\" to a free place");
        // Set before the search, so that a stack that finds no room still belongs to the grid and
        // not to its old slot.
        stack.set_placement(where);
        if (!loot_grid_put(grid, stack))
            stack.move_to(0, 0, 0);
    }
}

void repair_inventory()
{
    std::vector<loot> strays;
    std::vector<key> filled_slots;
    const auto in_grid = make_ref<array>();
    const ref<array> stacks = inventory_get_items();
    for (const value& v : stacks->items) {
        const loot stack(v);
        const key where = stack.placement();
        if (where == placement::hands)  // a meal that a crash broke off; the player's creation puts it away
            continue;
        // The first suitable stack keeps an equipment slot. A second one in the same slot, or one
        // of a category that the slot doesn't take, becomes a stray.
        if (inventory_position_takes(where, item_get_category(stack.item())) && !contains(filled_slots, where))
            filled_slots.push_back(where);
        else if (where == placement::grid && lies_inside_grid(stack))
            in_grid->push(v);
        else
            strays.push_back(stack);
    }
    find_room(strays, *in_grid, placement::grid);
}

void repair_stash_page(const ref<array>& stacks, std::string_view)
{
    std::vector<loot> strays;
    const auto in_grid = make_ref<array>();
    for (const value& v : stacks->items) {
        // On a stash page the position alone decides; the stored placement is set anew only for
        // strays.
        if (lies_inside_grid(loot(v)))
            in_grid->push(v);
        else
            strays.emplace_back(v);
    }
    find_room(strays, *in_grid, placement::other_side);
}

}

void repair_slot()
{
    std::ranges::for_each(numbers, repair);
    repair_stash_icons();
    repair_loadout();
    if (item_ids().empty())  // without game data no stack has a size
        return;
    repair_inventory();
    for_each_stash_page(repair_stash_page);
}
