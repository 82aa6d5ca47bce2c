// The functions for the screens of a dialogue.

#include "world/screen_call.h"

#include "dialogue/map_travel.h"
#include "dialogue/prologue.h"
#include "dialogue/queries.h"
#include "dialogue/services.h"
#include "dialogue/story_actions.h"
#include "foundation/save_database.h"
#include "ui/state.h"
#include "worldgen/objects/hub_places.h"

namespace {

// Returns the given map, or the one that is chosen on the screen when there is no argument.
area_id map_of(const value& map) { return area_id((map.is_undefined() ? uiGetData().get("map_selected") : map).whole()); }
// Hands map_of() an empty value, so the destination comes from "map_selected" in the screen's
// data. The function has no parameter for another map; NPCDialogueMapIsUnlocked, in contrast,
// accepts one as its first argument and falls back on the selected map without it.
void go_to_chosen_map() { npc_dialogue_map_go(map_of({})); }

// A template, so that each story action gets a plain function of its own that fits into a row of
// the table; the action's number is fixed at compile time and the arguments are ignored. It can
// only set the flag, so a repeated call changes nothing. Conditions such as port_talk_due turn
// false with it, but an NPC whose speaker_memory was filled earlier keeps the old bit, and with it
// the choice, until that memory is renewed.
template <int Action> value happened(const value&, arguments)
{
    story_actions_done()[Action] = true;
    return value();
}

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"NPCDialogueGetName", call<npc_dialogue_get_name>},
    {"NPCDialogueGetSprite", call<npc_dialogue_get_sprite>},
    {"NPCDialogueGetGreeting", call<npc_dialogue_get_greeting>},
    {"NPCDialogueGetPromptCount", call<npc_dialogue_get_prompt_count>},
    {"NPCDialogueGetPrompt", call<npc_dialogue_get_prompt>},
    {"NPCDialogueGetPromptType", call<npc_dialogue_get_prompt_type>},
    {"NPCDialogueGetQuestionCount", call<npc_dialogue_get_question_count>},
    {"NPCDialogueGetQuestion", call<npc_dialogue_get_question>},
    {"NPCDialogueGetAnswer", call<npc_dialogue_get_answer>},
    {"NPCDialogueGetAnswerUnique", call<npc_dialogue_get_answer_unique>},
    {"NPCDialogueGetRepair", call<npc_dialogue_get_repair>},

    {"NPCDialogueGetFoodPrice", call<npc_dialogue_get_food_price>},
    {"NPCDialogueGetDrinkPrice", call<npc_dialogue_get_drink_price>},
    {"NPCDialogueGetHealHPPrice", call<npc_dialogue_get_heal_hp_price>},
    {"NPCDialogueGetHealWoundPrice", call<npc_dialogue_get_heal_wound_price>},
    {"NPCDialogueGetHealRadPrice", call<npc_dialogue_get_heal_rad_price>},
    {"NPCDialogueGetRepairPrice", call<npc_dialogue_get_repair_price>},
    {"NPCDialogueGetRepairRefusal", call<npc_dialogue_get_repair_refusal>},
    {"NPCDialogueFeed", call<npc_dialogue_feed>},
    {"NPCDialogueDrink", call<npc_dialogue_drink>},
    {"NPCDialogueHealHP", call<npc_dialogue_heal_hp>},
    {"NPCDialogueHealWound", call<npc_dialogue_heal_wound>},
    {"NPCDialogueHealRad", call<npc_dialogue_heal_rad>},
    {"NPCDialogueRepair", call<npc_dialogue_repair>},
    {"NPCDialogueFreeEquipment", call<npc_dialogue_free_equipment>},

    {"TeleportAllowed", call<teleport_allowed>},
    {"TeleportTo", call<teleport_to>},
    {"NPCDialogueMapGetName", call<npc_dialogue_map_get_name>},
    {"NPCDialogueMapIsUnlocked", [](const value&, arguments g) -> value { return npc_dialogue_map_is_unlocked(map_of(argument(g, 0))); }},
    {"CanGoToMap", call<can_go_to_map>},
    {"NPCDialogueMapGo", call<go_to_chosen_map>},

    {"DialogueLogicGivePrologueLetterToBarman", call<dialogue_logic_give_prologue_letter_to_barman>},
    {"DialogueLogicCCSpokeAfterPortQuest", happened<story_port_discussed>},
    {"DialogueLogicSpokeWithArtemovichAfterTookEyes", happened<story_spy_reported>},
    {"PrologueMapOpened", call<prologue_map_opened>},
    {"PrologueIsDone", [](const value&, arguments) { return db_read_ext("shared settings", "prologue", "at least one completed", false); }},
};
// clang-format on

}

// The strings in `rows` are the names under which screens find these functions, so a C++ function
// can be renamed freely while its string has to stay as the screens write it. The array has static
// storage and therefore remains valid after this returns. Functions with ordinary parameters go
// through call<>; a row needs a lambda or happened<> when it has an optional argument, a fixed
// database key or a story flag to deal with.
function_table story_functions() { return rows; }
