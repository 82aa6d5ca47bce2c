/*
 * Turns the controllers' readings into a state for each input, with press, release and duration,
 * and copies these states to the game's actions through a fixed table. The order within a frame
 * matters: the deadzones come before the input states, and those before the actions. The check for
 * keyboard and mouse follows, as it may overrule what a gamepad press has just decided. One static
 * record carries everything from frame to frame, and the getters read from it.
 */
#include "player/input/gamepad.h"

#include "core/find.h"
#include "core/geometry.h"
#include "engine/input/input.h"
#include "foundation/player_messages.h"
#include "platform/platform.h"
#include "player/input/gamepad_aiming.h"
#include "player/input/gamepad_devices.h"
#include "player/input/gamepad_menus.h"
#include "player/input/gamepad_service.h"
#include "player/input/key_bindings.h"
#include "player/input/rumble.h"
#include "world/gamedata.h"

#include <algorithm>

namespace {

constexpr double axis_pressed_value = 0.8;
constexpr double mouse_in_hand = 4;               // px in one frame; less may come from a shaking table
constexpr int first_look = 211, look_again = 72;  // frames: another controller may show up late

constexpr kind_ref radial_menu{"radial_menu"};

using input = gamepad_input;
// clang-format off
constexpr input action_inputs[] = {
    input::left_up, input::left_down, input::left_right, input::left_left, input::left_click,
    input::select, input::face_south, input::face_west,                                // inventory, interact, reload
    input::unbound, input::unbound, input::dpad_left, input::dpad_right, input::unbound,       // torch, laser, device, map, bolt
    input::right_click, input::face_east,                                              // fire mode, headset
    input::unbound, input::unbound, input::unbound, input::unbound, input::unbound, input::unbound, input::unbound, input::unbound,
    input::unbound, input::unbound, input::unbound, input::face_west,                  // ammunition, close-up, teleport, jam
    input::right_trigger, input::left_trigger,
    input::face_north, input::face_west, input::face_west, input::face_north,          // rotate, move, split, tooltip
    input::right_shoulder, input::left_shoulder,
    input::dpad_up, input::dpad_down, input::dpad_left, input::dpad_right,
    input::none, input::face_east,
};
// clang-format on
static_assert(std::size(action_inputs) == input_action_count);

// The actions whose inputs steer, confirm or close an open radial menu. They do nothing else while one is open.
constexpr input_action taken_by_radial_menu[] = {input_action::up, input_action::down, input_action::right, input_action::left,
    input_action::device, input_action::map, input_action::interact, input_action::headset, input_action::run,
    input_action::switch_shoot_mode};

// The inputs of one stick: four half-axes that are read, and the magnitude and angle worked out
// from them.
struct stick {
    input up, down, left, right, magnitude, angle;
};
// clang-format off
constexpr stick sticks[] = {
    {input::left_up, input::left_down, input::left_left, input::left_right, input::left_magnitude, input::left_angle},
    {input::right_up, input::right_down, input::right_left, input::right_right, input::right_magnitude, input::right_angle},
};
// clang-format on

struct gamepad_state {
    std::array<ActionData, gamepad_input_count> inputs;
    std::array<ActionData, input_action_count> actions;
    gamepad_reading reading;
    int last_pressed = -1;  // slot
    bool keyboard = true;
    int manufacturer = 0;
    bool steamdeck = false;
    std::size_t handles = 0;  // the number of controllers that the store reports
};
// Also holds the previous frame's states, from which presses and releases are told.
gamepad_state controls;

value tuning_value(key name)
{
    static const key gamepad("gamepad");
    return gamedata("gamepad").records->get(gamepad)[name];
}

void apply_deadzone(double& deflection)
{
    static const key outer("gamepad_joystick_outer_deadzone");
    const double begin = gamepad_deadzone_inner(), end = gamepad_tuning(outer, 1);
    // With limits of 0.25 and 1, a deflection of 0.625 becomes 0.5. Limits that leave no range
    // between them make it a plain on or off, which avoids dividing by zero.
    deflection = end > begin ? std::clamp((std::abs(deflection) - begin) / (end - begin), 0.0, 1.0) : deflection > begin;
}

void work_out_sticks(gamepad_inputs& values)
{
    const auto at = [&](input which) -> double& { return values[int(which)]; };
    for (const stick& s : sticks) {
        const point push{at(s.right) - at(s.left), at(s.down) - at(s.up)};
        // Magnitude and angle need the raw half-axes, so they come before the deadzone. With 0.9
        // up and 0.2 right, an inner limit of 0.25 would wipe out the 0.2 and snap the angle to
        // straight up.
        at(s.magnitude) = distance({}, push);
        at(s.angle) = direction({}, push);
        for (input which : {s.up, s.down, s.left, s.right, s.magnitude})
            apply_deadzone(at(which));
    }
}

ActionData next_state(const ActionData& before, double decimal, bool on)
{
    // An input that is on in frames 1 to 3 counts 1, 2, 3. Frame 4 has `released` set and still 3,
    // which the hold tests need, and frame 5 has 0.
    return {decimal, on, on && !before.value, !on && before.value, on ? before.duration + 1 : before.value ? before.duration : 0};
}

// Each member is combined on its own, so the result can mix inputs: if one is let go while another
// goes down, both `pressed` and `released` are set.
ActionData strongest_of(const ActionData& a, const ActionData& b)
{
    return {std::max(a.decimal, b.decimal), a.value || b.value, a.pressed || b.pressed, a.released || b.released,
        std::max(a.duration, b.duration)};
}

// An angle is a number of degrees: it is on while its stick is pushed.
void update_inputs(const gamepad_inputs& values)
{
    ActionData any;
    for (int i = 0; i < gamepad_input_count; ++i) {
        // This one sums up the others and is stored after the loop.
        if (input{i} == input::any)
            continue;
        const stick* const turned = find_in(sticks, input{i}, &stick::angle);
        // The magnitude has already been through the deadzone, so anything above 0 is a real push.
        const bool on = turned ? values[int(turned->magnitude)] > 0 : values[i] > axis_pressed_value;
        controls.inputs[i] = next_state(controls.inputs[i], values[i], on);
        if (controls.inputs[i].pressed)
            controls.keyboard = false;
        // Angles stay out, because their degrees would outdo deflections of at most 1.
        if (!turned)
            any = strongest_of(any, controls.inputs[i]);
    }
    controls.inputs[int(input::any)] = any;
}

// Some actions share a button, such as reload and jam, so one press turns them all on and the
// callers must tell them apart.
void update_actions()
{
    for (int i = 0; i < input_action_count; ++i)
        controls.actions[i] = gamepad_get(action_inputs[i]);
    // Only the actions are cleared. Code that asks for the inputs themselves still sees the
    // buttons and sticks.
    if (exists(radial_menu))
        for (input_action action : taken_by_radial_menu)
            reset_action(action);
}

void look_for_keyboard_and_mouse()
{
    // Under Steam, movement of the mouse doesn't count, only its buttons and the keys.
    const bool mouse_moved = !platform_is(platform_kind::steam) && distance({}, mouse_movement()) > mouse_in_hand;
    if (key_pressed(keys::any) || button_pressed(buttons::any) || mouse_moved)
        controls.keyboard = true;
    if (!controls.steamdeck)
        return;
    // On the Steam Deck a gamepad press wins over a key or mouse button of the same frame;
    // elsewhere the keyboard wins. Once the gamepad is in use here, a key or button that is merely
    // held is enough to switch back.
    if (controls.keyboard)
        controls.keyboard = !gamepad_get(input::any).pressed;
    else
        controls.keyboard = key_held(keys::any) || button_held(buttons::any);
}

// The store tells the type of its own controllers. For others it is guessed from the name.
void gamepad_update_glyph_type()
{
    const controller_type_record type = platform_input_controller_type();
    const int slot = controls.reading.last;
    const bool by_name = type.handles.empty() && slot >= 0;
    controls.manufacturer = int(by_name ? gamepad_family_from_description(pad_description(slot)) : type.family);
    controls.steamdeck = type.is_steam_deck;
    // Kept for the timer, which compares it with the number of connected gamepads.
    controls.handles = type.handles.size();
}

void handle_pad_events()
{
    for (const pad_event& event : pad_events()) {
        tell_player(event.found ? "Gamepad connected" : "Gamepad disconnected");
        gamepad_update_glyph_type();
        if (event.found) {
            gamepad_log_and_map_devices("connect pad=" + std::to_string(event.slot));
            rumble(rumble_style::connected);
        }
    }
}

}

