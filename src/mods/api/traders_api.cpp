/*
 * Lets a mod add traders to the `traders` table and change the ones in it. The setters find their
 * trader through one helper and write into its stored record. A mistake is thrown as `mod_misuse`,
 * so the functions that can throw stand in the list behind `reporting_misuse`. Checks come before
 * the write, so a refused call leaves the trader as it was.
 */
#include "foundation/helpers.h"
#include "mods/api/misuse.h"
#include "mods/mod_warnings.h"
#include "quests/factions.h"
#include "world/gamedata.h"

namespace {

gamedata_table& traders() { return gamedata("traders"); }
// Lookups and reports both take the ID from here, so a call without one means "Default" in either.
value trader_id_in(arguments given) { return argument_or(given, 0, "Default"); }

record& existing_trader(arguments given)
{
    // Null when the ID is unknown, and also when the entry is something other than a record.
    record* const trader = traders().records->get(id_in(trader_id_in(given))).as_record();
    if (!trader)
        throw mod_misuse{concat("tried to modify a trader that doesn't exist, \"", trader_id_in(given), "\"")};
    // This is the record in the table and no copy, so what a setter writes takes effect without
    // storing it again.
    return *trader;
}

value purse(const value& money)
{
    // The text "{shared}" is kept as it is. Anything else has to pass as a number from 0 to
    // `largest_sum`.
    return money.text() == "{shared}" ? money : value(number_between(money, "a trader's money", 0, largest_sum));
}

value trader_exists(const value&, arguments given) { return traders().records->has(id_in(trader_id_in(given))); }

value create_trader(arguments given)
{
    const key id = required_id(trader_id_in(given), "the ID of a trader");
    // This check also keeps an ID from entering the list of `ids` twice.
    if (traders().records->has(id))
        throw mod_misuse{concat("tried to create a trader with a trader id that already exists, \"", id, "\"")};
    const std::string faction = required_text(argument_or(given, 1, "All Friend"), "a trader's faction");
    const value money = purse(argument_or(given, 3, 100000));
    // The goods start as an empty array, to which `add_trader_item` appends its rows.
    traders().records->set(id,
        ref<record>(new record{{"faction", faction}, {"format_pages", argument(given, 2).truthy()}, {"money", money},
            {"name", "Unused Value"}, {"items", make_ref<array>()}}));
    // The table keeps its records and its list of IDs apart, so a new trader has to be entered in
    // both.
    traders().ids.push_back(id);
    return {};
}

value set_trader_faction(arguments given)
{
    // Looked up first, so that a missing trader is reported before a missing faction.
    record& trader = existing_trader(given);
    const value faction = argument(given, 1);
    if (!faction_exists(id_in(faction)))
        throw mod_misuse{
            concat("is assigning the trader, \"", trader_id_in(given), "\" to a non-existent faction, \"", faction, "\"")};
    trader.set("faction", faction);
    return true;
}

value set_format_pages(arguments given)
{
    // Stores plain true or false, whatever kind of value the script gave.
    existing_trader(given).set("format_pages", argument(given, 1).truthy());
    return true;
}

value set_money(arguments given)
{
    existing_trader(given).set("money", purse(argument(given, 1)));
    return true;
}

value set_trader_name(arguments given)
{
    existing_trader(given).set("name", required_text(argument(given, 1), "the name of a trader"));
    return true;
}

value add_trader_item(arguments given)
{
    record& trader = existing_trader(given);
    // The row is filled completely before the trader is touched. A wrong argument that throws
    // halfway leaves no partial goods behind.
    const ref<record> row = make_ref<record>();
    row->set("item", required_id(argument(given, 1), "a trader's item"));
    row->set("quantity", number_between(argument_or(given, 2, 1), "the quantity of a trader's item", 0, largest_count));
    // An omitted level or quest gets no field at all, instead of a field that holds `undefined`.
    if (const value level = argument(given, 3); !level.is_undefined())
        row->set("level", number_between(level, "the reputation needed for an item", 0, largest_sum));
    if (const value quest = argument(given, 4); !quest.is_undefined())
        row->set("quest_complete", required_text(quest, "the ID of a quest"));
    mods_expect(mod_subject::item, row->get("item"));
    mods_expect(mod_subject::quest, row->get("quest_complete"));
    // Without this, `as_array()` below would have no array to give for a trader whose goods are
    // missing or of another type.
    if (!trader.get("items").is_array())
        trader.set("items", make_ref<array>());
    // Rows aren't merged: adding the same item twice with a quantity of 2 gives two rows of 2, not
    // one of 4.
    trader.get("items").as_array()->push(row);
    return true;
}

// clang-format off
constexpr mod_function trader_functions[] = {
    {"TraderExists(id = \"Default\")", "True when there is such a trader.", trader_exists},
    {"TraderCreate(id = \"Default\", faction = \"All Friend\", format_pages = false, money = 100000)", "Makes a trader without goods. `NpcSetTraderId` gives it to an NPC.", reporting_misuse<create_trader>},
    {"TraderSetFaction(id = \"Default\", faction)", "The faction must exist. Where an NPC sells the goods, it is the NPC's faction whose reputation counts.", reporting_misuse<set_trader_faction>},
    {"TraderSetFormatPages(id = \"Default\", value)", "Stored only: an NPC always sorts its goods into pages.", reporting_misuse<set_format_pages>},
    {"TraderSetMoney(id = \"Default\", money)", "What it can spend on a raid, or \"{shared}\" for as much as the hub's traders have. In the hub all pay from one purse.", reporting_misuse<set_money>},
    {"TraderSetName(id = \"Default\", name)", "Stored only: the player reads the name of the NPC.", reporting_misuse<set_trader_name>},
    {"TraderAddItem(id = \"Default\", item, quantity = 1, level = undefined, quest_complete = undefined)", "Adds goods; the difficulty scales the quantity. `level` is the reputation that a buyer needs, `quest_complete` a quest to be turned in before they are stocked.", reporting_misuse<add_trader_item>},
};
// clang-format on

}

extern constexpr mod_api_family traders_api{"Traders",
    "The game's own traders, such as \"barman\" and \"medic\", may be changed too. Each NPC keeps its stock until the restock "
    "at 07:00, also in a saved game. So new goods show the next morning, and so do those of a trader that `NpcSetTraderId` has given to "
    "the NPC. Items that don't exist are left out.",
    trader_functions};
