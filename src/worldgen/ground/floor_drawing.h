#pragma once
// What lies flat on the outdoor ground, drawn cell by cell for the view: a few hundred quads from one page.

#include "engine/graphics/room_pictures.h"
#include "engine/world/instance.h"

#include <memory>

class map_generator;

void draw_floor_detail(const map_generator& map);  // earth, concrete, leaves

class snow_draw : public instance {
public:
    void on_create() override;
    void on_draw() const override;

private:
    std::unique_ptr<room_picture> cover_;
};
