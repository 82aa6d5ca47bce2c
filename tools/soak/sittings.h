#pragma once
// A long run is a row of seeds, cut into sittings. Each sitting is a new game in a process of its own, so that it depends on its
// seeds alone.

#include <cstdint>
#include <functional>

struct sitting {
    std::uint32_t first_seed = 1;
    int seeds = 1;
};

// `play` fails by `fatal_error`. Returns how many seeds lay in sittings that were sound.
int play_sittings(sitting all, int seeds_a_sitting, int jobs, const std::function<void(sitting)>& play);

// Draw handlers change nothing and take most of a frame's time, so most frames go without them. Until the game starts again.
void draw_now_and_then();
