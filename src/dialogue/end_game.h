#pragma once

int& end_game_choice();       // the interaction that was chosen, -1 before
void load_end_game_choice();  // from the slot
void end_game_finish_credits();
