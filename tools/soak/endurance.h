#pragma once
// Sittings that play on and on. They throw `fatal_error` on a fault in the log, on being stuck and on memory that keeps growing.

#include "sittings.h"

#include "world/location.h"

#include <optional>
#include <string>

// A round for each seed: conductor, raid, doctor, barman. Odd seeds are hardy, and go the long way.
void play_raids(sitting part, std::optional<area_id> only_map = {});

// Keys and buttons at random, in the hub and on the maps that the seed leads to.
void play_at_random(std::uint32_t seed, int frames);

// Caches fill at first; what comes on top of that is a leak. To be asked in the hub, where no map takes up memory.
class memory_watch {
public:
    void check();
    std::string text() const;

private:
    int checks_ = 0;
    double settled_ = 0, last_ = 0;  // megabytes
};
