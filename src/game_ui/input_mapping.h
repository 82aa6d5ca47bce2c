#pragma once
// Turns the input of keyboard, mouse and gamepad into what screens understand: a pointer or a direction, and named buttons.

#include <string_view>

// Gives this frame's input to the stack of screen layers. Call it right before the step of the stack.
void ui_handle_input();
// Keeps all input from screens until every key and button has been released. Call it when the game has used a press itself.
void ui_swallow_held_input();

// For a quarter of a second the mouse clicks nothing where it was last pressed, and neither does a press that began there in that
// time. A click that opens or closes a question or changes the page of the menu starts this by itself.
void ui_let_mouse_wait();
bool ui_mouse_waits();

bool keyboard_check_pressed_ui(std::string_view letter);  // takes a capital letter or a digit
bool UiGamepadBackPressed();
bool UiGamepadBackReleased();  // also true when the Escape key was released
bool UiMouseOverContext();     // true over an entry of the open context menu
