/*
 * Answers questions about the game data tables "traders" and "trader_pages", and decides on which
 * page an item is sold. The getters go through lookup helpers, which report an unknown trader,
 * index or alias before a field is read. Nothing is cached: each call finds its record again. The
 * page of an item follows from its category or, for weapons and attachments, from its type.
 */
#include "inventory/traders/trader_data.h"

#include "core/find.h"
#include "core/log.h"
#include "core/text.h"
#include "inventory/traders/trader_money.h"
#include "items/attachments.h"
#include "items/item_getters.h"
#include "items/weapons.h"
#include "world/gamedata.h"

namespace {

// `sorts` is a list of words parted by spaces, and whole words are compared, which is why "book"
// and "book_r" both appear. `alias` has to equal an id of "trader_pages", or goods sorted there
// would match no page when a stock is drawn.
struct page_contents {
    std::string_view alias, sorts;
};
// clang-format off
constexpr page_contents by_category[] = {
    {"medication_and_food", "medication injector consumable"},
    {"equipment", "backpack armor headset"},
    {"general", "barter repair_weapon repair_armor key book book_r"},
    {"ammo", "ammo container grenade"},
};
// Several types may share a page: a "dmr" goes to "sniper_rifle".
constexpr page_contents by_weapon_type[] = {
    {"pistol_smg", "pistol smg"},
    {"rifle", "rifle"},
    {"shotgun", "shotgun"},
    {"sniper_rifle", "sniper dmr"},
};
constexpr page_contents by_attachment_type[] = {
    {"stock", "stock barrel"},
    {"magazine", "magazine"},
    {"handguard_grip", "handguard grip"},
    {"hand_scope", "foregrip scope silencer torch laser brake"},
};
// clang-format on

key page_for(std::span<const page_contents> pages, key sort)
{
    // The first page that lists the sort wins. An empty key means that none does, and the caller
    // decides whether to fall back on another page.
    for (const page_contents& page : pages)
        if (contains(split_words(page.sorts), sort.view()))
            return key(page.alias);
    return {};
}

value trader_record(key trader)
{
    const value found = gamedata("traders").records->get(trader);
    if (!found.is_record())
        trace_error("Trader \"", trader, "\" not recognised");
    return found;
}

// With 3 entries the valid indices are 0 to 2. For a trader without goods every index is reported,
// since the list is empty.
value item_entry(key trader, int index)
{
    const ref<array> entries = trader_get_item_array(trader);
    // Has to come before the cast to std::size_t below, which would turn -1 into a huge index.
    if (index < 0)
        trace_error("Trader item index ", index, " invalid (must be greater than or equal to 0)");
    if (index >= int(entries->size()))
        trace_error("Trader item index ", index, " invalid (must be less than the size of the item array ", entries->size(), ")");
    return entries->items[std::size_t(index)];
}

value trader_page_record(key alias)
{
    const value found = gamedata("trader_pages").records->get(alias);
    if (!found.is_record())
        trace_error("Trade page alias \"", alias, "\" not recognised");
    return found;
}

}

key trader_get_faction(key trader) { return key(trader_record(trader)["faction"].text()); }
bool trader_shares_money(key trader) { return trader_record(trader)["money"].text() == "{shared}"; }

double trader_get_money(key trader)
{
    // The text "{shared}" is no amount, so it is tested before the field is read as a number. The
    // shared purse is what it holds now, not its full amount.
    return trader_shares_money(trader) ? trader_money_all() : trader_record(trader)["money"].number();
}

// Gives the list of the game data itself, so callers must only read it. A trader without "items"
// gets a new empty list, which spares callers a null check.
ref<array> trader_get_item_array(key trader)
{
    array* const entries = trader_record(trader)["items"].as_array();
    return entries ? ref<array>(entries) : make_ref<array>();
}

int trader_item_get_count(key trader) { return int(trader_get_item_array(trader)->size()); }
item_id trader_item_get_id(key trader, int index) { return item_id(item_entry(trader, index)["item"]); }
// An entry that leaves out its quantity or chance counts as one piece with a chance of 100.
double trader_item_get_quantity(key trader, int index) { return item_entry(trader, index)["quantity"].number(1); }
double trader_item_get_chance(key trader, int index) { return item_entry(trader, index)["chance"].number(100); }
double trader_item_get_level(key trader, int index) { return item_entry(trader, index)["level"].number(); }
std::string trader_item_get_quest(key trader, int index)
{
    // Copied, because the entry it is read from is a temporary that ends with this statement.
    return std::string(item_entry(trader, index)["quest_complete"].text());
}

int trader_pages_get_count() { return int(gamedata("trader_pages").ids.size()); }

key trader_pages_get_alias(int index)
{
    if (index < 0)
        trace_error("Invalid index (", index, ")");
    if (index >= trader_pages_get_count())
        trace_error("Trader page index too large (got ", index, ", length of array is ", trader_pages_get_count(), ")");
    return gamedata("trader_pages").ids[std::size_t(index)];
}

// Needs at least one page in the table, as index 0 of an empty one is reported.
key trader_pages_default_alias() { return trader_pages_get_alias(0); }
value trader_pages_get_title(key alias) { return trader_page_record(alias)["title"]; }
value trader_pages_get_image(key alias) { return trader_page_record(alias)["image"]; }

sprite_id trader_pages_get_sprite(key alias)
{
    // Unlike an unknown alias, an unknown sprite isn't fatal: the page then shows "s_vuoto".
    const sprite_id named = sprite_by_name(trader_page_record(alias)["sprite"].text());
    return sprite_exists(named) ? named : sprite_id("s_vuoto");
}

// Weapons and attachments return straight from their own table, so an unlisted type gives an empty
// key and appears on no page of a stock with several. Other items of an unlisted category go to
// the first page instead.
key item_get_trader_page(item_id item)
{
    const key category = item_get_category(item);
    if (category == "weapon")
        return page_for(by_weapon_type, item_weapon_get_type(item));
    if (category == "w_mod")
        return page_for(by_attachment_type, item_mod_get_type(item));
    const key page = page_for(by_category, category);
    return page ? page : trader_pages_default_alias();
}
