// The mod manager: its screen, and the lists and folders behind it.

#include "mod_menu.h"

#include "engine/system/system.h"
#include "foundation/player_messages.h"
#include "game/menu/pause.h"
#include "game/saves/save_slots.h"
#include "world/location.h"

TEST_CASE_FIXTURE(mod_menu, "mods are found, moved, switched and deleted by mouse, by arrows and by pad")
{
    // The same presses are played by mouse, by arrows and by pad. The three members share a
    // signature, so a member pointer selects the way.
    for (const auto choose : {&running_game::choose, &running_game::choose_by_arrows, &running_game::choose_by_pad}) {
        const auto press = [&](const char* element) { return (game.*choose)(element); };
        for (const char* mod : {"a", "b", "c"})
            add(mod);
        // The round before deleted "a" and left its lists behind. Without them all three mods are
        // enabled again and stand in the order of their names.
        delete_file(mods.folder() + "mods_enabled.json");
        delete_file(mods.folder() + "mods_order.json");
        game.log.clear();

        REQUIRE(press("mods"));
        REQUIRE(press("reload"));
        CHECK(listed() == "a b c");
        // The first mod can't go up nor the last one down. Such a press doesn't even write the
        // order, so the file is still missing.
        REQUIRE(press("up 0"));
        REQUIRE(press("down 2"));
        CHECK(file("mods_order.json") == "none");

        REQUIRE(press("down 0"));
        CHECK(file("mods_order.json") == R"(["b","a","c"])");
        // With arrows or pad the selection goes along with the moved mod, so a second press moves
        // the same one again. The mouse is left out of this.
        if (choose != &running_game::choose)
            CHECK(game.hovered() == "down 1");
        REQUIRE(press("mod 0"));
        CHECK(listed() == "a c (b)");
        // "b" is switched off and stays behind the enabled mods, whatever its own button is asked.
        // The next press swaps "c" with "a".
        REQUIRE(press("up 2"));
        REQUIRE(press("up 1"));
        CHECK(listed() == "c a (b)");

        // Index 1 is "a" in the list as it now stands. Answering "no" must leave its folder alone,
        // which is why the folder is checked before the second try.
        REQUIRE(press("delete 1"));
        REQUIRE(press("no"));
        CHECK(folder_exists(mods.folder_of("a")));
        REQUIRE(press("delete 1"));
        REQUIRE(press("yes"));
        CHECK_FALSE(folder_exists(mods.folder_of("a")));
        CHECK(listed() == "c (b)");
        // The deleted mod keeps an entry, set to false, beside those that are still there.
        CHECK(file("mods_enabled.json") == R"({"a":false,"b":false,"c":true})");

        // Leaving the page loads what was changed.
        REQUIRE(press("mod 1"));
        // Switching a mod on merely marks it. Its scripts are compiled when the page is left, two
        // lines further down.
        CHECK_FALSE(mods_find("b")->compiled);
        REQUIRE(press("back"));
        CHECK(mods_find("b")->compiled);
        CHECK(listed() == "c b");
        CHECK(screen_faults() == "");
    }
}

// Twelve mods, "mod10" to "mod21", make the list long enough that the pad has to travel.
TEST_CASE_FIXTURE(mod_menu, "a pad reaches the end of a long list, and the way out when the last mod is deleted")
{
    for (int i = 10; i < 22; ++i)
        add("mod" + std::to_string(i));
    mods.load();
    REQUIRE(game.choose_by_pad("mods"));
    CHECK(game.hovered() == "mod 0");
    // Eleven pushes lead from index 0 to index 11, which is "mod21". The south button then
    // switches off the mod that was reached, and its name in Mods_Off proves where the selection
    // stood.
    for (int pushes = 0; pushes < 11; ++pushes)
        game.press(pad_button::down);
    game.press(pad_button::south);
    CHECK(mods_known().Mods_Off == std::vector<std::string>{"mod21"});

    // Leaves "mod10" as the last mod, so that deleting it empties the list. The pad must still
    // find the "back" button when no row is left to select.
    for (int i = 11; i < 22; ++i)
        delete_folder(mods.folder_of("mod" + std::to_string(i)));
    REQUIRE(game.choose_by_pad("reload"));
    REQUIRE(game.choose_by_pad("delete 0"));
    REQUIRE(game.choose_by_pad("yes"));
    CHECK(listed() == "");
    CHECK(game.choose_by_pad("back"));
    CHECK(screen_faults() == "");
}

