#pragma once
// Draws the outdoor ground: earth, concrete, leaves and whatever lies flat on them, anew in each frame, cell by cell for the
// view. That is hundreds of quads from one texture page. What is a subject of its own, such as paving or ponds, has a file of its
// own, and is drawn from here in its order.

class map_generator;

void draw_floor_detail(const map_generator& map);

// The front of a cliff goes on behind the flank beside it, so that no ground shows through the bays of the flank's edge.
void draw_fronts_in_clefts(const map_generator& map);
