/*
 * Decides what happens when a stack is dropped on an inventory grid, carries it out and paints the
 * grid. test_drop is the centre: HandleDnD calls it for a position and receive calls it again for
 * the final answer, which is a merge, an attachment, a split or a plain move. It also leaves the
 * highlight that cells_aimed_at turns into screen coordinates for draw and Draw. A plain move is
 * finished by the dropped element's own placed method, which reads the flag that receive sets.
 * Each frame, step does extra work that depends on the grid's identifier.
 */
#include "game_ui/inventory/grid.h"

#include "engine/input/input.h"
#include "foundation/language.h"
#include "game_ui/inventory/item.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/loot_buttons.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "game_ui/message_box.h"
#include "game_ui/widgets/buttons.h"
#include "game_ui/widgets/look.h"
#include "inventory/loot_arrays.h"
#include "inventory/placements.h"
#include "inventory/prices.h"
#include "items/attachments.h"
#include "items/loot_accessors.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "mods/mod_reports.h"
#include "player/input/input_actions.h"
#include "player/vitals.h"
#include "ui/building.h"
#include "ui/layers.h"

#include <algorithm>

namespace {

using grid_class = class_ui_inventory;

bool is_container(const loot& stack) { return item_fits_category(stack.item(), "container"); }

}

void class_ui_inventory::list_members(ui_class& m)
{
    uiClassDnDInventory::list_members(m);
    m.add<&grid_class::backgroundColor>("backgroundColor");
    m.add<&grid_class::gridLineColor>("gridLineColor");
    m.add<&grid_class::gridLineThickness>("gridLineThickness");
    m.add<&grid_class::highlightColor>("highlightColor");
    m.add<&grid_class::highlightAlpha>("highlightAlpha");
    m.method<grid_class>("PopulatePreview", [](grid_class& g, arguments given) {
        // A first argument that is not an array is ignored, so the grid stays as it was.
        if (const array* const stacks = argument(given, 0).as_array())
            g.PopulatePreview(*stacks);
    });
    m.method<grid_class>("PopulateTaskRewards", [](grid_class& g, arguments given) {
        if (const array* const stacks = argument(given, 0).as_array())
            g.PopulateTaskRewards(*stacks);
    });
    m.method<grid_class>("GetLootWeight", [](grid_class& g, arguments) { return g.GetLootWeight(); });
    m.method<grid_class>("GetLootTotalWeight", [](grid_class& g, arguments) { return g.GetLootTotalWeight(); });
    m.method<grid_class>("GetLootValue", [](grid_class& g, arguments) { return g.GetLootValue(); });
    m.method<grid_class>("GetLootValueSell", [](grid_class& g, arguments) { return g.GetLootValueSell(); });
    m.method<grid_class>("GetLootValueDiffMultiplier", [](grid_class& g, arguments) { return g.GetLootValueDiffMultiplier(); });
}

class_ui_inventory::class_ui_inventory()
{
    CallbackSet(ui_slot::dnd_on_receive, ui_method<&grid_class::receive>);
    CallbackSet(ui_slot::step, ui_method<&grid_class::step>);
    CallbackSet(ui_slot::draw, ui_method<&grid_class::draw>);
}

// Contents

void class_ui_inventory::PopulatePreview(const array& stacks)
{
    // No free room is looked for here, unlike in PopulateTaskRewards, so the places stored in the
    // stacks have to fit this grid already.
    for (const value& stack : stacks.items)
        ui_convert_loot_to_element(loot(stack), *this, ui_class::of<class_ui_loot_preview>());
}

void class_ui_inventory::PopulateTaskRewards(const array& stacks)
{
    for (const value& stack : stacks.items) {
        const ui_element button = ui_convert_loot_to_element(loot(stack), *this, ui_class::of<class_ui_loot_reward>());
        if (!button)
            continue;
        // Rewards placed by earlier rounds of the loop already occupy their cells, so the order of
        // the array decides which rewards get room and which are hidden.
        const auto place = FindRoom(*button, false);
        // The fallback is a centre, so a button 64 wide reaches from -96 to -32 and lies wholly
        // outside the grid.
        const point centre = place ? place->centre : point{-button->width(), -button->height()};  // outside it takes no cells
        button->move_to(centre.x, centre.y);
        ui_snap_to_cells(*button);
        button->set_visible(place.has_value());
        button->set_active(place.has_value());
    }
}

// Adds up one figure over the children that hold a stack and skips the others; an empty grid gives
// 0. It takes a plain function pointer, so a lambda passed to it can't capture anything.
double class_ui_inventory::sum(double (*of)(const loot&)) const
{
    double total = 0;
    for (const ui_element& child : children())
        if (const loot stack = ui_element_loot(*child))
            total += of(stack);
    return total;
}

