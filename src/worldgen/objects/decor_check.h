#pragma once

class decor;
class map_generator;

namespace worldgen {

// Does a scattered piece suit the place where it fell? It may move a little. Returns the decor id that belongs there: its own,
// another one, or 0 for nothing.
int check_scattered_decor(decor& piece, const map_generator& map);

}
