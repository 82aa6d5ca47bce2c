#pragma once
// Templates are the kinds of groups that the roaming file describes. These functions read them and create groups.

#include "ai/roaming/state.h"

namespace ai {

struct roaming_template {
    std::string object, npc_id;  // one of them is set: a kind of object, or a record of npcs.json
    int members = 1;
    name_list requires_quests_complete;
    bool unique = false, can_arrive = true;
};

}

ai::roaming_template ai_roaming_template(std::string_view name);  // an unknown one can't be created
bool ai_roaming_template_is_unlocked(const ai::roaming_template& kind);
bool ai_roaming_template_can_be_created(const ai::roaming_template& kind);

// Creates a group with all its members, who are not in the roster yet. The template must be one that can be created.
ai::roaming_group& ai_roaming_spawn_group(std::string_view template_name, point at);
ai::member_ref ai_roaming_spawn_member(ai::roaming_group& group, const std::vector<point>& spawn_points);
