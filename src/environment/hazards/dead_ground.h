#pragma once
// The land around anomalies: burst soil that joins between them, and what glows in its cracks. It hurts nobody.

void draw_dead_soil();       // under the shadows
void draw_glowing_cracks();  // over them, with the light of fire and sparks by day and the haze of gas
