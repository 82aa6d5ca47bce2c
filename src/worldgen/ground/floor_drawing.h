#pragma once
// What lies flat on the outdoor ground, drawn cell by cell for the view: a few hundred quads from one page.

#include "engine/world/instance.h"

class map_generator;

void draw_floor_detail(const map_generator& map);  // earth, concrete, leaves

class snow_draw : public instance {
public:
    void on_create() override { depth = 125; }  // over roads and rails, under the shadows
    void on_draw() const override;
};
