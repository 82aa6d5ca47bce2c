#pragma once
// What the people of the flats have left on the lawns between them: a large chessboard, a drying yard, rows of roses or
// a football pitch.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_courtyards(const map_generator& map);
bool lies_in_a_courtyard(const map_generator& map, worldgen::cell c);
