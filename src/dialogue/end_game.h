#pragma once

#include "world/interactions.h"

int& end_game_choice();       // the interaction that was chosen, -1 before
void load_end_game_choice();  // from the slot
void end_game_create_credits();
void end_game_finish_credits();

// Behind the fade that leads to the last fight, and after it.
void end_game_boss_transition_spawn();
void end_game_boss_transition_start_dialogue();

void player_quest_trigger_end_game();   // begins the last scene when the player has come near enough
void end_game_choose(enum_p_int wish);  // records it, grants it and takes the other choices away
void end_game_listen_for_code_word();   // in every frame in which the choices are open
void end_game_save_choice();
void end_game_delete_choices();
