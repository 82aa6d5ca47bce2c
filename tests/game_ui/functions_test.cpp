/*
 * Calls the functions that the game offers to screens, by evaluating small expressions with ask()
 * and comparing the answers, the log or the files left behind. Beside plain conversions it covers
 * what a mod's screen might do wrong: endless texts, contradictory comparisons, and paths and
 * addresses that lead outside. Later tests put mods, a cloud conflict or a player in place first
 * and then follow how the answers change.
 */
#include "game_ui/game_screens.h"

#include "environment/light/light.h"
#include "foundation/cloud_sync.h"
#include "game_ui/data_store.h"
#include "player/player.h"
#include "player/player_status.h"

TEST_CASE_FIXTURE(game_screens, "numbers, dates and texts for screens")
{
    // Minutes are rounded and wrap at 1440: 754 is 12 * 60 + 34, 1439.7 becomes 1440 and so 00:00,
    // and 3600 is two days and 720 minutes. Dates past the year 9999 stop at its last day.
    // StringFormat pads to three places before the point but doesn't cut longer numbers. StringPos
    // counts letters from 1, not bytes, and gives 0 when nothing is found.
    struct {
        const char* expression;
        value answer;
    } cases[] = {
        {"StringMinutesTo24hrClock(0)", "00:00"},
        {"StringMinutesTo24hrClock(754)", "12:34"},
        {"StringMinutesTo24hrClock(1439)", "23:59"},
        {"StringMinutesTo24hrClock(1439.7)", "00:00"},
        {"StringMinutesTo24hrClock(1500)", "01:00"},
        {"StringMinutesTo24hrClock(3600)", "12:00"},
        {"DateTimeString(0)", "1/1/1970"},
        {"DateTimeString(1736380800)", "9/1/2025"},
        {"DateTimeString(1000000000000000)", "31/12/9999"},
        {"HexToDec(\"ff\")", 255},
        {"HexToDec(\"no number\")", 0},
        {"StringFormat(3.14159, 3, 2)", "  3.14"},
        {"StringFormat(12345, 3, 0)", "12345"},
        {"StringDecimal(2)", "2.00"},
        {"String3DP(0.5)", "0.500"},
        {"StringReplace(\"a-a\", \"a\", \"b\")", "b-a"},
        {"StringReplaceAll(\"a-a\", \"a\", \"b\")", "b-b"},
        {"StringPos(\"е\", \"нет\")", 2},
        {"StringPos(\"x\", \"нет\")", 0},
        {"StringNewsCleanup(\"  [b]News[/b]{STEAM_CLAN_IMAGE}/1.png[/img] of ’24\")", "News of 24"},
        {"GetVersionString()", "1.4.2"},
        {"Translate(\"steam.no_steam\")", "NO STEAM"},
    };
    for (const auto& c : cases) {
        CAPTURE(c.expression);
        CHECK(to_text(ask(c.expression)) == to_text(c.answer));
    }
}

TEST_CASE_FIXTURE(game_screens, "a text that is put into itself again and again is stopped before it takes the memory")
{
    // Both loops grow without end. Replacing one letter takes the length from 2 to 3, 5 and 9;
    // replacing all of them squares it, from 2 to 4, 16 and 256. The log is cleared for each
    // function, so the second can't pass on the message of the first.
    for (const std::string replace : {"StringReplace", "StringReplaceAll"}) {
        log.clear();
        ask("do { var s = \"aa\" while true { s = " + replace + "(s, \"a\", s) } }");
        CHECK(log.find("text too long") != std::string::npos);
    }
}

TEST_CASE_FIXTURE(game_screens, "lists are sorted, also by a comparison that can't make up its mind")
{
    // The flag means ascending, and numbers come before texts. A comparison may answer with a
    // signed number, with a plain yes or no, or with -1 and 0 alone, and the list still gets
    // sorted.
    CHECK(to_text(ask("do { var list = [3, 1, 2] ArraySort(list, true) list }")) == "[1,2,3]");
    CHECK(to_text(ask("do { var list = [3, 1, 2] ArraySort(list, false) list }")) == "[3,2,1]");
    CHECK(to_text(ask("do { var list = [\"b\", 2, \"a\", 1] ArraySort(list, true) list }")) == R"([1,2,"a","b"])");
    CHECK(to_text(ask("do { var list = [1, 3, 2] ArraySort(list, fn(a, b) { b - a }) list }")) == "[3,2,1]");
    CHECK(to_text(ask("do { var list = [1, 3, 2] ArraySort(list, fn(a, b) { a > b }) list }")) == "[1,2,3]");
    CHECK(to_text(ask("do { var list = [1, 3, 2] ArraySort(list, fn(a, b) { if a < b { -1 } else { 0 } }) list }")) == "[1,2,3]");
    // This comparison puts each element before the other, so no order is right. What counts is
    // that all nine are still there.
    CHECK(ask("do { var list = [1, 2, 3, 4, 5, 6, 7, 8, 9] ArraySort(list, fn(a, b) { -1 }) list }").size() == 9);
}

