/*
 * Runs scripts against the game and looks at the outcome from two sides: the text in mods.errors()
 * and the live instances. errors() reports what has come since it was last read, so the place
 * where a test reads it decides which script an error belongs to. The first test stays in the
 * menu, the next three use a small walled room, and the last plays a whole raid. Definitions come
 * first and a spawn turns them into an NPC, which needs a few frames before its figures are
 * checked.
 */
#include "modded_game.h"
#include "scene.h"

#include "ai/roaming/state.h"
#include "foundation/helpers.h"
#include "inventory/containers/container.h"
#include "mods/mod_events.h"
#include "player/interact/interact.h"
#include "world/families.h"

#include <cmath>

namespace {

// Wide enough for a row of NPCs to the right of the player at P; the tests spawn them by pixel
// position, not by a mark on the map.
constexpr std::string_view yard = R"(
    ######################
    #....................#
    #..P.................#
    #....................#
    #....................#
    ######################)";

bool has(const std::string& text, std::string_view words) { return text.find(words) != text.npos; }

}

// Each case is a script and words that its error must contain. Most names are unknown on purpose:
// "y", "r" and "elf" are never defined, and the copy to "y" must fail without leaving a "y"
// behind, as the next cases rely on that.
TEST_CASE("a mistake is reported in its own words, and the script goes on")
{
    // clang-format off
    constexpr std::pair<const char*, const char*> cases[] = {
        {R"(NpcCreate("x"))",                         R"(already has an NPC with the ID "x")"},
        {R"(NpcCopy("y" "elf"))",                     R"(Cannot copy NPC "elf": source does not exist)"},
        {R"(NpcSetHp("y" 1))",                        R"(does not have an NPC with the ID "y")"},
        {R"(NpcSetHp("x" "much"))",                   R"(gave "much" as the hp of NPC "x")"},
        {R"(NpcSetRecoilCrosshairDelay("x" 5))",      "expected a number from 0 to 1"},
        {R"(NpcSetWeapon("x", []))",                   "pool must not be empty"},
        {R"(NpcSetPreset("x" "elf"))",                "unknown preset elf"},
        {R"(NpcSetFaction("x" "Elves"))",             R"(is assigning the NPC, "x" to a non-existent faction, "Elves")"},
        {R"(NpcSetAi("x" 3))",                        "an AI profile that is not a name"},
        {R"(NpcSetAi("x" "_defaults"))",              "which is not in ai_profiles.json (the game's"},
        {R"(NpcSetAi("x" "bandit" "god"))",           R"(an unknown AI training "god")"},
        {R"(NpcSetDamageReductionFromNpcs("x" true))", "expected a number from 0 to 1"},
        {R"(NpcSetDamageReductionFromNpcs("x" 1.5))", "expected a number from 0 to 1"},
        {R"(NpcSetSpriteIdle("x" "s_elf"))",          R"(do not have a sprite named "s_elf")"},
        {R"(NpcSpawn("y" 50 50))",                    R"(tried to spawn an NPC that doesn't exist with ID "y")"},
        {R"(NpcSpawn("x" 50 50))",                    "outside the hub and raids"},
        {R"(NpcObjectSpawnNearPlayer(player))",       "expected an NPC object"},
        {R"(RoamingSpawnGroup())",                    "without a template name"},
        {R"(RoamingSpawnGroup("wolf_1" 100))",        "RoamingSpawnGroup with a position that is not two numbers"},
        {R"(RoamingAddNoise("here"))",                "RoamingAddNoise with a position that is not two numbers"},
        {R"(SpeakerCreate("bar"))",                   R"(a speaker that already exists, "bar")"},
        {R"(SpeakerAddHello("elf" "Hail"))",          R"(Speaker "elf" not recognised)"},
        {R"(SpeakerAddQuest(37 "q"))",                R"(Speaker "37" not recognised)"},
        {R"(FactionCreate("Loners"))",                R"(a faction that already exists, "Loners")"},
        {R"(FactionSetName("Elves" "E"))",            R"(the name for a faction that doesn't exist, "Elves")"},
        {R"(FactionSetRelationship("Loners" "Elves" 5))", R"(value for a faction that doesn't exist, "Elves")"},
        {R"(QuestCreate("daily_quest_0"))",           "a quest with that name already exists."},
        {R"(QuestSetText("r" "t"))",                  R"(the text for a quest that doesn't exists, "r")"},
        {R"(QuestAddObjective("q" {type: "contract"}))", "as an objective"},
        {R"(QuestAddObjective("q" QuestObjectiveTypeKill()))", "the amount_max of an objective"},
        {R"(QuestAddObjective("q" QuestObjectiveTypeApproach(player 9)))", "as what to approach"},
        {R"(let n = 0 while n < 8 { n += 1 QuestAddObjective("q" QuestObjectiveTypeKill(1)) })", "more than 7 objectives"},
        {R"(TraderCreate("barman"))",                 R"(a trader id that already exists, "barman")"},
        {R"(TraderSetMoney(undefined 5))",            R"(a trader that doesn't exist, "Default")"},
        {R"(TraderSetFaction("barman" "Elves"))",     R"(is assigning the trader, "barman" to a non-existent faction)"},
        {R"(LoadoutClear(99))",                        "tried to clear a loadout that doesn't exist."},
        {R"(LoadoutAddItem(1.5 "bread"))",            "tried to clear a loadout that doesn't exist."},
        {R"(LanguageCreate("l" "L" "no.csv" "no.ttf"))", R"(does not exist, "l", missing CSV, no.csv)"},
        {R"(LanguageCreate("l" "L" "init.script" "../../fonts/morvast.otb"))", "missing font, ../../fonts/morvast.otb"},
        {R"(LanguageSetFontSizes("english"))",        R"(a language that doesn't exists, "english")"},
    };
    // clang-format on
    modder mods;
    // Gives the cases an NPC, a quest and a speaker that do exist, so that a call on them fails
    // for its other arguments or for the room. This part has to load without an error.
    mods.add("test", R"(NpcCreate("x") QuestCreate("q") SpeakerCreate("s") NpcSetFaction("x" "Bandits"))");
    running_game game;
    game.enter_menu();
    REQUIRE(mods.errors() == "");
    for (const auto& [script, words] : cases) {
        // The 7 after the faulty call comes back only if the script ran on past the mistake.
        CHECK(mods.eval(concat(script, "; 7")) == value(7));
        const std::string errors = mods.errors();
        INFO(std::string(script), " gave ", errors);
        CHECK(has(errors, words));
        // One mistake, one line. The loop of eight objectives depends on it too: seven fit and the
        // eighth is reported. Had one of the refused objectives before it been added to "q", there
        // would be two lines.
        CHECK(std::ranges::count(errors, '\n') == 1);
    }
    // Without a raid these answer with undefined or an empty list, so a script can test for that.
    CHECK(mods.eval(R"(RoamingSpawnGroup("wolf_1") == undefined and RoamingGetRaidInfo() == undefined
        and ArrayLength(RoamingGetGroups()) == 0 and SpeakerGetIndex("s") >= 37)")
              .truthy());

    // With an empty script in its place, the next load must drop all that the mod had defined.
    mods.add("test", "");
    mods.load();
    CHECK(mods.eval(R"(NpcExists("x") or QuestExists("q") or SpeakerExists("s"))") == value(false));
    CHECK(mods.errors() == "");
}

