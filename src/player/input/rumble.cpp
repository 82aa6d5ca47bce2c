#include "player/input/rumble.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "engine/input/input.h"
#include "foundation/settings.h"
#include "platform/platform.h"
#include "player/input/gamepad.h"

#include <optional>

namespace {

struct rumble_curve {
    const char* name;
    int frames;
};
constexpr rumble_curve rumble_styles[] = {{"hurt", 20}, {"shoot", 5}, {"connected", 120}};
constexpr double weakest = 0.05;    // below it motors only hum; Steam takes care of that itself
constexpr double log_pause = 1000;  // ms

struct rumble_state {
    const rumble_curve* curve = nullptr;  // the one that is playing
    int frames_left = 0;
    int slot = -1;          // the gamepad that it is played on
    bool feeding = false;   // the motors run
    bool silenced = false;  // the motors were switched off already since the keyboard came into use
    int silencings = 0;
    double last_value_log = -log_pause, last_silence_log = 0;
};
run_state<rumble_state> vibration;

void set_motors(int slot, double strength) { set_pad_motors(slot, strength, strength); }

void silence_all()
{
    if (vibration->silenced && !platform_is(platform_kind::steam))
        return;
    for (int slot = 0; slot < pad_slots; ++slot)
        if (pad_connected(slot)) {
            set_motors(slot, 0);
            ++vibration->silencings;
        }
    vibration->silenced = true;
}

void log_silencings()
{
    if (milliseconds() - vibration->last_silence_log < log_pause)
        return;
    if (vibration->silencings)
        platform_log("rumble zero-sends/s=" + std::to_string(vibration->silencings) + " (off-gamepad path)");
    vibration->silencings = 0;
    vibration->last_silence_log = milliseconds();
}

void change_pad(int slot)
{
    if (slot == vibration->slot)
        return;
    set_motors(vibration->slot, 0);
    if (vibration->feeding)
        platform_log("rumble stop (pad-switch " + std::to_string(vibration->slot) + "->" + std::to_string(slot) + ")");
    vibration->feeding = false;
    vibration->slot = slot;
}

void stop_curve(const char* reason)
{
    if (vibration->feeding)
        platform_log(std::string("rumble stop (") + reason + ") curve=" + vibration->curve->name);
    vibration->curve = nullptr;
    vibration->feeding = false;
    set_motors(vibration->slot, 0);
}

// The curve is read from its end, so that the vibration fades.
void play_curve()
{
    double strength = curve_value(vibration->curve->name, double(vibration->frames_left) / vibration->curve->frames);
    if (strength < weakest && !platform_is(platform_kind::steam))
        strength = 0;
    set_motors(vibration->slot, strength);
    if (strength > 0) {
        vibration->feeding = true;
        if (milliseconds() - vibration->last_value_log >= log_pause) {
            vibration->last_value_log = milliseconds();
            platform_log("rumble send value=" + to_text(strength) + " curve=" + vibration->curve->name
                + " pad=" + std::to_string(vibration->slot));
        }
    }
    if (--vibration->frames_left < 0)
        stop_curve("curve-end");
}

}

void rumble_start_up() { *vibration = {}; }

void rumble(rumble_style style)
{
    if (last_input_keyboard() || !settings_get(setting::enable_gamepad_rumble))
        return;
    vibration->curve = &rumble_styles[int(style)];
    vibration->frames_left = vibration->curve->frames;
    vibration->silenced = false;
}

void rumble_step(int slot)
{
    if (!last_input_keyboard())
        vibration->silenced = false;
    else if (slot >= 0) {
        if (vibration->curve)  // the hands have left the gamepad
            stop_curve("off-gamepad");
        silence_all();
    }
    log_silencings();
    change_pad(slot);
    if (vibration->curve)
        play_curve();
}
