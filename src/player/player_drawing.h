#pragma once

class player;

bool body_is_lowered(const player& self);  // true in the images of the animation that show the upper body a pixel lower

// Draws backpack, body and scarf, but neither the shadow nor what the hands hold.
void draw_player_figure(const player& self, double alpha);
