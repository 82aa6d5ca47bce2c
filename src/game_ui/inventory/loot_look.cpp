/*
 * Gives elements that show stacks a common geometry and look. Places are stored in sprite pixels
 * and multiplied by `art_scale` for the screen, and sizes come from the sprite and its rotation.
 * The tooltip runs through shared state: the timer decides each frame whether it is wanted, then
 * the stack is put into the record of `uiGetData` and the tooltip's layer is kept over the current
 * one.
 */
#include "game_ui/inventory/loot_look.h"

#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/widgets/look.h"
#include "items/loot_drawing.h"
#include "player/input/gamepad.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"

namespace {

void draw_pattern(const rectangle& area, colour tint, double alpha)
{
    draw_sprite_tiled("s_hud_item_visto", 0, {area.left, area.top}, art_scale, art_scale, tint, alpha, area);
}

// Only for this frame.
void ui_show_loot_tooltip(const loot& stack)
{
    static const key tooltip("tooltip"), shown_stack("tooltip_loot"), is_open("tooltip_open");
    uiClassOnion& screens = uiDefaultOnion();
    const key below = uiOnionCurrentLayer();
    // No tooltip for an empty stack, nor when the layer being handled is gone or out of reach.
    if (!stack || !screens.LayerExists(below) || !screens.reaches(*screens.GetStruct(below)))
        return;
    record& shared = uiGetData();
    // A tooltip that is open for another stack is removed, so that it is built anew from the stack
    // stored below.
    if (loot(shared.get(shown_stack)) != stack)
        screens.LayerDelete(tooltip);
    shared.set(shown_stack, stack.data());
    shared.set(is_open, true);
    screens.TooltipEnsureOver("ZU_vuvudad/ui/tooltip_item.ui", tooltip, below);
}

}

loot ui_element_loot(uiClassCommon& element)
{
    static const key property("loot");
    return loot(element.Get(property));
}

point ui_loot_size(const loot& stack, double rotation, double scale)
{
    // A rotation other than 0 counts as a quarter turn. A sprite of 32 by 16 pixels at scale 4
    // gives 124 by 60 instead of 128 by 64.
    return (loot_get_sprite_size(stack, rotation == 0 ? 0 : 90) - point{1, 1}) * scale;
}

rectangle ui_loot_rectangle(const loot& stack, double rotation)
{
    const point corner = point{stack.x(), stack.y()} * art_scale;
    const point far = corner + ui_loot_size(stack, rotation);
    return {corner.x, corner.y, far.x, far.y};
}

void ui_snap_to_cells(uiClassCommon& element)
{
    const auto* const grid = dynamic_cast<const uiClassDnDInventory*>(element.parent());
    // A cell size of zero would lead to a division by zero below.
    if (!grid || grid->cellWidth <= 0 || grid->cellHeight <= 0)
        return;
    // With cells of 64, an edge at 70 moves by -6 to 64, and one at 100 moves by 28 to 128.
    const auto way_to_line = [](double edge, double cell) { return nearest_whole(edge / cell) * cell - edge; };
    element.move_by(way_to_line(element.local.left, grid->cellWidth), way_to_line(element.local.top, grid->cellHeight));
}

point ui_centre_on_screen(const uiClassCommon& element)
{
    // Adds up the local places of all parents instead of reading the drawn rectangle, which isn't
    // set until the element has been handled once.
    point centre = element.local.centre();
    for (const uiClassCommon* above = element.parent(); above; above = above->parent())
        centre = centre + point{above->local.left, above->local.top};
    return centre;
}

void ui_draw_unsearched_pattern(const rectangle& area) { draw_pattern(area, white, 1); }
void ui_draw_refusal(const rectangle& area) { draw_pattern(area, rgb(255, 0, 0), 0.6); }

void ui_draw_shadowed_text(point at, const std::string& text, horizontal align_x, vertical align_y, int font_slot, colour tint)
{
    const draw_scope scope;
    language_set_font(font_slot);
    drawing().align_x = align_x;
    drawing().align_y = align_y;
    at = at + language_font_offset();
    // The shadow goes first, `art_scale` lower, so that the outlined text covers it.
    draw_text(at + point{0, art_scale}, text, {.tint = black, .alpha = 1});
    draw_text(at, text, {.tint = tint, .alpha = 1, .outline = 2});
}

void ui_draw_loot_count(const rectangle& element, double count, colour tint)
{
    constexpr double below_letters = 4;  // the free space that the font has under its digits
    constexpr int usual_font = 4, small_font = 3;
    constexpr double too_long_for_a_cell = 100;  // three large digits would run into those of the next cell
    // 99 still gets the usual font, and 100 the small one.
    ui_draw_shadowed_text({element.right, element.bottom + below_letters}, to_text(count), horizontal::right, vertical::bottom,
        count < too_long_for_a_cell ? usual_font : small_font, tint);
}

// A gamepad always points at some element, so there the tooltip only shows while its button is held.
void loot_tooltip_timer::hover(const loot& stack, bool button_held)
{
    // From 20, the twentieth call reaches 0 and shows the tooltip in that same frame. The count
    // also runs while the button is held, so after a long press the tooltip appears as soon as the
    // button is released.
    if (frames_left_ > 0)
        --frames_left_;
    const bool wanted = last_input_keyboard() ? frames_left_ == 0 : gamepad_get(input_action::inventory_tooltip).decimal > 0;
    if (wanted && !button_held)
        ui_show_loot_tooltip(stack);
}
