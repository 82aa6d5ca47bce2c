#include "world/game_folder.h"

function_table story_functions();

namespace {

constexpr kind_list kinds[] = {
    {marker_row, "prologue prologue_anomaly_box prologue_anomaly_box_2"},
};

constexpr function_table (*screen_functions[])() = {
    story_functions,
};

constexpr auto no_story = [] { NOT_BUILT("the story"); };

// clang-format off
constexpr unbuilt_functions unbuilt[] = {
    {no_story, neutral::nothing, "PrologueMapOpened"},
};
// clang-format on

constexpr gamedata_usage usages[] = {
    {.name = "speakers"},
};

}

const game_folder& dialogue_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .screen_functions = screen_functions,
        .unbuilt = unbuilt,
        .usages = usages,
    };
    return folder;
}
