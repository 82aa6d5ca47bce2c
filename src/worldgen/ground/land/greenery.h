#pragma once
// What has grown over a way, in the order in which it is drawn. Rails run on through the grass and over the brooks.

#include "worldgen/ground/land/laid_picture.h"

#include <vector>

struct greenery {
    std::vector<laid_picture> below_rails, above_rails;
};
