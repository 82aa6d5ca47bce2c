#pragma once
// Runs the vibration, for the gamepad service alone. Other code calls rumble() in player/input/gamepad.h.

void rumble_start_up();
void rumble_step(int slot);  // the slot of the gamepad whose button was pressed last; -1 before the first
