#pragma once
// Large areas of one colour on the clearings of forest and prologue: tall grass in the sun, moss in the shade, and ferns and
// fallen leaves along the wood. They follow the wood and the light of wood_light.h; maps with glades have glades.h instead.

#include "worldgen/steps/cells.h"

class map_generator;

// The order is that of the pictures in s_floor_tuft.
enum class wood_carpet { moss, leaves, meadow, hay, ferns, none };
// Each has as many, from thin to full. The first of leaves are single ones, which lie along an edge, and the first of others
// torn.
constexpr int tufts_of_a_carpet = 8, loose_leaves = 3, torn_tufts = 2;
bool has_carpets(const map_generator& map);
wood_carpet carpet_on(const map_generator& map, worldgen::cell c);
bool is_under_carpet(const map_generator& map, worldgen::cell c);  // so that no soil is seen there

// Is the grass of a clearing hay? Single tongues of dead soil don't part a meadow.
bool is_withered_meadow(point place);

void draw_carpets(const map_generator& map, const worldgen::cell_area& view);
