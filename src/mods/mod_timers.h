#pragma once
// The timers of mods. They count the frames of play, and stand still in menus, while a map loads and after the player's death.

#include "core/value.h"

#include <cstdint>
#include <optional>

constexpr int most_timers_of_a_mod = 256;

// These three act for the current mod. `mods_timer_create` returns no handle when the mod is disabled, has failed or
// has too many timers.
std::optional<std::int64_t> mods_timer_create(double frames, ref<function> func, bool repeating);
bool mods_timer_exists(std::int64_t handle);
bool mods_timer_cancel(std::int64_t handle);

bool mods_timers_can_step();
void mods_timers_step();
void mods_forget_timers();  // later timers never get the handle of an earlier one
