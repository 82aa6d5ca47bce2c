#pragma once
// Scenery that stands about in dozens. People, loot and danger have to stand out from it, and living trees and crystals too, so
// it takes on the colours of the ground and has no black edge.

#include "album.h"

// Draws all colours towards the ground's, light ones most, by a `share` from 0 to 0.5.
void recede(canvas& c, double share);

// An edge in a dark tone of whatever it surrounds. What is dark itself or a single pixel thin, such as
// twigs and wire, has none. At 1, `dark` would make it black.
void soft_edge(canvas& c, double dark = 0.68);

// A soft edge, mud along the foot, and a tuft of grass, up to `grass` px high, at each end.
void sink_in(canvas& c, int grass, double dark = 0.68);

// No edge but a dark line below: what one walks over is as thin as a sheet.
void lie_flat(canvas& c);

// The same drawing, dulled by `share`, under snow if `snow_depth` is more than 0, with a soft edge.
frame_drawing dulled(frame_drawing draw, double share, int snow_depth = 0);
