/*
 * Derives played time from a frame count: at 60 frames a second, 90 frames would be 1500 ms.
 */
#include "world/room_time.h"

#include "core/clock.h"
#include "core/lifetime.h"

#include <cstdint>

namespace {

room_state<std::uint64_t> frames_played;

}

double unpaused_milliseconds() { return double(*frames_played) * 1000 / frames_a_second; }
void room_time_step() { ++*frames_played; }
