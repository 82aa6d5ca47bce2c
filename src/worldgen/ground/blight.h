#pragma once
// Where the poison has soaked into the land. It only changes how a map looks. Ground, grass and trees all ask here, so they
// wither in the same places.

#include "core/geometry.h"

namespace worldgen {

enum class blight { none, fringe, withered, mire };

// Depends on the map's seed and the place alone. About a third of a map is withered or worse.
blight blight_at(point place);

// Healthy ground comes in three kinds, which lie in patches: 0 in hollows, 1 mostly, 2 where it is dry.
int lie_at(point place);

// On poor soil, grass stands in clumps some 12 px wide.
bool in_clump(point place);

}
