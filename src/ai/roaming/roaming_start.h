#pragma once
// What the map generator asks of the roaming groups while it populates a raid.

#include "core/geometry.h"
#include "world/location.h"

#include <string>
#include <string_view>
#include <vector>

class npc;

void ai_roaming_reset();           // no groups, no exits; the configuration is read anew
bool ai_roaming_has_spawn_data();  // without it the generator draws the groups from its own table

std::vector<std::string> ai_roaming_choose_initial_groups(area_id area);             // the names of their templates
std::vector<npc*> ai_roaming_spawn_group(std::string_view template_name, point at);  // creates the members around the point

int ai_roaming_group_create(std::string_view template_name);  // the number of the new, empty group
void ai_roaming_group_add_member(int group, npc& member);

void ai_roaming_bind_roster();  // the members take the slots that their NPCs have got
void ai_roaming_add_exit(point at);
