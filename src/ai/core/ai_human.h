#pragma once
// Where the game meets the AI that drives people by behaviour trees.

#include "core/geometry.h"
#include "core/value.h"

#include <string_view>

class instance;
class npc;

void ai_human_before_step(npc& self);  // in every state
bool ai_human_dispatch(npc& self);     // in "human_general"; false when the AI declines
void ai_human_cancel(npc& self, std::string_view reason);
bool ai_human_migrated(const npc& self);  // the AI has taken it over

// Something that it felt or heard, such as "damage" or "legacy_shot", and by how many px the place may be off.
// False when the AI does not drive the NPC.
bool ai_human_ingest(npc& self, const instance& source, point place, std::string_view what, double uncertainty);

void ai_human_target_destroyed(npc& self, const npc& gone);  // forgets it, if it was the target
void ai_team_announce_death(const npc& dead);
bool ai_team_legacy_report(npc& sender, npc& receiver);  // true: the receiver is the AI's business
bool ai_commands_reload_complete(npc& self);             // true: the reload was the AI's
