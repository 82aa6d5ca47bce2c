#include "platform/scripted_steam.h"
#include "running_game.h"

#include "core/files.h"
#include "engine/world/rooms.h"
#include "foundation/cloud_sync.h"
#include "foundation/save_files.h"
#include "game/boot/start_up.h"
#include "game/saves/save_slots.h"
#include "ui/layers.h"
#include "world/location.h"

#include <doctest/doctest.h>

TEST_CASE("a cloud that comes after the start gets no save before the menu has looked at what it holds")
{
    const auto steam = std::make_shared<scripted_steam>();
    running_game game;
    shut_down_game();
    start_up_game({.steam = steam, .backend = nullptr});
    steam->cloud = false;
    game.enter_menu();
    aggiorna_save_slot(1);
    db_load("shared");
    db_clear("shared");
    const auto save = [](int progress) {
        db_write_ext("general", "test", "progress", progress);
        return read_file(db_path("save_shared_1.dat")).value();
    };
    const std::string theirs = save(1);
    std::string ours = save(2);
    steam->files["save_shared_1.dat"] = theirs;  // by another machine

    steam->cloud = true;
    ours = save(3);
    CHECK(steam->files["save_shared_1.dat"] == theirs);
    go_to_room(menu_room);
    game.step(60);
    REQUIRE(uiDefaultOnion().LayerExists(key("cloud conflict")));
    const char* answer = "keep";
    SUBCASE("ours is kept") {}
    SUBCASE("theirs is taken") { answer = "take"; }
    REQUIRE(game.choose(answer));
    game.step(10);
    const std::string& chosen = answer == std::string("keep") ? ours : theirs;
    CHECK(steam->files["save_shared_1.dat"] == chosen);
    CHECK(read_file(db_path("save_shared_1.dat")) == chosen);
    CHECK_FALSE(uiDefaultOnion().LayerExists(key("cloud conflict")));
    CHECK(save(4) == steam->files["save_shared_1.dat"]);
}
