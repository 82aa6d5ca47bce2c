/*
 * Gathers what the game needs to know of the objects for mods: their kinds, the class behind each
 * kind, which of them never sleep, and the functions of the mod manager's screen. The tables are
 * linked by name, so a renamed kind has to be renamed in `classes` and `never_asleep` too.
 */
#include "mods/manager/screen_functions.h"
#include "mods/mod_objects.h"
#include "mods/workshop/checker.h"
#include "mods/workshop/installer.h"
#include "mods/workshop/uploader.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    // The first two are the kinds on which mods base their own objects.
    {{}, "mod_generic"},
    {{.parent = "solid"}, "mod_generic_solid"},
    {{.sprite = "none", .persistent = true}, "mods"},
    {{.sprite = "none"}, "ugc_steamworks_checker ugc_steamworks_installer ugc_steamworks_uploader"},
};

constexpr kind_class classes[] = {
    {"mods", class_of<mods>},
    {"mod_generic", class_of<mod_generic>},
    {"mod_generic_solid", class_of<mod_generic_solid>},
    {"ugc_steamworks_checker", class_of<ugc_steamworks_checker>},
    {"ugc_steamworks_installer", class_of<ugc_steamworks_installer>},
    {"ugc_steamworks_uploader", class_of<ugc_steamworks_uploader>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    mod_manager_functions,
};

}

const game_folder& mods_folder()
{
    // Static, since the caller gets a reference that has to outlive this call.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_asleep = "mods ugc_steamworks_installer",
        .screen_functions = screen_functions,
    };
    return folder;
}
