#pragma once
// What drives people and groups all over a raid.

#include "core/geometry.h"

void ai_world_begin_step();                                          // a new frame: its limits begin afresh
void ai_human_before_cull(const rectangle& area, bool all = false);  // those outside are suspended, before they fall asleep
void ai_roaming_step(point player);
