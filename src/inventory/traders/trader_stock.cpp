/*
 * Draws the goods of traders, keeps them in the slot and changes them as deals are made. Loading
 * takes the stored list or draws a new one, page by page, on a grid that tracks the cells taken so
 * far. Stored goods that no longer fit are laid out again by the same rule. A `loot` made from an
 * entry shares its data, so moving a stack or changing its quantity changes the list itself.
 * Positions are kept as cells times `loot_cell`.
 */
#include "inventory/traders/trader_stock.h"

#include "core/geometry.h"
#include "core/random.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "inventory/placements.h"
#include "inventory/traders/trader_data.h"
#include "items/item_definitions.h"
#include "items/loot_grid.h"
#include "items/loot_update.h"
#include "npc/actors/hub_speaker.h"
#include "npc/actors/npc.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "quests/quest_state.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

namespace {

constexpr double most_in_stock = 999;

double perk_factor() { return 1 + perk_bonus("favorfromtraders", "trader_item_quantity_bonus"); }

// The stock is shown unturned, so an item that would only fit turned has no place.
std::optional<loot_place> place_on_shelf(const class_loot_grid& cells, item_id item)
{
    const std::optional<loot_place> place = cells.TryPlace(item);
    return place && place->rot == 0 ? place : std::nullopt;
}

// Adds one entry of the trader's data to the stock, or leaves it out when the amount, the dice, a
// quest or the room on the page rules it out.
void stock_entry(array& stock, class_loot_grid& cells, key trader, int entry, double factor, key page, random_source& dice)
{
    // A factor of 1.5 makes 6 of 4 pieces; 800 would become 1200 and stops at 999.
    const double quantity = std::clamp(round_up(factor * trader_item_get_quantity(trader, entry)), 0.0, most_in_stock);
    // The dice come before quest and room, so neither of those changes the draws for later
    // entries.
    if (quantity <= 0 || !dice.chance(trader_item_get_chance(trader, entry)))
        return;
    if (const std::string quest = trader_item_get_quest(trader, entry); !quest.empty() && !quest_is_complete(quest))
        return;
    const item_id item = trader_item_get_id(trader, entry);
    const std::optional<loot_place> place = place_on_shelf(cells, item);
    // Only this entry is dropped; a smaller one after it may still find a place.
    if (!place)
        return;
    const loot stack = class_loot(item, quantity, place->x * loot_cell, place->y * loot_cell, 0, placement::other_side);
    loot_set_from_trader(stack, trader_item_get_level(trader, entry), page);
    // Marks the cells as taken, without which the next entry could land on the same ones.
    cells.Place(*place, item);
    stock.push(stack.data());
}

bool holds(const array& stock, const loot& stack)
{
    return std::ranges::any_of(stock.items, [&](const value& entry) { return loot(entry) == stack; });
}

// False when stored goods overlap or stick out of their page, because a mod that was switched on or off since has changed the
// size of their pictures.
bool have_cells_of_their_own(const array& stock)
{
    // The page is part of the key because every page has a grid of its own: the cell 0, 0 may be
    // taken once on each.
    std::set<std::tuple<std::string_view, int, int>> taken;
    for (const value& entry : stock.items) {
        const loot stack(entry);
        const loot_footprint size = loot_get_footprint(stack.item(), stack.rotation());
        const int left = value(stack.x() / loot_cell).whole(), top = value(stack.y() / loot_cell).whole();
        if (left < 0 || top < 0 || left + size.width > inventory_columns || top + size.height > inventory_rows)
            return false;
        // One counter walks the rectangle row by row. At a width of 2, cell 3 lies at left + 1,
        // top + 1. An emplace that adds nothing has met a cell of another stack.
        for (int cell = 0; cell < size.width * size.height; ++cell)
            if (!taken.emplace(entry[loot_key::page].text(), left + cell % size.width, top + cell / size.width).second)
                return false;
    }
    return true;
}

}

trading_partner trading_partner_of(instance_id who)
{
    // An NPC makes a partner even without a stock, which lets a paid service earn reputation with
    // the speaker's faction. A figure of the hub needs a trader id, which then serves as its NPC
    // id as well.
    instance* const found = handle<>(who).living();
    if (npc* const person = as_npc(found))
        return {person, npc_get_trader_id(person->npc_id), person->npc_id, npc_get_faction(person->npc_id)};
    if (auto* const figure = dynamic_cast<hub_trader*>(found); figure && figure->trader_id)
        return {figure, figure->trader_id, figure->trader_id, trader_get_faction(figure->trader_id)};
    return {};
}

// Built from the NPC's id, not the trader's, so two NPCs with the same trader data keep separate
// goods and money.
std::string trader_section(key npc_id) { return npc_id.str() + "_trader"; }

