#pragma once

// Copies the live game into the slot, in one write: on leaving for a raid, on pausing and at the program's end.
void save_hub_state();
