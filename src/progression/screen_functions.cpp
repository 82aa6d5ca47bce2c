// Screen functions about experience, statistics, perks, the skills of books and the base.

#include "world/screen_call.h"

#include "core/find.h"
#include "progression/experience.h"
#include "progression/figures.h"
#include "progression/hub_base.h"
#include "progression/perks.h"
#include "progression/skills.h"
#include "progression/statistics.h"
#include "ui/state.h"
#include "world/gamedata.h"

#include <algorithm>

namespace {

// Goes by the text of the id, so a screen can hand over whatever value it holds for a perk.
value perk(const value& id) { return perks().records->get(id.text()); }

std::string description_of_perk(const value& id) { return description_with_figures(perk(id)); }

// The types of perks, in the order in which the PDA shows them.
struct perk_type {
    // Compared with the "type" field of a perk's record, so the spelling has to match the data
    // exactly.
    std::string_view name;
    colour tint;
};
// The order of the rows is the order of sorted_by_type. A type that is missing here has no colour,
// and its perks are dropped from a sorted list.
constexpr perk_type perk_types[] = {
    {"hunter", rgb(255, 255, 255)},
    {"faction", rgb(189, 188, 54)},
    {"level", rgb(189, 121, 54)},
    {"special", rgb(54, 99, 189)},
};

// Gives one icon for each id in the same order, so a screen can use one index for both lists.
// Anything but an array gives an empty array.
value icons_of(const value& ids)
{
    auto icons = make_ref<array>();
    if (const array* list = ids.as_array())
        for (const value& id : list->items)
            icons->push(perk(id)["icon"]);
    return icons;
}

// Builds a new array on each call, so a screen that sorts or cuts its list leaves the ids of the
// game data alone.
value all_perks()
{
    auto ids = make_ref<array>();
    for (const key id : perks().ids)
        ids->push(id);
    return ids;
}

// A perk without a group counts as -1, as in perk_group, so asking for -1 gives the perks of the
// story and those without a group.
value perks_in_group(double group)
{
    auto ids = make_ref<array>();
    for (const key id : perks().ids)
        if (perks().records->get(id)["group"].number(-1) == group)
            ids->push(id);
    return ids;
}

// Goes through the whole list once for each type, so perks of one type keep their order among
// themselves: level, hunter, level becomes hunter, level, level. The list given is not changed.
value sorted_by_type(const value& ids)
{
    auto sorted = make_ref<array>();
    if (const array* list = ids.as_array())
        for (const perk_type& type : perk_types)
            std::ranges::copy_if(list->items, std::back_inserter(sorted->items),
                [&](const value& id) { return perk(id)["type"].text() == type.name; });
    return sorted;
}

// An empty value, not a default colour, for a type that perk_types lacks.
value colour_of_type(const value& id)
{
    const value type = perk(id)["type"];
    const auto* found = find_in(perk_types, type.text(), &perk_type::name);
    return found ? value(found->tint) : value();
}

// In the order of the game data, not in the order in which they were taken. Perks granted by the
// story are among them.
value owned_perks()
{
    auto ids = make_ref<array>();
    for (const key id : perks().ids)
        if (skill_hunter_obtained(id))
            ids->push(id);
    return ids;
}

// skill_hunter_obtained has two overloads, and `call` needs a single function as its template
// argument, so this one picks the overload by key.
bool owns_perk(key id) { return skill_hunter_obtained(id); }

// The result is 0 whether or not perk_take accepted the perk. A screen sees the outcome by asking
// for the perks owned or the points left.
int assign_perk(key id)
{
    perk_take(id);
    return 0;
}

// Takes whatever skill_get_index understands, a name or a number, and reports anything else
// through uiError with the text that was given.
legacy_skill known_skill(const value& name)
{
    const auto skill = skill_get_index(name);
    if (!skill)
        uiError("Skill \"", name, "\" not recognised");
    return *skill;
}

// For functions whose first argument is a skill, by name or number.
template <auto Function> value of_skill(const value& self, arguments given)
{
    // Replaces the first argument by the skill it stands for, so that `call` can convert it like
    // any other. The second is passed on as it came, and arguments beyond the second are dropped,
    // so a function used with of_skill can take two at most.
    const value converted[] = {field_value(known_skill(argument(given, 0))), argument(given, 1)};
    return call<Function>(self, converted);
}

int count_specializations(const value& name)
{
    // A number that is no skill has 0 specialisations, so a screen may count through numbers
    // without an error. An unknown name still goes to known_skill and is reported there.
    return name.is_number() && !skill_get_index(name) ? 0 : skill_get_specialization_count(known_skill(name));
}

// An empty value when the base skill has no specialisation of that number, which lets a screen
// tell the end of the list.
value specialization(legacy_skill base, int number)
{
    const auto skill = skill_get_specialization_skill(base, number);
    return skill ? field_value(*skill) : value();
}

// The third argument may be left out, and the installation is then announced.
bool install(base_component module, int slot, const value& announce)
{
    return base_install(module, slot, announce.boolean(true));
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
    {"HunterSkillGetDescFromId", call<description_of_perk>},
    {"HunterSkillGetTypeColor", call<colour_of_type>},
    {"HunterSkillGetIconsFromArray", call<icons_of>},
    {"HunterSkillSortSkillsByType", call<sorted_by_type>},
    {"HunterSkillsGetAll", call<all_perks>},
    {"HunterSkillsGetAllIcons", [](const value&, arguments) { return icons_of(all_perks()); }},
    {"HunterSkillsGetAllInGroup", call<perks_in_group>},
    {"HunterSkillsGetAllIconsInGroup", [](const value&, arguments g) { return icons_of(perks_in_group(argument(g, 0).number())); }},
    {"HunterSkillsGetAllAssigned", call<owned_perks>},
    {"HunterSkillsGetAllAssignedIcons", [](const value&, arguments) { return icons_of(owned_perks()); }},
    {"HunterSkillsGetAssigned", call<owns_perk>},
    {"HunterSkillsAssignSkill", call<assign_perk>},
    {"HunterSkillsReset", call<perks_reset>},
    {"HunterSkillsGetPerkPointsUsed", call<perk_points_used>},
    {"HunterSkillsGetPerkPointsAvailable", call<skill_hunter_get_points>},
    {"HunterSkillsGetPerkPointsGroupCurrent", call<perk_group_open>},
    {"skill_hunter_get_points", call<skill_hunter_get_points>},

    {"SkillGetName", of_skill<skill_get_name>},
    {"SkillGetDescriptionA", of_skill<skill_get_description_a>},
    {"SkillGetDescriptionB", of_skill<skill_get_description_b>},
    {"SkillGetSpecializationCount", call<count_specializations>},
    {"SkillGetSpecializationSkill", of_skill<specialization>},
    {"SkillGetSpecialization", of_skill<skill_get_specialization>},
    {"SkillCanSpecialize", of_skill<skill_can_specialize>},
    {"SkillSpecialize", of_skill<skill_specialize>},

    {"BaseInstall", call<install>},
    {"BaseUninstall", call<base_uninstall>},
    {"BaseFindSlot", call<base_find_slot>},
    {"BaseGetModule", call<base_get_module>},
    {"BaseGetFree", call<base_get_free>},
    {"BaseGetOccupied", call<base_get_occupied>},
    {"BaseModuleGetInstalled", call<base_module_get_installed>},
    {"BaseModuleGetLevel", call<base_module_get_level>},
    {"BaseModuleGetName", call<base_module_get_name>},
    {"BaseModuleGetDescription", call<base_module_get_description>},
    {"BaseModuleGetDescriptionLevel", call<base_module_get_description_level>},
    {"BaseModuleGetSprite", call<base_module_get_sprite>},
    {"BaseModuleCount", call<base_module_count>},
};
// clang-format on

}

// The rows have static storage, so they stay valid after the call. A new screen function only
// needs a row there, with the name that the screens use.
function_table progress_functions() { return rows; }
