#pragma once

#include "core/geometry.h"

// "[Space] Continue", or the gamepad's button before the word, centred on a point.
struct prompt_look {
    double scale = 1;
    colour tint = 0xffffff;
    double alpha = 1;
};
rectangle continue_prompt_area(point centre, const prompt_look& look = {});
void draw_continue_prompt(point centre, const prompt_look& look = {});
