#pragma once
// Which containers, heaps, tanks and hangars stand beside each other in a yard.

#include "core/geometry.h"

// The frame of a container whose doors face us. Every third has a story of its own, and no two in a view have the same. Those
// between them are calm, in two related paints for a whole view, or show the sign of a ship's line.
int container_at(point foot, int frames);

// The frame of stacked containers, which differ from those around them.
int container_stack_at(point foot, int frames);

// The frame of a heap of scrap. Two often lie side by side.
int scrap_heap_at(point foot, int frames);

// The frame of a tank: the second one is a painting, and no two of them stand in a view.
int tank_at(point foot, int frames);

// Of two hangars side by side, one has a rainbow.
int hangar_at(point foot, int frames);
