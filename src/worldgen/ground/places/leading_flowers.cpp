/*
 * Turns a place or a scene's colour into a kind of flower and its frame.
 */
#include "worldgen/ground/places/leading_flowers.h"

#include "worldgen/ground/land/landscape.h"

#include <array>
#include <iterator>

using namespace worldgen;

flowers_of_a_colour flowers_in(leading_colour colour)
{
    using enum flower_field::bloom;
    constexpr int few = 1, many = 2;  // people would get lost among many poppies
    // Indexed by the value of `leading_colour`, so entries must keep its order; the assert checks
    // only their number.
    constexpr flowers_of_a_colour by_colour[]{
        {cornflowers, many}, {yarrow, many}, {poppies, few}, {tansy, many}, {willowherb, many}};
    static_assert(std::size(by_colour) == leading_colours);
    return by_colour[std::size_t(colour)];
}

flower_field::bloom bloom_that_leads(point place)
{
    using enum flower_field::bloom;
    constexpr std::array by_drift{lupins, poppies, yarrow};
    // Halving the place makes each drift twice as long as in the landscape itself. Its kind must
    // be 0, 1 or 2.
    constexpr double stretched = 0.5;
    return by_drift[std::size_t(flowers_at(place * stretched).kind)];
}

int flowers_that_lead(point place)
{
    return flower_field::frame_of(has_wide_meadows() ? flowers_in(flowers_around(place)).kind : bloom_that_leads(place));
}
