#pragma once
// How the swamp's land and its light differ from place to place, besides landscape.h.

#include "worldgen/ground/land/landscape.h"

#include <array>

namespace worldgen {

// From hollows where a carpet of moss floats over moss on firm ground to sunny sedge. Mud lies around the pools in that carpet.
// Dry paths wind through all of it but the deepest hollows.
enum class moorland { mud, carpet, moss, sedge, path };
moorland moorland_at(point place);

// How far the nearest bank of a shallow pool is, in pixels up or down. It is negative on land. The pools wind through hollows,
// join and widen, and lie `pool_width` times as far across.
constexpr double pool_width = 1.8;
double depth_of_pool(point place);

flower_drift flowers_of_bog(point place);

// Light falls slowly from bright to dark green, so that each view has a sunny side and a shady one: from 0 in the shade to 1 in
// the sun. Moss, soil and flowers all ask here.
double sun_on_moor(point place);
constexpr int tones_of_moor = 5;  // from damp hollows to dry rises in the sun
extern const std::array<colour, tones_of_moor> tints_of_moor;
int tone_of_moor(point place);
colour tint_of_moor(point place);
colour tint_of_small_rocks(point place);  // which have taken on the colour of the moss

}
