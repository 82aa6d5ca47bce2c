// Screen functions for the settings, the key bindings, the difficulty, and the equipment of a new game.

#include "world/screen_call.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "engine/system/window.h"
#include "engine/world/instance.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "inventory/loadouts.h"
#include "npc/alert_barks.h"
#include "player/input/key_bindings.h"
#include "ui/state.h"
#include "world/gamedata.h"

namespace {

void keep_chosen_difficulty(const value& entry) { uiGetData().set("difficulty_custom_selected", entry); }

value loadout_name(const std::string& id)
{
    const value loadout = gamedata("loadouts").records->get(id);
    if (!loadout.is_record())
        trace_error("Loadout \"", id, "\" not recognised");
    return loadout["name"];
}

// Calls a function for the action with this number. Numbers start at 0; one without an action stands for `input_action::none`.
template <typename Result, Result (*Function)(input_action)> Result of_action(int action)
{
    return Function(action >= 0 && action < input_action_count ? input_action(action) : input_action::none);
}

std::string binding_name(input_action action) { return keybind_waits_for(action) ? "..." : std::string(key_map(kb_now(action))); }

value data_collection_seen(const value&, arguments)
{
    db_write_ext("shared settings", "Game analytics", "pop_up", false);
    return value();
}

// Returns the names of the values of the setting "resolution", from 0 up to the largest that fits the display. The value in
// force is included even if it is larger: the window may come from another display, or this one may stand upright.
value resolutions_that_fit()
{
    const auto names = make_ref<array>();
    for (int resolution = 0; resolution_size(resolution).x > 0; ++resolution) {
        const point size = resolution_size(resolution);
        if (resolution <= settings_get(setting::resolution) || (size.x <= display_size().x && size.y <= display_size().y))
            names->push(join_text({size.x, " x ", size.y}));
    }
    return names;
}

run_state<std::string> chosen_equipment;  // only kept for screens of mods: a new game begins with `data.loadout`
void choose_equipment(std::string_view id) { *chosen_equipment = id; }

// clang-format off
constexpr ui_exposed_function option_rows[] = {
    {"SettingsGet", call<static_cast<value (*)(std::string_view)>(settings_get)>},
    {"SettingsSet", call<settings_set>},
    {"SettingsGetMin", call<settings_get_min>},
    {"SettingsGetMax", call<settings_get_max>},
    {"SettingsGetType", call<settings_get_type>},
    {"SettingsGetDescription", call<settings_get_description>},
    {"SettingsSetWriteToDisk", call<settings_set_write_to_disk>},
    {"SettingsGetResolutions", call<resolutions_that_fit>},
    {"SeenGameAnalyticsModal", data_collection_seen},

    {"GetBindingName", call<of_action<std::string, binding_name>>},
    {"KeybindStart", call<of_action<void, keybind_start>>},
    {"KeybindResetToDefaults", call<keybind_reset_to_defaults>},

    {"DifficultyGet", call<static_cast<value (*)(std::string_view)>(difficulty_get)>},
    {"DifficultySet", call<difficulty_set>},
    {"DifficultyResetAll", call<difficulty_reset_all>},
    {"DifficultyGetMin", call<difficulty_get_min>},
    {"DifficultyGetMax", call<difficulty_get_max>},
    {"DifficultyGetType", call<difficulty_get_type>},
    {"DifficultyGetDescription", call<difficulty_get_description>},
    {"DifficultySave", call<difficulty_sandbox_save>},
    {"DifficultyCustomSelected", call<keep_chosen_difficulty>},

    {"EquipmentGetName", call<loadout_name>},
    {"EquipmentGetDescription", call<loadout_get_description>},
    {"EquipmentGetMoney", call<loadout_get_starting_money>},
    {"EquipmentNameSelected", [](const value&, arguments) -> value { return *chosen_equipment; }},
    {"EquipmentNameSet", call<choose_equipment>},

    {"NpcBarkGet", call<npc_bark_get>},
    {"NpcBarkSet", call<npc_bark_set>},
};
// clang-format on

}

function_table option_functions() { return option_rows; }
