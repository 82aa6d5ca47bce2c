#pragma once
// Lays the darkness of the hour, the weather and the place over the room, less what lights take away.

#include "engine/graphics/surfaces.h"
#include "engine/world/instance.h"

// Nobody is made out in the dark of the night, although the moon leaves outlines of what stands there. Returns 1 by day and where
// enough light falls on the place, and 0 in the dark.
double share_seen_by_night(point place);

double share_of_sun_now();  // that comes through the clouds, from 0 to 1

class light_controller : public instance {
public:
    void on_step() override;
    void on_draw() const override;

    double darkness_seen() const;  // the darkness at the player's place, with his equipment and perks, 0 to 1

    double darkness_now = 0;   // the darkness of hour and weather; it changes slowly
    double clear_sky_now = 0;  // the share of the sun that comes through the clouds; it changes slowly, too

private:
    void draw_darkness(double darkness) const;

    mutable owned_surface surface_light_, surface_shine_;  // over the view: the dark that is left, and the lights' own colour
};
