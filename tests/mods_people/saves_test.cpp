/*
 * These tests play the game with small mods loaded and check what the player then meets: offers,
 * stock, standings, texts and loadout. A test writes a mod script first, starts the game on it,
 * and drives talks, trades and raids through the game object. Where a save matters, the script is
 * changed or switched off between two calls of continue_after_crash, so that one slot meets
 * several shapes of its mod. A closing check that the mod errors are empty covers everything run
 * before it.
 */
#include "modded_game.h"

#include "core/files.h"
#include "dialogue/queries.h"
#include "engine/world/rooms.h"
#include "environment/time/restock.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "game/saves/hub_savers.h"
#include "game/saves/save_slots.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/inventory.h"
#include "quests/quest_database.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_log.h"
#include "quests/quest_texts.h"
#include "returning.h"
#include "world/location.h"

namespace {

// Puts a blank after each id, the last one too, so two offers read "alms prayer " and none reads
// "". Empty ids are skipped. Exact comparisons in the tests therefore need the trailing blank.
std::string offers_of(const npc& giver)
{
    std::string ids;
    for (int i = 0; i < npc_dialogue_get_quest_count(giver.id()); ++i)
        if (const std::string id = npc_dialogue_get_quest_id(giver.id(), i); !id.empty())
            ids += id + " ";
    return ids;
}

}

TEST_CASE("the example: Yefim gives his quest, pays for it, and then stocks the rifle")
{
    // The mod is copied in before the game is built, so the game starts with it.
    modder mods;
    mods.copy("../examples/wolf_hunter");
    modded_game game;
    game.walk_up_to("mod_npc");
    REQUIRE(game.talk());
    CHECK(game.words().starts_with("Forty winters"));
    REQUIRE((game.choose("task") && game.accept("yefim_wolves")));
    game.leave_talk();

    game.depart(area_id::forest);
    game.work_on(*quest_objective_at(0, 0));
    game.give("rope");
    game.come_home(true);
    game.open_offers("mod_npc");
    REQUIRE(game.turn_in("yefim_wolves"));
    CHECK(inventory_get_total_of_item("medikit_1") == 2);
    CHECK(inventory_get_total_of_item("rope") == 0);
    CHECK(mods.eval(R"(QuestIsComplete("yefim_wolves"))").truthy());
    game.leave_talk();

    // Looks the person up on every call, so the check after the restock reads his stock as it is
    // then and not a list kept from before.
    const auto stocks_rifle = [&] {
        return std::ranges::any_of(
            game.person("yefim")->loot_array->items, [](const value& v) { return loot(v).item() == "mosin"; });
    };
    // Finishing the quest does not bring the rifle by itself. This check, made before the restock,
    // proves that the one below sees a change.
    CHECK_FALSE(stocks_rifle());
    time_restock_traders();
    game.step(3);
    CHECK(stocks_rifle());
    CHECK(offers_of(*game.person("yefim")) == "");

    // The starting sum is known, so that money below 5000 after the deal shows that the bread was
    // paid for.
    game.money() = 5000;
    REQUIRE((game.trade_with("mod_npc") && game.choose("page medication_and_food")));
    game.click(game.place_of(game.in_stock("bread")));
    game.choose("deal button");
    CHECK(inventory_get_total_of_item("bread") > 0);
    CHECK(game.money() < 5000);
    CHECK(mods.errors() == "");
}

