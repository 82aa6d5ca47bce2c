#pragma once
// Gives the player what would take many raids to earn, for the rest of the room.

#include "core/value.h"
#include "progression/hub_base.h"

#include <string_view>

void skill_place(std::string_view gun_skill, key weapon_type);  // whatever the rank, and whether or not the mastery offers it
void reach_mastery_rank(std::string_view weapon_type, int rank);
void build_module(base_component module, int level);  // in the first free slot, also outside the hub
