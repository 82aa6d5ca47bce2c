#include "game_ui/registrations.h"

#include "game_ui/functions/functions.h"
#include "items/loot_accessors.h"
#include "ui/state.h"

screen_choices& choices()
{
    static screen_choices made;
    return made;
}

void ui_initialize_debug_behaviours() { uiDebugRelaxedSprites(true); }

void ui_initialize_functions()
{
    choices() = {};
    expose_unbuilt_functions();                    // before the others, who know better
    for (const function_table table : {basic_functions(), text_functions(), device_functions(), save_functions(), flow_functions(),
             option_functions(), trading_functions(), player_functions(), progress_functions(), story_functions(), inventory_functions()})
        uiAddFunctions(table);
    loot_expose(uiScriptGetEnvironment());
}
