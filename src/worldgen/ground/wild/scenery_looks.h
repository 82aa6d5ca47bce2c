#pragma once
// How far nature has taken back each wreck, heap of rubble and dead tree. It only changes how a map looks.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

// The pictures of such a sprite come in this order, with as many frames of each look. Only cars stand on lawns.
enum class scenery_look { untouched, under_living_green, under_withered_grass, in_a_meadow, on_a_lawn };

// How many looks a sprite has. One that never overgrows has a single one.
int looks_of_scenery(sprite_id sprite);

// The look of what stands at a place, by the left end of its foot. Whatever stands on paving, even in part, is untouched.
scenery_look look_of_scenery_at(point left_foot, sprite_id sprite);
bool stands_on_paving(point left_foot, sprite_id sprite);
bool lies_on_paving(point place);

bool is_dead_tree(sprite_id sprite);
bool is_car(sprite_id sprite);
bool is_concrete(sprite_id sprite);

// Crystals grow in every other picture of concrete, whatever has closed over it. The one after it is the same without them.
bool has_crystals(sprite_id rubble, int frame);
constexpr int bare_picture(int frame_with_crystals) { return frame_with_crystals + 1; }

// In wild land, rocks lie in the place of concrete and bricks.
bool is_rubble(sprite_id sprite);

// In glades, boats, tractors, beehives and their like stand where other land has wrecked cargo boxes.
bool is_lost_thing(sprite_id sprite);

// The forest's clearings are calm, so that logs have sunk into their grass.
bool is_log_in_a_clearing(point place, sprite_id sprite);

// Does a frame show a car on which plants have grown?
bool is_overgrown_car(sprite_id sprite, int frame);

// Does a frame show its thing in the tall grass of a meadow?
bool has_sunk_into_a_meadow(sprite_id sprite, int frame);

// Does it show rocks in the place of rubble?
bool is_rock_of_wild_land(sprite_id sprite, int frame);
bool is_bed_in_a_park(sprite_id sprite);

// The first pictures of `s_park_small` and `s_park_long` show boulders instead of beds.
constexpr int boulders_in_a_park = 4;

// Is this the middle of a scene (`meadow_scenes.h`), where things keep all of their colour? There, wrecks are whole and shrubs
// blossom.
bool draws_the_eye(point place);

// Has a dead tree given way to a shrub in full blossom there, next to the wrecks that draw the eye?
bool blossoms(point foot);
