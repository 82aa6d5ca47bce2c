// What screens can ask of systems that aren't there yet. Those that are answer in tables of their own.

#include "game_ui/functions/functions.h"

#include "core/log.h"
#include "core/text.h"

#include <cmath>

namespace {

value nothing() { return {}; }
value no() { return false; }
value yes() { return true; }
// Counts get 0, so a screen that loops up to QuestLogGetCount does no rounds and asks for no
// single quest.
value zero() { return 0; }
value no_text() { return ""; }
value unknown_text() { return "???"; }
// Makes a new array for each call. With one shared array, an entry added by one caller would turn
// up in the list of the next.
value no_list() { return make_ref<array>(); }
// Minus infinity survives finite shifts and positive scales: -inf * 2 + 100 is still -inf, while a
// 0 would become 100 and could land in view.
value far_away() { return -HUGE_VAL; }
// All three channels are 255, so this is white whether red or blue comes first.
value white_colour() { return 0xffffff; }

// One row joins a system, one answer and the names that get it. Plain function pointers are
// enough, as the lambdas capture nothing, and they let the whole table be constexpr.
struct unbuilt_names {
    void (*mark)();                                // says once that the system is missing
    // Takes no arguments, so an answer can't depend on what a screen passes: QuestLogGetName gives
    // the same text for any index.
    value (*answer)();
    // Adjacent literals are joined without a gap, so a piece that is followed by another must end
    // in a blank. Without it, "UiModGetSingleVersion" and "UiModGetSubHeader" would become one
    // name, and neither function would be registered.
    std::string_view names;                        // parted by blanks
};

// Rows that name the same system share its notice, whichever of their functions is called first.
constexpr auto news = [] { NOT_BUILT("news of the store"); };
constexpr auto mods = [] { NOT_BUILT("the list of mods"); };
constexpr auto workshop = [] { NOT_BUILT("the workshop"); };
constexpr auto debug_menu = [] { NOT_BUILT("the menu for developers"); };
constexpr auto inventory = [] { NOT_BUILT("inventory screens"); };
// Covers opening, turning pages, prices and the deal. What the pages are called and look like is
// answered in trading.cpp, from game data.
constexpr auto trading = [] { NOT_BUILT("trading"); };
constexpr auto stash = [] { NOT_BUILT("pages of the stash"); };
constexpr auto player = [] { NOT_BUILT("what the player does besides walking"); };
constexpr auto radiation = [] { NOT_BUILT("radiation"); };
constexpr auto tracking = [] { NOT_BUILT("tracked materials"); };
constexpr auto crafting = [] { NOT_BUILT("the workbench"); };
constexpr auto loot_actions = [] { NOT_BUILT("what can be done with an item"); };
constexpr auto gun_skills = [] { NOT_BUILT("abilities with weapons"); };
constexpr auto perks = [] { NOT_BUILT("perks of hunters"); };
constexpr auto skills = [] { NOT_BUILT("skills"); };
constexpr auto factions = [] { NOT_BUILT("factions"); };
// The answers agree with each other: BaseGetFree says yes where BaseGetOccupied says no, and
// levels and counts are 0.
constexpr auto base = [] { NOT_BUILT("modules of the bunker"); };
constexpr auto quests = [] { NOT_BUILT("tasks"); };
// The prefix NPCDialogue doesn't decide the system: such names are spread over quests, dialogue,
// services and trains, by what has to be built before they can answer.
constexpr auto dialogue = [] { NOT_BUILT("talks"); };
constexpr auto services = [] { NOT_BUILT("services of people"); };
constexpr auto trains = [] { NOT_BUILT("the looks of trains"); };
constexpr auto story = [] { NOT_BUILT("the story"); };
// Marker counts are 0, so a loop over the markers doesn't get to their coordinates, which are 0 as
// well. The player's own place has no count to guard it and gets far_away instead.
constexpr auto map_page = [] { NOT_BUILT("the map of the PDA"); };
constexpr auto weather = [] { NOT_BUILT("the forecast"); };

// Each row is one pair of system and answer, so a system has as many rows as it has kinds of
// answer: crafting has three, for a list, a text and nothing. To change what a function answers,
// move its name to the row of its system with that answer, or add one. Rarer answers are written
// into the row as lambdas.
constexpr unbuilt_names unbuilt[] = {
    {player, nothing, "Sleep PlayerStateSetMove PlayerActionOpenInventory PlayerActionOpenMinimap"},
    {radiation, zero, "RadiationGetAmount"},
    {news, no_list, "NewsGetRecent"},

    {mods, no, "ModsFailedToCompile UiModGetAnyDirty UiModGetSingleOn"},
    {mods, zero, "UiModGetCount UiModMapIDtoOrder"},
    {mods, [] { return value(-1); }, "UiModGetSingleOrder"},
    {mods, no_text, "UiModGetSingleName UiModGetSingleFolder UiModGetSingleCreatorName UiModGetSingleDescription UiModGetSingleVersion "
        "UiModGetSubHeader UiModSetSingleCreatorIsMe"},
    {mods, white_colour, "UiModGetSubHeaderColour"},
    {mods, nothing, "UiModSetSingleToggle UiModSetSingleOrder UiModSetSingleOrderUp UiModSetSingleOrderDown UiModRefresh UiModDelete "
        "UiModOpenWorkshop UiModCloseUploadWindow UiModGetSingleCreatorHashed UiModGetSingleVersionGame UiModGetSingleVersionModdingSystem"},
    {workshop, [] { return value(-1); }, "ugc_upload"},

    // Never for players, only while general_debug() is on.
    {debug_menu, no_list, "DebugMenuEntries DebugSpawnerGetCategoryNames"},
    {debug_menu, no_text, "DebugMenuLabel DebugMenuKeys"},
    {debug_menu, no, "DebugMenuIsOn"},
    {debug_menu, nothing, "DebugMenuClick DebugMenuClose DebugSpawnerPopulate"},

    {inventory, nothing, "InventoryClose InventorySort"},
    {trading, nothing, "InventoryTraderOpen InventoryTraderChangePage InventoryTraderDoDeal"},
    {trading, no, "UiTraderPagesHasItem"},
    {trading, zero, "InventoryTraderCalculateDealValue TraderGetMoney"},
    {stash, nothing, "InventoryStashChangePage"},

    {tracking, nothing, "ItemSetTrackingMaterials ItemTrackedGetTrackType ItemTrackedGetTrackQuestID"},
    {tracking, no, "ItemGetTrackingMaterials ItemIsTracked ItemIsTrackedMaterial"},
    {tracking, zero, "ItemTrackedGetArrayLength ItemTrackedGetTrackReqAmount"},
    {tracking, no_list, "ItemTrackedGetArray"},
    {tracking, [] { return value("Cannot find item"); }, "ItemTrackedGetTrackCraftItem"},

    {crafting, no_list, "CraftingGetModes"},
    {crafting, no_text, "CraftingModeGetName"},
    {crafting, nothing, "CraftingPopulate Craft ModdingPopulate CraftRequiredSkillName CraftRequiredSkillLevel CraftRequiredBaseModuleName "
        "CraftRequiredBaseModuleLevel"},
    {loot_actions, no_list, "LootActionGetArray"},
    {loot_actions, nothing, "LootActionExecute LootActionScrapNow"},
    {loot_actions, zero, "LootActionGetYOffset"},

    {gun_skills, zero, "UiSkillsMasteryPipCount skill_gun_get_points"},
    {gun_skills, no, "UiSkillsAssign"},
    {gun_skills, [] { return value("Not loaded"); }, "UiSkillsReturnPlacement"},
    {gun_skills, nothing, "UiSkillsMasteryPipHasSkills UiSkillsMasteryArrayIDs UiSkillsMasteryArrayIcons UiSkillsMasteryPipSelectedSkillID "
        "UiSkillsMasteryPipColour UiSkillsNameFromID UiSkillsDescFromID UiSkillsIconFromID UiSkillsCanSelect UiSkillsColourFromID "
        "UiSkillsReset UiSkillsDisplayAllOn UiSkillsGunTypeMasteryName UiSkillsGunTypeMasteryDesc UiSkillsGunTypeMasteryColour"},
    {perks, no_list, "HunterSkillsGetAllAssigned HunterSkillsGetAllAssignedIcons"},
    {perks, no, "HunterSkillsGetAssigned"},
    {perks, zero, "HunterSkillsAssignSkill HunterSkillsGetPerkPointsUsed HunterSkillsGetPerkPointsAvailable skill_hunter_get_points "
        "HunterSkillsGetPerkPointsGroupCurrent"},
    {perks, nothing, "HunterSkillsReset"},
    {skills, no_text, "SkillGetName SkillGetDescriptionA SkillGetDescriptionB"},
    {skills, zero, "SkillGetSpecializationCount SkillGetSpecializationSkill SkillGetSpecialization"},
    {skills, no, "SkillCanSpecialize"},
    {skills, nothing, "SkillSpecialize"},

    {factions, no_text, "FactionGetName"},
    {factions, zero, "FactionGetReputation"},
    {factions, yes, "FactionJoin"},
    {base, no, "BaseInstall BaseUninstall BaseGetOccupied BaseModuleGetInstalled"},
    {base, yes, "BaseGetFree"},
    {base, nothing, "BaseFindSlot BaseGetModule BaseModuleGetSprite"},
    {base, zero, "BaseModuleGetLevel BaseModuleCount"},
    {base, no_text, "BaseModuleGetName BaseModuleGetDescription BaseModuleGetDescriptionLevel"},

    {quests, zero, "QuestLogGetCount NPCDialogueGetQuestCount"},
    {quests, nothing, "QuestLogGetID QuestLogGetState QuestLogGetGiverName QuestLogRemove NPCDialogueGetQuestID NPCDialogueGetQuestState "
        "NPCDialogueQuestPopulateTaskRewards NPCDialogueQuestAccept NPCDialogueQuestTurnIn"},
    {quests, unknown_text, "QuestLogGetName QuestLogGetDescription QuestLogGetObjective QuestLogGetFull QuestGetName "
        "NPCDialogueGetQuestName NPCDialogueGetQuestDescription NPCDialogueGetQuestFull"},
    {quests, [] { return value("- ???\n- ???"); }, "NPCDialogueGetQuestObjective"},
    {quests, no, "QuestLogGetRemovable NPCDialogueGetQuestStateCurrent NPCDialogueGetQuestStateCurrentActive "
        "NPCDialogueGetQuestStateCurrentCompleted"},
    {quests, no_text, "UiQuestBuildRewardsText"},
    {quests, no_list, "NPCDialogueGetQuestRewardsAsLoot"},

    {dialogue, no_text, "NPCDialogueGetName NPCDialogueGetGreeting NPCDialogueGetPrompt NPCDialogueGetPromptType NPCDialogueGetQuestion "
        "NPCDialogueGetRepair"},
    {dialogue, zero, "NPCDialogueGetPromptCount NPCDialogueGetQuestionCount"},
    {dialogue, [] { return value("..."); }, "NPCDialogueGetAnswer NPCDialogueGetAnswerUnique"},
    {services, zero, "NPCDialogueGetFoodPrice NPCDialogueGetDrinkPrice NPCDialogueGetHealHPPrice NPCDialogueGetHealWoundPrice "
        "NPCDialogueGetHealRadPrice NPCDialogueGetRepairPrice"},
    {services, nothing, "NPCDialogueFeed NPCDialogueDrink NPCDialogueHealHP NPCDialogueHealWound NPCDialogueHealRad NPCDialogueRepair "
        "NPCDialogueFreeEquipment"},
    {trains, yes, "NPCDialogueTrainSkinAplliable"},
    {trains, nothing, "NPCDialogueTrainSkinApply NPCDialogueTrainSkinSync"},
    {story, nothing, "DialogueLogicGivePrologueLetterToBarman PrologueMapOpened"},

    {map_page, no, "MinimapGetPlayerOnMap"},
    {map_page, far_away, "MinimapGetPlayerX MinimapGetPlayerY"},
    {map_page, zero, "MinimapGetCustomMarkerCount MinimapGetCustomMarkerX MinimapGetCustomMarkerY MinimapGetCustomMarkerID "
        "MinimapGetExtractionMarkerCount MinimapGetExtractionMarkerX MinimapGetExtractionMarkerY MinimapGetInterestingMarkerCount "
        "MinimapGetInterestingMarkerX MinimapGetInterestingMarkerY MinimapGetQuestMarkerCount MinimapGetQuestMarkerX MinimapGetQuestMarkerY"},
    {map_page, no_text, "MinimapGetInterestingMarkerText MinimapGetQuestMarkerText"},
    {map_page, nothing, "MinimapAddCustomMarker MinimapRemoveCustomMarker"},
    {weather, zero, "WeatherGetTemperatureNowUi"},
    {weather, nothing, "WeatherGetIconUi WeatherGetIconUiCurrentMap"},
    {weather, no, "WeatherGetKitBuilt"},
};

}

// Registers each name in the table as a function for screens. The row for radiation gives one
// function, the row for the player four, from Sleep to PlayerActionOpenMinimap, which share their
// notice and answer. Nothing is reported yet: that waits until a screen calls one of them.
void expose_unbuilt_functions()
{
    // `system` refers to a row of the table, which lasts as long as the program, so the registered
    // functions may keep a reference to it. `name` ends with the loop and must not be captured
    // that way.
    for (const unbuilt_names& system : unbuilt)
        for (const std::string& name : split(system.names, " "))
            uiAddFunction(name, [&system](arguments) {
                // Runs with every call; it is up to the notice itself to appear only once.
                system.mark();
                return system.answer();
            });
}