TEST_CASE_FIXTURE(game_screens, "screens can't reach out of the game")
{
    // Keeps the addresses that would be opened, so they can be counted. The four refused ones are
    // a file, an address with a quotation mark in it, a bare word and a script.
    keep_shown_texts(true);
    for (const char* address : {"file:///etc/passwd", "https://a.b/\\\"; rm -rf", "morvast", "javascript:alert(1)"})
        ask(std::string("UrlOpen(\"") + address + "\")");
    CHECK(shown_texts().empty());
    // A plain web address does get through, which shows that the empty list above came from
    // refusals.
    ask("UrlOpen(\"https://example.org/\")");
    CHECK(shown_texts().size() == 1);

    // The file really exists one folder above the working root, so the answer no comes from the
    // path and not from a missing file.
    write_file(folder + "secret", "");
    CHECK(ask("FileExists(\"ZU_vuvudad/texts/english.csv\")").truthy());
    CHECK_FALSE(ask("FileExists(\"../secret\")").truthy());
    CHECK_FALSE(ask("LanguageSet(\"../../secret\")").truthy());
    CHECK(language_current() == "english");

    // With this folder in place, ../Mods/mine leads to a real mod and still has to be refused as a
    // name.
    create_folder(folder + "content/Mods/mine");
    for (const char* mod : {"", ".", "..", "../Mods/mine", "a/b", "C:\\\\x", "/tmp"}) {
        CAPTURE(mod);
        CHECK(ask(std::string("ugc_pre_check(\"") + mod + "\")")["value"].number() == 1);
        CHECK(ask(std::string("ugc_check_owner(\"") + mod + "\")").number() == -1);
    }
}

TEST_CASE_FIXTURE(game_screens, "a mod is ready for the workshop when nothing is missing and it is the player's")
{
    const std::string mod = folder + "content/Mods/mine/";
    create_folder(mod);
    // The number names the first thing found lacking. Filling the gaps one by one leads from 2 (no
    // init.script) over 3 (no meta.ini), 7 (no author) and 8 (no icon) to 0.
    const auto finding = [this] { return ask("ugc_pre_check(\"mine\")")["value"].whole(); };
    CHECK(finding() == 2);
    write_file(mod + "init.script", "");
    CHECK(finding() == 3);
    CHECK(ask("ugc_check_owner(\"mine\")").number() == -2);
    write_file(mod + "meta.ini", "[mod]\nname=Mine\ndescription=Digs\nversion=1\n");
    CHECK(finding() == 7);
    write_file(mod + "meta.ini", "[mod]\nname=Mine\ndescription=Digs\nversion=1\nauthor=Me\n[leave blank]\nauthor_id=12\n");
    CHECK(finding() == 8);
    write_file(mod + "icon.png", "");
    CHECK(finding() == 0);
    // Complete isn't the same as owned: the pre-check gives 0, while the author_id of 12 is not
    // the player's.
    CHECK(ask("ugc_check_owner(\"mine\")").number() == -3);
}

TEST_CASE_FIXTURE(game_screens, "a mod is the player's own unless it names another author")
{
    const auto may_be_own = [&](const std::string& mod) { return ask("UiModAuthorIDIsValid(\"" + mod + "\")").truthy(); };
    // The author line goes under the section [leave blank]. An empty one leaves a meta.ini without
    // an author, as a mod has before it is first published.
    const auto write_mod = [&](const std::string& mod, const std::string& author) {
        create_folder(folder + "content/Mods/" + mod);
        write_file(folder + "content/Mods/" + mod + "/meta.ini", "[leave blank]\n" + author);
    };
    write_mod("mine", "author_id=\"" + platform_user_id() + "\"");
    write_mod("theirs", "author_id=\"76561198000000002\"");
    write_mod("new", "");
    CHECK(may_be_own("mine"));
    CHECK_FALSE(may_be_own("theirs"));
    CHECK(may_be_own("new"));
    // The folder behind this path is the player's own mod, but a path is no mod name.
    CHECK_FALSE(may_be_own("../Mods/mine"));
}

