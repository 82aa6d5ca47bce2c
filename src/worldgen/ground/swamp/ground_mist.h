#pragma once
// The swamp's knee-deep mist, which lies in a few broad banks. Each row of cells in view is an instance at the depth of its row
// and draws the strip of all banks that lies there, so that the mist hides the feet of what stands behind it and nothing of what
// stands in front.

#include "engine/world/instance.h"

#include <vector>

class ground_mist : public instance {
public:
    void on_end_step() override;
    void on_draw() const override;

    int number = 0;  // it shows the visible row whose number, modulo the count of instances, is this one

private:
    void draw_strip(point corner, double variant) const;  // of the bank whose upper left corner that is

    int row_ = -1;
    std::vector<double> thickness_;  // from 0 to 1, by column
};

void create_ground_mist();
