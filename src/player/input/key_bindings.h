#pragma once
// The keys and mouse buttons of the actions, and how the player changes them.

#include "player/input/input_actions.h"

#include <string>

void load_key_bindings();                  // defaults, then what the player chose; ends a rebinding under way
int kb_now(input_action action);           // the binding's code as engine/input/input.h numbers them; 0 without one
std::string kb_name(input_action action);  // the label on the controls screen; empty when it can't be bound

// The name of a key or mouse button, which is also its key in the language tables; "Error" for one that can't be bound.
std::string_view key_map(int code);
std::string get_kb_string(input_action action, bool brackets = true);  // "[F]"

// The next key or mouse button becomes the action's. While it is awaited the menu calls keybind_update() once a frame and hands
// no input to its screens.
void keybind_start(input_action action);
bool keybind_active();
bool keybind_waits_for(input_action action);
void keybind_update();
void keybind_cancel();
void keybind_reset_to_defaults();

void update_keyboard_input();  // the gamepad service does it, after the pads
