// Functions for screens that none of the game's own screens calls, so that only mods would notice a fault in them.

#include <doctest/doctest.h>

#include "looter.h"

#include "game_ui/inventory/screen.h"
#include "items/item_getters.h"
#include "ui/environment.h"

namespace {

// Calls script functions by name, the way a mod's screen would, and checks their answers against
// goods and state that the test has set up. The helper looks the name up in the script environment
// and passes the given values on; without any it passes an empty list.
value ask(const char* name, std::initializer_list<value> given = {})
{
    return (*uiScriptGetEnvironment().find(key(name))->as_function())(given);
}

}

TEST_CASE_FIXTURE(looter, "screens of mods get true answers about the place, the goods and the player")
{
    const loot gun = give("makarov"), rounds = give("ammo_9x18", 3, 4, 4);
    rounds.set_durability(50);
    ask("EquipmentNameSet", {"chosen"});
    // One value goes to each function, an empty one where nothing is asked about. Answers are
    // compared as text, so booleans, numbers, strings and empty values fit in one table. The value
    // of the rounds is 3 pieces at 50% durability, hence 3 * 0.5 = 1.5 times the item's value.
    const struct {
        const char* name;
        value given, answer;
    } cases[] = {
        {"IsInHubOrInRaid", {}, true},
        {"GameInRaid", {}, false},
        {"CloudSavesAvailable", {}, false},
        {"EndGameCreditsActive", {}, false},
        {"EquipmentNameSelected", {}, "chosen"},
        {"RadiationGetAmount", {}, 0},
        {"HasEyeForValueSkill", {}, false},
        {"HunterSkillsGetPerkPointsUsed", {}, 0},
        {"QuestLogGetID", 29, {}},
        {"QuestLogGetFull", 29, "???"},
        {"NPCDialogueGetQuestStateCurrentActive", {}, false},
        {"StashGetTotalOfAnItem", "makarov", 0},
        {"ItemIsTrackedMaterial", "makarov", false},
        {"LootGetValue", rounds.data(), item_get_value("ammo_9x18") * 1.5},
        {"LootWeaponGetType", gun.data(), "pistol"},
        {"LootWeaponGetFireMode", gun.data(), "semi_automatic"},
        {"UiGunTypeToHumanString", "pistol", ask("Translate", {"weapon.type.pistol"})},
    };
    for (const auto& c : cases) {
        CAPTURE(std::string(c.name));
        CHECK(to_text(ask(c.name, {c.given})) == to_text(c.answer));
    }
    CHECK(ask("HunterSkillsGetAll").size() > 0);
    // Icons and skills come from separate functions, so their lists must at least agree in length.
    CHECK(ask("HunterSkillsGetAllIcons").size() == ask("HunterSkillsGetAll").size());
    CHECK(ask("HunterSkillsGetAllIconsInGroup").size() == ask("HunterSkillsGetAllInGroup", {0}).size());

    ask("PlayerActionOpenInventory");
    CHECK(ui_inventory_root());
}

TEST_CASE_FIXTURE(looter, "a screen can't throw a debug switch outside debug mode")
{
    const value toggle = ask("DebugMenuEntries", {"toggle"}).as_array()->at(0);
    // Compared with its own earlier state, so the check holds whichever way the switch stands at
    // the start.
    const bool before = ask("DebugMenuIsOn", {toggle}).truthy();
    ask("DebugMenuClick", {toggle});
    CHECK(ask("DebugMenuIsOn", {toggle}).truthy() == before);
}
