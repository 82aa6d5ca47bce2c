#pragma once
// The controller calls these in every frame, whatever the player's state.

#include "player/player_status.h"

status_levels player_rate_statuses();
void player_suffer_radiation(int level);  // bleeding, vomiting, sudden death: each by chance
void player_check_weight();
