#pragma once
// Where many fires or vents lie side by side, a few of them lead, and the others are lower the farther away they are. So one sees
// one blaze instead of many fires. All of them are equally dangerous.

#include "engine/world/instance.h"

#include <cstdint>

enum class hazard_rank : std::uint8_t { fading, low, middle, leading };

// Depends on the places of all hazards of its kind. What ends by itself stays low, and whatever sparks leads.
hazard_rank rank_of_hazard(const instance& patch);
