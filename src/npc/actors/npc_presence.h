#pragma once
// How an NPC looks and sounds from frame to frame. `npc` calls these; a class with an end step of its own may call only some.

#include "engine/graphics/sprites.h"

#include <optional>

class npc;

void npc_fade_and_hover(npc& self);   // fades with the player's sight, and counts the frames under the player's aim
void npc_sound_footsteps(npc& self);  // by the way that it has gone in this frame
void npc_face_the_way(npc& self);     // turns it the way that it walks, in the states in which people don't walk backwards

void npc_choose_sprite(npc& self);  // shows the state's own, else that of walking or standing

void npc_draw_skill_marks(const npc& self);  // above an NPC that a skill of the player's slows or keeps visible

// Returns the angle within which a hit by the player would not glance, for the readout of the shooting range. There is none
// elsewhere, unless developers have switched the readout on.
std::optional<double> npc_glance_readout(const npc& self);