// Each script runs between NpcCreate and NpcSpawn, with the NPC's name in id. Some pin down an
// order: a change to guns after NpcSetWeapon must not reach the NPC, "{use_armor}" must pick up an
// armor that is set after it, and a second NpcSetAi without a training keeps the "master" of the
// first.
TEST_CASE("a spawned NPC is what the setters made it")
{
    // clang-format off
    const std::pair<const char*, bool (*)(npc&)> cases[] = {
        {R"(NpcSetName(id "Yefim"))",                  [](npc& n) { return n.npc_name == "Yefim"; }},
        {R"(NpcSetFaction(id "Scientists"))",          [](npc& n) { return n.faction == factions::scientists; }},
        {R"(NpcSetSpeaker(id "bar"))",                 [](npc& n) { return n.npc_speaker_id == "bar"; }},
        {R"(NpcSetTraderId(id "medic"))",              [](npc& n) { return n.loot_array && n.loot_array->size() > 0; }},
        {R"(NpcSetHp(id 1000))",                       [](npc& n) { return n.hp > 500; }},
        {R"(let guns = ["akm"] NpcSetWeapon(id guns) guns[0] = "elf")", [](npc& n) { return n.arma_now == "akm"; }},
        {R"(NpcSetWeapon(id "no_item"))",              [](npc& n) { return n.arma_now == no_item; }},
        {R"(NpcSetArmor(id "armor_bandit_1"))",        [](npc& n) { return n.armor_id == "armor_bandit_1"; }},
        {R"(NpcSetSpriteIdle(id "s_barman_idle") NpcSetSpriteIdle(id "{use_armor}") NpcSetArmor(id "armor_bandit_1"))",
            [](npc& n) { return n.sprite_idle == sprite_id("s_armor_bandit_1_idle"); }},
        {R"(NpcSetSpriteIdle(id "s_barman_idle"))",    [](npc& n) { return n.sprite_idle == sprite_id("s_barman_idle"); }},
        {R"(NpcSetSpriteMoving(id s_barman_run))",     [](npc& n) { return n.sprite_move == sprite_id("s_barman_run"); }},
        {R"(NpcSetPreset(id "resident"))",             [](npc& n) { return n.state == npc_state::human_hub_general; }},
        {R"(NpcSetRotatingAngleRate(id 33))",          [](npc& n) { return n.angle_increase_for_target == 33; }},
        {R"(NpcSetFootstep(id 2))",                    [](npc& n) { return npc_get_footstep_sound(n.npc_id).whole() == 2; }},
        {R"(NpcSetImageSpeed(id 2 3))",                [](npc& n) { return std::abs(n.frame_speed()) == (n.sprite() == n.sprite_idle ? 2 : 3); }},
        {R"(NpcSetAi(id "bandit" "master") NpcSetAi(id "watcher"))",
            [](npc& n) { return to_text(npc_get_ai_override(n.npc_id)) == R"({"profile":"watcher","training":"master"})"; }},
        {R"(NpcSetChestDropped(id "wood_box") NpcSetSpriteDead(id "s_barman_dead"))", [](npc& n) {
            // The chest and the dead sprite show only when the NPC is gone, so this check destroys
            // it first and then looks for what it left.
            destroy(n);
            const auto* const body = first_as<container>(family::chest_general);
            return body && body->tipo == "wood_box" && body->chest_sprite == sprite_id("s_barman_dead"); }},
    };
    // clang-format on
    modder mods;
    scene room(yard);
    int number = 0;
    for (const auto& [script, holds] : cases) {
        INFO(std::string(script));
        // A new name for each case, since the definitions of earlier ones are still there.
        const std::string id = concat("made_", ++number);
        mods.eval(concat("let id = \"", id, "\" NpcCreate(id) ", script, " NpcSpawn(id 100 50)"));
        room.step(5);
        REQUIRE(mods.errors() == "");
        CHECK(holds(*modded_game::person(id)));
        mods.eval("NpcObjectDestroy(npc_parent)");
        // The room has to be empty again, or the next case might look at a leftover.
        CHECK_FALSE(exists(family::npc_parent));
    }
}

