/*
 * Gives tests the local player as a reference; local_player() must not be null here.
 */
#pragma once

#include "player/local_player.h"
#include "player/player.h"

inline player& me() { return *local_player(); }
