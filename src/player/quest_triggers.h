#pragma once
// Story events that begin without an interaction, such as by coming near the violet crystal.

class player;

void player_all_quest_triggers(player& self);

// The state in which the violet crystal ("cristallo viola") holds the player. It draws the body in and puts it down elsewhere.
void player_state_cristallo_viola(player& self);
void wake_from_crystal();  // at the end of the white fade; completes the crystal's quest
