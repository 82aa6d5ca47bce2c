/*
 * Builds new stacks from those that scripts hand over: the known fields are read one by one and
 * brought into range, and unknown items are left out. Trader goods then get their missing pages
 * and are arranged, while container loot is placed in a new grid. Loot that no mod has changed
 * passes through untouched.
 */
#include "mods/mod_stacks.h"

#include "core/json.h"
#include "inventory/placements.h"
#include "inventory/traders/trader_data.h"
#include "inventory/traders/trader_stock.h"
#include "items/item_getters.h"
#include "items/loot_grid.h"
#include "items/mod_container.h"
#include "mods/mod_events.h"
#include "mods/mod_store.h"
#include "world/gamedata.h"

#include <algorithm>

namespace {

constexpr std::size_t most_stacks = 1000;
constexpr double most_units = 999;  // more than a full stack of anything but roubles: traders and containers may hold larger ones
constexpr double farthest_place = 1000, best_standing = 1000;

double within(const value& given, double least, double most, double otherwise)
{
    const double number = given.number(otherwise);
    // Bounds of 0 and 100 turn 250 into 100. NaN has to be caught first, because `std::clamp`
    // can't bring it into range.
    return std::isnan(number) ? otherwise : std::clamp(number, least, most);
}

void take_weapon_data(const loot& stack, const value& given)
{
    // An item that is unknown or no ammo is ignored, and the stack keeps what it was created with.
    if (const item_id ammo = given[loot_key::ammo_id]; item_exists_in_db(ammo) && item_fits_category(ammo, "ammo"))
        stack.set(loot_key::ammo_id, value_of(ammo));
    stack.set_ammo_quantity(std::floor(within(given[loot_key::ammo_quantity], 0, most_in_weapon, 0)));
    stack.set_jammed(given[loot_key::jammed].truthy());
    if (given[loot_key::mods].is_record())
        stack.set(loot_key::mods, mods_sound_attachments(given[loot_key::mods]));
}

loot sound_stack(const value& given)
{
    const item_id item = given[loot_key::item];
    if (!item_exists_in_db(item)) {
        trace("A mod's stack of the unknown item \"", item.view(), "\" is left out");
        return {};
    }
    // For an item that stacks to 60, 1500 becomes 999 and 5.9 becomes 5; a missing quantity counts
    // as 1.
    const double quantity =
        std::floor(within(given[loot_key::quantity], 0, std::max<double>(item_get_stack_max(item), most_units), 1));
    const double rotation = given[loot_key::rotation].number() == 90 ? 90 : 0;
    // Any placement but `buy` becomes `other_side`, so a script can't put a stack anywhere else.
    const key where = given[loot_key::placement] == value_of(placement::buy) ? placement::buy : placement::other_side;
    const loot stack = class_loot(item, quantity, within(given[loot_key::x], 0, farthest_place, 0),
        within(given[loot_key::y], 0, farthest_place, 0), rotation, where, within(given[loot_key::durability], 0, 100, 100));
    for (const key flag : {loot_key::seen, loot_key::created_from_player})
        if (!given[flag].is_undefined())
            stack.set(flag, given[flag].truthy());
    if (!given[loot_key::min_level].is_undefined())
        stack.set(loot_key::min_level, within(given[loot_key::min_level], 0, best_standing, 0));
    // An unknown page isn't copied; for trader goods, `mods_sound_goods` then chooses one by the
    // item.
    if (const value page = given[loot_key::page]; gamedata("trader_pages").records->has(page.text()))
        stack.set(loot_key::page, page);
    if (item_fits_category(item, "weapon"))
        take_weapon_data(stack, given);
    else if (item_fits_category(item, "container"))
        stack.set(loot_key::container_amount, std::floor(within(given[loot_key::container_amount], 0, most_in_container, 0)));
    return stack;
}

}

ref<record> mods_sound_attachments(const value& given)
{
    // Only the positions of this new record are looked up in `given`, so other names in it have no
    // effect.
    const ref<record> attachments = loot_mod_cont_create();
    for (const record::member& position : attachments->members())
        if (const item_id item = given[position.name]; item_exists_in_db(item) && item_fits_category(item, "w_mod"))
            loot_mod_cont_set(*attachments, position.name, item);
    return attachments;
}

ref<array> mods_sound_stacks(const value& given)
{
    const auto stacks = make_ref<array>();
    // Anything but an array gives an empty list, and entries beyond the first 1000 are ignored.
    for (std::size_t place = 0; given.is_array() && place < std::min(given.size(), most_stacks); ++place)
        if (const loot stack = sound_stack(given.at(place)))
            stacks->push(stack.data());
    return stacks;
}

ref<array> mods_sound_goods(const value& given)
{
    const ref<array> goods = mods_sound_stacks(given);
    for (const value& entry : *goods)
        if (const loot stack(entry); entry[loot_key::page].is_undefined())
            loot_set_from_trader(stack, entry[loot_key::min_level].number(), item_get_trader_page(stack.item()));
    trader_arrange_stock(*goods);
    return goods;
}

ref<array> mods_offer_loot(instance_id container, key type, const ref<array>& stacks)
{
    if (!mods_are_listening("loot_generated"))
        return stacks;
    const ref<array> offered(deep_copy(stacks).as_array());
    // Done before the text for the comparison is made, so that leaving these out doesn't count as
    // a mod's change.
    std::erase_if(offered->items, [](const value& entry) { return !item_exists(loot(entry).item()); });  // decayed stacks
    const std::string before = json_write_compact(offered);
    mods_perform_event_about(container, "loot_generated", container, type, offered);
    // The check for storable content comes first, because a script may have put the list into
    // itself.
    if (mods_can_store(offered) && json_write_compact(offered) == before)
        return stacks;
    const ref<array> wanted = mods_sound_stacks(offered);
    class_loot_grid grid(inventory_columns, inventory_rows);
    // Stacks are placed anew. One that finds no room is left out; one with a quantity of 0 stays
    // and takes up none.
    std::erase_if(wanted->items, [&](const value& entry) {
        const loot stack(entry);
        stack.set_placement(placement::other_side);
        return stack.quantity() > 0 && !loot_grid_put(grid, stack);
    });
    return wanted;
}
