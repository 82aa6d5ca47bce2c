#pragma once

class map_generator;

// Signs as large as a lorry, heaps that have run out and smashed slabs, on wide yards.
void draw_yard_composition(const map_generator& map);

// Large figures that tell what the power plant's yards were for.
void draw_plant_yards(const map_generator& map);

// Tracks of excavators, and coal around its heaps, where yards of the works have no slabs.
void draw_ballast_yards(const map_generator& map);
