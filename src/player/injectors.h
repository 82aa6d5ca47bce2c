#pragma once
// The injections that are working in the local player. They end with the room.

#include "items/item_id.h"

#include <span>

struct running_injector {
    item_id id;
    double timer = 0;  // frames left
};
std::span<const running_injector> injector_active();

// Gives the injector's food and water at once and starts its effects. If one of the
// same kind is working already, only its time begins again.
void injector_start(item_id injector);

// Those that end in `regen` or `rec` are amounts for one frame.
enum class injector_effect : int {
    max_hp,
    hp_regen,
    bleed_rec,
    bleed_immune,
    stamina_max,
    stamina_regen,
    max_weight,
    rad_regen,
    rad_def,
    hunger,
    hunger_regen,
    thirst,
    thirst_regen,
    count
};
double injector_factor(injector_effect effect);  // the sum over all of them; 0 without any

void player_step_injector_values();
