#pragma once
// Stamps building templates into the room: their instances and, in a raid, their cells of the map's grids and tile layers.
// Origins are cells of 16 px. A stamp draws no random number itself; a missing or damaged template is a building error.

#include "core/geometry.h"

#include <optional>
#include <string_view>

class instance;

// Each way out of the template leads to `inside_target`, and gets a way in at the caller: at its door when it is a building.
void building_deserialize(
    std::string_view name, int cx, int cy, std::optional<point> inside_target = {}, const instance* caller = nullptr);

// Also marks the interior and its margin as taken, and gives them the light level.
void building_deserialize_indoor(std::string_view name, int cx, int cy, int margin, int light, int width, int height,
    std::optional<point> inside_target = {}, const instance* caller = nullptr);
