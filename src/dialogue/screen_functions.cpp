// Journeys and the story as far as talks decide it.

#include "world/screen_call.h"

#include "dialogue/map_travel.h"
#include "dialogue/story_actions.h"
#include "foundation/save_database.h"
#include "ui/state.h"
#include "worldgen/objects/hub_places.h"

namespace {

// Without an argument the one that is chosen on the screen.
area_id map_of(const value& map) { return area_id((map.is_undefined() ? uiGetData().get("map_selected") : map).whole()); }
void go_to_chosen_map() { npc_dialogue_map_go(map_of({})); }

template <int Action> value happened(const value&, arguments)
{
    story_actions_done()[Action] = true;
    return value();
}

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"TeleportAllowed", call<teleport_allowed>},
    {"TeleportTo", call<teleport_to>},
    {"NPCDialogueMapGetName", call<npc_dialogue_map_get_name>},
    {"NPCDialogueMapIsUnlocked", [](const value&, arguments g) -> value { return npc_dialogue_map_is_unlocked(map_of(argument(g, 0))); }},
    {"NPCDialogueMapGo", call<go_to_chosen_map>},

    {"DialogueLogicCCSpokeAfterPortQuest", happened<14>},
    {"DialogueLogicSpokeWithArtemovichAfterTookEyes", happened<16>},
    {"PrologueIsDone", [](const value&, arguments) { return db_read_ext("shared settings", "prologue", "at least one completed", false); }},
};
// clang-format on

}

function_table story_functions() { return rows; }
