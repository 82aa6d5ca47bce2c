#pragma once
// Story events that begin with where the player stands, not with an interaction.

class player;

void player_all_quest_triggers(player& self);

// The violet crystal holds the player, draws the body in and lets it go somewhere else.
void player_state_cristallo_viola(player& self);
