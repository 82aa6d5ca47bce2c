#pragma once
// What years of traffic and digging have left on paving.

#include "ground_pattern.h"

// Cracks that wander over several slabs.
void fissures(canvas& pattern, int count, std::uint32_t seed, rgba deep, rgba every_other);
// Two tyres have braked, and left rubber.
void skid(canvas& pattern, int x, int y, int length, double bend);
void oil(canvas& pattern, int x, int y, int width);

// Grass that has spread over slabs or asphalt: two broad tones with single tufts on them. Its rim is dark. It repeats after
// `period` px from left to right.
rgba turf_on_paving(int x, int y, int period, bool is_sunny, bool is_rim);
