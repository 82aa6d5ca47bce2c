#pragma once
// Bedrock that comes out of the meadows of wild land, where towns have heaps of rubble. It lies low: one looks down on it, and
// only its near edges stand in the shade.

#include "canvas.h"

constexpr int kinds_of_bedrock = 3, forms_of_bedrock = 4;

// Fills the canvas. `growth` has crept onto one side of it, and a fern grows where frost has split it.
void draw_bedrock(canvas& c, int kind, int form, const ramp& growth);
// A tall cluster stands where it has broken through.
void split_with_crystals(canvas& c);
