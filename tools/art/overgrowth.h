#pragma once
// Scenery that has gone back to nature: brambles, ferns, ivy or reeds have closed over it. The light top of what stops people
// looks out.

#include "album.h"

// Adds three more looks to a sprite, each with as many frames as it has: the same things among living green, among withered
// grass, and in the tall grass of a glade. The game chooses the look by the place (src/worldgen/ground/wild/overgrowth.h).
// What stops people keeps its form. A glade has things of its own instead, which `in_glades` draws.
void let_overgrow(sheet& things, const frame_drawing& in_glades);

// The same for what stops nobody: only its lowest pixels are left in a thicket, `left` at most and three quarters of them at
// least, and it sinks into a glade.
void let_vanish(sheet& things, int left);

// The same for dead trees, in place of which tall shrubs grow in the thickets.
void let_shrubs_grow(sheet& trees);
