#pragma once
// Who comes home from a raid, or what is left of him, before the sun or the moon. He stands, sits or lies buried at `at`.

#include "horizons.h"

void homecomer(canvas& c, const mood& m, spot at);
void armed_homecomer(canvas& c, const mood& m, spot at);    // the rifle over his shoulder
void resting_homecomer(canvas& c, const mood& m, spot at);  // his legs hang over an edge 28 px to the right
// A helmet on a cross, or on a rifle where nobody can dig, and the scarf that still flies.
void grave(canvas& c, const mood& m, spot at);
void grave_without_earth(canvas& c, const mood& m, spot at);
