#pragma once

class map_generator;

// Signs as large as a lorry, heaps that have run out, smashed slabs and tracks of excavators, on wide yards.
void draw_yard_composition(const map_generator& map);

// Around the heaps of coal that stand in view.
void draw_coal_dust();
