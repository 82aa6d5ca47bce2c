#pragma once
// Which containers stand beside each other in a yard.

#include "core/geometry.h"

// The frame of a container whose doors face us. Every third has a story of its own, and no two in a view have the same. Those
// between them are calm, in two related paints for a whole view.
int container_at(point foot, int frames);

// The frame of two long containers on top of each other, which differ from those around them.
int container_stack_at(point foot, int frames);
