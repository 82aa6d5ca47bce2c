/*
 * Plays one vibration curve at a time on the pad in use. rumble() only chooses the curve; the
 * motors get its values from rumble_step(). A step first deals with a change to the keyboard, then
 * moves to another pad if the slot has changed, and last sends the curve's next value. All of it
 * shares one state, which rumble_start_up() resets.
 */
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
// In the order of rumble_style, which is used as the index.
constexpr rumble_curve rumble_styles[] = {{"hurt", 20}, {"shoot", 5}, {"connected", 120}};
static_assert(std::size(rumble_styles) == std::size_t(rumble_style::count));
constexpr double weakest = 0.05;    // below it motors only hum; Steam takes care of that itself
constexpr double log_pause = 1000;  // ms

struct rumble_state {
    const rumble_curve* curve = nullptr;  // the one that is playing
    int frames_left = 0;
    int slot = -1;          // the gamepad that it is played on
    bool feeding = false;   // the motors run
    bool silenced = false;  // the motors were switched off already since the keyboard came into use
    int silencings = 0;
    // Starts one pause in the past, so the first value is logged at once.
    double last_value_log = -log_pause, last_silence_log = 0;
};
run_state<rumble_state> state;

void set_motors(int slot, double strength) { set_pad_motors(slot, strength, strength); }

// Under Steam the zeros are sent again on each call; elsewhere once is enough until silenced is
// cleared.
void silence_all()
{
    if (state->silenced && !platform_is(platform_kind::steam))
        return;
    for (int slot = 0; slot < pad_slots; ++slot)
        if (pad_connected(slot)) {
            set_motors(slot, 0);
            ++state->silencings;
        }
    state->silenced = true;
}

void log_silencings()
{
    if (milliseconds() - state->last_silence_log < log_pause)
        return;
    if (state->silencings)
        platform_log("rumble zero-sends/s=" + std::to_string(state->silencings) + " (off-gamepad path)");
    state->silencings = 0;
    state->last_silence_log = milliseconds();
}

void change_pad(int slot)
{
    if (slot == state->slot)
        return;
    // The old pad has to be stopped before its slot is forgotten. The curve stays and goes on at
    // the new pad.
    set_motors(state->slot, 0);
    if (state->feeding)
        platform_log("rumble stop (pad-switch " + std::to_string(state->slot) + "->" + std::to_string(slot) + ")");
    state->feeding = false;
    state->slot = slot;
}

void stop_curve(const char* reason)
{
    // Uses the curve's name, so it has to come before the curve is cleared.
    if (state->feeding)
        platform_log(std::string("rumble stop (") + reason + ") curve=" + state->curve->name);
    state->curve = nullptr;
    state->feeding = false;
    set_motors(state->slot, 0);
}

// The curve is read from its end, so that the vibration fades.
void play_curve()
{
    // The "shoot" curve begins at 5 / 5 = 1 and goes down by 0.2 to 0. The cast keeps the
    // fraction.
    double strength = curve_value(state->curve->name, double(state->frames_left) / state->curve->frames);
    // The curve still runs on, and a later value above the limit is sent again.
    if (strength < weakest && !platform_is(platform_kind::steam))
        strength = 0;
    set_motors(state->slot, strength);
    if (strength > 0) {
        state->feeding = true;
        if (milliseconds() - state->last_value_log >= log_pause) {
            state->last_value_log = milliseconds();
            platform_log("rumble send value=" + to_text(strength) + " curve=" + state->curve->name
                + " pad=" + std::to_string(state->slot));
        }
    }
    // Ends below 0, not at 0, so the point 0 is played as well: 5 frames make 6 steps.
    if (--state->frames_left < 0)
        stop_curve("curve-end");
}

}

void rumble_start_up() { *state = {}; }

void rumble(rumble_style style)
{
    if (last_input_keyboard() || !settings_get(setting::enable_gamepad_rumble))
        return;
    // Replaces a curve that is still playing and starts the new one at its full length.
    state->curve = &rumble_styles[int(style)];
    state->frames_left = state->curve->frames;
    state->silenced = false;
}

void rumble_step(int slot)
{
    if (!last_input_keyboard())
        state->silenced = false;
    else if (slot >= 0) {
        // This happens before change_pad(), so the stop reaches the pad that the curve was playing
        // on.
        if (state->curve)  // the hands have left the gamepad
            stop_curve("off-gamepad");
        silence_all();
    }
    log_silencings();
    change_pad(slot);
    if (state->curve)
        play_curve();
}
