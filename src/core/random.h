#pragma once
// Random numbers that are the same on every machine. They come from splitmix64, and the ranges are worked out here, as those
// of the standard library differ between compilers. Every call draws exactly one number, also for a range with
// one value, so that the numbers after it stay the same. Only a pick from nothing draws none.

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>

class random_source {
public:
    explicit random_source(std::uint32_t seed = 0) { this->seed(seed); }

    void seed(std::uint32_t seed) { state_ = seed; }

    std::uint64_t next()
    {
        std::uint64_t z = (state_ += 0x9e3779b97f4a7c15u);
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
        z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
        return z ^ (z >> 31);
    }

    double unit() { return static_cast<double>(next() >> 11) * 0x1.0p-53; }  // from 0 to below 1
    double real(double below) { return unit() * below; }
    double real(double from, double to) { return from + unit() * (to - from); }
    std::int64_t whole(std::int64_t from, std::int64_t to);  // both ends included, in either order

    // True with this chance in percent.
    bool chance(double percent) { return real(100) <= percent; }

    // An element of a list; draws nothing from an empty one and gives null.
    template <typename List> auto pick(List& list) -> decltype(&*std::begin(list))
    {
        const auto count = static_cast<std::int64_t>(std::size(list));
        return count ? &*std::next(std::begin(list), whole(0, count - 1)) : nullptr;
    }

    // Picks an element whose chance is its share of all weights, in one draw. Gives null, without a draw, when none is above 0.
    template <typename List, typename Weight> auto pick_weighted(List& list, Weight weight_of) -> decltype(&*std::begin(list))
    {
        double total = 0;
        for (auto& element : list)
            total += std::max<double>(0, std::invoke(weight_of, element));
        if (!(total > 0))
            return nullptr;
        double left = real(total);
        decltype(&*std::begin(list)) chosen = nullptr;
        for (auto& element : list) {
            const double weight = std::invoke(weight_of, element);
            if (weight > 0 && left >= 0) {
                chosen = &element;
                left -= weight;
            }
        }
        return chosen;
    }

private:
    std::uint64_t state_ = 0;
};

// The source for what the rules of the game decide. It is seeded for each map. The AI of people has sources of its own, one for
// each NPC (ai/profile/random_stream.h).
random_source& game_random();

// The source for what only the eye and ear notice, such as sparks, sprite variants, tips and sounds. The game never seeds it.
// The ground is drawn with sources of its own, which depend on the map's seed (worldgen/ground/land/cell_looks.h).
random_source& cosmetic_random();
