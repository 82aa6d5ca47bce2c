// The functions for the screens of the debug menu and the item spawner. They know a row of the menu by its index.

#include "devtools/debug_entries.h"
#include "devtools/debug_menu.h"
#include "devtools/debug_spawner.h"
#include "world/debug_mode.h"
#include "world/screen_call.h"

namespace {

// Returns the row with this index. For a wrong index it returns an empty one, which does nothing.
const debug_menu_entry& entry_at(int index)
{
    static constexpr debug_menu_entry none{};
    return index >= 0 && index < std::ssize(debug_menu_entries()) ? debug_menu_entries()[index] : none;
}

ref<array> debug_menu_ui_entries(std::string_view kind)
{
    const ref<array> indexes = make_ref<array>();
    for (int i = 0; i < std::ssize(debug_menu_entries()); ++i)
        if (entry_at(i).kind == kind || (kind == "key" && entry_at(i).kind == "info"))
            indexes->push(i);
    return indexes;
}

std::string debug_menu_ui_label(int index) { return std::string(entry_at(index).label); }
std::string debug_menu_ui_keys(int index) { return std::string(entry_at(index).hot_key.keys); }
bool debug_menu_ui_is_on(int index) { return debug_menu_entry_is_on(entry_at(index)); }

// Any screen may call these two, but they change the game only in debug mode.
void debug_menu_ui_click(int index)
{
    if (general_debug())
        debug_menu_entry_run(entry_at(index));
}

void debug_spawner_ui_populate(std::string_view category, int page)
{
    if (general_debug())
        ui_debug_spawner_populate(category, page);
}

ref<array> debug_spawner_get_category_names()
{
    const ref<array> names = make_ref<array>();
    for (const std::string_view name : debug_spawner_array)
        names->push(std::string(name));
    return names;
}

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"DebugMenuEntries", call<debug_menu_ui_entries>},
    {"DebugMenuLabel", call<debug_menu_ui_label>},
    {"DebugMenuKeys", call<debug_menu_ui_keys>},
    {"DebugMenuIsOn", call<debug_menu_ui_is_on>},
    {"DebugMenuClick", call<debug_menu_ui_click>},
    {"DebugMenuClose", call<debug_menu_close>},

    {"DebugSpawnerGetCategoryNames", call<debug_spawner_get_category_names>},
    {"DebugSpawnerPageCount", call<debug_spawner_page_count>},
    {"DebugSpawnerPopulate", call<debug_spawner_ui_populate>},
};
// clang-format on

}

function_table devtools_functions() { return rows; }
