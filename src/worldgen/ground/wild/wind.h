#pragma once
// The wind over the land, whose gusts run through the grass and the crowns of trees.

#include "core/geometry.h"

struct scenery_piece;

struct land_wind {
    double speed = 0, offset = 0, incline = 0, pattern = 0;  // as in the data of the weather
};
land_wind wind_over_the_land();  // an emission brings a storm

// Draws trees that lean in the gusts: by whole pixels, and the more, the higher above the foot. So they never swim against the
// ground while the view moves, and the foot stands still.
class crowns_in_wind {
public:
    crowns_in_wind();
    void draw(const scenery_piece& tree, double opacity = 1) const;

private:
    static constexpr double full_height = 80;  // px above the foot

    double time_;
    double farthest_ = 0;  // how many px a picture leans at its full height
};

void draw_still(const scenery_piece& plant, double opacity = 1);  // for what no wind moves
