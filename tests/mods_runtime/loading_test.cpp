/*
 * Builds folders of mods on disk, lets the game load them, and checks which mods, scripts and data
 * files it took and in which order. Everything on disk has to be written before the scene or
 * running_game is made, because that starts the first load; a later change counts only after
 * mods.load(). The tests then read the list of known mods, the variables of init scripts, the game
 * data that the mods patched, and the files that the load wrote back.
 */
#include "fixture.h"
#include "scene.h"

#include "ai/core/barks.h"
#include "ai/roaming/roaming_file.h"
#include "core/json.h"
#include "core/text.h"
#include "engine/world/rooms.h"
#include "foundation/save_database.h"
#include "mods/load_order.h"
#include "npc/data/npc_definitions.h"
#include "world/location.h"

#include <filesystem>

using doctest::Contains;

TEST_CASE("mods are found in the folder and in the workshop, and load in the saved order")
{
    modder mods;
    for (const char* name : {"a", "ab", "b", "c", "off"})
        mods.add(name, "ran = true");
    // This nested script has the name of an init script, but the mod's own init at the top of its
    // folder must still be the one that runs, which the variable ran proves.
    mods.write("ab", "deep/init.script", "1");
    mods.write("ab", "deep/old.script.bak", "2");
    const std::string shop = mods.folder() + "shop";
    // The first item has the same name as a mod in the local folder and replaces it, as the path
    // of "c" shows. The third is absent from the expected list because its entry below has no
    // installed mark.
    for (const auto& [item, meta] : {std::pair{"/1", "[mod]\nname=c"}, {"/2", "[mod]"}, {"/3", "[mod]\nname=waiting"}}) {
        create_folder(shop + item);
        write_file(shop + item + "/meta.ini", meta);
    }
    // The link points back to its own folder. A search that followed it would go round in circles
    // or find the same script more than once.
    std::filesystem::create_directory_symlink(mods.folder_of("a"), mods.folder_of("a") + "/circle");
    write_file(mods.folder() + mods_installed_file,
        replace_all(R"([{"installed": 1, "folder": "@/1"}, {"installed": 1, "folder": "@/2"}, {"folder": "@/3"},
            {"installed": 1, "folder": ""}, {"installed": 1, "folder": "@/gone"}, 7])",
            "@", shop));
    write_file(mods.folder() + mods_enabled_file, R"({"off": false, "deleted": true})");
    // Unknown names, repeats and things that aren't text are skipped. That leaves b, off, a; the
    // mods not listed follow, and the disabled one moves to the end, which gives "b a ab c test
    // default off".
    write_file(mods.folder() + mods_order_file, R"(["b", "x", "off", "a", "b", 7])");

    scene room("P");
    CHECK(mods.errors() == "");
    CHECK(join(mods_known().Mods_Data_Array, " ") == "b a ab c test default off");
    CHECK(join(mods_known().Mods_Off, " ") == "off");
    CHECK(mods_find("c")->file_path == shop + "/1");
    CHECK(mods_find("a")->scripts.size() == 1);
    CHECK(mods_find("ab")->scripts.contains("deep/old.script.bak"));
    CHECK(variable("ab", "ran").truthy());
    CHECK_FALSE(mods_find("off")->init);
    // Entries that were there keep their place and value, even for a mod that is gone, and newly
    // found mods are added as enabled.
    CHECK(read_file(mods.folder() + mods_enabled_file).value()
        == R"({"off":false,"deleted":true,"a":true,"ab":true,"b":true,"c":true,"test":true,"default":true})");
    CHECK(json_write_compact(db_read_ext("general", "mods", "enabled")) == R"(["b","a","ab","c","test","default"])");
}

