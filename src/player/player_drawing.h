#pragma once

class player;

bool body_is_lowered(const player& self);  // true in the images of the animation that show the upper body a pixel lower

// With what the hands hold. If he `stands_there`, his shadow and the lasers of his gun belong to it.
void draw_player_figure(const player& self, bool stands_there);
