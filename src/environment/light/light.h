#pragma once
// Lights take darkness away where they stand and lay their colour over what is left.

#include "engine/graphics/surfaces.h"
#include "engine/world/instance.h"

class light : public instance {
public:
    void on_create() override;
    void on_draw() const override {}  // seen through the light surface only

    sprite_id light_sprite;
    double scale = 1, light_direction = 0;
    double alpha_togliere = 1, alpha_mettere = 0.2;
    colour light_color = 0xffffff;
};

// Follows an instance, and ends with it.
class light_general : public light {
public:
    void on_end_step() override;

    handle<> follow_id;
};

class light_controller : public instance {
public:
    void on_create() override;
    void on_step() override;
    void on_draw() const override;

private:
    mutable owned_surface surface_light_, surface_colour_;  // as large as the view: the dark that is left, the light that falls
};
