#pragma once
// Keyboard, mouse and gamepad as screens know them: a pointer or a direction, and buttons with names.

#include <string_view>

// Feeds the layer stack with this frame's input. Call it just before stepping the stack.
void ui_handle_input();
// For a mode that has used a press itself: screens get no input until everything that is held now has been let go.
void ui_swallow_held_input();

bool keyboard_check_pressed_ui(std::string_view letter);  // a capital letter or a digit
bool UiGamepadBackPressed();
bool UiGamepadBackReleased();  // or the Escape key was
bool UiMouseOverContext();     // over an entry of the open context menu
