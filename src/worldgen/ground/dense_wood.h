#pragma once
// The trees on top of the rock. They are only drawn: nobody can go there. All of them are one batch, which writes depth, so that
// they cover whoever stands behind them.

#include "engine/world/instance.h"

#include <vector>

class dense_wood : public instance {
public:
    void on_create() override;
    void on_draw() const override;

private:
    struct tree {
        point foot;
        int frame;
        colour tint;
    };

    std::vector<std::vector<tree>> rows_;  // by the row of cells that they stand in
};
