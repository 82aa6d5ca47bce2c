#pragma once

class map_generator;

// Tracks of excavators, and coal around its heaps, where yards of the works have no slabs.
void draw_ballast_yards(const map_generator& map);
