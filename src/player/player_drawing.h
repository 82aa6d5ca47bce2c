#pragma once

class player;

// Backpack, body and scarf: no shadow, and nothing that is held.
void draw_player_figure(const player& self, double alpha);
