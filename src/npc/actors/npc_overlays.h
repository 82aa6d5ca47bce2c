#pragma once

class npc;

// The shooting range's readout above an NPC, and what developers have switched on.
void draw_human_readout(const npc& self);
void draw_human_debug_overlays(const npc& self);  // after the room, so that no tree hides them
void draw_monster_overlays(const npc& self);