TEST_CASE("a slot follows its mod: as it grows, when it is switched off, and when it comes back")
{
    // Kept as a string because the later version of the mod is this text with one call added. The
    // standing is declared from Monks to Player and read back from Player to Monks: it is one
    // value for both directions.
    const std::string script = R"(
        FactionCreate("Monks") FactionSetRelationship("Monks" "Player" 700)
        QuestCreate("alms") QuestAddObjective("alms" QuestObjectiveTypeCollect("bread" 2))
        QuestCreate("prayer")
        SpeakerCreate("monk") SpeakerAddDialogueChoice("monk" DIALOGUE_TYPE_task "Work?") SpeakerAddQuest("monk" "alms")
        NpcSetSpeaker("barman" "monk") NpcSetFaction("barman" "Monks")
        TraderCreate("cellar") TraderAddItem("cellar" "vodka" 2) TraderAddItem("cellar" "elf") NpcSetTraderId("barman" "cellar")
        LanguageCreate("Latin" "Latina" "latin.csv" "latin.otb"))";
    modder mods;
    mods.add("abbey", script);
    mods.write("abbey", "latin.csv", "Number,Descriptor,Text\n10110,menu.language,Lingua\n");
    mods.write("abbey", "latin.otb", read_file("fonts/morvast.otb").value());
    modded_game game;
    REQUIRE(language_set_new_language("Latin"));
    CHECK(faction_get_rep_temp("Player", "Monks") == 700);
    game.open_offers("tradr_bar");
    REQUIRE(game.accept("alms"));
    game.leave_talk();
    // Moves the standing away from the 700 in the script before saving. After the restart the
    // script declares 700 again, and the expected 1500 shows that the saved value wins.
    mods.eval(R"(FactionSetRelationship("Player" "Monks" 1500))");
    save_hub_state();

    mods.add("abbey", script + R"( SpeakerAddQuest("monk" "prayer"))");
    continue_after_crash(game);
    CHECK(language_get_string("menu.language") == "Lingua");
    // The mod's table has a row for menu.language only, so a key it lacks must still give the
    // English text.
    CHECK(language_get_string("menu.continue") == "Continue");
    CHECK(faction_get_rep("Monks", "Player") == 1500);
    // "alms" has been accepted and is still listed: a giver's list holds quests under way as well
    // as new ones.
    CHECK(offers_of(*game.person("barman")) == "alms prayer ");
    game.open_offers("tradr_bar");
    CHECK((game.choose_offer("prayer") && game.choose("accept")));
    game.step(130);
    CHECK((game.choose_offer("prayer") && game.choose("turn in") && quest_is_complete("prayer")));
    game.leave_talk();

    mods.switch_mod("abbey", false);
    continue_after_crash(game);
    CHECK(language_current() == "english");
    CHECK(offers_of(*game.person("barman")).find("alms") == std::string::npos);
    CHECK(offers_of(*game.person("barman")) != "");
    CHECK(quest_get_name(quest_log_entry(0)->id) == "???");
    CHECK(quest_may_be_removed(*quest_log_entry(0)));
    // His trader "cellar" came from the mod, so trading must still open without it. The raid and
    // the return home take the slot through play while the mod is off, before the mod's quest and
    // standing are looked for again.
    REQUIRE(game.trade_with("tradr_bar"));
    game.close();
    game.depart(area_id::forest);
    game.come_home(true);

    mods.switch_mod("abbey", true);
    continue_after_crash(game);
    CHECK(offers_of(*game.person("barman")).find("alms") != std::string::npos);
    CHECK(quest_is_active("alms"));
    CHECK(faction_get_rep("Monks", "Player") == 1500);
    CHECK(mods.errors() == "");
}

TEST_CASE("a quest that follows another is offered in the same talk, after a restart, and not yet in the next new game")
{
    modder mods;
    // GoOn is tied to two events for two cases. "quest_completed" adds the second quest during the
    // talk, and "enter_hub" adds it again after a restart, when the script has run afresh and
    // given the monk only "alms".
    mods.add("abbey", R"(
        QuestCreate("alms") QuestAddReward("alms" "bread" 1) QuestCreate("prayer")
        SpeakerCreate("monk") SpeakerAddDialogueChoice("monk" DIALOGUE_TYPE_task "Work?") SpeakerAddQuest("monk" "alms")
        NpcSetSpeaker("barman" "monk")
        GoOn = function () { if QuestIsComplete("alms") { SpeakerAddQuest("monk" "prayer") } }
        EventAssignFunction("enter_hub" GoOn) EventAssignFunction("quest_completed" GoOn))");
    modded_game game;
    game.open_offers("tradr_bar");
    REQUIRE(game.accept("alms"));
    game.step(130);
    REQUIRE(game.turn_in("alms"));
    CHECK(game.choose_offer("prayer"));
    game.leave_talk();

    continue_after_crash(game);
    CHECK(offers_of(*game.person("barman")) == "prayer ");
    go_to_room(menu_room);
    REQUIRE(game.reach(menu_room));
    // A new slot in the same run: "prayer", added for the former game, must not linger, and "alms"
    // must be on offer again.
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    game.step(30);
    CHECK(offers_of(*game.person("barman")) == "alms ");
    CHECK(mods.errors() == "");
}

