/*
 * Looks loadouts up in the game data and turns their item lists into stacks. loadout_make_stacks
 * walks the entries through the small getters, and loadout_generate_loot lays its result out on a
 * grid. Each getter fetches the record anew, so no state is kept between calls.
 */
#include "inventory/loadouts.h"

#include "core/log.h"
#include "inventory/placements.h"
#include "items/item_definitions.h"
#include "items/loot_grid.h"
#include "items/weapon_modding.h"
#include "world/gamedata.h"

namespace {

// In a loadout this rifle always has this scope mounted, and the scope is never a stack of its own.
const item_id mounted_scope("mod_scope_pu"), scoped_rifle("mosin");

value loadout_get(key id)
{
    // An id that tests as false skips the lookup and ends in the same error as an unknown one.
    const value loadout = id ? gamedata("loadouts").records->get(id) : value();
    if (!loadout.is_record())
        trace_error("Loadout \"", id, "\" not recognised");
    return loadout;
}

ref<array> loadout_items(key id)
{
    // Callers use the result without a null test, because trace_error doesn't return.
    const ref<array> items(loadout_get(id)["items"].as_array());
    if (!items)
        trace_error("Loadout \"", id, "\" .item array not found");
    return items;
}

}

std::string loadout_get_description(key id) { return std::string(loadout_get(id)["description"].text()); }
double loadout_get_starting_money(key id) { return loadout_get(id)["starting_money"].number(); }

int loadout_get_item_count(key id) { return static_cast<int>(loadout_items(id)->size()); }
item_id loadout_get_item_id(key id, int index) { return loadout_items(id)->at(index)["id"]; }
// An entry without a stack number counts as 1 unit.
double loadout_get_item_stack(key id, int index) { return loadout_items(id)->at(index)["stack"].number(1); }

bool loadout_item_is_suppressed(item_id item) { return item == mounted_scope; }

void loadout_loot_attach_mods(const loot& stack)
{
    if (stack.item() == scoped_rifle)
        loot_weapon_mod_attach(stack, mounted_scope, key("scope"));
}

std::vector<loot> loadout_make_stacks(key id)
{
    std::vector<loot> stacks;
    for (int index = 0; index < loadout_get_item_count(id); ++index) {
        const item_id item = loadout_get_item_id(id, index);
        // An unknown item is only traced, so the rest of the loadout still arrives and the result
        // can be shorter than the item count.
        if (!item_exists_in_db(item))
            trace("The loadout ", id, " goes without the unknown item \"", item, "\"");
        else if (!loadout_item_is_suppressed(item))
            loadout_loot_attach_mods(stacks.emplace_back(class_loot(item, loadout_get_item_stack(id, index))));
    }
    return stacks;
}

ref<array> loadout_generate_loot(key id, int width, int height)
{
    class_loot_grid grid(width, height);
    const ref<array> laid_out = make_ref<array>();
    for (const loot& stack : loadout_make_stacks(id)) {
        stack.set_placement(placement::preview);
        // Earlier stacks get their room first; one that finds none is not pushed.
        if (loot_grid_put(grid, stack))
            laid_out->push(stack.data());
    }
    return laid_out;
}
