#pragma once
// Scenery that has gone back to nature: moss, ivy and grass have closed over it, and only its shape shows what lies below.

#include "album.h"

// Adds two more looks to a sprite, each with as many frames as it has: the same things under living green, then under withered
// grass. The game chooses the look by the place (src/worldgen/ground/overgrowth.h). Of things that stand high, only the lowest
// `stump` pixels are left.
void let_overgrow(sheet& things, int stump = 1000);
