/*
 * Marks out three rows of three stalls around the site's middle, each with two halves of a worn
 * place and one thing left behind.
 */
#include "worldgen/ground/places/market_stalls.h"

#include <array>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

// The frames of s_floor_market. Half a stall is as wide as a picture.
enum piece { half_a_place, pallet, apples, awnings };
constexpr double half_a_stall = 15;

}

void lay_market(const map_generator& map, const centrepiece_sites::site& where, std::vector<laid_part>& parts)
{
    constexpr std::array rows{-50.0, -6.0, 38.0}, stalls{-68.0, 0.0, 68.0};
    static const sprite_id pieces("s_floor_market");
    random_source looks = looks_of(where.middle + cell{5, 3});
    // Each piece is tested by itself, so a market at the edge of a square loses single pieces and
    // not whole stalls.
    const auto lay = [&](int frame, point from_middle) {
        const point place = where.middle.corner() + from_middle;
        if (is_bedding(map, cell_at(place), where.below))
            parts.push_back(whole_picture(pieces, frame, place, white));
    };
    // Each stall has left one thing, and equal ones lie far apart.
    constexpr std::array<int, 9> left_over{awnings, apples, pallet, apples, pallet, awnings + 1, pallet, awnings + 2, apples};
    // Nine stalls walk once around the nine entries from a random start: from 7 they take 7, 8, 0
    // and so on to 6. The number also moves on when a piece finds no ground.
    int number = int(looks.whole(0, int(left_over.size()) - 1));
    for (const double row : rows)
        for (const double stall : stalls) {
            const double shift = looks.real(-8, 8);
            for (const double half : {-half_a_stall, half_a_stall})
                lay(half_a_place, {stall + half, row});
            lay(left_over[std::size_t(number++) % left_over.size()], {stall + shift, row + looks.real(-2, 5)});
        }
}
