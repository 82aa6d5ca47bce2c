#pragma once

#include "environment/effects/particle_registry.h"

struct particle_row {
    particle_slot slot;
    particle_type type;
    int amount = 0;
    double depth = -15910;  // above the roofs, below the darkness
};

std::vector<particle_row> particle_table();
