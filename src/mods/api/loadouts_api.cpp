/*
 * Lets scripts empty and fill the loadouts of a new game. Both functions find the item list
 * through `items_of_loadout` and change it directly in the game data, so there is no separate
 * table to forget.
 */
#include "foundation/helpers.h"
#include "mods/api/misuse.h"
#include "mods/mod_warnings.h"
#include "world/gamedata.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int last_number = 5;

// Returns the items of the loadout with the given number, up to 5. Both 0 and 1 stand for the first one.
array& items_of_loadout(arguments given)
{
    // Without a number the first loadout is meant. The fallback of -1 lies outside the range and
    // so leads to the error below.
    const double number = argument_or(given, 0, 0).number(-1);
    array* items = nullptr;
    // Fractions such as 2.5 are refused, and NaN fails the comparisons. 0 is raised to 1, so both
    // lead to the record "equipment_1".
    if (number >= 0 && number <= last_number && number == std::floor(number))
        items = gamedata("loadouts").records->get(concat("equipment_", std::max(number, 1.0)))["items"].as_array();
    if (!items)
        throw mod_misuse{"tried to clear a loadout that doesn't exist."};
    return *items;
}

value clear_loadout(arguments given)
{
    items_of_loadout(given).items.clear();
    return true;
}

value add_loadout_item(arguments given)
{
    array& items = items_of_loadout(given);
    const ref<record> row(new record{{"id", required_id(argument(given, 1), "the item of a loadout")}});
    // Fractions are cut off before the comparison: 2.7 is stored as 2, while 1.5 becomes 1 and
    // leaves the field out.
    const double stack = std::floor(number_between(argument_or(given, 2, 1), "the size of a stack", 0, largest_count));
    if (stack > 1)
        row->set("stack", stack);
    mods_expect(mod_subject::item, row->get("id"));
    items.push(row);
    return true;
}

// clang-format off
constexpr mod_function loadout_functions[] = {
    {"LoadoutClear(number = 0)", "Takes all items out of the loadout.", reporting_misuse<clear_loadout>},
    {"LoadoutAddItem(number = 0, item, stack = 1)", "Adds one stack. An item that doesn't exist is left out when the game begins.", reporting_misuse<add_loadout_item>},
};
// clang-format on

}

extern constexpr mod_api_family loadouts_api{"Loadouts",
    "What a new game begins with. The numbers 1 to 5 are the first five loadouts on the screen, and 0 is the first as well. The "
    "prologue teaches shooting, so there a loadout without a gun gets a pistol.",
    loadout_functions};
