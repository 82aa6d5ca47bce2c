#pragma once
// How an NPC looks and sounds from frame to frame. A kind with an end step of its own picks from these.

#include "engine/graphics/sprites.h"

#include <optional>

class npc;

void npc_fade_and_hover(npc& self);   // fades with the player's sight, and counts the frames under the player's aim
void npc_sound_footsteps(npc& self);  // by the way that it has gone in this frame
void npc_face_the_way(npc& self);     // in the states in which people don't walk backwards

void npc_choose_sprite(npc& self);                                // the state's own, else that of walking or standing
void npc_show_sprite(npc& self, sprite_id sprite, double speed);  // another one begins at its first frame

void npc_draw_skill_marks(const npc& self);

// For the shooting range: the angle within which the player's hit would not glance. None elsewhere.
std::optional<double> npc_glance_readout(const npc& self);
