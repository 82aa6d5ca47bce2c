#pragma once
// Which NPCs the tree drives. One that qualifies gets its record as soon as the map stands, its gun is set up and no scene holds
// it; `ai_status` tells a developer why another has none.

class npc;

bool ai_human_supported(const npc& self);
bool ai_human_world_ready();
void ai_human_prepare(npc& self);  // does nothing once it has reached a verdict
