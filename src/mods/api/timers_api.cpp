/*
 * Turns a script's timer calls into calls of the mod timers, which count in frames and know each
 * timer by a whole-number handle. Creating refuses a wrong argument with `undefined`; the other
 * two calls first turn the script's handle back into a whole number.
 */
#include "core/clock.h"
#include "mods/api/mod_api.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_timers.h"

#include <cmath>

namespace {

value create_timer(const value&, arguments given)
{
    const value seconds = argument(given, 0), code = argument(given, 1), flag = argument_or(given, 2, false);
    // -1 is the fallback for a value that has no number, so that it matches neither 0 nor 1.
    const bool is_flag = flag.number(-1) == 0 || flag.number(-1) == 1;
    expect_function(given, 1);
    // Rounds up, so that part of a frame counts as a whole one. The product is tested below, which
    // also catches seconds that only overflow when multiplied.
    const double frames = std::ceil(seconds.number() * frames_a_second);
    if (!seconds.is_number() || !std::isfinite(frames) || seconds.number() < 0 || !code.is_function() || !is_flag)
        return {};
    // Raised to one frame below, such a timer would call its function on every frame.
    if (flag.truthy() && seconds.number() == 0)
        return {};
    // A single timer of 0 seconds comes here with 0 frames and gets 1.
    const auto handle = mods_timer_create(std::max(1.0, frames), ref<function>(code.as_function()), flag.truthy());
    return handle ? value(*handle) : value();
}

// Returns 0, which is no timer's handle, when the value is not a whole number.
std::int64_t handle_of(const value& given)
{
    const auto handle = screen_argument<std::int64_t>(given);
    // 2.5, for example, differs from every whole number and so becomes 0.
    return given.is_number() && given.number() == static_cast<double>(handle) ? handle : 0;
}

bool timer_exists(value handle) { return mods_timer_exists(handle_of(handle)); }
bool cancel_timer(value handle) { return mods_timer_cancel(handle_of(handle)); }

// clang-format off
constexpr mod_function timer_functions[] = {
    {"TimerCreate(seconds, function, repeating = false)", "Calls the function with the timer's handle after so many seconds, once or again and again. "
        "Gives the handle, or `undefined` for a wrong argument, a repeating timer of 0 seconds or the mod's 257th timer.", create_timer},
    {"TimerExists(handle)", "True while this mod's timer waits.", mod_call<timer_exists>},
    {"TimerCancel(handle)", "Ends this mod's timer. False when there is none.", mod_call<cancel_timer>},
};
// clang-format on

}

extern constexpr mod_api_family timers_api{"Timers",
    "Timers count time in play: they wait in the menu, in the pause, while a map loads and after the player's death. They aren't "
    "saved. But they go on in the next room and in the next game: where you make one at every \"player_spawn\", cancel the old one "
    "first. After an error in any of its scripts a mod loses its timers until the mods are loaded again.",
    timer_functions};