TEST_CASE("the barman has his own quests beside those that a mod gives him, and after it")
{
    // The script uses the variable work, which each test step sets in front of it, so the same
    // text makes a mod about "alms" or about "prayer".
    const std::string monks = R"(
        QuestCreate(work) QuestAddReward(work "bread" 1)
        SpeakerCreate("monk") SpeakerAddDialogueChoice("monk" DIALOGUE_TYPE_task "Work?") SpeakerAddQuest("monk" work)
        NpcSetSpeaker("barman" "monk") NpcSetSpeaker("medic" "monk"))";
    modder mods;
    mods.add("abbey", R"(work = "alms" )" + monks);
    modded_game game;
    CHECK(offers_of(*game.person("medic")) == "alms ");
    game.open_offers("tradr_bar");
    REQUIRE(game.accept("alms"));
    game.step(130);
    REQUIRE(game.turn_in("alms"));
    // Both men share the speaker "monk", so a quest turned in to the barman leaves the medic's
    // list too.
    CHECK(offers_of(*game.person("medic")) == "");
    game.leave_talk();

    mods.switch_mod("abbey", false);
    continue_after_crash(game);
    CHECK(offers_of(*game.person("barman")) == "first_step_1 ");

    game.open_offers("tradr_bar");
    REQUIRE(game.accept("first_step_1"));
    game.leave_talk();
    // The barman's own quest is under way by now. With the mod back it must stay on his list,
    // ahead of the mod's.
    mods.add("abbey", R"(work = "prayer" )" + monks);
    mods.switch_mod("abbey", true);
    continue_after_crash(game);
    CHECK(offers_of(*game.person("barman")) == "first_step_1 prayer ");

    // This speaker has a task line but no quest. The barman must then fall back on his own quest
    // and not end up with an empty list.
    mods.add("abbey",
        R"(SpeakerCreate("mute") SpeakerAddDialogueChoice("mute" DIALOGUE_TYPE_task "Work?") NpcSetSpeaker("barman" "mute"))");
    continue_after_crash(game);
    CHECK(offers_of(*game.person("barman")) == "first_step_1 ");
    CHECK(mods.errors() == "");
}

TEST_CASE("a quest under way goes to its new giver when a mod renames him, and may be abandoned when there is none")
{
    const std::string quest = R"(QuestCreate("alms") QuestAddReward("alms" "bread" 1))";
    // Builds the part of the script that makes the giver, so that the mod can be written with him,
    // without him or under another id. He is a copy of the barman, spawned at each entry to the
    // hub.
    const auto giver = [](const std::string& id) {
        return R"( SpeakerCreate("monk") SpeakerAddDialogueChoice("monk" DIALOGUE_TYPE_task "Work?") SpeakerAddQuest("monk" "alms")
            let id = ")"
            + id + R"(" NpcCopy(id "barman") NpcSetSpeaker(id "monk")
            EventAssignFunction("enter_hub" function () { NpcSpawn(")"
            + id + R"(" 580 948) }))";
    };
    modder mods;
    mods.add("abbey", quest + giver("ivan"));
    modded_game game;
    game.open_offers("mod_npc");
    REQUIRE(game.accept("alms"));
    game.leave_talk();
    CHECK_FALSE(quest_may_be_removed(*quest_log_entry(0)));

    // The quest is still defined but nobody gives it. It could then never be turned in, so it
    // becomes removable, which it was not while its giver stood there.
    mods.add("abbey", quest);
    continue_after_crash(game);
    CHECK(quest_may_be_removed(*quest_log_entry(0)));

    // The same speaker under a new id. The quest was accepted from "ivan", yet "father_ivan" must
    // take it and pay the one bread.
    mods.add("abbey", quest + giver("father_ivan"));
    continue_after_crash(game);
    game.open_offers("mod_npc");
    game.step(130);
    CHECK(game.turn_in("alms"));
    CHECK(inventory_get_total_of_item("bread") == 1);
    CHECK(mods.errors() == "");
}

