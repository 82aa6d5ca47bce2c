#pragma once
// Where people live in the camp and in the forest, the dirt of their yards shows paths, ruts, ash and straw, and flowers
// stand along its edge.

#include "worldgen/steps/cells.h"

class map_generator;

// In the forest, people have trodden the ground around their houses and cleared it of trees.
bool is_yard_in_the_woods(const map_generator& map, worldgen::cell c);

void draw_trodden_yards(const map_generator& map, const worldgen::cell_area& view);
