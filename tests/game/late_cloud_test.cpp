#include "platform/scripted_steam.h"
#include "platform/slow_store.h"
#include "running_game.h"

#include "core/files.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "foundation/cloud_sync.h"
#include "foundation/save_files.h"
#include "game/boot/start_up.h"
#include "game/saves/save_slots.h"
#include "ui/layers.h"
#include "world/location.h"

#include <doctest/doctest.h>

namespace {

constexpr const char* slot_file = "save_shared_1.dat";

void begin_slot()
{
    aggiorna_save_slot(1);
    db_load("shared");
    db_clear("shared");
}

std::string save(int progress)
{
    db_write_ext("general", "test", "progress", progress);
    return read_file(db_path(slot_file)).value();
}

}

TEST_CASE("a cloud that comes after the start gets no save before the menu has looked at what it holds")
{
    const auto steam = std::make_shared<scripted_steam>();
    running_game game;
    shut_down_game();
    start_up_game({.steam = steam, .backend = nullptr});
    steam->cloud = false;
    game.enter_menu();
    begin_slot();
    const std::string theirs = save(1);
    std::string ours = save(2);
    steam->files[slot_file] = theirs;  // by another machine

    steam->cloud = true;
    ours = save(3);
    CHECK(steam->files[slot_file] == theirs);
    go_to_room(menu_room);
    game.step(60);
    REQUIRE(uiDefaultOnion().LayerExists(key("cloud conflict")));
    const char* answer = "keep";
    SUBCASE("ours is kept") {}
    SUBCASE("theirs is taken") { answer = "take"; }
    REQUIRE(game.choose(answer));
    game.step(10);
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
    set_database_cloud_conflict(cloud_conflict::different);
    go_to_room(menu_room);
    game.step(60);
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
