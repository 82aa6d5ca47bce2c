#include "worldgen/ground/places/market_stalls.h"

#include <array>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

// The frames of s_floor_market. Half a stall is as wide as a picture.
enum piece { half_a_place, pallet, apples, awnings };
constexpr int colours = 3;
constexpr double half_a_stall = 15;

}

void lay_market(const map_generator& map, const centrepiece_sites::site& where, std::vector<laid_part>& parts)
{
    constexpr std::array rows{-50.0, -6.0, 38.0}, stalls{-68.0, 0.0, 68.0};
    constexpr double with_awning = 72, with_pallet = 45, with_apples = 34;
    static const sprite_id pieces("s_floor_market");
    random_source looks = looks_of(where.middle + cell{5, 3});
    const auto lay = [&](int frame, point from_middle) {
        const point place = where.middle.corner() + from_middle;
        if (is_bedding(map, cell_at(place), where.below))
            parts.push_back(whole_picture(pieces, frame, place, white));
    };
    int colour = int(looks.whole(0, colours - 1));  // each row has its own
    for (const double row : rows) {
        for (const double stall : stalls) {
            const double shift = looks.real(-3, 3);
            for (const double half : {-half_a_stall, half_a_stall})
                lay(half_a_place, {stall + half, row});
            if (looks.chance(with_pallet))
                lay(pallet, {stall + half_a_stall + shift, row + 2});
            if (looks.chance(with_awning))
                lay(awnings + colour, {stall - half_a_stall + shift, row - 3});
            if (looks.chance(with_apples))
                lay(apples, {stall + shift * 3, row + 15});
        }
        colour = (colour + 1) % colours;
    }
}
