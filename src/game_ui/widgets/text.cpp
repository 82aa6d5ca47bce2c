/*
 * Draws the game's texts and a stretched background, with a method of each class placed in its
 * draw slot. class_ui_text lays black copies under the label, and class_ui_text_action either
 * falls back to that or shows a gamepad button instead. The version text picks a colour and leaves
 * the drawing to the framework through uiCallInherited().
 */
#include "game_ui/widgets/text.h"

#include "core/clock.h"
#include "foundation/cloud_sync.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/widgets/look.h"
#include "platform/platform.h"
#include "player/input/gamepad.h"

#include <cmath>

void class_ui_text::list_members(ui_class& m)
{
    uiClassText::list_members(m);
    m.add<&class_ui_text::dropShadow>("dropShadow");
    m.add<&class_ui_text::outlineThickness>("outlineThickness");
}

class_ui_text::class_ui_text()
{
    font = game_font;
    UpdateSize();
    CallbackSet(ui_slot::draw, ui_method<&class_ui_text::draw>);
}

void class_ui_text::draw()
{
    const double width = art_scale * outlineThickness;
    // A shadow takes precedence, so outlineThickness has no effect beside it. The black copies are
    // drawn before the label because they must lie beneath it; an outline takes four of them, one
    // for each side.
    if (dropShadow)
        draw_lines(black, {0, art_scale});
    else if (width > 0)
        for (const point side : {point{-1, 0}, {0, -1}, {1, 0}, {0, 1}})
            draw_lines(black, side * width);
    draw_label();
}

void class_ui_text_action::list_members(ui_class& m)
{
    class_ui_text::list_members(m);
    m.add<&class_ui_text_action::gamepad_label>("gamepad_label");
    m.add<&class_ui_text_action::gamepad_label_offset_h>("gamepad_label_offset_h");
    m.add<&class_ui_text_action::gamepad_label_offset_v>("gamepad_label_offset_v");
}

class_ui_text_action::class_ui_text_action() { CallbackSet(ui_slot::draw, ui_method<&class_ui_text_action::draw_control>); }

void class_ui_text_action::draw_control()
{
    if (last_input_keyboard())
        return draw();
    const draw_scope scope;
    drawing().alpha = opacity();
    const point at = drawn.centre() + point{gamepad_label_offset_h, gamepad_label_offset_v} * art_scale;
    draw_gamepad_action_button(gamepad_action_string_to_kb_enum(gamepad_label), at.x, at.y, art_scale, 0, rgb(192, 192, 192));
}

class_ui_version_text::class_ui_version_text()
{
    font = game_font;
    UpdateSize();
    CallbackSet(ui_slot::draw, ui_method<&class_ui_version_text::draw>);
}

void class_ui_version_text::draw()
{
    const auto is_first_half = [](double period) { return std::fmod(milliseconds(), period) < period / 2; };
    color = selected_colour;
    // The later test wins. With both services out of reach, the text is orange for 250 ms, red for
    // 250, orange for 250 and in its usual colour for 250, and then the cycle starts again.
    if (!platform_ready() && is_first_half(1000))
        color = rgb(255, 0, 0);
    if (!db_cloud_enabled() && is_first_half(500))
        color = rgb(255, 127, 0);
    uiCallInherited();
}

void class_ui_modal_back::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    m.add<&class_ui_modal_back::sprite>("sprite");
}

class_ui_modal_back::class_ui_modal_back() { CallbackSet(ui_slot::draw, ui_method<&class_ui_modal_back::draw>); }

void class_ui_modal_back::draw()
{
    draw_sprite_stretched(sprite, 0, drawn.left, drawn.top, drawn.width(), drawn.height(), blended(color), opacity());
}
