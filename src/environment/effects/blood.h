#pragma once

#include "engine/world/instance.h"

// Makes a splash, and drops that slide some way in directions between the two.
void part_create_blood(point place, double min_dir, double max_dir, int amount);

// A drop of blood, which becomes a stain on the ground after five seconds.
class blood : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
    void on_step() override;
    void on_destroy() override;

    double spd = 0, min_dir = 0, max_dir = 0;
};
