#pragma once
// The random numbers of one NPC. Its seed gives the same choices again, whatever else happens on the map, so the order and the
// number of draws are part of its behaviour.

#include <cmath>
#include <cstdint>

namespace ai {

struct random_stream {
    static constexpr std::int64_t multiplier = 16807, modulus = 2147483647;  // Park and Miller's
    std::int64_t state = 1;
};

inline bool is_seed(double seed) { return seed >= 1 && seed < random_stream::modulus && seed == std::floor(seed); }

}

inline ai::random_stream ai_profile_rng(double seed) { return {ai::is_seed(seed) ? static_cast<std::int64_t>(seed) : 1}; }

// Above 0 and below 1.
inline double ai_profile_random(ai::random_stream& rng)
{
    rng.state = rng.state * rng.multiplier % rng.modulus;
    return static_cast<double>(rng.state) / rng.modulus;
}

inline double ai_random_range(ai::random_stream& rng, double low, double high)
{
    return low + (high - low) * ai_profile_random(rng);
}

// No number is drawn for a chance of 1 or 0.
inline bool ai_random_chance(ai::random_stream& rng, double chance)
{
    return chance >= 1 || (chance > 0 && ai_profile_random(rng) < chance);
}
