#pragma once
// The player from so near that one sees his mask. The light comes from the right.

#include "backlight.h"

// He looks back at the lights of home. `face` is the middle between his eyes.
void masked_homecomer(canvas& c, const mood& m, spot face, const disk_of_light&);
// What is left of him hangs on a post, and crystals grow through it.
void mask_on_post(canvas& c, const mood& m, spot face, const disk_of_light&);
