#pragma once
// The lists of sounds that shooting and walking draw from.

#include "core/value.h"
#include "engine/world/tiles.h"

#include <span>
#include <vector>

std::span<const asset_id> bullet_hit_flesh();
std::span<const asset_id> bullet_hit_near();
std::span<const asset_id> bullet_impact(int material);  // a number of the decor table; 0 and unknown ones are silent
asset_id any_sound_of(std::span<const asset_id> sounds);
std::vector<asset_id> numbered_sounds(std::string_view stem, int count);  // "snd_drip", 5: snd_drip1 to snd_drip5

enum class footstep_material : int { concrete, wood, metal };
footstep_material grid_footstep(tile floor);  // of an indoor floor tile
