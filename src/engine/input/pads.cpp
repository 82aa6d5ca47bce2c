/*
 * Keeps gamepads in a fixed row of slots and turns SDL's events into a state that holds still for
 * a frame. Button and axis events, real or scripted, write the fed side of a slot;
 * start_pad_frame() makes that the side which pad_held() and pad_value() read. Connecting and
 * disconnecting change a slot at once, while the pad_event about it waits for the next frame. A
 * slot holds an opened SDL device or a scripted pad without one. Real devices need start_up_pads()
 * first, and shut_down_pads() empties everything.
 */
#include "engine/input/pads.h"

#include "core/log.h"
#include "engine/input/input_feed.h"
#include "engine/input/switch_panel.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>

namespace {

constexpr int pad_buttons = int(pad_button::count);
constexpr int pad_axes = int(pad_axis::count);

struct pad_slot {
    bool connected = false;
    SDL_Joystick* device = nullptr;            // null for a scripted pad
    SDL_GameController* controller = nullptr;  // null while SDL has no mapping: buttons are then those of the device
    std::string description, guid, mapping;    // of a scripted pad
    switch_panel<pad_buttons> switches;
    // fed_axes is the newest report, axes the copy that this frame reads. SDL reports an axis when
    // it moves, so fed_axes must keep its value between frames.
    std::array<double, pad_axes> fed_axes{}, axes{};
    double deadzone = 0, left_motor = 0, right_motor = 0;
};

struct pad_state {
    std::array<pad_slot, pad_slots> slots;
    std::vector<pad_event> fed_events, events;
    bool started = false;
};

pad_state pads;

// Null for a number out of range as well as for an empty slot, so callers can pass on any number
// they get.
pad_slot* find_pad(int slot) { return slot >= 0 && slot < pad_slots && pads.slots[slot].connected ? &pads.slots[slot] : nullptr; }

// Finds a pad by SDL's number of the opened device, not by its place in SDL's list of devices.
pad_slot* pad_of_device(SDL_JoystickID device)
{
    const auto found = std::find_if(pads.slots.begin(), pads.slots.end(),
        [&](const pad_slot& pad) { return pad.device && SDL_JoystickInstanceID(pad.device) == device; });
    return found == pads.slots.end() ? nullptr : &*found;
}

void open_pad(int listed, bool tell)
{
    // SDL also announces devices that were there at the start, which start_up_pads() has opened
    // already. Without this check such a pad would take a second slot.
    if (pad_of_device(SDL_JoystickGetDeviceInstanceID(listed)))
        return;
    const auto free = std::find_if(pads.slots.begin(), pads.slots.end(), [](const pad_slot& pad) { return !pad.connected; });
    if (free == pads.slots.end())
        return;
    // Built aside and moved in once the device is open, so a failure leaves the slot empty.
    pad_slot pad;
    if (SDL_IsGameController(listed))
        pad.controller = SDL_GameControllerOpen(listed);
    // Without a mapping, or when the controller can't be opened, the plain joystick serves
    // instead.
    pad.device = pad.controller ? SDL_GameControllerGetJoystick(pad.controller) : SDL_JoystickOpen(listed);
    if (!pad.device)
        return trace("Gamepad can't be opened: ", SDL_GetError());
    pad.connected = true;
    *free = std::move(pad);
    const int slot = int(free - pads.slots.begin());
    if (tell)
        pads.fed_events.push_back({slot, true});
    trace("Gamepad in slot ", slot, ": ", pad_description(slot));
}

void close_pad(pad_slot& pad)
{
    // Closing a controller also closes the joystick that it opened, so only one of the two is
    // closed here.
    if (pad.controller)
        SDL_GameControllerClose(pad.controller);
    else if (pad.device)
        SDL_JoystickClose(pad.device);
    // Deadzone, motors and switches go as well: the next pad in this slot starts from zero, and a
    // button that was held doesn't show as released.
    pad = {};
}

void lose_pad(SDL_JoystickID device)
{
    if (pad_slot* pad = pad_of_device(device)) {
        pads.fed_events.push_back({int(pad - pads.slots.data()), false});
        close_pad(*pad);
    }
}

// In the order of SDL_GameControllerButton.
// clang-format off
constexpr pad_button controller_buttons[] = {
    pad_button::south, pad_button::east, pad_button::west, pad_button::north, pad_button::select, pad_button::count,
    pad_button::start, pad_button::left_stick, pad_button::right_stick, pad_button::left_shoulder,
    pad_button::right_shoulder, pad_button::up, pad_button::down, pad_button::left, pad_button::right,
};
// clang-format on

double axis_share(int value) { return std::max(-1.0, value / 32767.0); }

void feed_button(SDL_JoystickID device, int button, bool down)
{
    // The table of controller buttons has pad_button::count where the input has no button, and
    // this limit drops it, as it does surplus buttons of an unmapped device.
    if (pad_slot* pad = pad_of_device(device); pad && button < pad_buttons)
        pad->switches.feed(button, down);
}

void feed_axis(SDL_JoystickID device, int axis, int value)
{
    pad_slot* pad = pad_of_device(device);
    if (!pad)
        return;
    // SDL's axes run from -32768 to 32767. The lowest would give -1.00003 and is held at -1.
    const double share = axis_share(value);
    const bool left = axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT;
    // Triggers of a controller lie beyond the axes of pad_axis and count as buttons: 16384 / 32767
    // is just over 0.5 and presses, 16383 is just under and releases. Such axes of an unmapped
    // device are ignored.
    if (axis < pad_axes)
        pad->fed_axes[axis] = share;
    else if (pad->controller)
        pad->switches.feed(int(left ? pad_button::left_trigger : pad_button::right_trigger), share >= 0.5);
}

void feed_hat(SDL_JoystickID device, int directions)
{
    // A hat reports its whole position each time: up and right together press two buttons, the
    // centre releases all four. The switch panel ignores those that didn't change.
    feed_button(device, int(pad_button::up), directions & SDL_HAT_UP);
    feed_button(device, int(pad_button::down), directions & SDL_HAT_DOWN);
    feed_button(device, int(pad_button::left), directions & SDL_HAT_LEFT);
    feed_button(device, int(pad_button::right), directions & SDL_HAT_RIGHT);
}

// True for a device without a mapping. Only of these the raw events are used, as others also send events of a game controller.
bool is_unmapped(SDL_JoystickID device)
{
    const pad_slot* pad = pad_of_device(device);
    return pad && !pad->controller;
}

void run_motors(const pad_slot& pad)
{
    // SDL stops a motor by itself after about a minute at most; nothing in the game rumbles for that long.
    constexpr Uint32 longest = 0xffff;
    // The motor must lie between 0 and 1, as set_pad_motors() ensures, or the result wouldn't fit
    // 16 bits. 0.5 gives 32768.
    const auto strength = [](double motor) { return Uint16(std::lround(motor * 0xffff)); };
    if (pad.device)
        SDL_JoystickRumble(pad.device, strength(pad.left_motor), strength(pad.right_motor), longest);
}

}

