/*
 * Turns presses, drags and releases into moves of one stack, and keeps its element in line with
 * the stored data. While the stack is held, a turn lives only in drag_rotation_; placed writes it
 * to the stack after a successful drop, and settle otherwise returns to the stored rotation. A
 * quick move skips the drag: it tries the equipment slots, then the grid chosen by
 * quick_move_destination. In each step the element also removes itself when its stack is used up,
 * or continues the search of an unseen one.
 */
#include "game_ui/inventory/item.h"

#include "core/lifetime.h"
#include "engine/input/input.h"
#include "game_ui/inventory/item_slot.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "game_ui/message_box.h"
#include "game_ui/widgets/look.h"
#include "inventory/loot_actions.h"
#include "inventory/placements.h"
#include "inventory/prices.h"
#include "items/item_definitions.h"
#include "items/loot_drawing.h"
#include "mods/mod_reports.h"
#include "player/input/gamepad.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"

#include <algorithm>

namespace {

const key action("action"), alt("alt"), quick_move("quick move");

// Shared by all stacks of the room. A grid writes skip_placement while it receives a drop, and
// placed reads it afterwards to learn whether the element was taken.
struct drag_state {
    ui_reference last_pressed;
    bool skip_placement = false;
};
room_state<drag_state> state;

// Returns the nearest element of that type that passes the test, or null.
template <typename Test> uiClassCommon* nearest_element(uiClassRoot& screen, std::string_view type, point near, Test test)
{
    uiClassCommon* nearest = nullptr;
    double shortest = HUGE_VAL;
    for (const ui_element& element : uiFindAllType(screen, type)) {
        const double away = distance(near, ui_centre_on_screen(*element));
        // The cheap comparison comes first, so the test runs only for elements that would win. At
        // equal distance the one found first stays.
        if (away < shortest && test(*element)) {
            nearest = element.get();
            shortest = away;
        }
    }
    return nearest;
}

uiClassCommon* nearest_slot_for(uiClassCommon& carried, uiClassRoot& screen)
{
    // Distance is measured from the pointer, not from the carried element. The result is null when
    // no slot accepts the stack.
    return nearest_element(
        screen, class_ui_item_slot::class_name, screen.pointer, [&](uiClassCommon& slot) { return slot.CanReceiveDnD(carried); });
}

// A missing element gives the empty key, so callers can compare the result without a null check.
key identifier_of(const uiClassCommon* element) { return element ? item_id(element->identifier) : key(); }
bool is(const value& button, key name) { return button.text() == name.view(); }

}

// The cast is unchecked. It holds because press is the only place that stores an element here, and
// it stores a class_ui_item.
class_ui_item* ui_item_last_pressed() { return static_cast<class_ui_item*>(state->last_pressed.get()); }
bool& ui_item_drag_skip_placement() { return state->skip_placement; }

bool hover_to_local_item(uiClassRoot& screen, point near, key placement)
{
    // Inactive elements can't get the focus. An empty placement lets stacks from anywhere on the
    // screen count.
    uiClassCommon* const nearest = nearest_element(screen, class_ui_item::class_name, near,
        [&](uiClassCommon& item) { return item.active() && (!placement || ui_element_loot(item).placement() == placement); });
    if (nearest)
        uiHoverSet(screen, nearest, false);
    return nearest != nullptr;
}

bool ui_element_has_category(const uiClassCommon& element, item_id item)
{
    const std::string_view category = item_get_category(item).view();
    // An empty list gives false. Callers for whom it means "everything" have to test for that
    // themselves, as takes_category does.
    return std::ranges::any_of(element.category->items, [&](const value& name) { return name.text() == category; });
}

void class_ui_item::list_members(ui_class& m)
{
    uiClassDnD::list_members(m);
    // Setting the property goes through set_stack, so that place and size follow the new stack.
    m.bind<class_ui_item>(
        "loot", [](class_ui_item& i) { return i.stack_.data(); }, [](class_ui_item& i, const value& v) { i.set_stack(loot(v)); });
    m.method<class_ui_item>("quick_move_sort", [](class_ui_item& i, arguments) { i.quick_move_sort(); });
}

