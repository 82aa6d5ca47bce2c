#pragma once
// Measures texts as they were drawn against what they were drawn on.

#include "engine/graphics/recording.h"

#include <span>

// A sentence for each text that leaves the screen or the side of its scroll box, sticks out of the frame, button or panel under
// it, or runs into another text. The calls are those of one screen, in their order.
std::vector<std::string> find_misfits(std::span<const drawn> calls, const rectangle& screen);
