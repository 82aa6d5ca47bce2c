#pragma once
// Measures texts as they were drawn against what they were drawn on.

#include "engine/graphics/recording.h"

#include <span>
#include <string>
#include <vector>

constexpr rectangle whole_screen{0, 0, 1920, 1080};  // screens are laid out on it

std::vector<std::vector<drawn>> drawn_screens();  // the calls of each screen that is open

// A sentence for each text that leaves the screen or the side of its scroll box, sticks out of the frame, button or panel under
// it, ends under a panel beside it, or runs into another text. The calls are those of one screen, in their order.
std::vector<std::string> find_misfits(std::span<const drawn> calls, const rectangle& screen);
