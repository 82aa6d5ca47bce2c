/*
 * Checks the settings and difficulty tables through their public calls: what is stored when a
 * value changes, how it reaches the sound, the window and the surfaces, and what is read back.
 * Apart from the table test, each case makes its own save_area, whose folder holds the files that
 * are inspected and whose restart shows what outlives the running game. Cases about the window put
 * a pretended size in place of a real one. The difficulty case hands over a record of its own, so
 * that it can read the preset's name straight from it.
 */
#include "save_area.h"

#include "engine/audio/audio.h"
#include "engine/graphics/surfaces.h"
#include "engine/system/window.h"
#include "foundation/difficulty_table.h"
#include "foundation/settings_table.h"

#include <doctest/doctest.h>

TEST_CASE("the tables stand in the order of their names")
{
    // The enum's number has to equal the row's index. A row put into the middle of the table but
    // not of the enum shifts all rows behind it, and each of them fails here.
    for (int i = 0; i < setting_count; ++i)
        CHECK(static_cast<int>(settings_table[i].id) == i);
    for (int i = 0; i < difficulty_count; ++i)
        CHECK(static_cast<int>(difficulty_table[i].id) == i);
}

TEST_CASE("a setting is stored and applied when it differs")
{
    save_area area;
    CHECK(settings_get("language").text() == "english");
    CHECK(settings_get(setting::gamepad_aim_assist) == 3);
    settings_set("master volume", 1);  // the default
    // Setting a value that is already in force writes nothing, so the file first appears with the
    // 0.5 below.
    CHECK_FALSE(file_exists(area.path("settings.json")));
    settings_set("master volume", 0.5);
    CHECK(master_gain() == 0.5);
    // The gain proves only that the change was applied. The restart proves that it was stored too.
    area.restart();
    CHECK(settings_get(setting::master_volume) == 0.5);

    // Gathered changes are one write.
    settings_set_write_to_disk(false);
    settings_set("fog of war", false);
    CHECK_FALSE(file_exists(area.path("settings_shared.json")));
    // Switching the writing on is itself what writes: no further settings_set follows before the
    // file is read.
    settings_set_write_to_disk(true);
    CHECK(area.text("settings_shared.json").find("\"fog of war\" : false") != std::string::npos);

    // Names are matched with their case, and the message is compared whole, down to the line break
    // and space at its end.
    CHECK_THROWS_WITH(settings_get("Master volume"), "Setting \"Master volume\" not recognised\n ");
}

TEST_CASE("the screen is taken with or without a border, a window keeps its own")
{
    save_area area;
    pretend_window({1920, 1080}, true, {1920, 1080});
    settings_set("resolution", 0);
    // Nothing has set "fullscreen" yet, so this applies the value that it has without being
    // stored.
    settings_apply("fullscreen");
    CHECK((window_fullscreen() && window_borderless()));
    settings_set("borderless", false);
    CHECK((window_fullscreen() && !window_borderless()));
    settings_set("fullscreen", false);
    // Asking for no border while in a window must leave the window's border alone.
    settings_set("borderless", true);
    CHECK((!window_fullscreen() && !window_borderless()));
    // Out of fullscreen the window takes resolution 0, which is 1280x720, and not the 1920x1080 it
    // was given at first.
    CHECK(window_size() == point{1280, 720});
    CHECK(cursor_needs_resync());
}

TEST_CASE("the world is drawn as sharp as the player wants it")
{
    save_area area;
    pretend_window({1920, 1080}, true, {1920, 1080});
    settings_set("resolution scaling", 0.5);
    // The surface follows at once, without a restart: 1920 * 0.5 = 960.
    CHECK(surface_width(main_surface()) == 960);
    settings_set("resolution scaling", 1);
    CHECK(surface_width(main_surface()) == 1920);
}

TEST_CASE("settings of a wrong type count as not stored")
{
    save_area area;
    // The 7 for "resolution" stands beside "settings" and not inside it, so it must be overlooked
    // and 1 be read. Only "vsync" has both a usable type and the right place; its bad neighbours
    // must not spoil it.
    write_file(area.path("settings.json"),
        R"({"data": {"settings": {"fullscreen": [], "main volume": "loud", "vsync": 1}, "resolution": 7}})");
    write_file(area.path("settings_shared.json"), R"({"data": {"settings": {"language": 12, "fog of war": null}}})");
    area.restart();
    CHECK(settings_get("fullscreen").truthy());
    CHECK(settings_get(setting::main_volume) == 0.7);
    CHECK(settings_get(setting::vsync) == 1);
    CHECK(settings_get(setting::resolution) == 1);
    CHECK(settings_get(setting::fog_of_war) == 1);
    CHECK(settings_get("language").text() == "english");
    settings_apply_all();
}

