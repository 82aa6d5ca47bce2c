#pragma once
// Dawn, day, dusk and night, and how dark they are.

#include "core/geometry.h"

#include <array>

enum class day_phase : int { dawn, day, dusk, night };
constexpr std::array<int, 4> ciclo_time{6, 9, 18, 21};  // the hour at which each begins
constexpr colour night_colour = rgb(24, 19, 37);

day_phase ciclo_now();
double darkness_at(double hours);  // of the hour alone: 0 by day, 1 at night

// How much the sun colours the land, from 0 at noon and by night to 1 soon after dusk has begun.
double lowness_of_sun(double hours);

// True in a room with a light controller, that is in the hub, on a raid and in the test room. How far people see depends on the
// hour, so where there is neither day nor night they see nobody.
bool room_has_day_and_night();
