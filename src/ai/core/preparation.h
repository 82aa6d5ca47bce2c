#pragma once
// Decides which NPCs the tree drives. One that qualifies gets its record as soon as the map is built, its gun is set up and no
// scene controls it. For any other person, `ai_status` tells a developer why there is none.

class npc;

bool ai_human_supported(const npc& self);
bool ai_human_world_ready();
void ai_human_prepare(npc& self);  // does nothing once it is decided whether the NPC gets a record
