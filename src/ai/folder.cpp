#include "world/game_folder.h"

namespace {

constexpr gamedata_usage usages[] = {
    {.name = "ai_profiles"},
};

}

const game_folder& ai_folder()
{
    static constexpr game_folder folder{
        .usages = usages,
    };
    return folder;
}
