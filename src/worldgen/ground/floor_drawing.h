#pragma once
// Draws the outdoor ground. Earth, concrete and leaves are drawn anew in each frame, cell by cell for the view: hundreds of
// quads from one texture page. Snow has four layers of them, so it is painted once, into the chunks of a room picture.

#include "engine/graphics/room_pictures.h"
#include "engine/world/instance.h"

#include <memory>

class map_generator;

void draw_floor_detail(const map_generator& map);  // earth, concrete, leaves

class snow_draw : public instance {
public:
    void on_create() override;
    void on_draw() const override;
    ~snow_draw() override;

private:
    std::unique_ptr<room_picture> cover_;
};
