/*
 * Passes a mod's questions about keys and buttons on to the engine. One template makes all six
 * functions, so they read their argument in the same way and differ only in the engine function
 * they call.
 */
#include "mods/api/mod_api.h"

#include "engine/input/input.h"
#include "mods/api/mod_arguments.h"

namespace {

// The engine function is a template parameter, so `ask<key_held>` is an ordinary function that
// fits into the table. `KeyboardCheck(vk_space)` ends up as key_held(32).
template <bool (*Question)(int)> value ask(const value&, arguments given) { return Question(whole_argument(given, 0)); }

constexpr mod_function input_functions[] = {
    {"KeyboardCheck(key)", "True while the key is held.", ask<key_held>},
    {"KeyboardCheckPressed(key)", "True in the frame in which the key went down.", ask<key_pressed>},
    {"KeyboardCheckReleased(key)", "True in the frame in which the key went up.", ask<key_released>},
    {"MouseCheckButton(button)", "True while the button is held.", ask<button_held>},
    {"MouseCheckButtonPressed(button)", "True in the frame in which the button went down.", ask<button_pressed>},
    {"MouseCheckButtonReleased(button)", "True in the frame in which the button went up.", ask<button_released>},
};

}

extern constexpr mod_api_family input_api{"Keyboard and mouse",
    "A key is one of the `vk_` constants, or the code of a capital letter or a digit: `Ord(\"E\")`. A button is one of the `mb_` "
    "constants. The game itself leaves C, E, I, O, P, Q, U, X, Z, 9, 0 and the numpad free, and F1 to F10 outside the debug mode; "
    "but the player may have put an action on them.",
    input_functions};
