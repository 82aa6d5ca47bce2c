/*
 * Separates what the system reports from what the game sees. The feed functions collect keys,
 * buttons, notches and the pointer at any moment, and start_input_frame() takes them over once for
 * the frame that begins; the questions are answered from that side. The listener hears of each
 * feed call before its values are changed or dropped, so it gets them as they came.
 */
#include "engine/input/input.h"

#include "engine/input/feed_listener.h"
#include "engine/input/input_events.h"
#include "engine/input/input_feed.h"
#include "engine/input/pads.h"
#include "engine/input/switch_panel.h"
#include "engine/system/window.h"
#include "engine/world/camera.h"

#include <algorithm>
#include <array>
#include <sstream>

namespace {

constexpr int key_count = 256;
constexpr int button_count = 8;
constexpr int most_notches = 4;  // may wait, or a wheel that spins freely would go on in the game after it has stopped

struct input_state {
    switch_panel<key_count> keyboard;
    switch_panel<button_count> mouse;
    int last_key = 0, fed_last_key = 0;
    bool wheel_up = false, wheel_down = false;
    int fed_wheel_up = 0, fed_wheel_down = 0;  // notches that no frame has seen yet
    point pointer, fed_pointer, movement;
    bool pointer_held = false;  // in this frame
};

input_state input;
std::function<void(const std::string&)> feed_listener;

// Each frame sees one notch of the wheel; the others wait for the next frames.
bool take_notch(int& waiting)
{
    const bool has_turned = waiting > 0;
    waiting -= has_turned;
    return has_turned;
}

// Builds no text while nobody listens.
template <typename... Words> void tell_listener(const char* what, Words... words)
{
    if (!feed_listener)
        return;
    std::ostringstream line;
    line.precision(17);  // the same number when it is read again
    ((line << what) << ... << words);
    feed_listener(line.str());
}

// Shift, control and alt have no switch of their own.
struct modifier {
    int either, left, right;
};
// The order must follow the key numbers, since find_modifier() uses the distance from shift as the
// index: alt is 18 - 16 = 2.
constexpr std::array<modifier, 3> modifiers{{{keys::shift, keys::left_shift, keys::right_shift},
    {keys::control, keys::left_control, keys::right_control}, {keys::alt, keys::left_alt, keys::right_alt}}};

const modifier* find_modifier(int key)
{
    return key >= keys::shift && key <= keys::alt ? &modifiers[key - keys::shift] : nullptr;
}

// Index 0 is never on, and the range is tested before the set is read.
template <std::size_t count> bool is_on(const std::bitset<count>& set, int index)
{
    return index > 0 && index < int(count) && set[index];
}

bool key_is_on(const std::bitset<key_count>& set, int key)
{
    // One comparison serves both: "any" is true if some bit is set, "none" if no bit is. So
    // key_pressed(keys::none) is true in each frame without a new key.
    if (key == keys::none || key == keys::any)
        return set.any() == (key == keys::any);
    // Either side is enough, so shift counts as released when one side goes up, even if the other
    // is still down.
    if (const modifier* either = find_modifier(key))
        return set[either->left] || set[either->right];
    return is_on(set, key);
}

bool button_is_on(const std::bitset<button_count>& set, int button)
{
    if (button == buttons::none || button == buttons::any)
        return set.any() == (button == buttons::any);
    return is_on(set, button);
}

bool binding_is_on(int code, const std::bitset<button_count>& mouse, const std::bitset<key_count>& keyboard)
{
    // Codes below 8 go to the mouse, so 1 is the left button here and not keys::any. Zero and
    // negative codes land there too, and is_on() refuses them.
    return code < button_count ? is_on(mouse, code) : key_is_on(keyboard, code);
}

}

bool key_held(int key) { return key_is_on(input.keyboard.held, key); }
bool key_pressed(int key) { return key_is_on(input.keyboard.pressed, key); }
bool key_released(int key) { return key_is_on(input.keyboard.released, key); }
int last_key() { return input.last_key; }