TEST_CASE_FIXTURE(game_screens, "what was chosen in a room is forgotten with it, what belongs to the player stays")
{
    CHECK(uiGetData().get("version").text() == "1.4.2");
    CHECK(uiGetData().get("loot_name").text() == "Ground");
    // Sets three choices that belong to the room, and two entries that must outlive it: the
    // selected map and one of a mod's own.
    ask("do { data.trader_target = 1 data.chest_using = true data.reward_item = \"bandage\" data.map_selected = 4 data.own = 5 }");
    ui_forget_selections();
    // The flag chest_using goes back to false and not to null, unlike the other two.
    CHECK(to_text(ask("[data.trader_target, data.chest_using, data.reward_item, data.map_selected, data.own]"))
        == "[null,false,null,4,5]");
}

TEST_CASE_FIXTURE(game_screens, "the version says what of the store is missing, and logs that once")
{
    CHECK(ask("GetFullVersionString()").text() == "v: 1.4.2 - NO CLOUD");
    const auto size = [this] { return read_file(folder + "platform.log").value_or("").size(); };
    // Measured after the first call, so the entry that call makes is already counted and the
    // second must add nothing.
    const std::size_t before = size();
    ask("GetFullVersionString()");
    CHECK(size() == before);
}

TEST_CASE_FIXTURE(game_screens, "an answer to a conflict needs the question")
{
    CHECK_THROWS_AS(ask("CloudResolve(\"later\")"), fatal_error);
    // A conflict alone isn't enough: without the screen that asks about it, the answer is turned
    // down.
    set_database_cloud_conflict(cloud_conflict::different);
    ask("CloudResolve(\"keep\")");
    CHECK(log.find("Cannot resolve cloud conflict right now") != std::string::npos);
    // Now the other way round: the screen is open, and stays so because ask() removes just its own
    // layer, but there is no conflict left.
    open("build UiRoot {}", "cloud conflict");
    set_database_cloud_conflict(cloud_conflict::none);
    ask("CloudResolve(\"keep\")");
    CHECK(log.find("No conflict to resolve") != std::string::npos);
}

TEST_CASE_FIXTURE(game_screens, "how the player fares, and where he may go")
{
    // Asked before there is a player: the text is empty and the rest would take forever.
    CHECK(ask("PlayerGetHungerString()").text() == "");
    CHECK(ask("GetMinutesToRestoreFatigue()").number() == HUGE_VAL);
    const std::array rows{kind_row{.name = "player_parent"},
        kind_row{.name = "player", .parent = "player_parent", .behaviour = class_of<player>},
        kind_row{.name = "light_general", .behaviour = class_of<light_general>}};
    add_kinds(rows);
    auto& who = create_as<player>(kind_by_name("player"), {});
    // Shown rounded, as 65. The time to recover uses the exact value: 100 - 64.6 = 35.4, at 0.27 a
    // minute about 131 minutes.
    who.fatigue = 64.6;
    who.energy = 10;
    who.thirst = 60;
    who.radiation_accumulata = 0.75;
    CHECK(ask("PlayerGetFatigueString()").text() == "65/100  (Awake)");
    CHECK(ask("PlayerGetHungerString()").text() == "10/100  (Starving)");
    CHECK(ask("PlayerGetRadiationString()").text() == "0.75  (Slightly irradiated)");
    CHECK(ask("PlayerGetHungerColor()").whole() == int(status_color.back()));
    CHECK(ask("PlayerGetBonusStatusesString()").text() == "-10kg to carry\n\n");
    CHECK(ask("GetMinutesToRestoreFatigue()").number() == doctest::Approx(35.4 / 0.27));

    CHECK(ask("NPCDialogueMapIsUnlocked(9)").truthy());
    CHECK_FALSE(ask("NPCDialogueMapIsUnlocked(4)").truthy());
    CHECK(ask("NPCDialogueMapIsUnlocked()").truthy());
    // Map 4 is locked, so going there ends with a word in the log.
    ask("do { data.map_selected = 4 NPCDialogueMapGo() }");
    CHECK(log.find("Not yet unlocked") != std::string::npos);
    CHECK(ask("TeleportAllowed(\"Barman\")").truthy());
    CHECK_FALSE(ask("TeleportAllowed(\"Green Army\")").truthy());
    // A name that isn't known doesn't forbid the journey.
    CHECK(ask("TeleportAllowed(\"Nowhere\")").truthy());
}