void gamepad::on_create()
{
    controls = {};
    platform_input_init();
    gamepad_log_and_map_devices("boot");
    load_key_bindings();
    rumble_start_up();
    // Has to come before the glyph type, which takes its slot from this reading.
    controls.reading = read_gamepads();
    gamepad_update_glyph_type();
    set_timer(0, first_look);
}

void gamepad::on_begin_step()
{
    controls.reading = read_gamepads();
    // A frame without a press keeps the old slot, so the rumble stays with the gamepad last used.
    // Before the first press it is -1.
    if (controls.reading.pressed >= 0)
        controls.last_pressed = controls.reading.pressed;
    handle_pad_events();
    work_out_sticks(controls.reading.inputs);
    update_inputs(controls.reading.inputs);
    update_actions();
    gamepad_step_aiming();
    look_for_keyboard_and_mouse();
    gamepad_step_radial_menus();
    update_keyboard_input();
}

void gamepad::on_end_step()
{
    if (key_pressed(keys::left))
        gamepad_update_glyph_type();
    rumble_step(controls.last_pressed);
}

void gamepad::on_timer(int)
{
    // Sets itself again, so the check goes on for as long as the object exists.
    set_timer(0, look_again);
    // While the store's count differs from the gamepads that are read, the type is asked for
    // again.
    if (int(controls.handles) != controls.reading.connected)
        gamepad_update_glyph_type();
}