ref<array> trader_unpack_to_loot_array(key trader, bool single_page, bool scaled, random_source& dice)
{
    const double scale = sk_k(sk::trader_sell_more_items) * difficulty_get(difficulty::trade_item_amount);
    // The perk counts in every case; skill and difficulty are left out only for a single page that
    // isn't scaled. With a scale of 1.5 and a perk factor of 1.2 that makes 1.2 instead of 1.8.
    const double factor = (scaled || !single_page ? scale : 1) * perk_factor();
    const ref<array> stock = make_ref<array>();
    for (int index = 0; index < (single_page ? 1 : trader_pages_get_count()); ++index) {
        const key page = trader_pages_get_alias(index);
        class_loot_grid cells(inventory_columns, inventory_rows);
        // Entries are placed in the order of the data, so on a crowded page the earlier ones get
        // the room.
        for (int entry = 0; entry < trader_item_get_count(trader); ++entry) {
            const item_id item = trader_item_get_id(trader, entry);
            // A single page takes items of every sort. Otherwise an item whose page is the empty
            // key matches no alias and isn't sold.
            if (item_exists_in_db(item) && (single_page || item_get_trader_page(item) == page))
                stock_entry(*stock, cells, trader, entry, factor, page, dice);
        }
    }
    return stock;
}

void loot_set_from_trader(const loot& stack, double min_level, key page)
{
    stack.set(loot_key::min_level, min_level);
    stack.set(loot_key::page, value(page));
}

void trader_arrange_stock(array& stock)
{
    for (int index = 0; index < trader_pages_get_count(); ++index) {
        class_loot_grid cells(inventory_columns, inventory_rows);
        // The predicate does the moving, too: it gives a stack its new cells and returns false to
        // keep it, or true to drop it for lack of room. Stacks of other pages are left as they are
        // until their turn.
        std::erase_if(stock.items, [&, page = value(trader_pages_get_alias(index))](const value& entry) {
            if (entry[loot_key::page] != page)
                return false;
            const loot stack(entry);
            const std::optional<loot_place> place = place_on_shelf(cells, stack.item());
            if (!place)
                return true;
            stack.move_to(place->x * loot_cell, place->y * loot_cell, 0);
            cells.Place(*place, stack.item());
            return false;
        });
    }
}

void trader_load_stock(const trading_partner& trader, bool single_page)
{
    // One draw, whether or not a stock is made: what the slot holds must not change the rest of a seeded map.
    random_source dice(static_cast<std::uint32_t>(game_random().next()));
    // The partner must not be empty, as its counter is used without a check.
    trader_counter& counter = *trader.counter;
    const std::string section = trader_section(trader.npc_id);
    const value saved = db_read_ext("general", section, "items");
    if (saved.is_array() && trader.trader_id != "random_trader") {
        // Shares the list with the slot instead of copying it, so later deals change both.
        counter.loot_array = ref<array>(saved.as_array());
        counter.money_trader = db_read_ext("general", section, "money").number();
        loot_array_update_to_mv32(*counter.loot_array, "trader inventory");
        // Goods that still fit keep their places; only a clash has everything laid out anew.
        if (!have_cells_of_their_own(*counter.loot_array))
            trader_arrange_stock(*counter.loot_array);
        return;
    }
    // The shared money has the skill in it already.
    const double skill = trader_shares_money(trader.trader_id) ? 1 : sk_k(sk::trader_have_more_money);
    counter.money_trader = std::floor(trader_get_money(trader.trader_id) * skill);
    // The amounts of a single page are not scaled here, so only the perk raises them.
    counter.loot_array = trader_unpack_to_loot_array(trader.trader_id, single_page, !single_page, dice);
    // Stored at once, so that the next load finds these goods instead of drawing others.
    trader_store_stock(trader);
}

void trader_store_stock(const trading_partner& trader)
{
    // Without this check, somebody who doesn't trade would get a section in the slot.
    if (!trader || !trader.counter->loot_array)
        return;
    db_open("general");
    db_write(trader_section(trader.npc_id), "money", trader.counter->money_trader);
    db_write(trader_section(trader.npc_id), "items", trader.counter->loot_array);
    db_close();
}

double trader_inventory_subtract(array& stock, const loot& stack, double quantity)
{
    // A stack that isn't in the stock is left untouched, and the 0 tells the caller that nothing
    // was taken.
    if (!holds(stock, stack))
        return 0;
    // Asking for 10 of a stack of 4 takes 4.
    const double taken = std::min(quantity, stack.quantity());
    stack.set_quantity(stack.quantity() - taken);
    // Only the list lets go of the stack. The caller's `stack` keeps its page and position, and
    // trader_inventory_add relies on that to put it back.
    if (stack.quantity() <= 0)
        std::erase_if(stock.items, [&](const value& entry) { return loot(entry) == stack; });
    return taken;
}

void trader_inventory_add(array& stock, const loot& stack, double quantity)
{
    // Raised whether or not the stock still holds the stack. One that was sold out goes from 0 to
    // 2, say, and is then pushed at the end of the list, which doesn't affect where it lies on the
    // page.
    stack.set_quantity(stack.quantity() + quantity);
    if (!holds(stock, stack))
        stock.push(stack.data());
}
