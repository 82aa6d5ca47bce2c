#pragma once
// The vibration that plays, for the gamepad service alone; others call rumble() in player/input/gamepad.h.

void rumble_start_up();
void rumble_step(int slot);  // of the gamepad whose button was pressed last; -1 before the first
