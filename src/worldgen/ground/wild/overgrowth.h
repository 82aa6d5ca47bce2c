#pragma once
// Where wrecks, rubble and dead trees have gone back to nature. It only changes how a map looks.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

// Is this the middle of a scene (`meadow_scenes.h`), where things keep all of their colour? There, wrecks are whole and shrubs
// blossom.
bool draws_the_eye(point place);

// Does a tree or bush belong to the dark mass of one of the mall's thickets? Now and then a group rises into the light, and
// whatever stands in the open does.
bool lies_in_the_shade(point foot);

// The tint of a crown in that mass. It is bright where the thicket opens towards the upper left, and cool and dark on the far
// side, so that the whole group has a lit side like a single crown.
colour light_on_thicket(point foot);

// The tint of scattered scenery that shows a frame. On wild land it stays in the background, except for those spots and for what
// lies on paving, and what has sunk into a glade takes on the colour of its carpet. Crystals keep theirs, since they warn.
colour light_on_scenery_at(point left_foot, sprite_id sprite, int frame);

// Would the crown of a tree that stands there hide fire or gas?
bool hides_a_hazard(point foot);

// Would a crown, given from the middle of the foot, hide a rock, rubble or whatever else stops people? Overlapped in part, one
// still sees them, and woods get their depth from it.
bool hides_an_obstacle(point foot, const rectangle& crown);

// How many looks a sprite has: whole, under living green, under withered grass and sunk into a meadow, each with as many frames;
// otherwise 1. Cars have one more: whole, on a lawn.
int looks_of_scenery(sprite_id sprite);

// Does a frame show a car on which plants have grown?
bool is_overgrown_car(sprite_id sprite, int frame);

// Does a frame of scattered scenery show it in the tall grass of a meadow?
bool has_sunk_into_a_meadow(sprite_id sprite, int frame);

// Does it show rocks in the place of rubble?
bool is_rock_of_wild_land(sprite_id sprite, int frame);

// The frame of scattered scenery whose picture begins at a place, if it is one of `variants` when it is whole. Neighbours share
// their look and what grows over them, so that heaps, brambles, reeds and calm stretches take turns. Whatever stands on paving,
// even in part, is whole.
int frame_of_scenery_at(point left_foot, sprite_id sprite, int variant, int variants);

// The frame of `s_tree_dead` that shows high grass in a meadow, in place of a living tree that would have `frame`. Before fire,
// gas and rocks, it is a stump.
int frame_of_high_grass(point foot, int frame, int variants);
colour light_on_high_grass(point foot);
