#pragma once
// Where snow lies on things. It is written into the opacity of a picture, a few steps below full, so that winter needs no pictures
// of its own. The game shows it while snow lies (`under_snow` in src/engine/graphics/shaders.cpp).

#include "canvas.h"

#include <string_view>

void mark_snow(canvas& c, std::string_view group);
