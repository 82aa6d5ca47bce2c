#pragma once
// Fences come in stretches of some cells that follow one another, over which creepers spread.

#include "canvas.h"
#include "palette.h"

#include <cstdint>

namespace fencing {

inline constexpr int stretch = 8, period = stretch * cell;
inline constexpr int foot = 27;  // of a fence, from the upper edge of its picture

inline constexpr rgba cast = mix(mix(stone[3], stone[4], 0.35), khaki[3], 0.3);  // the concrete of its panels

// Leaves that have climbed a part of the fence, up to `height` px. `along` is the place of the picture's first pixel in the
// stretch.
void creepers(canvas& c, int x, int width, int along, int height, std::uint32_t seed);

}
