#pragma once
// What is left of whoever doesn't come home from a raid, before the moon: a helmet on a cross, and the scarf that still flies.

#include "backlight.h"

void grave(canvas& c, const mood& m, spot at, const disk_of_light& moon);
void grave_of_a_player(canvas& c, const mood& m, spot at, const disk_of_light& moon);  // his guitar leans on it
void grave_in_a_boat(canvas& c, const mood& m, spot at, const disk_of_light& moon);    // two oars, and a lantern
