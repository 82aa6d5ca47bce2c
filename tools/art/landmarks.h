#pragma once
// What one knows the places of the Zone by, seen from afar. The light comes from the left, and all of it stands right of the
// text.

#include "horizons.h"

inline constexpr int valley = 214;  // where it stands

struct light_over_water {
    double x, half;
    rgba colour;
};
using lights_over_water = std::vector<light_over_water>;

// A wood of them, from one side of the picture to the other; `near` goes from 0 to 1.
void firs(canvas& c, const mood& m, double near, int foot, int height);

// Each returns its lights. In the night of a death few of them are left.
lights_over_water great_firs(canvas& c, const mood& m, bool night);
lights_over_water camp_of_tents(canvas& c, const mood& m, bool night);
lights_over_water smoking_works(canvas& c, const mood& m, bool night);
lights_over_water lighthouse_rock(canvas& c, const mood& m, bool night);
lights_over_water tower_blocks(canvas& c, const mood& m, bool night);
lights_over_water power_plant(canvas& c, const mood& m, bool night);
