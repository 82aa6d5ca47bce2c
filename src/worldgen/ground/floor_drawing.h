#pragma once
// Draws the outdoor ground. Earth, concrete and leaves are drawn anew in each frame, cell by cell for the view: hundreds of
// quads from one texture page. Snow has four layers of them, so it is painted once, into the chunks of a room picture.
// What is a subject of its own, such as paving or ponds, has a file of its own, and is drawn from here in its order.

#include "engine/graphics/room_pictures.h"
#include "engine/world/instance.h"

#include <memory>

class map_generator;

void draw_floor_detail(const map_generator& map);  // earth, concrete, leaves

// Draws what lies over roads and rails: snow, and the water on the roads of the power plant. While snow lies, it also chooses the
// shader that shows it on whatever stands there.
class snow_draw : public instance {
public:
    void on_create() override;
    void on_draw() const override;
    ~snow_draw() override;

private:
    std::unique_ptr<room_picture> cover_;
};
