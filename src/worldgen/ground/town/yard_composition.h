#pragma once

class map_generator;

// Signs as large as a lorry, heaps that have run out and smashed slabs, on wide yards of the works.
void draw_yard_composition(const map_generator& map);