double class_ui_inventory::GetLootWeight() const { return sum(loot_get_weight); }
double class_ui_inventory::GetLootValueSell() const { return sum(loot_get_value_sell); }
double class_ui_inventory::GetLootValueDiffMultiplier() const { return sum(loot_get_value_diff_multiplier); }

double class_ui_inventory::GetLootTotalWeight() const
{
    // A stack of 3 units that weigh 0.5 each adds 1.5 here, but 0.5 in GetLootWeight.
    return sum([](const loot& stack) { return loot_get_weight(stack) * stack.quantity(); });
}

double class_ui_inventory::GetLootValue() const
{
    // With a value of 200 and a resale share of 0.5, a stack adds 100.
    return sum([](const loot& stack) { return loot_get_value(stack) * item_get_resale_share(stack.item()); });
}

// The effect of a drop

bool class_ui_inventory::takes_category(const loot& stack) const
{
    // An empty category list means that the grid takes every item. The test has to come first,
    // because ui_element_has_category finds no match in an empty list.
    return category->size() == 0 || ui_element_has_category(*this, stack.item());
}

// Says whether the player may put a stack here. An item that can't be traded may only be left in the stash, and can't be moved at
// all during a trade. Nothing can be dropped onto a trader's stock or onto the goods to be bought.
bool class_ui_inventory::may_take(const loot& stack)
{
    const key name = item_id(identifier);
    if (ui_is_trading())
        return name != placement::buy && name != placement::other_side && item_can_be_traded(stack.item());
    // Outside a trade, one of these is enough: the grid isn't the other side, the stash is open,
    // or the item can be traded.
    return name != placement::other_side || ui_stash_is_open() || item_can_be_traded(stack.item());
}

// Fills in what the carried stack could do with the one that lies in its way. Both targets may be
// set at once; receive then prefers the merge. If neither is set, test_drop treats the cells as
// blocked.
void class_ui_inventory::meet(inventory_drop_result& result, const loot& carried, const loot& lying)
{
    const item_id item = carried.item();
    if (!lying)
        return;
    result.mergeContainer = loot_holds_item(lying, item);
    // A full stack is no target: with a maximum of 60, one of 59 can be joined and one of 60
    // can't. A container that holds this item is a target however full it is, and merge then
    // limits the amount.
    if (result.mergeContainer || (loot_stacks_with(lying, carried) && lying.quantity() < item_get_stack_max(item)))
        result.mergeTarget = lying;
    if (!mod_moddable_in_raid(item) || !mod_is_compatible(item, lying.item()) || !lying.mods())
        return;
    // The first free position ends the search. If all suitable ones are occupied, the last of them
    // stays in the result with posFree false, which lets attach tell the player so instead of the
    // drop being silently refused.
    for (const key position : item_mod_get_position_array(item)) {
        if (!loot_weapon_get_position_moddable(lying, position))
            continue;
        result.attachTarget = lying;
        result.attachPos = position;
        result.posFree = !loot_mod_cont_exists(lying.mods(), position);
        if (result.posFree)
            return;
    }
}

// Returns what a drop would do, or nothing when it would be refused. A preview also returns a drop that is only refused because
// of what lies there or of the grid's edge, to show its cells.
std::optional<class_ui_inventory::inventory_drop_result> class_ui_inventory::test_drop(uiClassCommon& dragged, bool preview)
{
    // Cleared before any return, so that a drop refused early doesn't leave the cells of the
    // previous test behind.
    highlight = {};
    highlight_taken = false;
    const loot carried = ui_element_loot(dragged);
    // Taking the grabbed offset from the pointer gives the centre of the stack, and taking off the
    // grid's corner makes it local. Pointer (500, 300), offset (10, 5) and corner (400, 200) give
    // (90, 95).
    const point centre = uiPointer() - uiPointerCapture() - point{world.left, world.top};
    const std::optional<rectangle> cells = cells_under(dragged, centre);
    if (!carried || !cells || !may_take(carried))
        return {};

    inventory_drop_result result{*cells};
    bool refused = false;
    // The dragged element is passed along as the exception, so a stack can be moved by one cell
    // although its new cells overlap its old ones.
    if (uiClassCommon* const lying = RectangleCollidesWithChildren(*cells, &dragged, overlapTolerance)) {
        meet(result, carried, ui_element_loot(*lying));
        refused = !result.mergeTarget && !result.attachTarget;
    }
    // The edge itself still counts as inside: in a grid 640 wide, a centre at x = 640 is accepted
    // and one at 641 is refused.
    refused |= centre.x < 0 || centre.y < 0 || centre.x > width() || centre.y > height();
    if (refused && !preview)
        return {};
    highlight = *cells;
    highlight_taken = refused;
    return result;
}

