#pragma once
// Things that shine without an instance of their own are found in the pictures of the scenery. Crystals light the ground and what
// stands around them, also by day, so rubble or a wreck that crystals have grown through shines as well. Windows and signs of
// houses do so at night.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

#include <vector>

struct scenery_light {
    point place;
    double reach = 0;
};

std::vector<scenery_light> crystals_around(const rectangle& area);

// `which` is the list of windows or of signs.
std::vector<scenery_light> house_lights_around(const rectangle& area, std::vector<lit_spot> sprite_facts::*which);

// Does a house, a car or the like stand before that place? What glows there would light its front.
bool is_hidden_by_scenery(point ground);

// The light of something that glows, in clear steps around it. `reach` is at most 64.
void draw_light_in_steps(point place, double reach, colour tint);

void draw_crystal_light_on_ground();  // by day; the light controller adds what is seen in the dark
