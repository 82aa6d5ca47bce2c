#pragma once
// What lights the power plant's ground in the dark. Its places become known when the land around them is painted, piece by piece.

#include "core/find.h"
#include "core/geometry.h"

#include <algorithm>
#include <iterator>
#include <vector>

class shining_places {
public:
    void add(point place)
    {
        if (!contains(known_, place))
            known_.push_back(place);
    }

    // Those whose light may reach into the area.
    std::vector<point> around(const rectangle& area) const
    {
        constexpr double reach = 64;
        const rectangle lit = area.grown(reach);
        std::vector<point> found;
        std::ranges::copy_if(known_, std::back_inserter(found), [&](point place) { return lit.contains(place); });
        return found;
    }

private:
    std::vector<point> known_;
};
