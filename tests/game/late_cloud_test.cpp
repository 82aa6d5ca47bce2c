/*
 * Runs the start menu against a cloud whose answers the tests hold back, and checks which save is
 * on the disk or in the cloud afterwards. Saves are told apart by one progress number and compared
 * as whole file texts. The fixtures and the second test first restart the game with a cloud of
 * their own and then enter the menu. A test puts a save into the cloud, steps frames, and lets the
 * answer come at the moment it is about.
 */
#include "platform/scripted_steam.h"
#include "platform/slow_store.h"
#include "running_game.h"

#include "core/files.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "foundation/cloud_sync.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/boot/start_up.h"
#include "game/saves/save_slots.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"

#include <doctest/doctest.h>
#include <filesystem>

namespace {

constexpr const char *slot_file = "save_shared_1.dat", *settings_file = "settings_shared.json";

void begin_slot()
{
    aggiorna_save_slot(1);
    db_load("shared");
    db_clear("shared");
}

// Reads the file back right after the write, so it relies on the write reaching the disk at once.
// Without a file, value() throws and the test fails here.
std::string save(int progress)
{
    db_write_ext("general", "test", "progress", progress);
    return read_file(db_path(slot_file)).value();
}

// A machine without any game. The menu is open while the cloud, which holds one of another machine, is still to answer.
struct open_menu {
    open_menu()
    {
        // Out of reach for the first visit to the menu, so that nothing from the store mixes with
        // the save that is made below.
        store.reachable = false;
        shut_down_game();
        start_up_game({.steam = nullptr, .backend = std::make_unique<slow_store>(store)});
        // The flag is read anew in each frame, so a test can hold back or release the answers
        // without registering anything again.
        every_frame([this] {
            if (answers)
                store.answer_all();
        });
        game.enter_menu();
        db_write_ext("shared settings", "Game analytics", "pop_up", false);
        begin_slot();
        theirs = save(1);
        // The text was copied first: from here on the cloud has the only copy, and the menu has
        // nothing to continue.
        std::filesystem::remove(db_path(slot_file));
        store.files = {{slot_file, theirs}, {settings_file, read_file(db_path(settings_file)).value()}};
        store.reachable = true;
        // Clears what the first visit to the menu may have concluded. Entering the room again then
        // makes the menu ask a cloud that stays silent.
        set_database_cloud_conflict(cloud_conflict::none);
        answers = false;
        go_to_room(menu_room);
        game.step(60);
    }

    void let_the_cloud_answer()
    {
        answers = true;
        REQUIRE(game.until([] { return db_cloud_sync_is_done(); }));
        game.step(2);
    }

    // Members are destroyed in reverse order, so the store and the flag outlive the game, whose
    // frame callback refers to them.
    slow_store_facts store;
    bool answers = true;
    running_game game;
    std::string theirs;
};

// Steam runs, but its cloud isn't to be had yet.
struct menu_without_cloud {
    menu_without_cloud()
    {
        shut_down_game();
        start_up_game({.steam = steam, .backend = nullptr});
        steam->cloud = false;
        game.enter_menu();
    }

    // Test and game share this object, so files and login can be changed and looked at while the
    // game runs.
    const std::shared_ptr<scripted_steam> steam = std::make_shared<scripted_steam>();
    running_game game;
};

}

TEST_CASE_FIXTURE(
    menu_without_cloud, "a cloud that comes after the start gets no save before the menu has looked at what it holds")
{
    begin_slot();
    const std::string theirs = save(1);
    std::string ours = save(2);
    steam->files[slot_file] = theirs;  // by another machine

    steam->cloud = true;
    // The first save with the cloud switched on. It must stay on the disk, or the other machine's
    // save would be overwritten unasked.
    ours = save(3);
    CHECK(steam->files[slot_file] == theirs);
    go_to_room(menu_room);
    game.step(60);
    REQUIRE(uiDefaultOnion().LayerExists(key("cloud conflict")));
    // Doctest runs the whole test once for each subcase, and the first one leaves the answer at
    // "keep".
    const char* answer = "keep";
    SUBCASE("ours is kept") {}
    SUBCASE("theirs is taken") { answer = "take"; }
    REQUIRE(game.choose(answer));
    game.step(10);
    // "keep" must leave progress 3 on both sides, "take" progress 1. Progress 2 was already
    // overwritten on the disk by 3.
    const std::string& chosen = answer == std::string("keep") ? ours : theirs;
    CHECK(steam->files[slot_file] == chosen);
    CHECK(read_file(db_path(slot_file)) == chosen);
    CHECK_FALSE(uiDefaultOnion().LayerExists(key("cloud conflict")));
    CHECK(save(4) == steam->files[slot_file]);
}

