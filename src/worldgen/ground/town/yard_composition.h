#pragma once

class map_generator;

// Signs as large as a lorry and heaps that have run out flat, on wide yards. They end where the slabs do.
void draw_yard_composition(const map_generator& map);
