// Experience, statistics, perks and kinds of weapons, as the game data tells them.

#include "world/screen_call.h"

#include "core/log.h"
#include "engine/system/system.h"
#include "foundation/language.h"
#include "progression/experience.h"
#include "progression/skill_factors.h"
#include "progression/statistics.h"
#include "world/gamedata.h"

#include <algorithm>

namespace {

const gamedata_table& perks() { return gamedata("skills_hunter"); }
value perk(const value& id) { return perks().records->get(id.text()); }

// The order in which the PDA shows them.
struct perk_type {
    std::string_view name;
    colour tint;
};
constexpr perk_type perk_types[] = {
    {"hunter", rgb(255, 255, 255)},
    {"faction", rgb(189, 188, 54)},
    {"level", rgb(189, 121, 54)},
    {"special", rgb(54, 99, 189)},
};

value icons_of(const value& ids)
{
    auto icons = make_ref<array>();
    if (const array* list = ids.as_array())
        for (const value& id : list->items)
            icons->push(perk(id)["icon"]);
    return icons;
}

value all_perks()
{
    auto ids = make_ref<array>();
    for (const key id : perks().ids)
        ids->push(id);
    return ids;
}

value perks_in_group(double group)
{
    auto ids = make_ref<array>();
    for (const key id : perks().ids)
        if (perks().records->get(id)["group"].number(-1) == group)
            ids->push(id);
    return ids;
}

value sorted_by_type(const value& ids)
{
    auto sorted = make_ref<array>();
    if (const array* list = ids.as_array())
        for (const perk_type& type : perk_types)
            std::ranges::copy_if(list->items, std::back_inserter(sorted->items),
                [&](const value& id) { return perk(id)["type"].text() == type.name; });
    return sorted;
}

value colour_of_type(const value& id)
{
    const value type = perk(id)["type"];
    const auto found = std::ranges::find(perk_types, type.text(), &perk_type::name);
    return found == std::end(perk_types) ? value() : value(found->tint);
}

value weapon_type_name(std::string_view type)
{
    constexpr std::string_view types[] = {"pistol", "smg", "shotgun", "rifle", "dmr", "sniper"};
    if (std::ranges::find(types, type) != std::end(types))
        return language_get_string("weapon.type." + std::string(type));
    error_box("Didnt know what gun to display");
    return {};
}

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"ExperienceGet", call<experience_get>},
    {"ExperienceGetLevel", call<experience_get_level>},
    {"ExperienceGetName", call<experience_get_name>},
    {"ExperienceGetForLevel", call<experience_get_for_level>},
    {"StatGetCount", call<stat_count>},
    {"StatGetID", call<stat_get_id>},
    {"StatGetName", call<stat_get_name>},
    {"StatGetValue", call<stat_get_value>},

    {"HasEyeForValueSkill", [](const value&, arguments) -> value { return skill_hunter_obtained("eyeforvalue"); }},
    {"HunterSkillsEnabled", [](const value&, arguments) -> value { return true; }},
    {"HunterSkillGetNameFromId", [](const value&, arguments g) { return perk(argument(g, 0))["name"]; }},
    {"HunterSkillGetDescFromId", [](const value&, arguments g) { return perk(argument(g, 0))["desc"]; }},
    {"HunterSkillGetTypeColor", call<colour_of_type>},
    {"HunterSkillGetIconsFromArray", call<icons_of>},
    {"HunterSkillSortSkillsByType", call<sorted_by_type>},
    {"HunterSkillsGetAll", call<all_perks>},
    {"HunterSkillsGetAllIcons", [](const value&, arguments) { return icons_of(all_perks()); }},
    {"HunterSkillsGetAllInGroup", call<perks_in_group>},
    {"HunterSkillsGetAllIconsInGroup", [](const value&, arguments g) { return icons_of(perks_in_group(argument(g, 0).number())); }},

    {"UiGunTypeToHumanString", call<weapon_type_name>},
};
// clang-format on

}

function_table progress_functions() { return rows; }