std::optional<point> class_ui_inventory::HandleDnD(uiClassCommon& dragged, bool probe)
{
    const auto result = test_drop(dragged, probe);
    // The caller gets the centre of the cells, not the pointer's place, so the stack snaps to the
    // grid. A probe gets a point for a blocked drop too.
    return result ? std::optional(result->cells.centre()) : std::nullopt;
}

// The drop

void class_ui_inventory::receive(const value& dragged)
{
    const ref<class_ui_item> carried(dynamic_cast<class_ui_item*>(ui_element_in(dragged)));
    // Set before anything can return. Refusing, merging, attaching and splitting all leave the
    // element with its old parent and placement, and only the plain move below clears the flag
    // again.
    ui_item_drag_skip_placement() = true;
    // The category is checked here because test_drop doesn't do it. The test runs without preview,
    // so blocked cells now refuse the drop.
    const auto result = carried && takes_category(carried->stack()) ? test_drop(*carried, false) : std::nullopt;
    if (!result)
        return;
    // The order matters: a stack dropped on a matching one is merged as a whole even while the key
    // for splitting is held.
    if (result->mergeTarget) {
        merge(carried->stack(), *result);
    } else if (result->attachTarget) {
        attach(carried->stack(), *result);
    } else if (key_held(keys::control) || kb_hold(input_action::inventory_split)) {
        split(*carried, result->cells);
    } else {
        ui_item_drag_skip_placement() = false;
        // The parent changes first, because the centre of the cells is given in this grid's
        // coordinates. The element's placed method then stores the new placement and rotation in
        // the stack.
        carried->ParentChange(this);
        carried->move_to(result->cells.centre().x, result->cells.centre().y);
    }
}

void class_ui_inventory::merge(const loot& carried, const inventory_drop_result& onto)
{
    if (is_container(carried))
        return draw_text_with_box("You can't merge containers.");
    // A const loot still lets its stack be changed: set below writes to the stack that lies in the
    // grid.
    const loot& lying = onto.mergeTarget;
    const key amount = onto.mergeContainer ? loot_key::container_amount : loot_key::quantity;
    const double there = onto.mergeContainer ? lying.container_amount() : lying.quantity();
    const double most = onto.mergeContainer ? most_in_container : item_get_stack_max(lying.item());
    // With 50 of at most 60 there and 25 carried, 10 move and 15 stay in the hand's stack. The
    // lower limit keeps an overfull target from giving units back. The carried quantity must not
    // be negative, since std::clamp needs its limits in order.
    const double moved = std::clamp(most - there, 0.0, carried.quantity());
    lying.set(amount, there + moved);
    // If nothing is left, the carried element destroys itself in its next step.
    loot_decrement(carried, moved, false);
    ui_inventory_changed();
    mods_inventory_transfer(carried.item(), moved, carried.placement(), lying.placement());
}

void class_ui_inventory::attach(const loot& carried, const inventory_drop_result& onto)
{
    // Reached when each suitable position is occupied. Nothing has been changed yet, so the
    // carried stack stays whole.
    if (!onto.posFree)
        return draw_text_with_box("Position already occupied!");
    loot_weapon_mod_attach(onto.attachTarget, carried.item(), onto.attachPos);
    loot_decrement(carried);
    ui_inventory_changed();
}

// Puts half of the stack here, rounded up. The rest stays where it was picked up.
void class_ui_inventory::split(class_ui_item& carried, const rectangle& cells)
{
    const loot stack = carried.stack();
    if (is_container(stack))
        return draw_text_with_box("You can't split containers.");
    // test_drop ignores the dragged element, so without this check the new half could be laid onto
    // the rest. The stored rotation is used because the rest stays as it was, even if the player
    // has turned the picture.
    const bool on_its_own_cells = carried.parent() == this && ui_loot_rectangle(stack, stack.rotation()).overlaps(cells);
    if (stack.quantity() <= 1 || on_its_own_cells)
        return;
    const loot half = loot_duplicate(stack);
    // A stack of 5 puts 3 here and keeps 2. The rest is found by subtraction, so no unit is lost
    // or gained by the rounding.
    half.set_quantity(std::ceil(stack.quantity() / 2));
    stack.set_quantity(stack.quantity() - half.quantity());
    // Cells are measured in enlarged pixels and the stack's place in those of the art: at a scale
    // of 4, a left edge of 128 becomes 32. The new half takes the rotation that the player sees.
    half.move_to(cells.left / art_scale, cells.top / art_scale, carried.shown_rotation());
    half.set_placement(item_id(identifier));
    ui_convert_loot_to_element(half, *this);
    ui_inventory_changed();
    mods_inventory_transfer(half.item(), half.quantity(), stack.placement(), half.placement());
}

// Every frame

