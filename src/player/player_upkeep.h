#pragma once
// What every frame does to the player, in any player state.

#include "player/player_status.h"

status_levels player_rate_statuses();
void player_suffer_radiation(int level);  // bleeding, vomiting, sudden death: each by chance
void player_check_weight();
