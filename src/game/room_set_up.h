#pragma once
// Adds to a played room what doesn't belong to its map: layers to draw on, and the controllers that run it.

void set_up_hub_room();
void set_up_test_room();
