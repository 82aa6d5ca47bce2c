#pragma once
// Where a market was, rows of stalls have left their marks on a square.

#include "worldgen/ground/places/centrepiece_parts.h"

void lay_market(const map_generator& map, const centrepiece_sites::site& where, std::vector<laid_part>& parts);
