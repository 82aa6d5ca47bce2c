#include "mods/mod_objects.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    // What mods build their own kinds on
    {{}, "mod_generic"},
    {{.parent = "solid"}, "mod_generic_solid"},
    {{.sprite = "none", .persistent = true}, "mods"},
    {{.sprite = "none"}, "ugc_steamworks_checker ugc_steamworks_installer ugc_steamworks_uploader"},
};

constexpr kind_class classes[] = {
    {"mods", class_of<mods>},
    {"mod_generic", class_of<mod_generic>},
    {"mod_generic_solid", class_of<mod_generic>},
};
// clang-format on

constexpr auto no_mods = [] { NOT_BUILT("the list of mods"); };
constexpr auto no_workshop = [] { NOT_BUILT("the workshop"); };

// clang-format off
constexpr unbuilt_functions unbuilt[] = {
    {no_mods, neutral::no, "ModsFailedToCompile UiModGetAnyDirty UiModGetSingleOn"},
    {no_mods, neutral::zero, "UiModGetCount UiModMapIDtoOrder"},
    {no_mods, [] { return value(-1); }, "UiModGetSingleOrder"},
    {no_mods, neutral::no_text, "UiModGetSingleName UiModGetSingleFolder UiModGetSingleCreatorName UiModGetSingleDescription UiModGetSingleVersion "
        "UiModGetSubHeader UiModSetSingleCreatorIsMe"},
    {no_mods, [] { return value(0xffffff); }, "UiModGetSubHeaderColour"},
    {no_mods, neutral::nothing, "UiModSetSingleToggle UiModSetSingleOrder UiModSetSingleOrderUp UiModSetSingleOrderDown UiModRefresh UiModDelete "
        "UiModOpenWorkshop UiModCloseUploadWindow UiModGetSingleCreatorHashed UiModGetSingleVersionGame UiModGetSingleVersionModdingSystem"},
    {no_workshop, [] { return value(-1); }, "ugc_upload"},
};
// clang-format on

}

const game_folder& mods_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_asleep = "mods",
        .unbuilt = unbuilt,
    };
    return folder;
}
