#pragma once
// What every room that is played in gets besides its place: layers to draw on and the controllers that run it.

void set_up_hub_room();
void set_up_test_room();
