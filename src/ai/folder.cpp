/*
 * Describes the ai_profiles game data and its load handler in one static game_folder.
 */
#include "ai/profile/registry.h"
#include "world/game_folder.h"

namespace {

constexpr gamedata_usage usages[] = {
    {.name = "ai_profiles", .loaded = ai_profiles_loaded},
};

}

const game_folder& ai_folder()
{
    static constexpr game_folder folder{
        .usages = usages,
    };
    return folder;
}