TEST_CASE_FIXTURE(mod_menu, "the menu tells of a mod that failed, and the manager why")
{
    CHECK_FALSE(game.find("mods failed"));
    // The bracket is never closed, so this fails while compiling and not while running.
    add("broken", "", "let x = (1 +");
    REQUIRE(game.choose("mods"));
    REQUIRE(game.choose("reload"));
    CHECK(label("mod description").find("line 1") != std::string::npos);
    CHECK(join(game.log, "\n").find(mods_find("broken")->compile_error.value()) != std::string::npos);
    // Three channels packed a byte each, with 210 in the lowest and 161 in the two above it.
    CHECK(ask("UiModGetSubHeaderColour", {0}).whole() == 210 + 161 * 256 + 161 * 65536);
    REQUIRE(game.choose("back"));
    game.step(2);
    CHECK(game.find("mods failed"));

    // The heading and the line breaks go, and the rest is cut to fit the row: 48 of the 80 letters
    // remain, 58 characters with "Error:init".
    mods_find("broken")->compile_error = "Code failure in: \ninit\n" + std::string(80, 'x');
    CHECK(ask("UiModGetSubHeader", {0}).text() == "Error:init" + std::string(48, 'x'));
    // A mod that failed without leaving a text still gets a word in its row.
    mods_find("broken")->compile_error.reset();
    CHECK(ask("UiModGetSubHeader", {0}).text() == "error");
}

