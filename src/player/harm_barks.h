#pragma once
// Short spoken lines that tell the player, once for each onset, that something is wrong with body or gear.

class player;

void player_harm_barks_prime(player& self);  // what is already wrong at the player's creation is not announced
void player_harm_bark_step(player& self);
