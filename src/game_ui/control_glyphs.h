#pragma once
// Shows the player which control belongs to an action, for the device that he used last: the picture of a gamepad's button, or
// the name of a key. `blink_rate` is in cycles a second; 0 doesn't blink.

#include "engine/graphics/draw.h"
#include "player/input/input_actions.h"

#include <string>

void draw_gamepad_action_button(
    input_action action, double x, double y, double scale = 1, double blink_rate = 0, colour tint = white);

struct controlled_text {
    double x, y, width, height;
};
// Draws a text like "[F] Open", or the gamepad's button in front of the text. Returns the text's place and the whole size.
controlled_text draw_text_outlined_with_control(
    point at, const std::string& text, input_action action, colour tint = white, double blink_rate = 1);