TEST_CASE_FIXTURE(mod_menu, "the manager tells a beginner's mistakes with their file and line")
{
    // clang-format off
    const std::pair<const char*, const char*> mistakes[] = {
        {R"(ItemCraete("x"))", "Morvast script 1: runtime error"},
        {R"(ItemSetName("rifel", "Rifle"))", R"(Mod "m1" tried to modify)"},
        {R"(CraftingRecipeCreate(CraftingType_Extras, Base_Module_None, 0, [["skrap", 1]], ["rope", 1]))", R"(there is no item "skrap")"},
        {R"(TraderAddItem("barman", "rope", 1, 0, "wolfs"))", R"(there is no quest "wolfs")"},
        {R"(QuestCreate("q") QuestAddObjective("q", QuestObjectiveTypeKill(3, "", -1, ["wolfie"])))", R"(there is no NPC "wolfie")"},
        {R"(QuestObjectiveTypeSurviveMap(MAP_wood, 1))", "the map of this objective is undefined"},
        {R"(WeaponCreate("w", "rifle", false, "no_item", "7.62"))", R"(there is no calibre "7.62")"},
        {R"(SpeakerAddHello("bar", "Hello"))", "the game's own speaker"},
        {R"(WeaponSetDamage("akm", "50"))", R"(the damage of "akm" has to be a number)"},
        {R"(ItemCreateAmmo("slug", "12g", 0, "10%"))", R"(the damage of "slug" has to be a number)"},
        {R"(WeaponSetFireMode("akm", "auto"))", R"("auto" is none of automatic, )"},
        {R"(WeaponSetWeaponModData("akm", "muzzle", "no_item"))", R"(no weapon has a place called "muzzle")"},
        {R"(WeaponSetWeaponModData("akm", "magazine", "drum"))", R"(there is no item "drum")"},
        {R"(WeaponSetSounds("akm", "snd_akn"))", R"(there is no sound "snd_akn")"},
        {R"(ItemSetConsumableSound("bread", "snd_crunch"))", R"(there is no sound "snd_crunch")"},
        {R"(WeaponModCreate("rail", "rail"))", R"(no weapon has a place called "rail")"},
        {R"(ChestAddItem("wood_box", "rope", "Rare"))", R"("Rare" is no rarity)"},
        {R"(ChestSetSoundType("wood_box", "wodd"))", R"("wodd" is no pair of sounds)"},
        {R"(SpeakerCreate("s") SpeakerAddDialogueChoice("s", "quest", "Work?"))", R"(a dialogue choice of the type "quest")"},
        {R"(LoadoutAddItem(1, "rpoe"))", R"(there is no item "rpoe")"},
        {R"(EventAssignFunction("enter_hub", plase) plase = function () {})", "argument 2 is not a function, got 'undefined'"},
        {R"(EventAssignFunction("enter_hub", "place"))", "argument 2 is not a function, got 'string'"},
        {R"(ObjectAddScript("player", "create_event", plase))", "argument 3 is not a function"},
        {R"(WeaponAddScript("makarov", "bullet_spawn", plase))", "argument 3 is not a function"},
        {R"(TimerCreate(1, plase))", "argument 2 is not a function"},
        {R"(ItemSetName("makarov"))", R"(the name of "makarov" is undefined)"},
        {R"(CraftingRecipeCreate(CraftingType_ModWeapon, Base_Module_None, 0, [["rope", 1]], ["nail", 1]))",
            "no tab of the workbench lists recipes"},
    };
    // clang-format on
    for (int number = 0; const auto& [script, told] : mistakes)
        add("m" + std::to_string(number++), "", std::string("-- first\n") + script);
    // "early" names an item that "later" creates. Nothing may be said of it, so a name can't be
    // judged before the other mods have run.
    add("early", "", R"(TraderAddItem("barman", "made_later"))");
    add("later", "", R"(WeaponCopy("made_later", "makarov"))");
    // Writing undefined, or leaving the function out in ObjectSetScript, takes a script away and
    // is no mistake. A misspelt variable that happens to be undefined is one, as the rows with
    // "plase" show.
    add("tidy", "", R"(EventAssignFunction("enter_hub", function () {}) EventAssignFunction("enter_hub", undefined)
        ObjectSetScript("player", "create_event"))");
    add("parts", "", R"(ScriptExecute("more/part.script"))");
    mods.write("parts", "more/part.script", "\n\nNothing()");
    mods.write("saved", "init.script.txt", "");
    // clang-format off
    const std::pair<const char*, const char*> files[] = {
        {"chest.json", "gamedata/chest.json: "}, {"npc.json", "gamedata/npc.json: "}, {"npc_preset.json", "gamedata/npc_preset.json: "},
        {"roaming.json", "Roaming mod f3 skipped: "}, {"ai_profiles.json", "AI tuning mod f4 skipped: "}, {"ai_barks.json", "Barks: "},
        {"npcs.json", R"("gamedata/npcs.json" is not read)"},
    };
    // clang-format on
    for (int number = 0; const auto& [file, told] : files)
        mods.write("f" + std::to_string(number++), std::string("gamedata/") + file, "{\"version\" 0}");
    // The JSON is well formed here. What is wrong is the id within it, which names no NPC.
    mods.add("lost", "");
    mods.write("lost", "gamedata/roaming.json",
        R"({"version": 0, "usage": "roaming", "data": {"spawning": {"templates": {"lost_patrol": {"npc_id": "lost_rangr"}}}}})");
    // Two mistakes in one entry, a field that doesn't exist and a text where a number belongs.
    // Both have to be told, not just the first.
    mods.add("typo", "");
    mods.write("typo", "gamedata/npc.json",
        R"({"version": 1, "usage": "npc", "data": {"guard": {"copy_from": "barman", "hpp": 5, "hp": "much"}}})");
    // clang-format off
    const std::pair<const char*, int> metas[] = {  // with the line that is at fault
        {"[mod]\nname=Mercy\nauthor You\n", 3}, {"name=Mercy\n", 1}, {"[mod]\n\nauther=You", 3}, {"[mods]\nname=Mercy", 2},
        {"[mod]\ndescription=Digs\nand digs\n", 3},
        {"; mine\n[Mod]\nVersion = 1\n\n[leave blank]\nworkshop_id=\"77\"\n", 0}, {"", 0},
        {"[mod]\nurl=here\nname=Mercy\ndescription=Heals\nversion=1\nauthor=You\ntags=medicine\n", 0},
    };
    // clang-format on
    for (int number = 0; const auto& [meta, line] : metas)
        mods.write("meta" + std::to_string(number++), "meta.ini", meta);
    mods.load();

    // Errors and warnings are joined, so the checks don't depend on which of the two a mistake
    // counts as.
    const auto said_of = [&](const std::string& mod) {
        return to_text(ask("UiModGetSingleError", {index_of(mod)})) + to_text(ask("UiModGetSingleWarnings", {index_of(mod)}));
    };
    for (int number = 0; const auto& [script, told] : mistakes) {
        const std::string said = said_of("m" + std::to_string(number++));
        CHECK_MESSAGE(said.starts_with(std::string("init.script, line 2: ") + told), said);
    }
    // These files share one fault, the colon missing after "version". Two rows expect "f3" and
    // "f4" in their messages, which ties them to the fourth and fifth place in the table.
    for (int number = 0; const auto& [file, told] : files) {
        const std::string said = said_of("f" + std::to_string(number++));
        CHECK_MESSAGE(said.find(told) != std::string::npos, said);
    }
    for (int number = 0; const auto& [meta, line] : metas) {
        const std::string said = said_of("meta" + std::to_string(number++));
        // Compares what stands before " is", the file and the line. For a line of 0 nothing may be
        // said: find then returns npos, and substr gives the whole empty text.
        CHECK(said.substr(0, said.find(" is")) == (line ? "\"meta.ini\", line " + std::to_string(line) : ""));
    }
    CHECK(said_of("typo").find(R"(entry "guard": there is no field "hpp")") != std::string::npos);
    CHECK(said_of("typo").find(R"("hp" has to be a number, not the text "much")") != std::string::npos);
    CHECK(said_of("lost").find(R"(there is no NPC "lost_rangr" for the group "lost_patrol")") != std::string::npos);
    CHECK(said_of("early") == "");
    // Clearing an event that had no function is fine too, also after loading.
    mods.eval(R"(EventAssignFunction("npc_died", undefined) ItemConsumableSetEvent("bread", undefined))", "tidy");
    CHECK(said_of("tidy") == "");
    CHECK(said_of("parts").find("more/part.script, line 3: ") != std::string::npos);
    CHECK(said_of("saved").starts_with(R"("init.script.txt" is not run)"));

    // Until now the messages were asked for by calls. Here the page is drawn with these mods in it
    // and checked for faults.
    REQUIRE(game.choose("mods"));
    REQUIRE(game.choose("mod 3"));
    game.step(2);
    CHECK(screen_faults() == "");
}

