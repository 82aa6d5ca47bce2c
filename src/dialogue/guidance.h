#pragma once
// What a player has been shown, for the first time and never again.

class npc;

void initialise_ftue();  // from the slot, with each new player
void player_step_ftue();
void ftue_talking_to_npc(const npc& speaker);
void save_ftue();
void ftue_first_departure();  // the player has left for a raid
