// Pages of goods, as traders show them.

#include "world/screen_call.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "world/gamedata.h"

namespace {

// Keeps the index just as the screen passed it, without a check against the table, and starts at
// 0.
struct trader_screen {
    value page = 0;
};
run_state<trader_screen> shown;
void show_page(const value& page) { shown->page = page; }

const gamedata_table& pages() { return gamedata("trader_pages"); }

// Gives the whole record of a page, from which the rows below pick "title", "image" or "sprite".
// An alias without a record is reported first.
value page(const value& alias)
{
    const value found = pages().records->get(alias.text());
    if (!found.is_record())
        trace_error("Trader page \"", alias, "\" not recognised");
    return found;
}

value alias_at(double index)
{
    // The condition is written as a negation so that NaN, for which both comparisons are false, is
    // reported too. A fraction passes and is cut off by the cast: 2.7 gives page 2.
    if (!(index >= 0 && index < double(pages().ids.size())))
        trace_error("There is no trader page ", index);
    return pages().ids[std::size_t(index)];
}

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"TraderPagesGetCount", [](const value&, arguments) -> value { return pages().ids.size(); }},
    {"TraderPagesGetAlias", call<alias_at>},
    {"TraderPagesGetTitle", [](const value&, arguments g) { return page(argument(g, 0))["title"]; }},
    {"TraderPagesGetImage", [](const value&, arguments g) { return page(argument(g, 0))["image"]; }},
    {"TraderPagesGetSprite", [](const value&, arguments g) { return field_value(sprite_by_name(page(argument(g, 0))["sprite"].text())); }},
    {"InventoryTraderSetPageIndex", call<show_page>},
    {"InventoryTraderGetPageIndex", [](const value&, arguments) { return shown->page; }},
};
// clang-format on

}

function_table trading_functions() { return rows; }
