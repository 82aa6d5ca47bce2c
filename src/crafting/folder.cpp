/*
 * Puts the workbench's screen functions into one constant folder, as a list with a single table.
 */
#include "world/game_folder.h"

function_table crafting_functions();

namespace {

constexpr function_table (*screen_functions[])() = {
    crafting_functions,
};

}

const game_folder& crafting_folder()
{
    static constexpr game_folder folder{
        .screen_functions = screen_functions,
    };
    return folder;
}
