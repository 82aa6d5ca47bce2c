#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {marker_row, "editor editor_launcher camera_test test_inv test example object215 object2151"},
};
// clang-format on

constexpr auto no_debug_menu = [] { NOT_BUILT("the menu for developers"); };

// clang-format off
constexpr unbuilt_functions unbuilt[] = {
    {no_debug_menu, neutral::no_list, "DebugMenuEntries DebugSpawnerGetCategoryNames"},
    {no_debug_menu, neutral::no_text, "DebugMenuLabel DebugMenuKeys"},
    {no_debug_menu, neutral::no, "DebugMenuIsOn"},
    {no_debug_menu, neutral::nothing, "DebugMenuClick DebugMenuClose DebugSpawnerPopulate"},
};
// clang-format on

}

const game_folder& devtools_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .unbuilt = unbuilt,
    };
    return folder;
}
