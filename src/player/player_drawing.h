#pragma once

class player;

bool body_is_lowered(const player& self);  // by a pixel, with all that hangs on its shoulders

// Backpack, body and scarf: no shadow, and nothing that is held.
void draw_player_figure(const player& self, double alpha);
