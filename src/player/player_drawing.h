#pragma once

class player;

bool body_is_lowered(const player& self);  // true in the images of the animation that show the upper body a pixel lower

void draw_player_figure(const player& self);  // with what the hands hold, but without the shadow
