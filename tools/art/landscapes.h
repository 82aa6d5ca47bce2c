#pragma once
// Painted views of the places of the Zone, 480 x 270 like the world.

#include "canvas.h"

// Of an area by its name, or the "menu".
canvas landscape(std::string_view place);
