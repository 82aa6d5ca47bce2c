#pragma once

class map_generator;

// What lorries have lost on the roads of the works: ore, sulphur and oil.
void draw_road_spills(const map_generator& map);
