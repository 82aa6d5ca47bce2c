#include "game_ui/control_glyphs.h"

#include "core/clock.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/world_texts.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "ui/text_fitting.h"

namespace {

constexpr double glyph_size = 15;  // px

// The names of the buttons' sprites, in the order of `gamepad_input`. The sticks have none.
// clang-format off
constexpr const char* button_names[] = {
    "face_south", "face_east", "face_west", "face_north", "side_left_top", "side_left_bottom", "side_right_top", "side_right_bottom",
    "dpad_north", "dpad_south", "dpad_west", "dpad_east", "select", "start",
};
// clang-format on
static_assert(std::size(button_names) == std::size_t(gamepad_input::start) + 1);

sprite_id button_picture(gamepad_input input, double blink_rate)
{
    if (input == gamepad_input::unbound)
        input = gamepad_input::start;
    if (int(input) >= int(std::size(button_names)))
        return "s_gamepad_button_dpad_none";
    const double cycles = milliseconds() / 1000 * blink_rate;
    const bool pressed = blink_rate > 0 && cycles - std::floor(cycles) <= 0.5;
    return std::string("s_gamepad_button_") + button_names[int(input)] + (pressed ? "_pressed" : "_standard");
}

// A quick slot has no button of its own on a gamepad, so its picture shows its place in the radial menu. Weapons and the torch
// have fixed pictures, which never blink.
sprite_id action_picture(input_action action, double blink_rate)
{
    if (action >= input_action::qs1 && action <= input_action::qs6)
        return "s_gamepad_radial_" + std::to_string(int(action) - int(input_action::qs1) + 1);
    if (action == input_action::weapon1 || action == input_action::weapon2)
        return button_picture(gamepad_input::face_north, 0);
    if (action == input_action::torch)
        return button_picture(gamepad_input::face_east, 0);
    return button_picture(lookup_action_to_input(action), blink_rate);
}

}

void draw_gamepad_action_button(input_action action, double x, double y, double scale, double blink_rate, colour tint)
{
    draw_sprite(action_picture(action, blink_rate), gamepad_manufacturer(), {x, y}, scale, scale, 0, tint, drawing().alpha);
}

controlled_text draw_text_outlined_with_control(
    point at, const std::string& text, input_action action, colour tint, double blink_rate)
{
    const auto draw = [&](const std::string& content) { draw_text_outlined(at, content, tint); };
    if (last_input_keyboard()) {
        const std::string whole = get_kb_string(action) + " " + text;
        draw(whole);
        return {at.x, at.y, text_width(whole), text_height(whole)};
    }
    // With a gamepad, the player throws a bolt from a radial menu, so its button is shown.
    const gamepad_input input = lookup_action_to_input(action == input_action::bolt ? input_action::radial_menu_left : action);
    at.x += glyph_size / 2 - 2;
    const rectangle area = text_find_draw_area(at.x, at.y, text);
    draw_sprite(button_picture(input, blink_rate), gamepad_manufacturer(), {area.left - glyph_size / 2, area.centre().y - 1});
    draw(text);
    return {at.x, at.y, area.width() + glyph_size + 6, area.height()};
}
