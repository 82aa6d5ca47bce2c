/*
 * Brings stored goods and the quest givers' lists of older saves up to date. Stacks are handled by
 * two helpers, one for positions and one for quantities, which take the inventory and the stash
 * pages alike. They edit the arrays they are handed in place and write nothing back themselves.
 * The givers' lists are moved as a whole section from one database to another.
 */
#include "core/log.h"
#include "core/text.h"
#include "engine/graphics/sprites.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game/saves/save_migrations.h"
#include "inventory/inventory_target.h"
#include "inventory/legacy_positions.h"
#include "inventory/stash_pages.h"
#include "items/item_definitions.h"

#include <algorithm>

namespace {

const key item{"item"}, quantity{"quantity"}, placement{"placement"}, x{"x"}, y{"y"};

// Null when there is no list, which both helpers accept by doing nothing.
ref<array> inventory() { return ref<array>(db_read_ext(inventory_target_db(), "Inventory", "items").as_array()); }

// Moves stacks without a `placement`. They come from an older save, which stored the pixels of the screen where they lay.
template <typename Place> void move_unplaced(const ref<array>& stacks, Place place)
{
    if (!stacks)
        return;
    for (const value& v : *stacks) {
        record* stack = v.as_record();
        if (!stack || stack->has(placement))
            continue;
        const point at = place(*stack, point{stack->get(x).number(), stack->get(y).number()});
        stack->set(x, at.x);
        stack->set(y, at.y);
    }
}

void remove_empty_stacks(const ref<array>& stacks, std::string_view section)
{
    if (!stacks)
        return;
    std::erase_if(stacks->items, [&](const value& stack) {
        // Keeps a quantity of 1 and drops 0 or -1, as well as an entry that is no record at all.
        if (stack.is_record() && stack[quantity].number() > 0)
            return false;
        trace(
            "Removing loot with invalid quantity from \"", section, "\": item = ", stack[item], ", quantity = ", stack[quantity]);
        return true;
    });
}

}

void hotfix_move_npc_to_pre_raid()
{
    const db_batch batch;  // the lists must never be in neither place
    db_open("general");
    const bool legacy = db_section_exists("NPC");
    // Read before the section is deleted, as this value is what goes into pre_raid.
    const value npcs = db_section_read("NPC");
    if (legacy) {
        trace("Legacy (0.31.16) NPC section found in \"general\" db, moving to \"pre_raid\"");
        db_section_delete("NPC");
    }
    db_close();
    // Returns only after the close, so that general isn't left open when there is nothing to move.
    if (!legacy)
        return;
    db_open("pre_raid");
    db_section_write("NPC", npcs);
    db_close();
}

void hotfix_inventory_clean_up_all_positions()
{
    move_unplaced(inventory(), [](const record& stack, point at) {
        const std::string id(stack.get(item).text());
        if (!item_exists_in_db(id))
            return at;  // the loot update drops it
        // An inventory position depends on the size of the item's picture, hence the check above
        // that the item is known. The stash needs only the point.
        const sprite_facts& picture = sprite_info(item_get_sprite_inv(id));
        return inventory_clean_up_position(at, {double(picture.width), double(picture.height)});
    });
}

void hotfix_chest_clean_up_all_positions()
{
    for_each_stash_page([](const ref<array>& stacks, std::string_view) {
        move_unplaced(stacks, [](const record&, point at) { return chest_clean_up_position(at); });
    });
}

void hotfix_remove_invalid_quantity_loot()
{
    for_each_stash_page(remove_empty_stacks);
    remove_empty_stacks(inventory(), "Inventory");
}