TEST_CASE_FIXTURE(mod_menu, "what a mod doesn't say about itself has a word in its place")
{
    mods.add("bare", "");
    // A meta.ini that gives a version but no description, so one answer comes from the file and
    // the other is the stand-by word.
    mods.write("half", "meta.ini", "[mod]\nversion = 3\n");
    mods.load();
    CHECK(ask("UiModGetSubHeader", {index_of("bare")}).text() == "No Data");
    CHECK(ask("UiModGetSingleVersion", {index_of("half")}).text() == "3");
    CHECK(ask("UiModGetSingleDescription", {index_of("half")}).text() == "Not Loaded");
    // With two mods, 2 is one past the end, and 1e300 fits into no integer type. None of these may
    // delete a mod, so both are still listed afterwards.
    for (const value& no_index : {value(), value(-1), value(2), value(1e300), value("bare")})
        CHECK(ask("UiModDelete", {no_index}).is_undefined());
    CHECK(listed() == "bare half");
}

TEST_CASE_FIXTURE(mod_menu, "a damaged list of enabled mods doesn't switch the others on again")
{
    add("a");
    add("b");
    mods.load();
    ask("UiModSetSingleToggle", {index_of("a")});
    // Breaks the file after "a" was switched off. If switching "b" built on what the file now
    // holds, the state of "a" would be lost and the load would list it as enabled.
    write_file(mods.folder() + "mods_enabled.json", "{\"a\": fal");
    ask("UiModSetSingleToggle", {index_of("b")});
    mods.load();
    CHECK(listed() == "(a) (b)");
}

