#pragma once
// Natural banks. Tiles would show the square plan of a pond, so the tile set leaves these banks empty and they are drawn as
// overlapping pools: drawn back at the pond's corners, reaching out in its bays.

class tile_map;

void draw_pond_banks(const tile_map& water);  // below that layer
