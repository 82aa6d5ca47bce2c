#pragma once
// Draws the ground: floors, earth, concrete, leaves and whatever lies flat on them. What lies still is painted once, when the
// view comes to it, and ponds are drawn in each frame. What is a subject of its own, such as paving, has a file of its own, and
// is drawn from here in its order.

class map_generator;

void draw_floor_detail(const map_generator& map);

// The front of a cliff goes on behind the flank beside it, so that no ground shows through the bays of the flank's edge.
void draw_fronts_in_clefts(const map_generator& map);
