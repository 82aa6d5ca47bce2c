/*
 * Describes the items folder to the game: the gamedata tables that belong to it and its functions
 * for screens. Only "item" has hooks, for forgetting and loading.
 */
#include "items/item_definitions.h"
#include "world/game_folder.h"

function_table item_functions();

namespace {

// clang-format off
constexpr gamedata_usage usages[] = {
    {.name = "item_categories"},
    {.name = "caliber"},
    {.name = "mod_positions"},
    {.name = "mod_types"},
    {.name = "weapon_types"},
    {.name = "weapon_glance_stats"},
    {.name = "item", .clear = items_forget, .loaded = items_load},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {item_functions};

}

const game_folder& items_folder()
{
    // Static, so the returned reference stays valid.
    static constexpr game_folder folder{
        .screen_functions = screen_functions,
        .usages = usages,
    };
    return folder;
}
