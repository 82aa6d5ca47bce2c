#pragma once
// Those whom the player talks to stand in a way of their own, drawn whole: the dialogue shows them eight times as large.

#include "canvas.h"

#include <optional>

// A frame of the four of standing, with its edge; none for a look without a pose.
std::optional<canvas> own_pose(std::string_view look, int frame);