TEST_CASE("what a definition names and nobody made is reported: no spawn, and the game's own people get a stand-in")
{
    modder mods;
    scene room(yard);
    int number = 0;
    // Each round gives one field a name that doesn't fit, first in a definition of the mod's own,
    // which must not spawn, and then in the game's "bandit_rookie". After the loop that bandit has
    // all five fields spoiled.
    for (const char* setter : {"Weapon", "Armor", "ChestDropped", "Speaker", "TraderId"}) {
        CAPTURE(setter);
        const std::string id = concat("\"made_", ++number, "\"");
        mods.eval(concat("NpcCreate(", id, ") NpcSet", setter, "(", id, " \"bread\") NpcSpawn(", id, " 100 50)"));
        CHECK(has(mods.errors(), "\"bread\" does not exist"));
        CHECK_FALSE(exists(family::npc_parent));
        mods.eval(concat("NpcSet", setter, "(\"bandit_rookie\" \"elf\")"));
    }
    mods.eval(R"(NpcSetSpriteDead("bandit_rookie" 5))");
    // Created by its kind, as the game does it, and not with NpcSpawn: such an NPC must appear in
    // spite of its definition. It gets 200 frames to act with the replacements before it dies.
    const handle<npc> bandit = *as_npc(&create(kind_by_name("bandit_preset_rookie"), {100, 50}));
    room.step(200);
    bandit.living()->hp = 0;
    room.step(10);
    // Its chest type is unknown as well, yet the body must still hold a list of items.
    CHECK(container_get_items(*first(family::chest_general)));
    // The errors of the weapon's setter were read in the loop's second round, so this report comes
    // from the bandit's creation.
    CHECK(has(mods.errors(), R"(NPC "bandit_rookie" is incomplete: its weapon "elf" does not exist)"));
}