void class_ui_inventory::step()
{
    uiCallInherited();
    // The identifier is tested so that, with several grids on a screen, only the player's own one
    // steers the gamepad's focus and only the one for sale updates the button.
    const key name = item_id(identifier);
    if (name == placement::grid)
        keep_pad_on_a_stack();
    else if (name == placement::sell)
        label_deal_button();
}

// Gives the gamepad's focus to the nearest stack when no stack or button has it. That happens when the screen has just opened,
// when the stack in focus is gone, and when the mouse pointed at nothing before. Otherwise the focus would go to the screen's
// first button, which closes the screen.
void class_ui_inventory::keep_pad_on_a_stack()
{
    uiClassRoot* const screen = root();
    if (!screen)
        return;
    // Reading the point also clears it, so it is at most one frame old and matters only in the
    // frame in which the player changes from mouse to gamepad.
    const std::optional<point> mouse = std::exchange(mouse_on_nothing_, std::nullopt);
    const uiClassCommon* const focus = screen->hover.get();
    if (!uiPointerIsDirectional()) {
        if (!focus && !ui_is_trading())  // in a trade, the next press would offer the stack in focus for sale
            mouse_on_nothing_ = screen->pointer;
        return;
    }
    // Focus on a drop target, such as a grid, counts as no focus. A remembered mouse point
    // overrides even a button, since the focus may just have been put there by the change to the
    // gamepad.
    if (screen->dragged || (focus && !mouse && !dynamic_cast<const uiClassDnDTarget*>(focus)))
        return;
    const point near = mouse.value_or(screen->pointer);
    // The pointer may have no finite place; the search then starts from the grid's upper left
    // corner.
    hover_to_local_item(*screen, std::isfinite(near.x) ? near : point{world.left, world.top});
}

void class_ui_inventory::label_deal_button()
{
    auto* const button = dynamic_cast<class_ui_toggle_button*>(FindRoot().Find("deal button"));
    if (!button)
        return;
    const double gain = ui_trader_calculate_deal_value().net_value_for_player;
    // The gain is negative when the player has to pay. With 500 in hand, a gain of -500 is
    // affordable and one of -501 is too dear.
    const bool too_dear = player_money() + gain < 0;
    // The label is already translated and contains a number, so it must not be looked up as a text
    // key.
    button->translateLabel = false;
    button->set_label(language_get_string("general.deal") + ": " + to_text(gain));
    // Both colours are set in every frame, so the button turns back as soon as the deal is
    // affordable again.
    button->color = too_dear ? rgb(246, 129, 135) : white;
    button->backgroundColor = too_dear ? rgb(137, 30, 43) : ui_grey;
    button->backgroundAlpha = 1;
}

// Returns the cells under the dragged stack, in screen coordinates. None without such a stack, or when the grid doesn't take its
// category.
std::optional<rectangle> class_ui_inventory::cells_aimed_at()
{
    // A highlight from an earlier drag may still be stored, so it counts only while the pointer is
    // over this grid with a stack in hand.
    uiClassCommon* const carried = GetHover() ? GetDraggedStruct() : nullptr;
    if (!carried || !takes_category(ui_element_loot(*carried)))
        return {};
    return rectangle{drawn.left + highlight.left, drawn.top + highlight.top, drawn.left + highlight.right - gridLineThickness,
        drawn.top + highlight.bottom - gridLineThickness};
}

// Draws the cells of a refused drop in red, over the stacks that are in the way.
void class_ui_inventory::Draw(double x, double y, bool drag_pass)
{
    // The inherited drawing has to come first, or it would cover the red.
    uiClassDnDInventory::Draw(x, y, drag_pass);
    if (const auto cells = cells_aimed_at(); cells && highlight_taken)
        ui_draw_refusal(*cells);
}

// Grid lines are drawn at the right and lower end of the cells. The elements of stacks are smaller than their cells there.
void class_ui_inventory::draw()
{
    const rectangle area{drawn.left, drawn.top, drawn.right - gridLineThickness, drawn.bottom - gridLineThickness};
    ui_fill(area, backgroundColor, opacity());
    // Free cells are filled after the background and before the lines, which therefore stay
    // visible. A refused drop is left to Draw.
    if (const auto cells = cells_aimed_at(); cells && !highlight_taken)
        ui_fill(*cells, highlightColor, highlightAlpha * opacity());
    if (!showGridLines)
        return;
    const colour lines = blended(gridLineColor);
    for (int column = 1; column < cellCountX; ++column) {
        const double boundary = area.left + column * cellWidth;
        ui_fill({boundary - gridLineThickness, area.top, boundary, area.bottom}, lines, opacity());
    }
    for (int row = 1; row < cellCountY; ++row) {
        const double boundary = area.top + row * cellHeight;
        ui_fill({area.left, boundary - gridLineThickness, area.right, boundary}, lines, opacity());
    }
}
