#pragma once

#include "engine/instance.h"

// One step of somebody, as the ground below him sounds. The player's bags rattle.
void choose_footstep_sound(const instance& walker, bool is_player);
