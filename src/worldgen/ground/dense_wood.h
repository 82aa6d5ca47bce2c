#pragma once
// The trees on top of the rock. They are only drawn: nobody can go there. All of them are one batch, which writes depth, so that
// they cover whoever stands behind them.

#include "engine/world/instance.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

class dense_wood : public instance {
public:
    void on_create() override;
    void on_draw() const override;

private:
    struct plant {
        point foot;
        int frame;
        colour tint;
        double over;  // how much nearer than its foot it is drawn
    };

    void plant_tree(const map_generator& map, worldgen::cell c, random_source& looks);
    void plant_edge(const map_generator& map, worldgen::cell c, random_source& looks);

    std::vector<std::vector<plant>> rows_;  // by the row of cells that they stand in
};
