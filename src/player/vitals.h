#pragma once
// The body of the local player as others see it.

#include "core/geometry.h"

#include <optional>

struct player_vitals {
    double hp_max = 0, hp = 0, stamina_max = 0, wound = 0;
    double fatigue = 0, energy = 0, thirst = 0, radiation = 0;
    point place;
};

std::optional<player_vitals> player_get_vitals();  // none without a local player
double player_money();

constexpr int injector_max_weight = 6;
double injector_factor(int effect);  // the sum over all active injections; 0 without any
