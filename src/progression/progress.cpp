#include "progression/progress.h"

#include "core/log.h"

std::vector<numbered_level> skill_levels()
{
    NOT_BUILT("skills");
    return {};
}

std::vector<numbered_level> base_module_levels()
{
    NOT_BUILT("hub base");
    return {};
}

std::vector<base_slot> base_slots()
{
    NOT_BUILT("hub base");
    return {};
}

void lista_skill() { NOT_BUILT("skills"); }
void lista_skill_2() { NOT_BUILT("skills"); }
void skills_load() { NOT_BUILT("skills"); }
void lista_base() { NOT_BUILT("hub base"); }
void skills_reset() { NOT_BUILT("skills"); }
void base_reset() { NOT_BUILT("hub base"); }

void save_player_skills() { NOT_BUILT("gun skills and perks"); }
void skills_update_masteries() { NOT_BUILT("weapon masteries"); }
