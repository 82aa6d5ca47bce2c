#pragma once

class player;

bool body_is_lowered(const player& self);  // true in the images of the animation that show the upper body a pixel lower

// Draws the player with what his hands hold and, if he `stands_there`, with his shadow and the lasers of his gun.
void draw_player_figure(const player& self, bool stands_there);
