// The law that the rummager holds the game to: what may happen to goods in a moment, and what has to hold after it.

#include "rummager.h"

#include "crafting/crafting.h"
#include "crafting/repair.h"
#include "crafting/workbench_screens.h"
#include "foundation/settings.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/inventory.h"
#include "inventory/scrapping.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "items/loot_grid.h"
#include "player/injectors.h"
#include "player/item_arms.h"
#include "player/player.h"
#include "ui/state.h"
#include "world/location.h"

#include <algorithm>

namespace {

// Whether the stored stacks of a grid keep to their own cells.
bool is_tidy(const array& stacks, key grid)
{
    // Fills an empty grid stack by stack; the first one that sticks out or meets a taken cell
    // settles the answer.
    class_loot_grid taken(inventory_columns, inventory_rows);
    for (const value& entry : stacks.items) {
        const loot stack(entry);
        if (stack.quantity() <= 0 || stack.placement() != grid)
            continue;
        const loot_footprint size = loot_get_footprint(stack.item(), stack.rotation());
        // The added 1 keeps a coordinate that lies a fraction short of a cell's edge in the cell
        // it belongs to.
        const int column = cell_of(stack.x() + 1, loot_cell), row = cell_of(stack.y() + 1, loot_cell);
        // Comes before the loop, so that only cells within the grid are asked about.
        if (column < 0 || row < 0 || column + size.width > inventory_columns || row + size.height > inventory_rows)
            return false;
        for (int y = row; y < row + size.height; ++y)
            for (int x = column; x < column + size.width; ++x)
                if (taken.is_taken(x, y))
                    return false;
        // Only after its own cells were checked, or the stack would collide with itself.
        taken.Place(column, row, stack);
    }
    return true;
}

// Food and grenades stay in the player's books while they are in the hands. Everything else is spent when its use begins.
bool is_held_while_used(item_id item)
{
    // With the animation switched off, a consumable used in the hub counts as spent at once. On a
    // raid the setting makes no difference.
    return item_fits_category(item, "grenade")
        || (item_fits_category(item, "consumable") && !(is_in_hub() && !settings_get(setting::bunker_animation)));
}

// What the player has of the things that were used: it grows with each of them, and shrinks by itself.
double benefit_of_uses()
{
    const player& who = *local_player();
    // A sum of unlike things, good only for comparing two moments: a new injector or the start of
    // medication adds 1.
    return who.energy + who.thirst + who.fatigue + double(injector_active().size()) + player_is_medicating(who);
}

goods one_less(item_id item)
{
    goods change;
    change.add(item, -1);
    return change;
}

// A repair only takes.
goods value_of_work(const loot& entry)
{
    goods change;
    for (const loot& material : loot_get_crafting_requirement_items(entry))
        change.add(material.item(), -material.quantity());
    // Making something costs its materials and yields the entry itself; a repair yields no new
    // item.
    if (!crafting_can_repair(entry))
        change.add(entry.item(), entry.quantity());
    return change;
}

}

// With all that may happen in the next moment, whichever way it is brought about.
void rummager::open_books()
{
    // Comes before the moment that check() judges afterwards. The benefit is noted now because
    // check() compares against it.
    books_.open();
    benefit_before_ = benefit_of_uses();
    if (const loot held = inventory_find_loot(placement::hands))
        books_.allow("eaten or thrown", one_less(held.item()));
    // Items held while used are left out: they are still owned when their use begins, and are
    // allowed for above once in the hands.
    for (const value& entry : inventory_get_items()->items)
        if (const loot stack(entry); inventory_position_is_quick_slot(stack.placement()) && !is_held_while_used(stack.item()))
            books_.allow("used from a quick slot", one_less(stack.item()));
    if (is_in_raid() && !ui_inventory_root())
        for (const key slot : {placement::weapon_1, placement::weapon_2})
            for (int shots = 0; shots < 3; ++shots)
                books_.allow("shot", one_less(inventory_find_loot(slot).ammo_id()));
    if (menu_is_open())
        foresee_menu(loot(uiGetData().get("context_menu_loot")));
    foresee_deal();
    if (const loot entry = ui_crafting_selection())
        books_.allow(crafting_can_repair(entry) ? "repaired" : "made", value_of_work(entry));
}

void rummager::foresee_deal()
{
    if (!ui_is_trading())
        return;
    // Two bread on the buying side and a nail on the selling side make +2 bread and -1 nail, with
    // the net value as money.
    goods change = goods_of(stacks_in(placement::buy)) - goods_of(stacks_in(placement::sell));
    change.count("money", ui_trader_calculate_deal_value().net_value_for_player);
    books_.allow("deals", change);
}

void rummager::foresee_menu(const loot& stack)
{
    if (!stack || stack.quantity() <= 0)
        return;
    if (!is_held_while_used(stack.item()))
        books_.allow("used up", one_less(stack.item()));
    // A container that still holds something gets no allowance for scrapping.
    if (!item_can_be_scrapped(stack.item()) || stack.container_amount() > 0)
        return;
    const key kind = item_get_scrap(stack.item());
    goods taken_apart, gained;
    taken_apart.add(stack);
    // Loaded rounds come back while attachments are lost with the item. For a pistol with 5 rounds
    // and a computed yield of 0.4, the rounds cancel out, leaving one pistol less and one piece of
    // scrap more.
    gained.add(stack.ammo_id(), stack.ammo_quantity());
    gained.add(scrap_get_item(kind), std::clamp(scrap_get_quantity(kind, stack), 1.0, 999.0));
    books_.allow("scrapped", gained - taken_apart);
}

// Returns the first breach in words, or an empty string when all holds. A fault noted earlier by
// one of the errands goes before everything else.
std::string rummager::check()
{
    if (!fault_.empty())
        return fault_;
    if (!books_.close())
        return "the goods changed by " + books_.unexplained.text();
    for (const std::string& event : books_.happened)
        ++done[event];
    // Needs, injectors or medication went up though no use was booked. The margin of 0.5 lets
    // small changes pass, while a single new injector exceeds it.
    if (books_.happened.empty() && benefit_of_uses() > benefit_before_ + 0.5)
        return "something did its good and is still there";
    const auto& in_hands = local_player()->arms_holder;
    // Medication is the exception: the arms are busy with it while the inventory has nothing in
    // the hands.
    if (bool(inventory_find_loot(placement::hands)) != (in_hands && !in_hands->is_medication()))
        return "the hands hold something else than the books say";
    if (!is_tidy(*inventory_get_items(), placement::grid))
        return "stacks of the inventory overlap";
    for (const ref<array>& page : stash_get_unlocked_pages())
        if (!is_tidy(*page, placement::other_side))
            return "stacks of the stash overlap";
    // The first log line that mentions ".ui" counts as a breach and is returned as it stands.
    const auto error = std::ranges::find_if(log, [](const std::string& line) { return line.find(".ui") != std::string::npos; });
    return error == log.end() ? "" : *error;
}