// The reference shows the current frame only, since the next update overwrites what it refers to.
// Copy what must last longer.
const ActionData& gamepad_get(gamepad_input which) { return controls.inputs[int(which)]; }
const ActionData& gamepad_get(input_action action) { return controls.actions[int(action)]; }
gamepad_input lookup_action_to_input(input_action action) { return action_inputs[int(action)]; }
void reset_action(input_action action) { controls.actions[int(action)] = {}; }

int gamepad_hold_frames()
{
    static const key frames("frames_for_hold_trigger");
    return int(gamepad_tuning(frames, 20));
}

bool gamepad_hold_released(const ActionData& what, int frames)
{
    // With a limit of 20, a release after 20 frames counts as a hold, and one after 19 does not.
    return what.released && what.duration >= (frames < 0 ? gamepad_hold_frames() : frames);
}

bool gamepad_hold_released_lessthan(const ActionData& what, int frames)
{
    // The exact opposite among releases: for the same limit, a release is either a hold or a short
    // press, never both.
    return what.released && !gamepad_hold_released(what, frames);
}

bool last_input_keyboard() { return controls.keyboard; }
int number_of_gamepads_connected() { return controls.reading.connected; }

double gamepad_deadzone_inner()
{
    static const key inner("gamepad_joystick_inner_deadzone");
    return gamepad_tuning(inner, 0.25);
}

double gamepad_tuning(key name, double otherwise) { return tuning_value(name).number(otherwise); }
bool gamepad_tuning_flag(key name) { return tuning_value(name).truthy(); }

int gamepad_manufacturer() { return controls.manufacturer; }
bool is_steamdeck() { return controls.steamdeck; }