TEST_CASE("any definition can be spawned, and figures at their limits can fight and die")
{
    modder mods;
    scene room(yard);
    // Lets everyone in the yard live and fight for some frames while the player is kept alive,
    // then kills them all. Three frames are left for dying, and whatever remains is destroyed so
    // that the next group starts in an empty yard.
    const auto watch = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            local_player()->hp = local_player()->hp_max;
            room.step();
        }
        for (npc& someone : each_npc())
            someone.hp = 0;
        room.step(3);
        mods.eval("NpcObjectDestroy(npc_parent)");
    };
    int number = 0;
    for (const npc_key id : npc_get_ids()) {
        // Eight places, 25 pixels apart: number 1 stands at 115, number 7 at 265, and number 8
        // goes back to 90.
        mods.eval(concat("NpcSpawn(\"", id, "\" ", 90 + ++number % 8 * 25, " 50)"));
        // Watched in groups of eight. A last group that is smaller isn't watched here; it stays in
        // the yard and joins the fight below.
        if (number % 8 == 0)
            watch(90);
    }
    // Combinations that no single definition covers: a fighter without a weapon, and a barman with
    // a hunter's AI and a faction, beside a hunter and a bandit.
    mods.eval(R"(NpcCopy("unarmed" "bandit_master") NpcSetWeapon("unarmed" "no_item") NpcSpawn("unarmed" 90 50)
        NpcCopy("clerk" "barman") NpcSetAi("clerk" "hunter") NpcSetFaction("clerk" "Loners") NpcSpawn("clerk" 140 50)
        NpcSpawn("hunter_master" 200 50) NpcSpawn("bandit_master" 260 50))");
    watch(400);
    // Both ends of the range. The crosshair delay takes only 0 to 1, so Sign turns the billion
    // into 1. With the billion, the pairs "n 0" also have their first figure above the second.
    for (const char* n : {"0", "1000000000"}) {
        mods.eval(concat("let n = ", n, R"( let id = "bandit_master"
            NpcSetMeleeDamage(id n) NpcSetExperience(id n) NpcSetRecoilCrosshairDelay(id Sign(n)) NpcSetRecoilAimRadius(id n 0)
            NpcSetSweetAngleChance(id n 0) NpcSetRotatingAngleRate(id n) NpcSetFootstep(id n) NpcSetImageSpeed(id 100, -100)
            NpcSpawn(id 120 50) NpcSpawn(id 0 0))"));
        watch(200);
    }
    // Read for the first time in this test, so it covers every definition and every fight above.
    CHECK(mods.errors() == "");
}

