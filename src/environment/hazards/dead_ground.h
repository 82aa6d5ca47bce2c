#pragma once
// The land around patches of fire and gas: burst soil that joins between them, and what glows in its cracks. It hurts nobody.

void draw_dead_soil();        // under the shadows
void draw_glowing_cracks();  // over them, with the light that fire and gas throw onto the ground by day
