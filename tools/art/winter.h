#pragma once
// Where snow lies on things. It is written into the opacity of a picture, a few steps below full, so that winter needs no
// pictures of its own. The game shows it while snow lies (`under_snow` in src/engine/graphics/shaders.cpp). Whatever is drawn
// over a marked pixel takes the mark away.

#include "canvas.h"

#include <string_view>

// Leaves and needles carry snow where the light falls, and are dulled by frost below.
rgba snow_on_leaf(rgba colour, double light);

// For the upper end of a picture that another one continues: no snow lies there, as on an edge.
rgba without_snow(rgba colour);

// Drifts on a roof, with bare stretches between them.
rgba snow_on_roof(rgba colour, int x, int y, std::uint32_t seed);

// Takes snow from a pixel that lies `depth` deep in the dark, from 0 to 1.
void shade_snow(canvas& c, int x, int y, double depth);

// Snow along the upper edges of whatever stands in the open; `group` is that of its sprite.
void snow_on_edges(canvas& c, std::string_view group);
