#pragma once

class map_generator;

// Is a cell paved? The yards of the power plant have slabs where other maps have gravel, and those of the works end along joints.
bool has_slabs(const map_generator& map, int column, int row);
