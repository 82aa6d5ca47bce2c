#pragma once
// The tints that bind wrecks, rocks and plants to the land on which they stand.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

// The tint of scattered scenery that shows a frame. On wild land it stays in the background, except for what draws the eye and
// for what lies on paving, and what has sunk into a glade takes on the colour of its carpet. Crystals keep theirs, since they
// warn.
colour light_on_scenery_at(point left_foot, sprite_id sprite, int frame);
colour light_on_high_grass(point foot);

// Does a tree or bush belong to the dark mass of one of the mall's thickets? Now and then a group rises into the light, and
// whatever stands in the open does.
bool lies_in_the_shade(point foot);

// The tint of a crown in that mass. It is bright where the thicket opens towards the upper left, and cool and dark on the far
// side, so that the whole group has a lit side like a single crown.
colour light_on_thicket(point foot);
