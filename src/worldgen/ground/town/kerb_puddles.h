#pragma once
// Rain that stands along the city's kerbs and mirrors the sky and the roofs.

struct paved_view;

void draw_kerb_puddles(const paved_view& seen);
