#pragma once

class decor;
class map_generator;

namespace worldgen {

// Checks whether a scattered piece of scenery suits its place, and may move it a little. Returns the decor id that belongs
// there: its own, another one, or 0 for nothing.
int check_scattered_decor(decor& piece, const map_generator& map);

}
