#pragma once
// What children have drawn on the squares of the city.

struct paved_view;

void draw_chalk(const paved_view& seen);