TEST_CASE_FIXTURE(mod_menu, "who changes his mods where nothing can be written is told that it won't last")
{
    add("a");
    REQUIRE(game.choose("mods"));
    REQUIRE(game.choose("reload"));
    for (const std::string file : {"mods_enabled.json", "mods_order.json"}) {
        CAPTURE(file);
        const std::string in_the_way = mods.folder() + file + ".tmp";  // also of root
        // A folder under the name of the temporary file keeps that file from being opened for
        // writing, so the save fails.
        create_folder(in_the_way);
        CHECK_FALSE(oldest_warning());
        // The same switch is pressed for both files, so a change to one mod saves the order as
        // well as the enabled list.
        REQUIRE(game.choose("mod 0"));
        REQUIRE(oldest_warning());
        // Takes the warning away, so that the next round can begin with none waiting.
        oldest_warning_was_shown();
        delete_folder(in_the_way);
    }
}

TEST_CASE_FIXTURE(mod_menu, "deleting a mod of the workshop ends the subscription and erases no folder")
{
    connect();
    add("twin");
    // Not in the list of installed items below; its number stands in its own meta.ini, and
    // deleting it has to end that subscription too.
    add("published", "[leave blank]\nworkshop_id=\"77\"\n");
    // "twin" shares its name with a mod in the mods folder, and ".." joined to that folder would
    // lead to its parent. A folder put together from the name would be the wrong one in both
    // cases.
    const std::string twin = store_folder(11, "twin"), dots = store_folder(12, ".."), stray = store_folder(13, "stray");
    const auto entry = [](const std::string& id, const std::string& folder) {
        return R"({"workshop_id":)" + id + R"(,"installed":1,"folder":")" + folder + "\"}";
    };
    // The entries differ on purpose in form: a folder with a slash at its end, a number written as
    // text, and no number at all.
    write_file(mods.folder() + "installed_mods.json",
        "[" + entry("11", twin + "/") + "," + entry("\"12\"", dots) + "," + entry("null", stray) + "]");
    mods.load();
    for (const char* mod : {"twin", "..", "stray", "published"})
        ask("UiModDelete", {index_of(mod)});

    CHECK(listed() == "");
    // In the order of the deletions. "stray" has no number to unsubscribe from, so it is missing
    // here and its entry stays in the file.
    CHECK(store.unsubscribed == std::vector<workshop_item>{11, 12, 77});
    CHECK(file("installed_mods.json") == "[" + entry("null", stray) + "]");
    for (const std::string& folder : {twin, dots, stray, mods.folder_of("twin"), mods.folder_of("published")})
        CHECK(file_exists(folder + "/meta.ini"));
}

TEST_CASE_FIXTURE(mod_menu, "a mod is deleted with its folder, also when that has a colon in its name")
{
    // The colon marks a drive in Windows paths, yet the mod has to be found and removed under this
    // name.
    add("Zone: the return");
    mods.load();
    ask("UiModDelete", {0});
    CHECK(listed() == "");
    CHECK_FALSE(folder_exists(mods.folder_of("Zone: the return")));
}

TEST_CASE_FIXTURE(mod_menu, "only an item's number makes the address of its page")
{
    keep_shown_texts(true);
    // The first three are refused: a text with more than digits, an empty one and a negative
    // number. The last is above 2147483647, so it must not pass through a signed 32-bit integer,
    // and its digits have to appear in full.
    for (const value& id : {value("12&x=1"), value(""), value(-4), value(3456789012.0)})
        ask("UiModOpenWorkshop", {id});
    REQUIRE(shown_texts().size() == 1);
    CHECK(shown_texts()[0].text.ends_with("/sharedfiles/filedetails/?id=3456789012"));
}

TEST_CASE_FIXTURE(mod_menu, "a game that begins after a reload has the new mod, and nothing is reloaded under its pause")
{
    // The handler leaves a trace in the mod's saved data when the hub is entered, which the check
    // below reads back.
    add("early", "", R"(EventAssignFunction("enter_hub", function () { FileDataWrite("heard", true) }))");
    for (const char* element : {"mods", "reload", "back"})
        REQUIRE(game.choose(element));
    // The slot is chosen first, since the new game is begun in it.
    saveslot_assign(3);
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    game.step(5);
    CHECK(mods.eval(R"(FileDataRead("heard"))", "early").truthy());

    game_pause();
    add("late");
    // Asks for a reload while the game is paused. The folder of "late" is already there, so a list
    // without it shows that the request did nothing.
    ask("UiModRefresh");
    CHECK(listed() == "early");
}
