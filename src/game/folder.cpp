/*
 * Describes what this folder adds to the game: its kinds with their defaults, the classes that
 * give kinds their behaviour, and the functions that screens may call. top_folder hands it all out
 * as one constant description, which game_folders lists last.
 */
#include "game/boot/boot.h"
#include "game/controller.h"
#include "game/hub/jump_to_prologue.h"
#include "game/menu/main_menu.h"
#include "game/raid/loading_screen.h"
#include "game/raid/raid_result.h"
#include "world/game_folder.h"

function_table flow_functions();
function_table save_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{.sprite = "none"}, "logo_screen main_menu controller loading_map exit_screen"},
    {{.sprite = "none", .persistent = true}, "buffer_async platform_pump"},
};
// clang-format on

// clang-format off
constexpr kind_class classes[] = {
    {"controller", class_of<controller>},
    {"exit_screen", class_of<exit_screen>},
    {"jump_to_prologue", class_of<jump_to_prologue>},
    {"loading_map", class_of<loading_map>},
    {"logo_screen", class_of<logo_screen>},
    {"main_menu", class_of<main_menu>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    flow_functions,
    save_functions,
};

}

const game_folder& top_folder()
{
    // Static, because callers keep a reference to it.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled = "loading_map",
        .never_asleep = "platform_pump",
        .screen_functions = screen_functions,
    };
    return folder;
}
