#pragma once
// Rocks that have come out of the ground of wild land, where towns have heaps of rubble.

#include "rock_planes.h"
#include "thicket_plants.h"

constexpr int kinds_of_stone = 3, forms_of_outcrops = 4;

// Places for rocks that lean on each other and fill the canvas, those behind first.
std::vector<rock> rocks_on(const canvas& c, int form, bool is_mirrored);

// A piece of a sewer that lies up the view, with its open end towards the viewer. `share` of it is under moss.
void draw_pipe(canvas& c, int left, int wide, const ramp& colours, const ramp& moss, double share);

// Rocks of one kind that lean on each other and fill the canvas, under moss, with a plant in a gap.
void draw_outcrop(canvas& c, int stone_kind, int form, thicket plant);
// The same in the grass and flowers of a glade.
void draw_outcrop_in_a_glade(canvas& c, int stone_kind, int form);
