#include "world/game_folder.h"

namespace {

constexpr auto no_tracking = [] { NOT_BUILT("tracked materials"); };
constexpr auto no_crafting = [] { NOT_BUILT("the workbench"); };

// clang-format off
constexpr unbuilt_functions unbuilt[] = {
    {no_tracking, neutral::nothing, "ItemSetTrackingMaterials ItemTrackedGetTrackType ItemTrackedGetTrackQuestID"},
    {no_tracking, neutral::no, "ItemGetTrackingMaterials ItemIsTracked ItemIsTrackedMaterial"},
    {no_tracking, neutral::zero, "ItemTrackedGetArrayLength ItemTrackedGetTrackReqAmount"},
    {no_tracking, neutral::no_list, "ItemTrackedGetArray"},
    {no_tracking, [] { return value("Cannot find item"); }, "ItemTrackedGetTrackCraftItem"},
    {no_crafting, neutral::no_list, "CraftingGetModes"},
    {no_crafting, neutral::no_text, "CraftingModeGetName"},
    {no_crafting, neutral::nothing, "CraftingPopulate Craft ModdingPopulate CraftRequiredSkillName CraftRequiredSkillLevel CraftRequiredBaseModuleName "
        "CraftRequiredBaseModuleLevel"},
};
// clang-format on

}

const game_folder& crafting_folder()
{
    static constexpr game_folder folder{
        .unbuilt = unbuilt,
    };
    return folder;
}
