// Journeys and the story as far as talks decide it.

#include "game_ui/functions/functions.h"

#include "dialogue/map_travel.h"
#include "dialogue/story_actions.h"
#include "foundation/save_database.h"
#include "game/hub_places.h"
#include "ui/state.h"

namespace {

// Without an argument the one that is chosen on the screen.
int map_of(const value& map) { return (map.is_undefined() ? uiGetData().get("map_selected") : map).whole(); }

// Makes one screen function for each number: `happened<14>` sets entry 14 to true and gives back
// an undefined value. Repeated calls change nothing more, and the screen can't pass a number of
// its own.
template <int Action> value happened(const value&, arguments) { return story_actions_done()[Action] = true, value(); }

// `NPCDialogueMapGo` ignores its arguments and hands map_of() an undefined value, so the journey
// goes to `map_selected`. `NPCDialogueMapIsUnlocked` falls back on that field only when no map is
// given.
constexpr ui_exposed_function rows[] = {
    {"TeleportAllowed", call<teleport_allowed>},
    {"TeleportTo", call<teleport_to>},
    {"NPCDialogueMapGetName", call<npc_dialogue_map_get_name>},
    {"NPCDialogueMapIsUnlocked", [](const value&, arguments g) -> value { return npc_dialogue_map_is_unlocked(map_of(argument(g, 0))); }},
    {"NPCDialogueMapGo", [](const value&, arguments) -> value { return npc_dialogue_map_go(map_of({})), value(); }},

    {"DialogueLogicCCSpokeAfterPortQuest", happened<14>},
    {"DialogueLogicSpokeWithArtemovichAfterTookEyes", happened<16>},
    {"PrologueIsDone", [](const value&, arguments) { return db_read_ext("shared settings", "prologue", "at least one completed", false); }},
};

}

function_table story_functions() { return rows; }