TEST_CASE("on a raid a mod sends groups and hunters, and its objectives count")
{
    modder mods;
    // Six objectives, some of which can't be met on this raid, so that the final count shows both
    // kinds. The smuggler has choices for trade, repair and travel, but no trader behind him.
    mods.add("test", R"(
        QuestCreate("q")
        QuestAddObjective("q" QuestObjectiveTypeApproach(enemy_infestation 64 MAP_forest 5 "Find the nest"))
        QuestAddObjective("q" QuestObjectiveTypeSurviveMap(MAP_forest 1))
        QuestAddObjective("q" QuestObjectiveTypeSurviveMap(MAP_zaton 1))
        QuestAddObjective("q" QuestObjectiveTypeSurviveMinimumMoney(-1 1 900000))
        QuestAddObjective("q" QuestObjectiveTypeSurviveMinimumExperience(-1 1 0))
        QuestAddObjective("q" QuestObjectiveTypeCollect("elf" 1))
        SpeakerCreate("smuggler")
        SpeakerAddDialogueChoice("smuggler" "go_to_npp" "Take me away")
        SpeakerAddDialogueChoice("smuggler" DIALOGUE_TYPE_trade "Trade without goods")
        SpeakerAddDialogueChoice("smuggler" DIALOGUE_TYPE_repair_armor "Can you sew?")
        NpcCopy("smuggler" "barman") NpcSetSpeaker("smuggler" "smuggler") NpcSetTraderId("smuggler" "no_trader"))");
    modded_game game;
    quest_slots()[0] = {.id = "q", .giver = "barman"};
    // The same line runs twice: in the hub it must be refused, with not even a sleeping soldier
    // left behind, and on the raid it must return an instance.
    const std::string soldier = "InstanceCreate(" + game.beside_the_player() + ", green_army_soldier1)";
    mods.eval(soldier);
    CHECK(has(mods.errors(), "only on a raid"));
    CHECK_FALSE(exists(kind_by_name("green_army_soldier1"), who::asleep_too));
    game.depart(area_id::forest);
    CHECK(mods.eval(soldier).is_instance());

    mods.eval("NpcSpawn(\"smuggler\", " + game.beside_the_player() + ")");
    game.step(20);
    // The player is put on the smuggler's spot, so that he is near enough to talk to wherever he
    // has moved in the meantime.
    player_arrive_at(*local_player(), game.person("smuggler")->position());
    game.step(20);
    REQUIRE(game.talk());
    REQUIRE(game.choose("repair_armor"));
    CHECK(has(game.words(), "class 4"));
    game.choose("back");
    REQUIRE(game.choose("go_to_npp"));
    game.step(5);
    // The choice to travel must not take the player off the raid.
    CHECK(map_is(area_id::forest));
    game.choose("trade");
    game.step(5);
    // Trading without goods may or may not open a screen. One is closed only if the player isn't
    // back in the move state.
    if (!local_player() || !player_local_state_is(player_state::move))
        game.close();

    // The raid has groups of its own, so the spawned one is checked as one more than before.
    const double groups = mods.eval("RoamingGetRaidInfo().groups_alive").number();
    CHECK(mods.eval(R"(RoamingSpawnGroup("wolf_1").template)").text() == "wolf_1");
    CHECK(mods.eval("ArrayLength(RoamingGetGroups())").number() == groups + 1);
    // Emptied first, so that the one spot found afterwards is the script's.
    ai_roaming_state().noise_spots.clear();
    mods.eval("RoamingAddNoise(900 900)");
    CHECK(ai_roaming_state().noise_spots.size() == 1);
    mods.eval("NpcObjectSpawnNearPlayer(enemy_spine 2 true)");
    CHECK(distance(game.person("spine")->position(), local_player()->position()) < 500);
    mods.eval("NpcObjectDestroy(enemy_spine)");
    // An endless loop on purpose: the limit on instances has to break it off and report it.
    mods.eval(R"(while true { RoamingSpawnGroup("wolf_1") })");
    CHECK(has(mods.errors(), "too many instances"));  // the raid would never reach its next frame
    // Sleeping NPCs count as well, since those far from the player would otherwise hide how many
    // were made.
    CHECK(count(family::npc_parent, who::asleep_too) < 550);

    const instance* const nest = first(kind_by_name("enemy_infestation"), who::asleep_too);
    REQUIRE(nest);
    // Next to the nest, 24 pixels below its position, which is within the 64 that the objective
    // asks for.
    player_arrive_at(*local_player(), nest->position() + point{0, 24});
    game.step(40);
    game.press('F');
    game.come_home(true);
    // In the order of the objectives: nest reached 1, forest survived 1, zaton not visited 0,
    // 900000 in money not owned 0, a minimum of 0 experience met 1, and no "elf" collected 0.
    CHECK(quest_slots()[0].amount_now == decltype(class_quest_state::amount_now){1, 1, 0, 0, 1, 0});
    CHECK(mods.errors() == "");
}
