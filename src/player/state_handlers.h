#pragma once
// Runs the local player's state.

class player;

void player_execute_state(player& self);
void player_state_move(player& self);  // reads the input and starts every action
