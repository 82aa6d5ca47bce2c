/*
 * Gathers the object kinds, classes and screen functions of this folder into one constant
 * description, which devtools_folder() hands out.
 */
#include "devtools/test_objects.h"
#include "world/game_folder.h"

function_table devtools_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {marker_row, "editor editor_launcher camera_test test_inv example"},
    {{.sprite = "s_test"}, "test"},
    {{.sprite = "s_object215"}, "object215"},
    {{.sprite = "s_object2151"}, "object2151"},
};

// The names have to match those in `kinds`.
constexpr kind_class classes[] = {
    {"example", class_of<border_switch>},
    {"test", class_of<faint_mark>},
    {"object215", class_of<brief_mark>},
    {"object2151", class_of<brief_red_mark>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    devtools_functions,
};

}

// `folder` is static, so the returned reference stays valid after the call.
const game_folder& devtools_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .screen_functions = screen_functions,
    };
    return folder;
}
