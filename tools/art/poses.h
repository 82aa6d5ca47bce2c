#pragma once
// People whom the player talks to are drawn whole, each in a pose of its
// own, because the dialogue shows them eight times as large.

#include "canvas.h"

#include <optional>

// A frame of the four of standing, with its edge; none for a look without a pose.
std::optional<canvas> own_pose(std::string_view look, int frame);
