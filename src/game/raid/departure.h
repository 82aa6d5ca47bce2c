#pragma once
// The way from the hub to a raid, and from one map of a raid to the next.

#include "world/location.h"

// Saves the hub, divides what is carried and enters the raid at the end of the frame. With `skip_backup` a raid goes on.
void go_to_map(area_id area, bool skip_backup = false);
