// Screen functions that read keyboard, mouse and gamepad, for screens that need more than the named buttons.

#include "world/screen_call.h"

#include "engine/input/input.h"
#include "game_ui/input_mapping.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"

namespace {

std::string_view key_of_action(std::string_view name) { return key_map(kb_now(gamepad_action_string_to_kb_enum(name))); }

// clang-format off
constexpr ui_exposed_function device_rows[] = {
    {"OnGamepad", [](const value&, arguments) -> value { return !last_input_keyboard(); }},
    {"KeyboardCheckPressed", call<keyboard_check_pressed_ui>},
    {"UiActionToKeyboardString", call<key_of_action>},
    {"UiGamepadBackPressed", call<UiGamepadBackPressed>},
    {"UiGamepadBackReleased", call<UiGamepadBackReleased>},
    {"UiMouseCheckButtonPressed", [](const value&, arguments) -> value { return button_pressed(buttons::any); }},
    {"UiMouseOverContext", call<UiMouseOverContext>},
    {"UiLetMouseWait", call<ui_let_mouse_wait>},
};
// clang-format on

}

function_table device_functions() { return device_rows; }
