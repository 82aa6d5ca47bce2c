#pragma once
// Radiation lies in a grid of the raid's map; these read it and add to it.

#include "core/geometry.h"

double radiation_get_amount();  // whole units where the player stands; 0 in the hub and in the prologue

// Adds radiation in several disks with radii of up to 96 px, one on top of the other. The middle gets the whole amount, and each
// ring further out a share less.
void set_radiation_disk(point centre, double amount, int disks);
