#pragma once
// Glowing fungi and moon flowers, which open at night and light the ground around them without showing anybody. They stand in
// groups at the foot of trees and in the open, with dark land between them.

#include "core/geometry.h"

#include <vector>

enum class night_plant { caps, moon_flowers, caps_on_ash, hidden_in_the_wood };  // of the last, one sees only the light

struct night_group {
    point place;
    night_plant kind;
};
std::vector<night_group> night_growth_around(const rectangle& area);

void draw_night_growth();
