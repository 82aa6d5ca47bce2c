#pragma once
// Stamps building templates into the room: their instances and, in a raid, their cells of the map's grids and tile layers.
// `cx` and `cy` are the cell of 16 px where the template's upper left corner comes to lie. Stamping draws no random number
// itself. A missing or damaged template stops the game with a building error.

#include "core/geometry.h"

#include <optional>
#include <string_view>

class instance;

// Each `way_out` of the template leads to `inside_target`. The way in is created at `caller`: at its door when it is a
// building.
void building_deserialize(
    std::string_view name, int cx, int cy, std::optional<point> inside_target = {}, const instance* caller = nullptr);

// Also marks the interior and its margin as taken, and gives them the light level.
void building_deserialize_indoor(std::string_view name, int cx, int cy, int margin, int light, int width, int height,
    std::optional<point> inside_target = {}, const instance* caller = nullptr);
