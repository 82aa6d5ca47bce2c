#pragma once
// How steady the player's weapon is. Walking and moving the crosshair widen the spread. Firing kicks the cursor, the camera and
// the weapon's sprite; it widens the spread only because the crosshair follows the cursor.

#include "items/item_id.h"

class player;

void recoil_update(player& self);  // once a frame: ergonomics, both recoils and `total_precision`
// Called after a shot in the direction `aim`. `force` is its damage times its pellets.
void recoil_kick(player& self, item_id gun, double aim, double force);

double spread_of_precision(double precision);  // degrees
// The precision that a worn weapon still has. Pellets ignore it: they spread as from a new weapon.
double worn_precision(double precision, double durability);
