#pragma once

class map_generator;

// Veins and slime on the ground, which join the lumps of flesh around a nest.
void draw_flesh_veins(const map_generator& map);
