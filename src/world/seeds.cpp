/*
 * Seeds the game's random source, first from the clock or a fixed number, then with a seed for the
 * room. `choose_map_seed` draws from that same source, so `seed_from_clock` decides which seed
 * comes out.
 */
#include "world/seeds.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "core/random.h"
#include "world/location.h"

#include <chrono>
#include <cstdlib>
#include <optional>
#include <utility>

namespace {

struct seed_sources {
    std::optional<random_source> in_place_of_clock;
    std::optional<std::uint32_t> next_raid;
};
run_state<seed_sources> sources;
room_state<std::uint32_t> seed_of_room;

std::uint32_t read_clock()
{
    if (sources->in_place_of_clock)
        return static_cast<std::uint32_t>(sources->in_place_of_clock->next());
    const char* const fixed = std::getenv("MORVAST_SEED");
    if (!fixed)
        return static_cast<std::uint32_t>(std::chrono::system_clock::now().time_since_epoch().count());
    const auto seed = static_cast<std::uint32_t>(std::strtoul(fixed, nullptr, 10));
    // The later numbers come from the inverted seed, so this source doesn't start out like the
    // game's own, which gets `seed` itself: 1 becomes 4294967294.
    sources->in_place_of_clock.emplace(~seed);
    return seed;
}

}

void seed_from_clock() { game_random().seed(read_clock()); }

void choose_map_seed()
{
    // Only a raid room takes the waiting seed, and taking it empties it. A hub room in between
    // leaves it for the raid.
    const auto given = is_in_raid() ? std::exchange(sources->next_raid, std::nullopt) : std::nullopt;
    *seed_of_room = given ? *given : static_cast<std::uint32_t>(game_random().whole(0, 0xffffffff));
    trace("Map seed chosen = ", *seed_of_room);
    game_random().seed(*seed_of_room);
}

std::uint32_t map_seed() { return *seed_of_room; }
void set_next_raid_seed(std::uint32_t seed) { sources->next_raid = seed; }
