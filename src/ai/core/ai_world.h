#pragma once
// What drives people and groups all over a raid.

#include "core/geometry.h"
#include "core/value.h"

#include <string>

class instance;

void ai_hearing_emit(const instance& player, bool running);  // a footstep that people may hear
// True when the body must stay closed this time: its owner has just warned the player off.
bool ai_roaming_claim_on_interact(const instance& body, const instance& player);

void ai_world_begin_step();                                          // a new frame: its limits begin afresh
void ai_human_before_cull(const rectangle& area, bool all = false);  // those outside are suspended, before they fall asleep
void ai_roaming_step(point player);
std::string ai_roaming_debug_text();

// A group has claimed the body, and has yet to warn the player off it.
bool ai_roaming_body_is_marked(instance_id body);
bool ai_roaming_body_needs_warning(instance_id body);