class_ui_item::class_ui_item()
{
    // Switched on by a press with a gamepad and off again when the button is let go.
    focusable = false;
    for (const key button : {action, alt, quick_move})
        capture_click(button);
    // An element takes over the hover group of each new parent, and has none without a parent.
    CallbackSet(ui_slot::parent_changed, [](uiClassCommon& e, const value&, const value&) {
        e.hoverGroup = e.parent() ? e.parent()->hoverGroup : key();
        return value();
    });
    // A stack that hasn't been searched yet captures no button, so it can't be picked up, moved or
    // opened before it is seen.
    CallbackSet(ui_slot::button_can_capture,
        [](uiClassCommon& e, const value&, const value&) { return value(static_cast<class_ui_item&>(e).stack_.seen()); });
    CallbackSet(ui_slot::hover_end, [](uiClassCommon& e, const value&, const value&) {
        static_cast<class_ui_item&>(e).tooltip_.leave();
        return uiCallInherited();
    });
    CallbackSet(ui_slot::hover, ui_method<&class_ui_item::hover>);
    CallbackSet(ui_slot::button_start, ui_method<&class_ui_item::press>);
    CallbackSet(ui_slot::button, ui_method<&class_ui_item::hold>);
    CallbackSet(ui_slot::button_click, ui_method<&class_ui_item::click>);
    CallbackSet(ui_slot::button_end, ui_method<&class_ui_item::let_go>);
    CallbackSet(ui_slot::dnd_on_place, ui_method<&class_ui_item::placed>);
    CallbackSet(ui_slot::step, ui_method<&class_ui_item::step>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_item::draw>);
}

// Place and size

void class_ui_item::set_stack(const loot& stack)
{
    stack_ = stack;
    rotation = stack.rotation();
    // Gives the place and size in a grid. settle comes after it, because in a slot it replaces
    // both.
    local = ui_loot_rectangle(stack, rotation);
    settle();
}

void class_ui_item::SetRotatedSize(double turned)
{
    // Uses the current picture_scale_, so a caller that changes the scale has to do so before this
    // call.
    const point size = ui_loot_size(stack_, turned, picture_scale_);
    resize(size.x, size.y);
}

void class_ui_item::settle()
{
    const auto* const slot = dynamic_cast<const class_ui_item_slot*>(parent());
    rotation = stack_.rotation();
    picture_scale_ = art_scale;
    if (slot) {
        const point picture = loot_get_sprite_size(stack_);
        // Only whole factors are used, which keeps the pixels of the art even. A slot of 100 by
        // 100 and a picture of 30 by 20 give 3.3 and 5, so the factor is 3. A picture too big for
        // the slot still gets 1.
        const double fits = std::floor(std::min(slot->width() / picture.x, slot->height() / picture.y));
        picture_scale_ = std::clamp(fits, 1.0, art_scale);
    }
    SetRotatedSize(rotation);
    // The middle is shifted by half a pixel of the art: a slot 100 wide at a scale of 3 gives
    // 48.5.
    if (slot)
        move_to((slot->width() - picture_scale_) / 2, (slot->height() - picture_scale_) / 2);
    else if (dynamic_cast<const uiClassDnDInventory*>(parent()))
        ui_snap_to_cells(*this);
}

// Input

void class_ui_item::hover()
{
    if (stack_.seen())
        tooltip_.hover(stack_, GetButton(action) || GetButton(alt));
}

// In a trade, stacks can't be carried with a gamepad. A press moves the stack to the other side at once.
void class_ui_item::press(const value& button)
{
    state->last_pressed = this;
    const bool by_pad = uiPointerIsDirectional();
    const bool modifier = key_held(keys::control) || kb_hold(input_action::inventory_quick_move);
    // With a gamepad, the quick move has its own button, and in a trade the action button does the
    // same. With a mouse, it is the action button together with a modifier.
    quick_move_ = by_pad ? is(button, quick_move) || (is(button, action) && ui_is_trading()) : is(button, action) && modifier;
    // Returning before the inherited handler keeps a drag from starting. quick_move_ stays set
    // until the release, so that click knows the move is done.
    if (quick_move_)
        return quick_move_sort();
    if (is(button, action)) {
        focusable = by_pad;
        drag_rotation_ = stack_.rotation();
        // A stack from a slot may be shown smaller. It has to regain the scale of the grids, or it
        // would cover too few cells while it is carried.
        picture_scale_ = art_scale;
        SetRotatedSize(*drag_rotation_);
    }
    uiCallInherited();
}

