#pragma once
// What the large, flat figures on the power plant's yards and on its open land have in common.

#include "weathering.h"

constexpr double flat = 0.62;  // how much lower than wide a circle lies
constexpr rgba soot = mix(khaki[0], stone[1], 0.5), pale = mix(linen[4], khaki[5], 0.4), gold = mix(brass[4], khaki[4], 0.45);

// From -0.5 to 0.5, for edges that are no smooth line.
inline double ragged(int x, int y, double size, std::uint32_t seed) { return hills(x, y, size, seed) - 0.5; }