void start_up_pads()
{
    shut_down_pads();
    // An off-screen window never has the focus, and without it SDL reports no buttons unless it is told to.
    const char* driver = SDL_GetCurrentVideoDriver();
    if (!driver || std::string_view(driver) == "offscreen")
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    // After a failure started stays false, but scripted pads still work, as they need no device.
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
        return trace("No gamepads: ", SDL_GetError());
    pads.started = true;
    // Pads found here make no pad_event, unlike those plugged in later.
    for (int listed = 0; listed < SDL_NumJoysticks(); ++listed)
        open_pad(listed, false);
    if (!pad_connected(0))
        trace("No gamepad is connected.");
}

void shut_down_pads()
{
    for (pad_slot& pad : pads.slots)
        close_pad(pad);
    // SDL counts the starts and stops of a subsystem, so only a start that succeeded may be
    // undone. The devices are closed before it.
    if (pads.started)
        SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    pads = {};
}

void start_pad_frame()
{
    // The exchange leaves fed_events empty, so an event is seen for one frame only.
    pads.events = std::exchange(pads.fed_events, {});
    for (pad_slot& pad : pads.slots) {
        pad.switches.next_frame();
        pad.axes = pad.fed_axes;
    }
}

void handle_pad_event(const SDL_Event& event)
{
    // An added device is named by its place in SDL's list; the other events give the number of the
    // opened device, which pad_of_device() compares.
    switch (event.type) {
    case SDL_JOYDEVICEADDED: return open_pad(event.jdevice.which, true);
    case SDL_JOYDEVICEREMOVED: return lose_pad(event.jdevice.which);
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        // SDL can report buttons beyond the end of the table; these are dropped.
        if (event.cbutton.button < std::size(controller_buttons))
            feed_button(event.cbutton.which, int(controller_buttons[event.cbutton.button]), event.cbutton.state == SDL_PRESSED);
        return;
    case SDL_CONTROLLERAXISMOTION: return feed_axis(event.caxis.which, event.caxis.axis, event.caxis.value);
    case SDL_JOYBUTTONDOWN:
    case SDL_JOYBUTTONUP:
        if (is_unmapped(event.jbutton.which))
            feed_button(event.jbutton.which, event.jbutton.button, event.jbutton.state == SDL_PRESSED);
        return;
    case SDL_JOYAXISMOTION:
        if (is_unmapped(event.jaxis.which))
            feed_axis(event.jaxis.which, event.jaxis.axis, event.jaxis.value);
        return;
    case SDL_JOYHATMOTION:
        if (is_unmapped(event.jhat.which))
            feed_hat(event.jhat.which, event.jhat.value);
        return;
    }
}