TEST_CASE("the window is fitted to the display")
{
    // The numbers are indices into the list of resolutions. A stored 3 becomes 1 on a 2560x1440
    // display but 2 on a 3840x2160 one; the last row is the only one that keeps its number.
    struct {
        point display, window;
        double stored, fitted;
    } cases[] = {
        {{1920, 1080}, {1920, 1080}, 1, 0},
        {{2560, 1440}, {2560, 1440}, 3, 1},
        {{3840, 2160}, {3840, 2160}, 3, 2},
        {{3840, 2160}, {1280, 720}, 7, 1},
        {{1280, 720}, {1280, 720}, 0, 0},
    };
    for (const auto& c : cases) {
        CAPTURE(c.stored);
        save_area area;
        // Set before the window is pretended, so that whatever applying it does to the window is
        // over when the row's own sizes are put in place.
        settings_set("resolution", c.stored);
        pretend_window(c.window, true, c.display);
        settings_determine_resolution();
        CHECK(settings_get(setting::resolution) == c.fitted);
    }
}

TEST_CASE("difficulty: presets, single changes and where the values live")
{
    const auto store = make_ref<record>();
    save_area area;
    difficulty_start_up(store);
    const auto preset = [&] { return std::string(store->get("difficulty_name").text()); };

    CHECK(difficulty_get(difficulty::trade_sell_mult) == 0.4);
    difficulty_reset_all("hunter");
    CHECK(difficulty_get("hardcore_lose_ammo").truthy());
    // 0.25 leaves the name at "hunter", so it counts as the preset's own value. The 0.3 below
    // departs from it and makes the preset "custom".
    difficulty_set("trade_sell_mult", 0.25);
    CHECK(preset() == "hunter");
    difficulty_set("trade_sell_mult", 0.3);
    CHECK(preset() == "custom");
    difficulty_reset_all("rookie");
    CHECK(difficulty_get(difficulty::trade_sell_mult) == 0.4);
    CHECK_FALSE(difficulty_get("smart_ai").truthy());
    difficulty_reset_all("standard");  // names neither
    // Rookie had switched this off. A preset therefore starts from the defaults and not from what
    // the preset before it left behind.
    CHECK(difficulty_get("smart_ai").truthy());
    CHECK(preset() == "standard");
    CHECK_THROWS_WITH(difficulty_reset_all("Rookie"), "Difficulty preset \"Rookie\" not found\n ");
    CHECK_THROWS_WITH(difficulty_get("smart"), "Difficulty \"smart\" not recognised\n ");

    // The slot learns of it when it is told, and reads it from then on in save mode.
    difficulty_set_sandbox(false);
    // With the sandbox off, the slot answers: 15 as long as it holds nothing, then the 9 of the
    // standard preset once difficulty_sandbox_save has handed it over.
    CHECK(difficulty_get(difficulty::pro_min_carry_weight) == 15);
    difficulty_sandbox_save();
    CHECK(difficulty_get(difficulty::pro_min_carry_weight) == 9);
    const std::string before = area.text("save_shared_1.dat");
    difficulty_reset_all("survivor");
    // A reset in this mode changes neither the slot's file nor whether the database is saved on
    // closing.
    CHECK(area.text("save_shared_1.dat") == before);
    CHECK(db_get_save_on_close("shared"));

    // An edited save
    db_open("shared");
    db_write("difficulty", "pro_player_health", "many");
    db_write("difficulty", "smart_ai", 5);
    db_close();
    // Text where a number belongs falls back to 110, while the 5 for a switch is a number and
    // comes back as it is.
    CHECK(difficulty_get(difficulty::pro_player_health) == 110);
    CHECK(difficulty_get("smart_ai").number() == 5);
    difficulty_sandbox_load();
    difficulty_set_sandbox(true);
    CHECK(difficulty_get(difficulty::pro_player_health) == 110);
}
