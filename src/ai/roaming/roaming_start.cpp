#include "ai/roaming/roaming_start.h"

#include "core/log.h"

void ai_roaming_reset() { NOT_BUILT("roaming groups"); }

bool ai_roaming_has_spawn_data()
{
    NOT_BUILT("roaming groups");
    return false;
}

std::vector<std::string> ai_roaming_choose_initial_groups(area_id)
{
    NOT_BUILT("roaming groups");
    return {};
}

std::vector<npc*> ai_roaming_spawn_group(std::string_view, point)
{
    NOT_BUILT("roaming groups");
    return {};
}

int ai_roaming_group_create(std::string_view)
{
    NOT_BUILT("roaming groups");
    return 0;
}

void ai_roaming_group_add_member(int, npc&) { NOT_BUILT("roaming groups"); }
void ai_roaming_bind_roster() { NOT_BUILT("roaming groups"); }
void ai_roaming_add_exit(point) { NOT_BUILT("roaming groups"); }
