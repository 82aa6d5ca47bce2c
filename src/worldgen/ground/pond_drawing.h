#pragma once
// Draws ponds. Tiles would show that a pond consists of squares, so the tile set leaves natural water empty, and round pools that
// overlap are drawn there: mud, the bank's face, shallows, and patches of deeper water farther out. At a pond's corners the pools
// lie farther in, in its bays farther out. What the water mirrors and what drifts on it comes last.

class tile_map;

void draw_ponds(const tile_map& water);          // drawn below the tile layer `water`
void draw_moon_on_ponds(const tile_map& water);  // as a light; the moon lies where the sky does by day
