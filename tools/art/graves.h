#pragma once
// What is left of whoever doesn't come home from a raid, before the moon: a helmet on a cross, or on a rifle where nobody can
// dig, and the scarf that still flies.

#include "backlight.h"

void grave(canvas& c, const mood& m, spot at, const disk_of_light& moon);
void grave_without_earth(canvas& c, const mood& m, spot at, const disk_of_light& moon);
void candle_at_grave(canvas& c, spot at);  // somebody has lit it
