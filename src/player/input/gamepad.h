#pragma once
// All gamepads as one: 31 inputs, the actions that they stand for, and which device was used last. The object
// `gamepad` refreshes it at the start of every frame; until there is one everything is off.

#include "core/value.h"
#include "player/input/input_actions.h"

enum class gamepad_input : int {
    face_south,
    face_east,
    face_west,
    face_north,
    left_shoulder,
    left_trigger,
    right_shoulder,
    right_trigger,
    dpad_up,
    dpad_down,
    dpad_left,
    dpad_right,
    select,
    start,
    left_up,
    left_down,
    left_left,
    left_right,
    left_click,
    left_magnitude,
    left_angle,
    right_up,
    right_down,
    right_left,
    right_right,
    right_click,
    right_magnitude,
    right_angle,
    unbound,  // never on: for actions that have no button of their own
    any,      // whatever is pushed furthest
    none,
    count
};
constexpr int gamepad_input_count = static_cast<int>(gamepad_input::count);

struct ActionData {
    double decimal = 0;                      // 0 to 1; of an angle the degrees
    bool value = false;                      // pushed beyond 0.8
    bool pressed = false, released = false;  // in this frame
    // Frames since it was pressed, with this one. In the frame of the release it still has the last count.
    int duration = 0;
};

const ActionData& gamepad_get(gamepad_input input);
const ActionData& gamepad_get(input_action action);
gamepad_input lookup_action_to_input(input_action action);
void reset_action(input_action action);  // hides it from later callers in this frame

// True in the frame in which the input is released after at least `frames` frames, or after
// fewer. A number below 0 stands for `gamepad_hold_frames()`.
bool gamepad_hold_released(const ActionData& what, int frames = -1);
bool gamepad_hold_released_lessthan(const ActionData& what, int frames = -1);
int gamepad_hold_frames();

bool last_input_keyboard();  // keyboard and mouse gave the last input, else a gamepad
int number_of_gamepads_connected();
double gamepad_deadzone_inner();
double gamepad_tuning(key name, double otherwise = 0);  // a number of the game data's record "gamepad"
bool gamepad_tuning_flag(key name);

// The controller's maker, which is also the frame of every button sprite.
int gamepad_manufacturer();  // 0 Xbox, 1 PlayStation, 2 Nintendo
bool is_steamdeck();

// A short vibration of the gamepad in use. A new one replaces it.
enum class rumble_style : int { hurt, shoot, connected, count };
void rumble(rumble_style style = rumble_style::hurt);
