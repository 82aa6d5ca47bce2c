#pragma once

class map_generator;

// What people have left on the panels of concrete fences.
void draw_painted_walls(const map_generator& map);
