#pragma once
// The way from the hub to a raid, and from one map of a raid to the next.

#include "world/location.h"

// Saves the hub, gives the raid its copy of the inventory and enters the raid at the end of the frame. With `skip_backup` the
// present raid goes on with the copy that it has.
void go_to_map(area_id area, bool skip_backup = false);

// Gives a survivor the right to the barman's free kit that he had at the departure.
void restore_free_kit_right();
