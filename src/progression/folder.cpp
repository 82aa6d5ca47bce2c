/*
 * Gathers the kinds, classes, screen functions and data tables of the progression code in one
 * constant folder. The names of the squares matter, as base_slot::on_create() reads the slot from
 * them. Loading "stats" also resets all statistics.
 */
#include "progression/base_slots.h"
#include "progression/statistics.h"
#include "world/game_folder.h"

function_table progress_functions();
function_table gun_skill_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{.parent = "base_parent", .sprite = "none", .mask = "s_solid", .visible = false},
        "base_slot_1 base_slot_2 base_slot_3 base_slot_4 base_slot_5 base_slot_6 base_slot_7"},
};

// Names only the parent, under which the seven squares are listed above.
constexpr kind_class classes[] = {
    {"base_parent", class_of<base_slot>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    progress_functions,
    gun_skill_functions,
};

// clang-format off
constexpr gamedata_usage usages[] = {
    {.name = "stats", .loaded = [](gamedata_table&) { stat_reset_all_values(); }},
    {.name = "xp"},
    {.name = "skills"},
    {.name = "skills_masteries"},
    {.name = "skills_gun_passives"},
    {.name = "skills_hunter"},
};
// clang-format on

}

const game_folder& progression_folder()
{
    // Static, because the caller gets a reference that must outlive this call.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled = "base_parent",
        .screen_functions = screen_functions,
        .usages = usages,
    };
    return folder;
}
