#pragma once
// What bullets and bites have in common.

class player;

void try_adrenaline_rush(player& victim);  // after the damage: a perk lends speed to a nearly dead player
