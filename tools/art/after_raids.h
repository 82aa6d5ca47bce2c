#pragma once
// The places of the Zone once more, after a raid. The middle stays calm for the result, and what matters stands at the sides.

#include "canvas.h"

// 480 x 270 px. Whoever survived is seen there; of whoever did not, a helmet and a scarf are left.
canvas view_after_raid(std::string_view place, bool survived);
