#pragma once

// Copies the live game into the slot, in one write: when the player leaves for a raid, pauses in the hub or ends the program
// there. On the way from one map of a raid to the next, the copy stays in memory until the raid's result is
// stored.
void save_hub_state();
