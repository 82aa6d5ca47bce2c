#pragma once
// Which containers, heaps, sandbags, tanks, hangars and stacks of timber stand beside each other in a yard.

#include "core/geometry.h"

// The frames of containers: one whose doors face us, one that lies alongside us, and stacked ones. Most are only weathered, no
// two alike side by side, and one or two in a view have something to find on their roofs. Each differs from those that got their
// frames before it.
int container_at(point foot, int frames);
int long_container_at(point foot, int frames);
int container_stack_at(point foot, int frames);

// The frame of a heap of scrap. Two often lie side by side.
int scrap_heap_at(point foot, int frames);

// The frame of a wall of sandbags. Each of a post has a story of its own.
int sandbag_wall_at(point foot, int frames);

// The frame of a tank: the second one is a painting, and no two of them stand in a view.
int tank_at(point foot, int frames);

// Of two hangars side by side, one has a rainbow.
int hangar_at(point foot, int frames);

// Stacks of timber that one sees together are of different heights and kinds.
int timber_stack_at(point foot, int frames);
