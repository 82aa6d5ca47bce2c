#pragma once

class map_generator;

// Squatters have laid looted carpets before their homes, and scrap dealers below what they sell. In Orel's outpost they also lie
// around the fires, whose soot has darkened the yard.
void draw_squatters_yards(const map_generator& map);