void forget_key(int key)
{
    if (key == keys::any)
        for (int each = 0; each < key_count; ++each)
            input.keyboard.forget(each);
    else if (const modifier* either = find_modifier(key)) {
        // Both sides have to go, or the other one would still answer for the pair.
        input.keyboard.forget(either->left);
        input.keyboard.forget(either->right);
    } else
        input.keyboard.forget(key);
}

bool button_held(int button) { return button_is_on(input.mouse.held, button); }
bool button_pressed(int button) { return button_is_on(input.mouse.pressed, button); }
bool button_released(int button) { return button_is_on(input.mouse.released, button); }

void consume_release(int button)
{
    // `buttons::any` is -1 and has to be caught before the number is used as an index.
    if (button == buttons::any)
        input.mouse.released.reset();
    else if (button > 0 && button < button_count)
        input.mouse.released[button] = false;
}

bool wheel_up() { return input.wheel_up; }
bool wheel_down() { return input.wheel_down; }

bool binding_held(int code) { return binding_is_on(code, input.mouse.held, input.keyboard.held); }
bool binding_pressed(int code) { return binding_is_on(code, input.mouse.pressed, input.keyboard.pressed); }

point mouse_window() { return input.pointer; }
point mouse_movement() { return input.movement; }
point mouse_room() { return window_to_room(input.pointer); }
point mouse_gui(double width, double height) { return window_to_gui(input.pointer, width, height); }

void place_mouse(point window)
{
    // Sets the fed position as well, or the next frame would count the jump as a movement. After
    // placing at 50, a feed of 53 gives a movement of 3.
    input.pointer = input.fed_pointer = window;
    move_system_pointer(window);
}

void hold_mouse(point window)
{
    // Lasts until the next start_input_frame(), which clears it and unlocks the pointer if the
    // frame before didn't hold it.
    input.pointer_held = true;
    lock_system_pointer(true);
    if (input.pointer != window)
        place_mouse(window);
}

bool mouse_was_held() { return input.pointer_held; }

void start_up_input()
{
    // Waiting notches and the last key go as well. The listener lies outside this state and stays.
    input = {};
    start_up_pads();
}

void shut_down_input() { shut_down_pads(); }

void start_input_frame()
{
    input.keyboard.next_frame();
    input.mouse.next_frame();
    input.last_key = input.fed_last_key;
    input.wheel_up = take_notch(input.fed_wheel_up);
    input.wheel_down = take_notch(input.fed_wheel_down);
    if (!std::exchange(input.pointer_held, false))
        lock_system_pointer(false);
    // Must come before the pointer is taken over, or the difference would be zero. Feeds of 14 and
    // then 20 after a pointer at 10 give one movement of 10.
    input.movement = input.fed_pointer - input.pointer;
    input.pointer = input.fed_pointer;
    start_pad_frame();
}

void set_feed_listener(std::function<void(const std::string&)> listener) { feed_listener = std::move(listener); }

void feed_key(int key, bool down)
{
    tell_listener("key 0", key, down ? " down" : " up");  // a single digit would be the character
    // A modifier without a side is kept as the left one, both for its switch and for last_key().
    if (const modifier* either = find_modifier(key))
        key = either->left;
    if (down && key > keys::any && key < key_count)
        input.fed_last_key = key;
    if (key > keys::any)
        input.keyboard.feed(key, down);
}

void feed_button(int button, bool down)
{
    tell_listener("button ", button, down ? " down" : " up");
    if (button > 0)
        input.mouse.feed(button, down);
}

void feed_wheel(int steps)
{
    tell_listener("wheel ", steps);
    int& notches = steps > 0 ? input.fed_wheel_up : input.fed_wheel_down;
    // A call adds one notch however large `steps` is, and 0 adds none. After six calls upward four
    // notches wait, so wheel_up() is true in the next four frames.
    notches = std::min(notches + (steps != 0), most_notches);
}

void feed_pointer(point window)
{
    tell_listener("pointer ", window.x, " ", window.y);
    input.fed_pointer = window;
}
