#pragma once
// What becomes of a picture's tint in coloured light.

#include "core/geometry.h"

// White light changes nothing.
constexpr colour in_light(colour tint, colour light)
{
    return rgb(red(tint) * red(light) / 255, green(tint) * green(light) / 255, blue(tint) * blue(light) / 255);
}
