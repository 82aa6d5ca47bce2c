#pragma once

#include "engine/world/instance.h"

// Plays one footstep, chosen by the ground below the walker. The player's bags rattle.
void choose_footstep_sound(const instance& walker, bool is_player);
