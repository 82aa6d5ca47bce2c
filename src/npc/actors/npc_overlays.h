#pragma once

class npc;

// Draw the readout of the shooting range above an NPC, and the overlays that developers have switched on.
void draw_human_readout(const npc& self);
void draw_human_debug_overlays(const npc& self);  // called after the room is drawn, so that no tree hides them
void draw_monster_overlays(const npc& self);
