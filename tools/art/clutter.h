#pragma once
// Scenery that stands about in dozens. People, loot and danger have to stand out from it, so it takes on the colours of the
// ground and has no dark edge.

#include "canvas.h"

// Draws all colours towards the ground's, light ones most, by a `share` from 0 to 0.5.
void recede(canvas& c, double share);

// A soft edge in the darkest step of `colours`, and grass that hides the foot, up to `grass` px high.
void sink_in(canvas& c, const ramp& colours, int grass);
