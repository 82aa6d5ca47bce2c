#pragma once
// What lies and grows on paving: leaves and rubble, puddles and flowers, and the earth and grass that have come over its edges.

struct paved_view;

void draw_paving_litter(const paved_view& seen);
