#pragma once
// Pictures of maps and of single templates, a pixel for a pixel, as the game draws them in daylight.

#include "survey.h"

#include <optional>
#include <span>
#include <string>

// The outdoor map, or that part of the room. False when the file can't be written.
bool picture_map(map_survey& game, area_id area, std::uint32_t seed, const std::string& file, std::optional<rectangle> part);

// FOLDER/NAME.png for each site and interior whose name begins with one of the prefixes, built on that map. Layouts are left out.
bool picture_templates(map_survey& game, area_id area, const std::string& folder, std::span<char* const> prefixes);
