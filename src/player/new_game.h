#pragma once
// Stores what a new game begins with. The loadout's id lies in the inventory database, section "loadout", key "id".

void player_init_new_game_items();
void player_init_event_items();      // puts the seasonal items that the player owns into the first page of the stash
void player_init_new_game_skills();  // and the money
void player_init_new_game_base();