bool pad_connected(int slot) { return find_pad(slot); }

bool pad_held(int slot, pad_button button)
{
    const pad_slot* pad = find_pad(slot);
    return pad && pad->switches.held[int(button)];
}

bool any_input_released()
{
    return key_released(keys::any) || button_released(buttons::any)
        || std::ranges::any_of(pads.slots, [](const pad_slot& pad) { return pad.switches.released.any(); });
}

double pad_value(int slot, pad_axis axis)
{
    const pad_slot* pad = find_pad(slot);
    const double value = pad ? pad->axes[int(axis)] : 0;
    // Values outside the deadzone aren't rescaled: with a deadzone of 0.2, 0.19 gives 0 and 0.2
    // stays 0.2.
    return std::abs(value) < (pad ? pad->deadzone : 0) ? 0 : value;
}

void set_pad_deadzone(int slot, double deadzone)
{
    // Nothing is remembered for an empty slot, so the deadzone has to be set again after a pad
    // connects.
    if (pad_slot* pad = find_pad(slot))
        pad->deadzone = deadzone;
}

void set_pad_motors(int slot, double left, double right)
{
    if (pad_slot* pad = find_pad(slot)) {
        // The values are kept for scripted pads too, where no motor runs and fed_pad_motors()
        // reads them.
        pad->left_motor = std::clamp(left, 0.0, 1.0);
        pad->right_motor = std::clamp(right, 0.0, 1.0);
        run_motors(*pad);
    }
}

std::string pad_description(int slot)
{
    const pad_slot* pad = find_pad(slot);
    if (!pad || !pad->device)
        return pad ? pad->description : std::string();
    const char* name = pad->controller ? SDL_GameControllerName(pad->controller) : SDL_JoystickName(pad->device);
    return name ? name : "";
}

std::string pad_guid(int slot)
{
    const pad_slot* pad = find_pad(slot);
    if (!pad || !pad->device)
        return pad ? pad->guid : std::string();
    char text[33];
    SDL_JoystickGetGUIDString(SDL_JoystickGetGUID(pad->device), text, sizeof text);
    return std::string(text).replace(4, 4, "0000");  // a checksum of the name, with which no mapping would fit
}

std::string pad_mapping(int slot)
{
    const pad_slot* pad = find_pad(slot);
    if (!pad || !pad->controller)
        return pad ? pad->mapping : std::string();
    // SDL allocates this text and leaves it to the caller to free.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GameControllerMapping(pad->controller), SDL_free);
    return text ? text.get() : "";
}

bool set_pad_mapping(int slot, const std::string& mapping)
{
    pad_slot* pad = find_pad(slot);
    if (!pad)
        return false;
    // A scripted pad takes any text unchecked, and pad_mapping() gives it back.
    if (!pad->device) {
        pad->mapping = mapping;
        return true;
    }
    // SDL answers 1 for a new mapping, 0 for a changed one and -1 for an error, so 0 is a success.
    if (SDL_GameControllerAddMapping(mapping.c_str()) < 0) {
        trace("Gamepad mapping refused: ", SDL_GetError());
        return false;
    }
    // A device that had none becomes a controller now.
    for (int listed = 0; !pad->controller && listed < SDL_NumJoysticks(); ++listed)
        if (SDL_JoystickGetDeviceInstanceID(listed) == SDL_JoystickInstanceID(pad->device) && SDL_IsGameController(listed)) {
            pad->controller = SDL_GameControllerOpen(listed);
            SDL_JoystickClose(pad->device);  // the controller holds it too
        }
    return true;
}

const std::vector<pad_event>& pad_events() { return pads.events; }

void feed_pad(int slot, bool connected, const std::string& description, const std::string& guid)
{
    // A slot already in the wanted state stays as it is, so a scripted pad can't displace a
    // connected one. Disconnecting also works on a real pad and closes its device.
    if (slot < 0 || slot >= pad_slots || pads.slots[slot].connected == connected)
        return;
    close_pad(pads.slots[slot]);
    pads.slots[slot].connected = connected;
    pads.slots[slot].description = description;
    pads.slots[slot].guid = guid;
    pads.fed_events.push_back({slot, connected});
}

void feed_pad_button(int slot, pad_button button, bool down)
{
    if (pad_slot* pad = find_pad(slot))
        pad->switches.feed(int(button), down);
}

void feed_pad_axis(int slot, pad_axis axis, double value)
{
    if (pad_slot* pad = find_pad(slot))
        pad->fed_axes[int(axis)] = std::clamp(value, -1.0, 1.0);
}

std::pair<double, double> fed_pad_motors(int slot)
{
    const pad_slot* pad = find_pad(slot);
    return pad ? std::pair{pad->left_motor, pad->right_motor} : std::pair{0.0, 0.0};
}