TEST_CASE("a game that is played while the cloud is slow to answer is not replaced by the answer")
{
    slow_store_facts store;
    bool answers = true;
    running_game game;
    shut_down_game();
    start_up_game({.steam = nullptr, .backend = std::make_unique<slow_store>(store)});
    every_frame([&] {
        if (answers)
            store.answer_all();
    });
    game.enter_menu();
    begin_slot();
    store.files[slot_file] = save(1);
    // Disk and cloud hold the same text here, so the conflict is declared by hand to bring up the
    // question.
    set_database_cloud_conflict(cloud_conflict::different);
    go_to_room(menu_room);
    game.step(60);
    // "take" now starts a download that can't end before the player has left the menu and saved
    // progress 2.
    answers = false;
    REQUIRE(game.choose("take"));
    go_to_room(boot_room);  // anywhere else
    game.step();
    const std::string played = save(2);
    answers = true;
    go_to_room(menu_room);
    game.step(60);
    CHECK(read_file(db_path(slot_file)) == played);
    CHECK(uiDefaultOnion().LayerExists(key("cloud conflict")));
}

TEST_CASE_FIXTURE(open_menu, "a game that comes from the cloud into the open menu can be continued at once")
{
    REQUIRE(game.find("new game"));
    CHECK_FALSE(game.find("continue"));
    let_the_cloud_answer();
    CHECK(read_file(db_path(slot_file)) == theirs);
    REQUIRE(game.choose("continue"));
    CHECK(game.reach(hub_room));
}

TEST_CASE_FIXTURE(
    open_menu, "a new game that is being prepared keeps its rules, and asks before it takes the place of one from the cloud")
{
    REQUIRE(game.choose("new game"));
    REQUIRE(game.choose("slot 1"));
    REQUIRE(game.choose("hunter"));
    let_the_cloud_answer();
    CHECK(uiGetData().get("difficulty_name").text() == "hunter");
    // The slot was empty when it was chosen and holds a game by now. So this "begin" leads to a
    // question and leaves the file alone; only the one after "yes" starts the game.
    REQUIRE(game.choose("begin"));
    game.step(10);
    CHECK(read_file(db_path(slot_file)) == theirs);
    REQUIRE(game.choose("yes"));
    REQUIRE(game.choose("begin"));
    CHECK(game.reach(hub_room));
    CHECK(difficulty_get(difficulty::hardcore_lose_equipment));
}

TEST_CASE_FIXTURE(open_menu, "a new game stays the new one when the cloud answers in the frame in which it begins")
{
    db_cloud_sync_all(cloud_sync_mode::take_cloud);
    // Drops the answers that piled up in the fixture, so that the rounds below belong to the sync
    // just begun.
    store.answers.clear();
    game.step();
    for (int answered = 0; answered < 3; ++answered) {  // until the slot is being read
        store.answer_all();
        game.step();
    }
    // No frame is stepped between this fourth answer and the new game, so both fall into the same
    // one.
    store.answer_all();
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    // The cloud's save has progress 1, so any value here would have come from it.
    CHECK(db_read_ext("general", "test", "progress").is_undefined());
}

TEST_CASE_FIXTURE(open_menu, "the language that comes with the settings from the cloud is that of the menu and of the next game")
{
    settings_set("language", "russian");
    // The cloud's copy is taken while the language is Russian. Afterwards the game goes back to
    // English and loses its file, so Russian can only come from the cloud.
    store.files[settings_file] = read_file(db_path(settings_file)).value();
    settings_set("language", "english");
    std::filesystem::remove(db_path(settings_file));
    REQUIRE(language_current() == "english");
    SUBCASE("when all saves have come") { let_the_cloud_answer(); }
    SUBCASE("when the player didn't wait for the saves")
    {
        // Releases the answers bit by bit and stops as soon as the settings are in, while the sync
        // is still going on.
        REQUIRE(game.until([&] {
            store.answer_all();
            return settings_get("language") == "russian";
        }));
        REQUIRE(db_cloud_sync_in_progress());
        saveslot_new();
        REQUIRE(game.reach(hub_room));
    }
    REQUIRE(settings_get("language") == "russian");
    CHECK(language_current() == "russian");
}

TEST_CASE_FIXTURE(menu_without_cloud, "a login that ends while the menu is open brings the saves of the cloud there")
{
    db_write_ext("shared settings", "Game analytics", "pop_up", false);
    begin_slot();
    steam->files = {{slot_file, save(1)}, {settings_file, read_file(db_path(settings_file)).value()}};
    // Removed only after its text went into the cloud, so "continue" can't come from the disk.
    std::filesystem::remove(db_path(slot_file));
    go_to_room(menu_room);
    game.step(60);
    REQUIRE(game.find("new game"));
    CHECK_FALSE(game.find("continue"));
    steam->cloud = true;
    game.step(5);
    CHECK(game.find("continue"));
    CHECK(db_read_ext("local settings", "cloud", "using_cloud") == true);  // else the next start would ask about every file
}
