#pragma once
// The control of an action on the device used last: a sprite of the gamepad's button, or the key's name.
// Blinking counts cycles a second; 0 stands still.

#include "engine/graphics/draw.h"
#include "player/input/input_actions.h"

#include <string>

void draw_gamepad_action_button(
    input_action action, double x, double y, double scale = 1, double blink_rate = 0, colour tint = white);

struct controlled_text {
    double x, y, width, height;
};
// "[F] Open", or the button in front of the text. Returns where the text went and how much room both take.
controlled_text draw_text_outlined_with_control(
    double x, double y, const std::string& text, input_action action, colour tint = white, double blink_rate = 1);
