/*
 * Breaks stacks down into counts by name, so that holdings at different moments can be added,
 * subtracted and compared. Each change goes through count(), which drops names that reach zero,
 * and so equal goods have equal maps. The free functions gather the stacks from the inventory, the
 * stash, the ground or the text of a save.
 */
#include "goods.h"

#include "core/json.h"
#include "foundation/save_database.h"
#include "game_ui/inventory/loot_look.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "ui/building.h"
#include "ui/state.h"

void goods::count(const std::string& name, double change)
{
    // Taking 3 from 3 removes the name altogether. Counts below zero stay, because a difference
    // needs them.
    if ((units[name] += change) == 0)
        units.erase(name);
}

void goods::add(item_id item, double quantity)
{
    // Ids of no existing item are passed over, so callers needn't ask first whether a stack has
    // rounds.
    if (item_exists(item))
        count(item.str(), quantity);
}

void goods::add(const loot& stack)
{
    if (stack.quantity() == 0)
        return;
    add(stack.item(), stack.quantity());
    // A pistol with 5 rounds counts as one pistol and 5 rounds, so unloading it changes nothing in
    // the sum.
    add(stack.ammo_id(), stack.ammo_quantity());
    if (stack.container_amount() != 0)
        add(item_container_get_item_id(stack.item()), stack.container_amount());
    if (const ref<record> mods = stack.mods())
        for (const record::member& position : mods->members())
            add(item_id(position.content), 1);
}

void goods::add_all(const value& stacks)
{
    // Anything but an array adds nothing.
    if (const array* const list = stacks.as_array())
        for (const value& stack : list->items)
            add(loot(stack));
}

goods operator+(goods a, const goods& b)
{
    for (const auto& [name, count] : b.units)
        a.count(name, count);
    return a;
}

goods operator-(goods a, const goods& b)
{
    // Names that only b has come out negative: nothing less 2 bread is -2 bread.
    for (const auto& [name, count] : b.units)
        a.count(name, -count);
    return a;
}

std::string goods::text() const
{
    std::string listed;
    for (const auto& [item, count] : units)
        listed += to_text(count) + " " + item + "; ";
    return listed;
}

goods goods_of(const std::vector<loot>& stacks)
{
    goods sum;
    for (const loot& stack : stacks)
        sum.add(stack);
    return sum;
}

goods goods_of(const value& stacks)
{
    goods counted;
    counted.add_all(stacks);
    return counted;
}

goods goods_carried() { return goods_of(inventory_get_items()); }

goods goods_in_stash()
{
    goods found;
    for (const ref<array>& page : stash_get_unlocked_pages())
        found.add_all(page);
    return found;
}

goods goods_lying_about()
{
    goods found;
    for (const record::member& section : db_get_data("all loot")->members())
        found.add_all(section.content["items"]);
    // With the stash, a trader or a chest open, the other side shows their goods and not the
    // ground.
    if (ui_inventory_root() && !ui_stash_is_open() && !ui_is_trading() && uiGetData().get("chest_target").is_undefined())
        for (const ui_element& element : uiFind(ui_inventory_root(), placement::other_side).children())
            found.add(ui_element_loot(*element));
    return found;
}

goods goods_in_save(const std::string& file_text)
{
    const value saved = json_parse(file_text).content["data"];
    goods found;
    found.add_all(saved["pre_raid"]["Inventory"]["items"]);
    if (const record* const stash = saved["chest"].as_record())
        for (const record::member& page : stash->members())
            found.add_all(page.content["items"]);
    return found;
}
