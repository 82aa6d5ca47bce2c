#pragma once
// Slabs, courtyards and car parks, with kerbs in town and broken edges elsewhere, and the litter on them.

class map_generator;

void draw_paving(const map_generator& map);
