#pragma once
// Cars, lorries and buses that were left behind, for whatever the ground shows of them.

#include "core/geometry.h"
#include "worldgen/steps/cells.h"

#include <vector>

struct wreck {
    point foot;  // the middle of the ground that it covers
    double half_length = 0;
    bool is_overgrown = false;  // it has stood there so long that no trace leads to it

    bool is_long() const { return half_length > 40; }  // a lorry or a bus
};

// From the far ones to the near ones.
std::vector<wreck> wrecks_in(const worldgen::cell_area& area);
