/*
 * Answers what level a skill or base module has by searching lists of numbered levels. The first
 * entry with the right number wins, and an id that isn't listed gets a fallback that depends on
 * its kind.
 */
#include "progression/progress.h"

#include "core/log.h"

#include <algorithm>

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

double skill_level(legacy_skill skill)
{
    using enum legacy_skill;
    for (const auto& [id, level] : skill_levels())
        if (legacy_skill(id) == skill)
            return level;
    // A base skill is there from the start, so without an entry it is at 0, while a specialisation
    // without one was not chosen: fitness gives 0, mule gives -1.
    constexpr legacy_skill base_skills[] = {fitness, style, shooting, charisma, medicine, cooking, gunsmith};
    return std::ranges::count(base_skills, skill) ? 0 : -1;
}

// The fraction of a level is cut off, so 1.5 counts as 1. A module without an entry is at level 0.
int base_module_get_level(base_module module)
{
    for (const auto& [id, level] : base_module_levels())
        if (base_module(id) == module)
            return static_cast<int>(level);
    return 0;
}

void skills_clamp_levels() { NOT_BUILT("skills"); }
void lista_skill() { NOT_BUILT("skills"); }
void lista_skill_2() { NOT_BUILT("skills"); }
void skills_load() { NOT_BUILT("skills"); }
void lista_base() { NOT_BUILT("hub base"); }
void skills_reset() { NOT_BUILT("skills"); }
void base_reset() { NOT_BUILT("hub base"); }

void load_player_skills() { NOT_BUILT("gun skills and perks"); }
void skill_hunter_grant(std::string_view) { NOT_BUILT("gun skills and perks"); }
void save_player_skills() { NOT_BUILT("gun skills and perks"); }
void skills_update_masteries() { NOT_BUILT("weapon masteries"); }