void class_ui_item::hold(const value& button, const value& by_pad)
{
    if (!is(button, action) || !GetDragging())
        return;
    // Turning comes before the offset is set, so that the offset fits the new size.
    if (kb_pressed(input_action::inventory_rotate_item))
        turn();
    SetDragOffset();
    // With a gamepad, the carried stack is drawn a little up and to the left of the cells that it would take.
    constexpr point lifted{8, 8};
    uiClassCommon* const target = GetHoverStruct();
    if (!by_pad.truthy() || !target)
        return;
    // The element's own position is taken off because the offset is added to it: for a cell centre
    // at (200, 100) and an element at (50, 40), the offset is (142, 52) and the picture appears at
    // (192, 92).
    drag_offset = target->pad_centre() - lifted - point{x(), y()};
    // From the player's grid, a push to the right leads to the nearest slot that takes this stack. Straight ahead there may
    // only be the other side's grid.
    if (identifier_of(target) == placement::grid)
        target->set_neighbour(ui_side::right, nearest_slot_for(*this, *root()));
}

void class_ui_item::turn()
{
    // A square stack covers the same cells either way, so it isn't turned.
    if (width() == height())
        return;
    drag_rotation_ = drag_rotation_ == 0 ? 90 : 0;
    SetRotatedSize(*drag_rotation_);
    // The pointer keeps holding the same spot of the picture, which has turned as well.
    if (uiClassRoot* const top = root(); top && !uiPointerIsDirectional()) {
        const point held = top->capture.grabbed_at;
        // A point held at (10, 4) goes to (4, -10) on the turn to 90, and the turn back restores
        // (10, 4). The two formulas must stay inverse, or the picture would drift from the
        // pointer.
        top->capture.grabbed_at = drag_rotation_ == 90 ? point{held.y, -held.x} : point{-held.y, held.x};
    }
}

void class_ui_item::click(const value& button)
{
    if (is(button, alt))
        open_context_menu();
    else if (!quick_move_ && ui_is_trading())
        quick_move_sort();
}

void class_ui_item::let_go(const value&)
{
    // The inherited handler goes first, while drag_rotation_ is still set: placed needs it to
    // store the rotation that the player sees.
    uiCallInherited();
    focusable = quick_move_ = false;
    if (std::exchange(drag_rotation_, std::nullopt))
        settle();
}

void class_ui_item::placed(const value& target)
{
    uiClassCommon* const box = ui_element_in(target);
    if (destroyed() || !box || !GetDragSuccess())
        return;
    // The element was not taken, because the box merged, attached, split or refused the stack. Its
    // placement and rotation stay as they are; only the screen is told to update.
    if (parent() != box || ui_item_drag_skip_placement())
        return ui_inventory_changed();
    // Both are read before the stack is changed, because the report below needs the old placement.
    // For a move within one grid they are equal.
    const key before = stack_.placement(), after = identifier_of(box);
    const bool into_slot = dynamic_cast<class_ui_item_slot*>(box) != nullptr;
    // Slots show stacks unturned. The rotation is stored before settle, which reads it from the
    // stack.
    stack_.set(loot_key::rotation, into_slot ? 0 : shown_rotation());
    stack_.set_placement(after);
    settle();
    uiTrace("Moved item to new placement " + after.str());
    ui_inventory_changed();
    mods_inventory_transfer(stack_.item(), stack_.quantity(), before, after);
}

void class_ui_item::step()
{
    // Comes first, so that an empty stack is neither searched nor put back.
    if (stack_.quantity() <= 0)
        Destroy();  // other code has used up the stack
    else if (!stack_.seen())
        search();
    else if (GetDragging() && uiPointerIsDirectional())
        put_back_by_pad();
}

void class_ui_item::put_back_by_pad()
{
    uiClassRoot* const top = root();
    if (!top || !(gamepad_get(input_action::cancel).released || gamepad_get(input_action::inventory).released))
        return;
    // The capture is released before the focus is set, so that the stack is no longer held when
    // the gamepad continues from it.
    uiCaptureSet(*top, nullptr);
    uiHoverSet(*top, this, true);
}

// Searches this stack once the next one in the container has been searched. So they appear one by one, the last one first.
void class_ui_item::search()
{
    uiClassCommon* const next = parent() ? parent()->ChildNext(this) : nullptr;
    if (next && !ui_element_loot(*next).seen())
        return;
    // Added once per step, so a higher speed reaches the limit in fewer frames: a speed of 1 with
    // a perk increase of 0.5 adds 1.5 each time.
    search_timer_ += sk_k(sk::loot_speed);
    if (skill_hunter_obtained("lootgoblin"))
        search_timer_ += skills_hunter_data("lootgoblin", "search_rate_increase");
    if (search_timer_ >= svela_item_max)
        stack_.set(loot_key::seen, true);
}

