/*
 * Gathers the kinds, classes, screen functions and data usages of the prologue and the story in
 * constant tables and hands them out as one folder.
 */
#include "dialogue/prologue_director.h"
#include "world/game_folder.h"

function_table story_functions();

namespace {

constexpr kind_list kinds[] = {
    {marker_row, "prologue prologue_anomaly_box prologue_anomaly_box_2"},
};

constexpr function_table (*screen_functions[])() = {
    story_functions,
};

constexpr kind_class classes[] = {
    {"prologue", class_of<prologue_director>},
    {"prologue_anomaly_box prologue_anomaly_box_2", class_of<prologue_trigger>},
};

constexpr gamedata_usage usages[] = {
    {.name = "speakers"},
};

}

const game_folder& dialogue_folder()
{
    // Static, because the caller gets a reference that must outlive this call.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled = "prologue prologue_npc",
        .screen_functions = screen_functions,
        .usages = usages,
    };
    return folder;
}
