#pragma once

class map_generator;

// Orel's men have laid looted carpets before his house and around their fires, whose soot has darkened the yard.
void draw_outpost_yard(const map_generator& map);
