/*
 * Lets the player move a trader's goods between the shelves and the purchase grid by clicking. A
 * button on the shelves and the buttons for parts taken from it refer to the same stock list and
 * the same stack in it. Laying out takes the quantity from the stock at once, before any deal is
 * made, and putting back adds it again. Which of the two a click does depends on the grid that
 * holds the button.
 */
#include "game_ui/inventory/trader_button.h"

#include "core/text.h"
#include "crafting/tracking.h"
#include "engine/input/input.h"
#include "foundation/language.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "game_ui/message_box.h"
#include "inventory/placements.h"
#include "items/item_definitions.h"
#include "items/item_getters.h"
#include "player/input/gamepad.h"
#include "ui/building.h"
#include "ui/root.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"

namespace {

constexpr colour locked = rgb(255, 127, 127), goes_with_it = rgb(0, 255, 0);

// One click lays out half a stack of cartridges and other things that come in large stacks, and one piece of all others. While
// Ctrl is held, it is always one piece.
double quantity_of_a_click(item_id item)
{
    constexpr double smallest_bulk_stack = 10;
    const double stack_max = item_get_stack_max(item);
    // A maximum of 60 gives 30 pieces and a maximum of 10 gives 5, while a maximum of 9 gives a
    // single one.
    return key_held(keys::control) || stack_max < smallest_bulk_stack ? 1 : nearest_whole(stack_max / 2);
}

double level_of(const loot& stack) { return stack.data()->get(loot_key::min_level).number(); }

class_ui_loot_trader* make_button(const loot& stack, uiClassCommon& box)
{
    // The cast relies on the class passed to the converter. When no element is made the result is
    // null, which both callers check.
    return static_cast<class_ui_loot_trader*>(ui_convert_loot_to_element(stack, box, ui_class::of<class_ui_loot_trader>()).get());
}

}

void class_ui_loot_trader::list_members(ui_class& m)
{
    class_ui_loot_button_shared::list_members(m);
    m.method<class_ui_loot_trader>("CanBuy", [](class_ui_loot_trader& button, arguments) { return button.CanBuy(); });
}

class_ui_loot_trader::class_ui_loot_trader()
{
    CallbackSet(ui_slot::button_click, ui_method<&class_ui_loot_trader::click>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_loot_trader::draw>);
}

void class_ui_loot_trader::show_in_stock(const ref<array>& stock, const loot& stack)
{
    if (!ui_is_trading() || stack.data()->get(loot_key::page) != uiGetData().get("trader_page"))
        return;
    if (class_ui_loot_trader* const button = make_button(stack, uiFind(ui_inventory_root(), placement::other_side))) {
        button->stock_ = stock;
        button->in_stock_ = stack;
    }
}

bool class_ui_loot_trader::CanBuy() const
{
    // A level of 0 or less is open to everybody, even with a negative reputation. Otherwise a
    // reputation equal to the level is enough.
    return level_of(stack_) <= 0 || faction_get_rep(factions::player, ui_trading_partner().faction) >= level_of(stack_);
}

void class_ui_loot_trader::click()
{
    const value box = parent() ? parent()->identifier : value();
    if (item_id(box) == placement::other_side)
        return lay_out();
    // A button in an unexpected grid is reported, but its goods still go back to the stock.
    if (item_id(box) != placement::buy)
        trace_error("Trader inventory button placed on wrong parent \"", box, "\"");
    // Must run before put_back, which destroys this button, because it looks for the next focus
    // among the button's siblings.
    hand_on_focus();
    put_back();
}

void class_ui_loot_trader::lay_out()
{
    if (!CanBuy()) {
        const std::string refusal = language_get_string("trade.unlocked_at_reputation_level");
        return draw_text_with_box(replace_all(refusal, "[LOOT_LEVEL]", to_text(level_of(stack_))), false);
    }
    auto* const basket = dynamic_cast<uiClassDnDInventory*>(&uiFind(ui_inventory_root(), placement::buy));
    const loot wanted = loot_duplicate(in_stock_);
    wanted.set_placement(placement::buy);
    class_ui_loot_trader* const purchase = basket && stock_ ? make_button(wanted, FindRoot()) : nullptr;
    if (!purchase)
        return;
    if (!purchase->AutoPlace(*basket))
        return draw_text_with_box("ui.not_enough_inventory_space");
    // The new button needs both references, so that put_back can return its part to the stack it
    // came from.
    purchase->stock_ = stock_;
    purchase->in_stock_ = in_stock_;
    // The stock is reduced only after the button has found a place, so the returns above leave it
    // untouched. The new stack gets the quantity that was really subtracted, not the one asked
    // for, and if that is nothing, its button goes again.
    wanted.set_quantity(trader_inventory_subtract(*stock_, in_stock_, quantity_of_a_click(wanted.item())));
    if (wanted.quantity() <= 0)
        purchase->Destroy();
    if (in_stock_.quantity() <= 0) {
        hand_on_focus();
        Destroy();
    }
}

void class_ui_loot_trader::put_back()
{
    if (stock_) {
        // Read before the goods are added, since that changes the quantity. At 0, lay_out has
        // already removed the button on the shelves, so a new one is needed. With some pieces
        // left, the old button is still there and a second would show the same stack twice.
        const bool was_sold_out = in_stock_.quantity() <= 0;
        trader_inventory_add(*stock_, in_stock_, stack_.quantity());
        if (was_sold_out)
            show_in_stock(stock_, in_stock_);
    }
    Destroy();
}

// Called before this button is destroyed. It keeps the gamepad's focus on the trader's side. Otherwise the focus could go to
// one of the player's own stacks nearby, and the next press would offer that for sale.
void class_ui_loot_trader::hand_on_focus()
{
    if (last_input_keyboard())
        return;
    for (const ui_element& other : parent()->children())
        if (other.get() != this)
            return uiHoverSet(*root(), other.get(), false);
    // No sibling is left, so the focus goes to the button of the open page.
    const std::string open_page(uiGetData().get("trader_page").text());
    uiHoverSet(*root(), FindRoot().Find("page " + open_page), false);
}

std::optional<colour> class_ui_loot_trader::highlight()
{
    // The first match wins: pointing at the button hides the locked colour, and a locked item
    // shows neither compatibility nor tracking.
    if (GetButton() || GetHover())
        return loot_colour::hovered;
    if (!CanBuy())
        return locked;
    if (uiClassCommon* const other = GetHoverStruct())
        if (const loot pointed_at = ui_element_loot(*other); pointed_at && item_is_compatible(stack_.item(), pointed_at.item()))
            return goes_with_it;
    return item_is_tracked(stack_.item()) ? std::optional(loot_colour::tracked) : std::nullopt;
}

void class_ui_loot_trader::draw()
{
    const std::optional<colour> tint = highlight();
    draw_stack(tint);
    if (stack_.quantity() > 1)
        ui_draw_loot_count(drawn, stack_.quantity(), tint.value_or(color));
}
