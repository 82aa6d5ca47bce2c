#pragma once
// The middle of the city's squares and lawns: a star of stones, a dry fountain, a bed of roses, a field of poppies. In clearings
// of the woods it is the floor of a house, a garden or a labyrinth. Each stretch of a map has one at most, where there is most
// room.

#include "worldgen/ground/places/centrepiece_sites.h"

void draw_centrepieces(const map_generator& map, bedding below);
bool lies_in_a_centrepiece(const map_generator& map, worldgen::cell c);
