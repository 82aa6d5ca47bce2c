#pragma once

class map_generator;

// Tracks of excavators, flowers, and coal around its heaps, where yards have no slabs.
void draw_ballast_yards(const map_generator& map);
