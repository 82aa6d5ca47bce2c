#pragma once
// Lists what is within the player's reach, in `this_room().interactions`. The list is built anew in
// every frame; only the index of the selected entry is kept.

#include "world/interactions.h"

class player;

void player_reset_interactable();
void player_collect_nearby_interactables(const player& self);  // people, containers, the stash
void player_collect_interactables(const player& self);         // everything else
void player_collect_interactable_end_game(const player& self);

void player_choose_interaction(player& self);  // the wheel moves the selection, and the interact action carries it out
