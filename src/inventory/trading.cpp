/*
 * Tells from the UI data whether a trade is open, and stamps a trader's minimum level and page
 * onto a stack.
 */
#include "inventory/trading.h"

#include "core/log.h"
#include "ui/state.h"
#include "world/gamedata.h"

// An instance id of 0 under "trader_target" means that no trade is open.
bool ui_is_trading() { return uiGetData().get("trader_target").instance().id != 0; }

key item_get_trader_page(item_id)
{
    NOT_BUILT("pages of traders");
    const std::vector<key>& pages = gamedata("trader_pages").ids;
    return pages.empty() ? key("") : pages.front();
}

void loot_set_from_trader(const loot& stack, double min_level, key page)
{
    stack.set(loot_key::min_level, min_level);
    stack.set(loot_key::page, value(page));
}

key trader_pages_default_alias()
{
    NOT_BUILT("trade");
    return {};
}

void ui_trader_populate(npc&, key) { NOT_BUILT("trade"); }
