#pragma once

class npc;

// The shooting range's readout above a person, and what developers have switched on.
void draw_human_overlays(const npc& self);