TEST_CASE("a refresh takes a mod's language away at once, and the settings still open")
{
    modder mods;
    // Sizes and offsets are lists of six, so font 5, asked for below, is the last of them.
    mods.add("abbey", R"(LanguageCreate("latin" "Latina" "latin.csv" "latin.otb") LanguageSetFontSizes("latin", [9 9 9 9 9 9])
        let at = {x: 3, y: 7, linebreak_height: 11} LanguageSetFontOffsets("latin", [at at at at at at]))");
    mods.write("abbey", "latin.csv", "Number,Descriptor,Text\n10110,menu.language,Lingua\n");
    // Plain text in place of a font: the language must still load, with the size of 9 and the
    // offset of 3, 7 from the script, and without a mod error.
    mods.write("abbey", "latin.otb", "no font at all");
    running_game game;
    game.enter_menu();
    REQUIRE(language_set_new_language("latin"));
    game.step(2);
    // Loads the mods again while their language is the one in use, so the text and fonts must
    // survive the refresh.
    mods.load();
    CHECK(language_get_string("menu.language") == "Lingua");
    CHECK(font_size(language_get_font(5)) == 9);
    draw_set_font_language(language_get_font(5));
    CHECK(language_font_offset() == point{3, 7});

    mods.switch_mod("abbey", false);
    mods.load();
    CHECK(language_get_string("menu.language") == "Language");
    // Cleared so that the search below sees only what is logged while the settings open.
    game.log.clear();
    REQUIRE((game.choose("settings") && game.choose("menu.settings.game")));
    game.step(2);
    CHECK(game.find("language"));
    for (const std::string& line : game.log)
        CHECK_MESSAGE(line.find("error") == line.npos, line);
    CHECK(mods.errors() == "");
}

TEST_CASE("a new game begins with a mod's loadout, and with none of another slot's standings")
{
    modder mods;
    mods.add("test", R"(
        LoadoutClear(1) LoadoutAddItem(0 "bread") LoadoutAddItem(1 "elf") LoadoutAddItem(1 "ammo_9x18" 30)
        FactionCreate("Monks") FactionSetRelationship("Monks" "Loners" 400))");
    customer game(display_mode::recorded, looter::pockets::as_issued);
    // Two items, the elf and the ammunition: the bread was added to loadout 0 and must not turn up
    // here.
    CHECK(inventory_get_items()->size() == 2);
    CHECK(inventory_get_total_of_item("ammo_9x18") == 30);

    mods.eval(R"(FactionCreate("Nuns") FactionSetName("Nuns" "Sisters") FactionSetRelationship("Monks" "Loners" 900))");
    CHECK(get_relation("Loners", "Monks") == relation::friendly);
    // An empty record stands for a slot without any saved factions. Loading it must drop the 900
    // set during play and return to the script's 400, while the faction created during play keeps
    // its name.
    db_write_ext("general", "factions", "struct", make_ref<record>());  // as in a slot that is older than the mod
    faction_load();
    CHECK(faction_get_rep("Loners", "Monks") == 400);
    CHECK(faction_get_name("Nuns") == "Sisters");
    CHECK(mods.errors() == "");
}
