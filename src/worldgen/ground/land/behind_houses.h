#pragma once
// Where houses, and whatever else is wider than a tree, hide the ground. What shines there by night would light their fronts.

#include "core/geometry.h"

#include <vector>

class ground_behind_houses {
public:
    explicit ground_behind_houses(const rectangle& view);

    // For whatever may shine into the view. At the edge of a house, one still sees some of a group of plants.
    bool contains(point place) const;

private:
    std::vector<rectangle> hidden_;
};
