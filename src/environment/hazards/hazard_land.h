#pragma once
// Where the land around anomalies lies.

#include "engine/graphics/draw.h"
#include "engine/world/instance.h"

#include <cstdint>
#include <vector>

// False where the land would cover water or rock.
bool hazard_land_has_room(point place);
// Nor may what lies around it reach into a pond.
bool is_dry_hazard_land(point place);

point middle_of_hazard(const instance& patch);

// Fire and gas that end by themselves leave the soil as it is.
bool hazard_lasts(const instance& patch);

// Tells whether a picture of the land is still true: it changes when a lasting hazard of that kind is added or ends.
std::uint64_t stamp_of_lasting_hazards(kind_id kind);

constexpr int soil_shapes = 4;  // of each size that s_fuming_soil has

// The view, and beside it what can reach into it from `beyond` px away.
rectangle around_view(sprite_id picture, double beyond);
