#pragma once
// Tells the input what the devices do; the next frame sees it. The events of the window come this way, and so do those of
// tests and of scripted runs.

#include "engine/input/input.h"

#include <utility>

void start_up_input();  // forgets everything fed before and looks for pads
void shut_down_input();
void start_input_frame();  // makes all that was fed the state of this frame, but of the wheel only one notch

void feed_key(int key, bool down);  // sides of modifiers by their own numbers; repeats change nothing
void feed_button(int button, bool down);
void feed_wheel(int steps);       // up is positive
void feed_pointer(point window);  // in drawable pixels
bool mouse_was_held();            // by hold_mouse() in the last frame

// Pads for tests and scripted runs. They need no device and take the slot that is named.
void feed_pad(int slot, bool connected, const std::string& description = "scripted pad", const std::string& guid = {});
void feed_pad_button(int slot, pad_button button, bool down);
void feed_pad_axis(int slot, pad_axis axis, double value);
std::pair<double, double> fed_pad_motors(int slot);  // what the game last asked of a pad, for tests
