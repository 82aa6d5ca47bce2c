#pragma once

class map_generator;

// Behind each motel with open land there lies a dry pool, and slabs lead to it around the house.
void draw_motel_gardens(const map_generator& map);
