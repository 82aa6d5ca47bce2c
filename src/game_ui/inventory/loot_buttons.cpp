/*
 * Shows stacks as buttons that respond to the pointer without being draggable. The property "loot"
 * leads to `set_stack`, which takes over the stack and derives the rectangle from it. Each frame,
 * `draw` picks one highlight and hands it to `draw_stack`, while the hover callbacks run the
 * tooltip's timer. Rewards share their choice through the record of `uiGetData`, which both
 * `choose` and `highlight` use.
 */
#include "game_ui/inventory/loot_buttons.h"

#include "crafting/tracking.h"
#include "game_ui/inventory/screen.h"
#include "items/loot_drawing.h"
#include "quests/quest_dialogue.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"

namespace {

using shared_button = class_ui_loot_button_shared;

}

void shared_button::list_members(ui_class& m)
{
    uiClassButton::list_members(m);
    // The setter calls the virtual `set_stack`, so a preview filled through the property keeps its
    // rotation too.
    m.bind<shared_button>(
        "loot", [](shared_button& b) { return b.stack_.data(); }, [](shared_button& b, const value& v) { b.set_stack(loot(v)); });
    m.add<&shared_button::highlightTracked>("highlightTracked");
    m.add<&shared_button::highlightReward>("highlightReward");
    m.method<shared_button>("AutoPlace", [](shared_button& b, arguments given) {
        // An argument that is no grid gives false and leaves the button alone, whereas a full grid
        // destroys it.
        auto* const grid = dynamic_cast<uiClassDnDInventory*>(ui_element_in(argument(given, 0)));
        return grid && b.AutoPlace(*grid);
    });
}

class_ui_loot_button_shared::class_ui_loot_button_shared()
{
    static const key action("action");
    capture_click(action);
    // Counts the tooltip's wait down while the pointer stays. Leaving starts the wait anew and
    // then passes the event on to the inherited handler.
    CallbackSet(ui_slot::hover, [](uiClassCommon& e, const value&, const value&) {
        auto& button = static_cast<shared_button&>(e);
        button.tooltip_.hover(button.stack_, button.GetButton(action));
        return value();
    });
    CallbackSet(ui_slot::hover_end, [](uiClassCommon& e, const value&, const value&) {
        static_cast<shared_button&>(e).tooltip_.leave();
        return uiCallInherited();
    });
    CallbackSet(ui_slot::draw, ui_method<&shared_button::draw>);
}

void shared_button::set_stack(const loot& stack)
{
    stack_ = stack;
    shown_rotation_ = 0;
    local = ui_loot_rectangle(stack, 0);
}

// Changes only how the stack is shown; the rotation stored in the stack stays as it is.
void shared_button::SetRotatedSize(double rotation)
{
    shown_rotation_ = rotation;
    const point size = ui_loot_size(stack_, rotation);
    resize(size.x, size.y);
}

bool shared_button::AutoPlace(uiClassDnDInventory& inventory)
{
    const auto place = inventory.FindRoom(*this, false);
    if (!place) {
        // After a false result the button is gone, so the caller must not go on using it.
        Destroy();
        return false;
    }
    // The grid has to be the parent before the snapping, which takes the cell size from the parent
    // and does nothing without a grid.
    ParentChange(&inventory);
    move_to(place->centre.x, place->centre.y);
    ui_snap_to_cells(*this);
    ui_inventory_check_weight();
    return true;
}

std::optional<colour> shared_button::pointer_highlight() const
{
    if (GetButton())
        return loot_colour::pressed;
    return GetHover() ? std::optional(loot_colour::hovered) : std::nullopt;
}

// The pointer comes before tracking, and tracking before the chosen reward. A tracked reward
// therefore keeps the tracking colour even when it is chosen.
std::optional<colour> shared_button::highlight() const
{
    if (const auto by_pointer = pointer_highlight())
        return by_pointer;
    if (highlightTracked && item_is_tracked(stack_.item()))
        return loot_colour::tracked_button;
    // The quest's state is asked last, only for the item that was chosen.
    if (highlightReward && item_id(uiGetData().get("reward_item")) == stack_.item()
        && npc_dialogue_get_quest_state_current_is_completed())
        return loot_colour::chosen_reward;
    return {};
}

void shared_button::draw_stack(std::optional<colour> highlight) const
{
    if (highlight)
        loot_draw_highlight(stack_, drawn.left, drawn.top, {.rotation = shown_rotation_, .tint = *highlight});
    else
        loot_draw(stack_, drawn.left, drawn.top, {.rotation = shown_rotation_, .tint = color, .alpha = opacity()});
}

void shared_button::draw()
{
    draw_stack(highlight());
    if (stack_.quantity() > 1)
        ui_draw_loot_count(drawn, stack_.quantity());
}

// Unlike the base, keeps the stack's own rotation, and uses it for the rectangle as well so that
// picture and size agree.
void class_ui_loot_preview::set_stack(const loot& stack)
{
    stack_ = stack;
    shown_rotation_ = stack.rotation();
    local = ui_loot_rectangle(stack, shown_rotation_);
}

class_ui_loot_reward::class_ui_loot_reward()
{
    highlightTracked = highlightReward = true;
    CallbackSet(ui_slot::button_click, ui_method<&class_ui_loot_reward::choose>);
}

void class_ui_loot_reward::choose()
{
    // There is a single entry for the choice, so a click on another reward replaces the earlier
    // one, and its highlight goes with it.
    uiGetData().set("reward_item", value(stack_.item()));
    uiGetData().set("reward_item_quantity", stack_.quantity());
}
