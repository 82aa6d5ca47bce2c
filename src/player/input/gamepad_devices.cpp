/*
 * Merges the connected pads into one reading, and gives unmapped DualSense pads a button mapping.
 * A reading starts at zero and each pad that is read can only raise its inputs, so the order of
 * the slots doesn't matter for them. For the slot numbers it does: the highest slot that was read,
 * or that has a button down, is the one reported. Mapping works apart from reading and goes
 * through all slots, whatever the settings.
 */
#include "player/input/gamepad_devices.h"

#include "core/text.h"
#include "engine/input/input.h"
#include "foundation/settings.h"
#include "platform/platform.h"

#include <algorithm>

namespace {

constexpr int first_dinput_slot = 4;  // Steam puts pads without XInput there
constexpr double device_deadzone = 0.15;

// In the order of pad_button.
// clang-format off
constexpr gamepad_input button_inputs[] = {
    gamepad_input::face_south, gamepad_input::face_east, gamepad_input::face_west, gamepad_input::face_north,
    gamepad_input::left_shoulder, gamepad_input::left_trigger, gamepad_input::right_shoulder, gamepad_input::right_trigger,
    gamepad_input::dpad_up, gamepad_input::dpad_down, gamepad_input::dpad_left, gamepad_input::dpad_right,
    gamepad_input::select, gamepad_input::start, gamepad_input::left_click, gamepad_input::right_click,
};
// clang-format on
static_assert(std::size(button_inputs) == std::size_t(pad_button::count));

// One direction of a stick axis. The sign makes that direction positive: left_y at -0.6 gives
// left_up 0.6, while left_down is offered -0.6 and stays at 0.
struct half_axis {
    gamepad_input input;
    pad_axis axis;
    int sign;
};
// clang-format off
constexpr half_axis half_axes[] = {
    {gamepad_input::left_up, pad_axis::left_y, -1},     {gamepad_input::left_down, pad_axis::left_y, 1},
    {gamepad_input::left_left, pad_axis::left_x, -1},   {gamepad_input::left_right, pad_axis::left_x, 1},
    {gamepad_input::right_up, pad_axis::right_y, -1},   {gamepad_input::right_down, pad_axis::right_y, 1},
    {gamepad_input::right_left, pad_axis::right_x, -1}, {gamepad_input::right_right, pad_axis::right_x, 1},
};
// clang-format on

void read_gamepad(int slot, gamepad_reading& into)
{
    // The larger value wins: 0.3 from one pad and 0.8 from another give 0.8.
    const auto raise = [&](gamepad_input input, double to) { into.inputs[int(input)] = std::max(into.inputs[int(input)], to); };
    for (int button = 0; button < int(pad_button::count); ++button)
        if (pad_held(slot, pad_button{button})) {
            raise(button_inputs[button], 1);
            into.pressed = slot;
        }
    for (const half_axis& half : half_axes)
        raise(half.input, half.sign * pad_value(slot, half.axis));
    // Set also when no button is down. Off Steam this is what keeps later pads from being read.
    into.last = slot;
}

bool is_dualsense(int slot)
{
    // Put in lower case so that the comparison doesn't depend on how the id is written. Both parts
    // have to occur in it; otherwise the description decides.
    const std::string guid = lower(pad_guid(slot));
    return (guid.find("4c05") != guid.npos && guid.find("e60c") != guid.npos)
        || lower(pad_description(slot)).find("dualsense") != std::string::npos;
}

std::string dualsense_mapping(int slot)
{
    // An SDL mapping starts with the id of the pad it is for, so the text is built for each slot.
    return pad_guid(slot)
        + ",DualSense,a:b1,b:b2,x:b0,y:b3,back:b8,guide:b12,start:b9,leftstick:b10,rightstick:b11,leftshoulder:b4,"
          "rightshoulder:b5,dpup:h0.1,dpdown:h0.4,dpleft:h0.8,dpright:h0.2,leftx:a0,lefty:a1,rightx:a2,righty:a5,lefttrigger:a3,"
          "righttrigger:a4,platform:Windows,";
}

}

// Steam hands over every pad of the player, and has a deadzone of its own; elsewhere only the first pad is read.
gamepad_reading read_gamepads()
{
    const bool steam = platform_is(platform_kind::steam), enabled = settings_get(setting::enable_gamepad_devices);
    const int slots = steam && !settings_get(setting::enable_dinput_devices) ? first_dinput_slot : pad_slots;
    gamepad_reading reading;
    for (int slot = 0; slot < slots; ++slot) {
        if (!pad_connected(slot))
            continue;
        // Counted before the setting is looked at, so a pad shows up as connected even when it
        // isn't read.
        ++reading.connected;
        if (!enabled || (!steam && reading.last >= 0))
            continue;
        if (!steam)
            set_pad_deadzone(slot, device_deadzone);
        read_gamepad(slot, reading);
    }
    return reading;
}

void gamepad_log_and_map_devices(const std::string& reason)
{
    for (int slot = 0; slot < pad_slots; ++slot) {
        if (!pad_connected(slot))
            continue;
        const std::string mapping = pad_mapping(slot), name = "gamepad slot=" + std::to_string(slot);
        // A missing mapping can come as an empty text or as one that says so.
        const bool mapped = !mapping.empty() && lower(mapping).find("no mapping") == mapping.npos;
        platform_log(name + " desc=" + pad_description(slot) + " mapping=" + (mapped ? std::to_string(mapping.size()) : "none")
            + " (" + reason + ")");
        if (mapped || platform_is(platform_kind::steam) || !is_dualsense(slot))
            continue;
        if (set_pad_mapping(slot, dualsense_mapping(slot)))
            platform_log(name + " applied SDL DualSense mapping (was 'none')");
    }
}
