#pragma once
// The gamepads that are plugged in, for the gamepad service alone.

#include "player/input/gamepad.h"

#include <array>
#include <string>

using gamepad_inputs = std::array<double, gamepad_input_count>;

struct gamepad_reading {
    gamepad_inputs inputs{};  // buttons and half axes; the rest stays 0
    int connected = 0;
    int pressed = -1, last = -1;  // slots: the one whose button is down, and the last one that was read
};
gamepad_reading read_gamepads();

// Writes the connected gamepads to the platform's log. Except under Steam, a DualSense that the system doesn't know gets a
// mapping of its buttons.
void gamepad_log_and_map_devices(const std::string& reason);
