#pragma once
// What is left of whoever doesn't come home from a raid, before the moon: a helmet on a cross, a rifle, and the scarf that
// still flies.

#include "backlight.h"

void grave(canvas& c, const mood& m, spot at, const disk_of_light& moon);
void iron_grave(canvas& c, const mood& m, spot at, const disk_of_light& moon);
void candle_at_grave(canvas& c, spot at);  // somebody has lit it
void candle_lights(canvas& things, const mood& m, spot at);
