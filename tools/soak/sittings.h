#pragma once
// A long run is a row of seeds, cut into sittings. Each sitting is a new game in a process of its own, so that it depends on its
// seeds alone, and a crash or a hang costs no more than that sitting.

#include <cstdint>
#include <functional>
#include <string>

struct sitting {
    std::uint32_t first_seed = 1;
    int seeds = 1;
};

// `play` fails by `fatal_error`. Returns how many seeds lay in sittings that were sound.
int play_sittings(sitting all, int seeds_a_sitting, int jobs, const std::function<void(sitting)>& play);

// Unless this is called again in time, the process counts as hung and is ended.
void expect_progress(unsigned within_seconds = 600);

std::string how_it_ended(int wait_status);
void say(const std::string& line);  // whole, whatever the other processes print

// Draw handlers change nothing and take most of a frame's time, so most frames go without them. Until the game starts again.
void draw_now_and_then();
