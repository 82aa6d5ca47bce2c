#pragma once
// The rest of the game calls the AI of people through these functions.

#include "core/geometry.h"
#include "core/value.h"

#include <string_view>

class instance;
class npc;

void ai_human_before_step(npc& self);  // called in every frame, whatever the NPC's state
bool ai_human_dispatch(npc& self);     // runs the NPC's frame; false when the AI doesn't drive it
void ai_human_cancel(npc& self, std::string_view reason);
bool ai_human_migrated(const npc& self);  // true when it has a record of the AI, and doesn't run by the older states

// Tells the NPC of something that it felt or heard, such as "damage" or "legacy_shot" (a shot nearby). `uncertainty` says by
// how many px the place may be off. False when the AI does not drive the NPC.
bool ai_human_ingest(npc& self, const instance& source, point place, std::string_view what, double uncertainty);

void ai_human_target_destroyed(npc& self, const npc& gone);  // makes `self` forget `gone`, if that was its target
void ai_team_announce_death(const npc& dead);
bool ai_team_legacy_report(npc& sender, npc& receiver);  // true when the AI drives the receiver
bool ai_commands_reload_complete(npc& self);             // true when the AI had started the reload
