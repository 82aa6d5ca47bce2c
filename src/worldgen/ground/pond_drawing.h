#pragma once
// Draws the natural banks of ponds. Tiles would show that a pond consists of squares, so the tile set leaves these banks empty,
// and round pools that overlap are drawn there. At a pond's corners the pools lie farther in, in its bays farther out.

class tile_map;

void draw_pond_banks(const tile_map& water);  // drawn below the tile layer `water`