TEST_CASE("a fault in a file, in an init script or in a list stops no load")
{
    modder mods;
    mods.add("a_typo", "ran = true");
    mods.write("a_typo", "later.script", "1 +");
    mods.add("b_linked", "ran = true");
    write_file(mods.folder() + "outside.script", "1");
    // The script behind the link is valid, so the failure expected below comes from its place
    // outside the mod's folder.
    std::filesystem::create_symlink(mods.folder() + "outside.script", mods.folder_of("b_linked") + "/link.script");
    mods.add("c_sound", "ran = true");
    write_file(mods.folder() + mods_enabled_file, "{broken");
    running_game game;
    game.enter_menu();

    CHECK(shown_texts().at(0).text == "There was an error while parsing \"mods_enabled.json\", this file will be deleted.");
    // The unreadable list is kept under another name, so its contents are not lost.
    CHECK(read_file(mods.folder() + "mods_enabled.json.broken").value() == "{broken");
    // The fault is in a second file, so the init script of the same mod still runs and sets its
    // variable.
    CHECK(mods_find("a_typo")->compile_error->starts_with("later.script: "));
    CHECK(mods_find("b_linked")->failed_to_compile);
    CHECK(crash_report(mods).starts_with("Trace Error\n"));
    CHECK_FALSE(mods_known().Mods_Failed_To_Compile);
    CHECK(variable("a_typo", "ran").truthy());

    // Now the init script itself fails while it runs. The mods after it must still load, and only
    // the failing one may carry the mark.
    mods.add("a_typo", "nothing()");
    mods.load();
    CHECK(mods_known().Mods_Failed_To_Compile);
    CHECK(crash_report(mods).starts_with("Error\n"));
    CHECK(variable("c_sound", "ran").truthy());
    CHECK_FALSE(mods_find("c_sound")->failed_to_compile);
    CHECK(windows_shown() == 0);
}

TEST_CASE("a refresh ends the old load and takes back what its files changed")
{
    modder mods;
    // The handler registers for an event that doesn't exist. The complaint about "goodbye" further
    // down is the proof that it ran during the unload, although the mod had been switched off
    // before.
    mods.add("patch", R"(EventAssignFunction("mod_unload", function () { EventAssignFunction("goodbye", function () {}) }))");
    mods.write("patch", "gamedata/npc.json",
        R"({"version": 1, "usage": "npc", "data": {"my_loner": {"copy_from": "loner_novice", "hp": 250}}})");
    scene room("P.a");
    CHECK(npc_get_exists("my_loner"));

    go_to_room(menu_room);
    room.step();
    // Each weed that is cleaned up spawns the next one, so an unload that simply destroyed until
    // nothing was left would never end.
    mods.eval(R"(ObjectCreate("weed") ObjectSetScript("weed", "cleanup_event", function () { ObjectSpawn("weed", 0, 0) })
        ObjectSpawn("weed", 0, 0))");
    mods.switch_mod("patch", false);
    mods.load();
    CHECK_FALSE(exists(kind_by_name("mod_generic")));
    CHECK(shown(mods.errors()) == Contains("doesn't exist, \"goodbye\""));
    CHECK_FALSE(npc_get_exists("my_loner"));
    CHECK_FALSE(mods_are_listening("mod_unload"));
    // A new scene with an ordinary loner shows that the definition from which the mod copied still
    // works after the patch is taken back.
    room.begin_anew();
    room.put("loner_novice", 'a');
    room.step(30);
}

TEST_CASE("the data files of mods apply in load order, but not through a link that leaves the mod's folder")
{
    const auto barks = [](const char* radius) {
        return join_text({R"({"version": 0, "usage": "ai_barks", "data": {"settings": {"hearing_radius_px": )", radius, "}}}"});
    };
    modder mods;
    mods.write("a", "gamedata/ai_barks.json", barks("111"));
    mods.write("b", "gamedata/ai_barks.json", barks("222"));
    // Here a loads after b, so its radius of 111 replaces 222. The mod "test" isn't listed and
    // would come later still, so 333 would win if its link were followed.
    write_file(mods.folder() + mods_order_file, R"(["b", "a"])");
    write_file(mods.folder() + "outside.json", barks("333"));
    create_folder(mods.folder_of("test") + "/gamedata");
    std::filesystem::create_symlink(mods.folder() + "outside.json", mods.folder_of("test") + "/gamedata/ai_barks.json");
    mods.write("a", "gamedata/roaming.json", R"({"usage": "roaming", "data": {"continuous_roaming": {"rest_seconds_max": 77}}})");
    mods.write("a", "gamedata/ai_profiles.json", R"({"version": 0, "usage": "ai_profiles", "data": {"my_profile": {}}})");
    // The npc refers to a profile that another data file of the same mod defines, so both files
    // must have been applied.
    mods.write("a", "gamedata/npc.json",
        R"({"version": 1, "usage": "npc", "data": {"mine": {"copy_from": "loner_novice", "ai": {"profile": "my_profile"}}}})");
    scene room("P");
    CHECK(ai_barks_get().settings.hearing_radius_px.value() == 111);
    CHECK(ai_roaming_config_load().rest_seconds_max == 77);
    CHECK(npc_get_ai_override("mine")["profile"].text() == "my_profile");
    CHECK(mods.errors() == "");
}
