#pragma once
// Rocks that have come out of the ground of wild land, where towns have heaps of rubble.

#include "rock_planes.h"
#include "thicket_plants.h"

constexpr int kinds_of_stone = 3, forms_of_outcrops = 4;

// Places for rocks that lean on each other and fill the canvas, those behind first.
std::vector<rock> rocks_on(const canvas& c, int form, bool is_mirrored);

// Rocks of one kind that lean on each other and fill the canvas, under moss, with a plant in a gap.
void draw_outcrop(canvas& c, int stone_kind, int form, thicket plant);
// The same in the grass and flowers of a glade.
void draw_outcrop_in_a_glade(canvas& c, int stone_kind, int form);
