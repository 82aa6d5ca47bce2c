#include "progression/statistics.h"
#include "world/game_folder.h"

function_table progress_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {marker_below("base_parent"),
        "base_slot_1 base_slot_2 base_slot_3 base_slot_4 base_slot_5 base_slot_6 base_slot_7"},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    progress_functions,
};

constexpr auto no_gun_skills = [] { NOT_BUILT("abilities with weapons"); };
constexpr auto no_perks = [] { NOT_BUILT("perks of hunters"); };
constexpr auto no_skills = [] { NOT_BUILT("skills"); };
constexpr auto no_base = [] { NOT_BUILT("modules of the bunker"); };

// clang-format off
constexpr unbuilt_functions unbuilt[] = {
    {no_gun_skills, neutral::zero, "UiSkillsMasteryPipCount skill_gun_get_points"},
    {no_gun_skills, neutral::no, "UiSkillsAssign"},
    {no_gun_skills, [] { return value("Not loaded"); }, "UiSkillsReturnPlacement"},
    {no_gun_skills, neutral::nothing, "UiSkillsMasteryPipHasSkills UiSkillsMasteryArrayIDs UiSkillsMasteryArrayIcons UiSkillsMasteryPipSelectedSkillID "
        "UiSkillsMasteryPipColour UiSkillsNameFromID UiSkillsDescFromID UiSkillsIconFromID UiSkillsCanSelect UiSkillsColourFromID "
        "UiSkillsReset UiSkillsDisplayAllOn UiSkillsGunTypeMasteryName UiSkillsGunTypeMasteryDesc UiSkillsGunTypeMasteryColour"},
    {no_perks, neutral::no_list, "HunterSkillsGetAllAssigned HunterSkillsGetAllAssignedIcons"},
    {no_perks, neutral::no, "HunterSkillsGetAssigned"},
    {no_perks, neutral::zero, "HunterSkillsAssignSkill HunterSkillsGetPerkPointsUsed HunterSkillsGetPerkPointsAvailable skill_hunter_get_points "
        "HunterSkillsGetPerkPointsGroupCurrent"},
    {no_perks, neutral::nothing, "HunterSkillsReset"},
    {no_skills, neutral::no_text, "SkillGetName SkillGetDescriptionA SkillGetDescriptionB"},
    {no_skills, neutral::zero, "SkillGetSpecializationCount SkillGetSpecializationSkill SkillGetSpecialization"},
    {no_skills, neutral::no, "SkillCanSpecialize"},
    {no_skills, neutral::nothing, "SkillSpecialize"},
    {no_base, neutral::no, "BaseInstall BaseUninstall BaseGetOccupied BaseModuleGetInstalled"},
    {no_base, neutral::yes, "BaseGetFree"},
    {no_base, neutral::nothing, "BaseFindSlot BaseGetModule BaseModuleGetSprite"},
    {no_base, neutral::zero, "BaseModuleGetLevel BaseModuleCount"},
    {no_base, neutral::no_text, "BaseModuleGetName BaseModuleGetDescription BaseModuleGetDescriptionLevel"},
};
// clang-format on

// clang-format off
constexpr gamedata_usage usages[] = {
    {.name = "stats", .loaded = [](gamedata_table&) { stat_reset_all_values(); }},
    {.name = "xp"},
    {.name = "skills"},
    {.name = "skills_masteries"},
    {.name = "skills_gun_passives"},
    {.name = "skills_hunter"},
};
// clang-format on

}

const game_folder& progression_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .screen_functions = screen_functions,
        .unbuilt = unbuilt,
        .usages = usages,
    };
    return folder;
}
