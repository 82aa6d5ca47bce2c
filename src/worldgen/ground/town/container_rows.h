#pragma once
// Which containers, heaps, tanks and hangars stand beside each other in a yard.

#include "core/geometry.h"

// The frame of a container whose doors face us. In each row, every second or third has a story of its own, which no other in a
// view has. Those between them show the sign of a ship's line. The containers that have their frame already decide.
int container_at(point foot, int frames);

// The frames of a container that lies alongside us and of stacked ones: those least seen around them.
int long_container_at(point foot, int frames);
int container_stack_at(point foot, int frames);

// The frame of a heap of scrap. Two often lie side by side.
int scrap_heap_at(point foot, int frames);

// The frame of a tank: the second one is a painting, and no two of them stand in a view.
int tank_at(point foot, int frames);

// Of two hangars side by side, one has a rainbow.
int hangar_at(point foot, int frames);
