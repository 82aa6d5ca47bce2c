#pragma once
// Keyboard, mouse and gamepads as the current frame sees them. Sampled once at the start of a frame, so every answer stays
// the same until the next one.

#include "core/geometry.h"

#include <string>
#include <vector>

// Keys are numbered like Windows virtual keys: letters and digits by upper-case code ('W', '1'), all others below. A letter
// key is the letter that the keyboard's layout gives, not its place.
namespace keys {
enum : int {
    none = 0,
    any = 1,
    backspace = 8,
    tab = 9,
    enter = 13,
    shift = 16,
    control = 17,
    alt = 18,
    pause = 19,
    caps_lock = 20,
    escape = 27,
    space = 32,
    page_up = 33,
    page_down = 34,
    end = 35,
    home = 36,
    left = 37,
    up = 38,
    right = 39,
    down = 40,
    print = 44,
    insert = 45,
    del = 46,
    left_system = 91,
    right_system = 92,
    menu = 93,
    numpad_0 = 96,
    multiply = 106,
    add = 107,
    subtract = 109,
    decimal = 110,
    divide = 111,
    f1 = 112,
    num_lock = 144,
    scroll_lock = 145,
    left_shift = 160,
    right_shift = 161,
    left_control = 162,
    right_control = 163,
    left_alt = 164,
    right_alt = 165,
    semicolon = 186,
    equals = 187,
    comma = 188,
    minus = 189,
    period = 190,
    slash = 191,
    backquote = 192,
    left_bracket = 219,
    backslash = 220,
    right_bracket = 221,
    quote = 222,
    extra_backslash = 226
};
}

// A tap inside one frame is held, pressed and released at once. `keys::none` asks "no key at all", `keys::any` "any key";
// shift, control and alt answer for either side.
bool key_held(int key);
bool key_pressed(int key);
bool key_released(int key);
int last_key();            // the key pressed last, modifiers by side; 0 before the first
void forget_key(int key);  // silent until it goes up and down again; `keys::any` forgets all that are down

namespace buttons {
enum : int { any = -1, none = 0, left = 1, right = 2, middle = 3, side_1 = 4, side_2 = 5 };
}

bool button_held(int button);
bool button_pressed(int button);
bool button_released(int button);
void consume_release(int button);  // hides this frame's release from later callers; `buttons::any` takes all
bool wheel_up();                   // both can be true in one frame
bool wheel_down();

// Bindings share one code: 1 to 7 are mouse buttons, from 8 up keys. 0 and unknown codes are never on.
bool binding_held(int code);
bool binding_pressed(int code);

// The position of the pointer. It isn't clamped, so beside the viewport it lies outside of the view and of the GUI.
point mouse_window();  // in the window's drawable pixels
point mouse_room();
point mouse_gui(double width, double height);  // in a GUI of that size, whatever size is drawn in now
void place_mouse(point window);
void hold_mouse(point window);  // keeps it there for a frame; call it in every frame in which only its movements count
point mouse_movement();         // how far the player moved it since the last frame, in the window's pixels

enum class pad_button : int {
    south,
    east,
    west,
    north,
    left_shoulder,
    left_trigger,
    right_shoulder,
    right_trigger,
    up,
    down,
    left,
    right,
    select,
    start,
    left_stick,
    right_stick,
    count
};
enum class pad_axis : int { left_x, left_y, right_x, right_y, count };  // down and right are positive
constexpr int pad_slots = 12;

// A slot without a pad is at rest and has no description.
bool pad_connected(int slot);
bool pad_held(int slot, pad_button button);  // triggers count from half way
double pad_value(int slot, pad_axis axis);   // -1 to 1, 0 inside the deadzone
void set_pad_deadzone(int slot, double deadzone);
void set_pad_motors(int slot, double left, double right);  // 0 to 1, until set again
std::string pad_description(int slot);
std::string pad_guid(int slot);
std::string pad_mapping(int slot);  // in SDL's format; empty when there is none
bool set_pad_mapping(int slot, const std::string& mapping);

// True when any key, mouse button or gamepad button was released in this frame. "Press any key" waits for this.
bool any_input_released();

struct pad_event {
    int slot;
    bool found;  // false when the pad was lost
};
const std::vector<pad_event>& pad_events();  // of this frame

// Strength of a named curve at a position from 0 to 1. "hurt", "shoot" and "connected" drive the motors and are read from 1
// to 0, so they rise with the position.
double curve_value(const std::string& name, double position);