void class_ui_item::open_context_menu() const
{
    if (loot_action_get_array(stack_).empty())
        return;
    // The stack is handed over through the shared data, which has to be set before the menu's
    // layer is added.
    uiGetData().set("context_menu_loot", stack_.data());
    uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/context_menu.ui", key("context menu"));
}

// Quick move

bool class_ui_item::equip()
{
    const key category = item_get_category(stack_.item());
    for (const key where :
        {placement::weapon_1, placement::weapon_2, placement::armor, placement::backpack, placement::headset}) {
        auto* const slot = dynamic_cast<class_ui_item_slot*>(FindRoot().Find(where));
        // Placing comes last, because it already moves the element. A slot that is missing,
        // unsuitable or unable to take the stack leads on to the next, so a second weapon goes to
        // the second weapon slot.
        if (slot && inventory_position_takes(where, category) && slot->AutoPlace(*this))
            return true;
    }
    return false;
}

// Returns the grid to which a quick move takes this stack. None when it has to stay.
key class_ui_item::quick_move_destination() const
{
    const key from = identifier_of(parent());
    const bool trading = ui_is_trading(), may_leave = item_can_be_traded(stack_.item());
    // Comes before the tests for trading, so an equipped stack goes to the player's grid first
    // even in a trade, and needs a second quick move to be offered for sale.
    if (inventory_position_is_equipment(from) || (from == placement::other_side && !trading))
        return placement::grid;
    // Outside a trade, an item that can't be traded stays unless the stash is open. The empty key
    // tells the caller to leave it.
    if (from == placement::grid && !trading)
        return may_leave || ui_stash_is_open() ? placement::other_side : key();
    // clang-format off
    static const std::pair<key, key> ways_of_trade[] = {
        {placement::grid, placement::sell}, {placement::sell, placement::grid},
        {placement::other_side, placement::buy}, {placement::buy, placement::other_side},
    };
    // clang-format on
    for (const auto& [source, destination] : ways_of_trade)
        if (source == from)
            return may_leave ? destination : key();
    trace("Could not find inventory to place in (parent=", from, ")");
    return {};
}

namespace {

// After a quick move, gives the gamepad's focus to the nearest stack on the side that the moved one has left. When that side is
// empty, the focus goes to its button for sorting. If it followed the moved stack, a player who keeps pressing to take
// everything would send that stack back, and his own things after it.
void hand_on_focus(uiClassRoot& screen, point was_at, key side)
{
    // An equipment slot has no sorting button to fall back on, so the focus is left alone there.
    if (hover_to_local_item(screen, was_at, side) || inventory_position_is_equipment(side))
        return;
    for (const key grid : {side, placement::grid})
        if (uiClassCommon* const button = screen.Find("sort " + grid.str()))
            return uiHoverSet(screen, button, false);
}

}

void class_ui_item::quick_move_sort()
{
    // Placing may use up the stack and destroy the element. This reference keeps the object valid
    // for the lines below that still read its members.
    const ui_element alive(this);
    const key before = stack_.placement() ? stack_.placement() : placement::grid;
    // The position and the root are taken before the move, since afterwards the element may be
    // elsewhere or gone.
    const point was_at = ui_centre_on_screen(*this);
    uiClassRoot* const top = root();
    bool moved = identifier_of(parent()) == placement::grid && equip();
    // A stack that was equipped gets the empty key, which skips the search for a grid.
    if (const key destination = moved ? key() : quick_move_destination()) {
        auto* const grid = dynamic_cast<uiClassDnDInventory*>(FindRoot().Find(destination));
        if (!grid)
            return trace("Could not find inventory to place in (parent=", identifier_of(parent()), ")");
        // A stack in a slot may be drawn smaller, so its full size is restored before room is
        // looked for.
        picture_scale_ = art_scale;
        SetRotatedSize(rotation);
        // There are three outcomes: true when the element itself found room, false when its units
        // went into other stacks, and none when there was no room, which brings up the message.
        const std::optional<bool> placed = AutoPlace(*grid, true, true);  // false when the stack went into others
        moved = placed.value_or(false);
        if (moved)
            stack_.set_placement(destination);
        if (!placed)
            draw_text_with_box("ui.not_enough_inventory_space");
        if (!destroyed())
            settle();
    }
    if (top && uiPointerIsDirectional() && (moved || destroyed()))
        hand_on_focus(*top, was_at, before);
    ui_inventory_changed();
    if (moved)
        mods_inventory_transfer(stack_.item(), stack_.quantity(), before, stack_.placement());
}
