#pragma once

int& end_game_choice();       // the interaction that was chosen, -1 before
void load_end_game_choice();  // from the slot
void end_game_create_credits();
void end_game_finish_credits();

// Behind the fade that leads to the last fight, and after it.
void end_game_boss_transition_spawn();
void end_game_boss_transition_start_dialogue();
