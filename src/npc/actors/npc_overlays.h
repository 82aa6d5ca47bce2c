#pragma once

class npc;

// The shooting range's readout above an NPC, and what developers have switched on.
void draw_human_overlays(const npc& self);
void draw_monster_overlays(const npc& self);
