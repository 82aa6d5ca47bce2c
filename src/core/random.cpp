/*
 * Scales a 64-bit draw to a range of whole numbers and holds two shared sources, kept apart so
 * that draws from one don't shift the other.
 */
#include "core/random.h"

#include <algorithm>
#include <utility>

std::int64_t random_source::whole(std::int64_t from, std::int64_t to)
{
    if (from > to)
        std::swap(from, to);
    const auto count = static_cast<std::uint64_t>(to) - static_cast<std::uint64_t>(from) + 1;
    // For 1 to 6, `count` is 6, and a draw of 2^63 gives a high half of 3, so the result is 4.
    const auto share = static_cast<unsigned __int128>(next()) * count;  // the high half is spread evenly over 0 to count - 1
    return from + static_cast<std::int64_t>(static_cast<std::uint64_t>(share >> 64));
}

random_source& game_random()
{
    static random_source source;
    return source;
}

random_source& cosmetic_random()
{
    static random_source source(0x5eed);
    return source;
}
