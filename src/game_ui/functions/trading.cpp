// Pages of goods, as traders show them.

#include "game_ui/functions/functions.h"

#include "core/log.h"
#include "items/gamedata.h"

namespace {

const gamedata_table& pages() { return gamedata("trader_pages"); }

// Takes the alias of a page, not its index, so a screen that counts through the pages first turns
// each index into an alias with TraderPagesGetAlias. An alias that leads to no record is reported
// as unknown.
value page(const value& alias)
{
    const value found = pages().records->get(alias.text());
    if (!found.is_record())
        trace_error("Trader page \"", alias, "\" not recognised");
    return found;
}

value alias_at(double index)
{
    // The negated form also catches NaN, which fails both comparisons. The check comes before the
    // cast because NaN or -1 has no defined conversion to std::size_t.
    if (!(index >= 0 && index < double(pages().ids.size())))
        trace_error("There is no trader page ", index);
    // The cast drops the fraction: 1.7 gives the second id.
    return pages().ids[std::size_t(index)];
}

constexpr ui_exposed_function rows[] = {
    {"TraderPagesGetCount", [](const value&, arguments) -> value { return pages().ids.size(); }},
    {"TraderPagesGetAlias", call<alias_at>},
    {"TraderPagesGetTitle", [](const value&, arguments g) { return page(argument(g, 0))["title"]; }},
    {"TraderPagesGetImage", [](const value&, arguments g) { return page(argument(g, 0))["image"]; }},
    {"TraderPagesGetSprite", [](const value&, arguments g) { return field_value(sprite_by_name(page(argument(g, 0))["sprite"].text())); }},
    {"InventoryTraderSetPageIndex", [](const value&, arguments g) -> value { return choices().trader_page = argument(g, 0), value(); }},
    {"InventoryTraderGetPageIndex", [](const value&, arguments) { return choices().trader_page; }},
};

}

function_table trading_functions() { return rows; }
