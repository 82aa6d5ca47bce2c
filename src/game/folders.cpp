/*
 * Lists the game's folders in one fixed order and walks that list to register what they
 * contribute. Game data usages and screen functions are both gathered this way, so a folder that
 * is missing from the list adds neither.
 */
#include "game/folders.h"

#include "world/families.h"

// A new folder needs a declaration here and a place in the list below, after any folder whose
// kinds or data it builds on.
const game_folder& items_folder();
const game_folder& worldgen_folder();
const game_folder& places_folder();
const game_folder& player_folder();
const game_folder& combat_folder();
const game_folder& ai_folder();
const game_folder& npc_folder();
const game_folder& inventory_folder();
const game_folder& game_ui_folder();
const game_folder& environment_folder();
const game_folder& quests_folder();
const game_folder& dialogue_folder();
const game_folder& progression_folder();
const game_folder& crafting_folder();
const game_folder& mods_folder();
const game_folder& online_folder();
const game_folder& devtools_folder();
const game_folder& top_folder();

// A folder's kinds may have their parents in an earlier one, and its game data may look into an earlier one's when it is loaded.
std::span<const game_folder* const> game_folders()
{
    // Static, since the returned span only points at the array.
    static const game_folder* const folders[] = {
        &world_folder(),
        &items_folder(),
        &worldgen_folder(),
        &places_folder(),
        &player_folder(),
        &combat_folder(),
        &ai_folder(),
        &npc_folder(),
        &inventory_folder(),
        &game_ui_folder(),
        &environment_folder(),
        &quests_folder(),
        &dialogue_folder(),
        &progression_folder(),
        &crafting_folder(),
        &mods_folder(),
        &online_folder(),
        &devtools_folder(),
        &top_folder(),
    };
    return folders;
}

// Registers every usage first and clears once at the end, so that the tables start out empty.
void register_gamedata_usages()
{
    for (const game_folder* folder : game_folders())
        for (const gamedata_usage& usage : folder->usages)
            gamedata_register(usage);
    gamedata_clear();
}

void ui_initialize_functions()
{
    // The folders hold functions that build their tables, so each table is made here, when it is
    // registered.
    for (const game_folder* folder : game_folders())
        for (const auto table : folder->screen_functions)
            uiAddFunctions(table());
}
