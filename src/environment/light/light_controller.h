#pragma once
// Keeps the clock going, and lays the darkness of the hour, the weather and the place over the room, less what lights take away.

#include "engine/graphics/surfaces.h"
#include "engine/world/instance.h"

class light_controller : public instance {
public:
    void on_step() override;
    void on_draw() const override;

    double darkness_now = 0;  // of hour and weather; it follows them slowly

private:
    mutable owned_surface surface_light_, surface_glow_;  // as large as the view: the dark that is left, the light's own shine
};
