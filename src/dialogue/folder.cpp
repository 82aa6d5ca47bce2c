#include "world/game_folder.h"

function_table story_functions();

namespace {

constexpr kind_list kinds[] = {
    {marker_row, "prologue prologue_anomaly_box prologue_anomaly_box_2"},
};

constexpr function_table (*screen_functions[])() = {
    story_functions,
};

constexpr auto no_dialogue = [] { NOT_BUILT("talks"); };
constexpr auto no_services = [] { NOT_BUILT("services of people"); };
constexpr auto no_story = [] { NOT_BUILT("the story"); };

// clang-format off
constexpr unbuilt_functions unbuilt[] = {
    {no_dialogue, neutral::no_text, "NPCDialogueGetName NPCDialogueGetGreeting NPCDialogueGetPrompt NPCDialogueGetPromptType NPCDialogueGetQuestion "
        "NPCDialogueGetRepair"},
    {no_dialogue, neutral::zero, "NPCDialogueGetPromptCount NPCDialogueGetQuestionCount"},
    {no_dialogue, [] { return value("..."); }, "NPCDialogueGetAnswer NPCDialogueGetAnswerUnique"},
    {no_services, neutral::zero, "NPCDialogueGetFoodPrice NPCDialogueGetDrinkPrice NPCDialogueGetHealHPPrice NPCDialogueGetHealWoundPrice "
        "NPCDialogueGetHealRadPrice NPCDialogueGetRepairPrice"},
    {no_services, neutral::nothing, "NPCDialogueFeed NPCDialogueDrink NPCDialogueHealHP NPCDialogueHealWound NPCDialogueHealRad NPCDialogueRepair "
        "NPCDialogueFreeEquipment"},
    {no_story, neutral::nothing, "DialogueLogicGivePrologueLetterToBarman PrologueMapOpened"},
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
