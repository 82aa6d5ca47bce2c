#pragma once
// Crystals are what shines brightest on a map, so most views have one. They grow out of rocks and broken concrete.

class map_generator;

// Leaves the other stones bare, before scenery is put together. Their boxes and their radiation stay the same. Only the power
// plant keeps all crystals, since they are what its land is made of.
void thin_out_crystals(const map_generator& map);
