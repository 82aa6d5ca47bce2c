/*
 * Describes the online objects to the engine: one constant `game_folder` holds the table of object
 * kinds and, through `screen_functions`, the table that pairs two names with the functions they
 * call.
 */
#include "online/messages_client.h"
#include "online/news.h"
#include "online/sprite_downloader.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{.sprite = "none", .persistent = true, .behaviour = class_of<news>}, "news"},
    {{.sprite = "none", .persistent = true, .behaviour = class_of<sprite_downloader>}, "sprite_downloader"},
    {{.sprite = "none", .persistent = true, .behaviour = class_of<LootLocker>}, "LootLocker"},
};

constexpr ui_exposed_function rows[] = {
    {"NewsGetRecent", call<news_get_recent>},
    {"SetupLootLocker", call<setup_lootlocker>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    [] { return function_table(rows); },
};

}

const game_folder& online_folder()
{
    // A kind that is renamed in `kinds` must be renamed in `never_asleep` too.
    static constexpr game_folder folder{
        .kinds = kinds,
        .never_asleep = "news sprite_downloader LootLocker",
        .screen_functions = screen_functions,
    };
    return folder;
}
