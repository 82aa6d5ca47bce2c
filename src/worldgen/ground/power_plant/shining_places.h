#pragma once
// What lights the power plant's ground in the dark. Its places become known when the land around them is painted, piece by piece.

#include "core/geometry.h"

#include <algorithm>
#include <iterator>
#include <vector>

class shining_places {
public:
    void add(point place)
    {
        if (std::ranges::find(known_, place) == known_.end())
            known_.push_back(place);
    }

    // Those whose light may reach into the area.
    std::vector<point> around(const rectangle& area) const
    {
        constexpr double reach = 64;
        const rectangle lit{area.left - reach, area.top - reach, area.right + reach, area.bottom + reach};
        std::vector<point> found;
        std::ranges::copy_if(known_, std::back_inserter(found), [&](point place) { return lit.contains(place); });
        return found;
    }

private:
    std::vector<point> known_;
};
