#pragma once
// The local player's vitals: health, stamina, fatigue, food, water, radiation and wounds.

#include "core/geometry.h"
#include "player/injectors.h"

#include <optional>

class player;

constexpr double worst_wound = 40;  // the most that wounds take off the maximum of the health

struct player_vitals {
    double hp_max = 0, hp = 0, stamina_max = 0, wound = 0;
    double fatigue = 0, energy = 0, thirst = 0, radiation = 0;
    point place;
};

std::optional<player_vitals> player_get_vitals();  // none without a local player
double player_money();
// Stores vitals and money. In the hub they go into the slot, with the position; on a raid only into the raid's data in memory.
void save_player_status();

// Changes the vitals by one frame's amounts, keeps them within their limits and plays the sounds that warn of them.
void player_step_personal_stats(player& self);
void player_play_radiation_sound(player& self, double level);
