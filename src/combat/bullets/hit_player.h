#pragma once
// Shared by the bullets and the bites that hit a player.

class player;

void try_adrenaline_rush(player& victim);  // call it after the damage: a perk makes a nearly dead player faster for a while
