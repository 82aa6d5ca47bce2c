/*
 * Starts the whole game and checks what its scenery and tile sprites show: trees differ from each
 * other but keep their frame as time passes, and of the tile sets looked at water alone has a
 * speed.
 */
#include "engine/graphics/sprites.h"
#include "engine/world/scenery.h"
#include "game/saves/save_slots.h"
#include "running_game.h"
#include "world/location.h"

#include <doctest/doctest.h>

#include <set>
#include <vector>

TEST_CASE("A tree in the yard is one tree for good, and not the same as all others")
{
    running_game game;
    game.enter_menu();
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    game.step(10);
    // clang-format off
    const auto looks = [] {
        // Collects the frames in the order of the scenery numbers, so equal lists mean that each
        // tree kept its own look. Numbers without a piece are skipped.
        std::vector<int> frames;
        for (int number = 0; number < scenery_count(); ++number)
            if (const scenery_piece* piece = scenery(number); piece && piece->kind == kind_by_name("tree"))
                frames.push_back(sprite_frame(sprite_info(piece->sprite), piece->frame));
        return frames;
    };
    // clang-format on
    const std::vector<int> first = looks();
    CHECK(std::set(first.begin(), first.end()).size() > 1);
    game.step(7);
    CHECK(looks() == first);
}

TEST_CASE("of the tile sets only water moves")
{
    running_game game;
    game.enter_menu();
    for (const char* still : {"ts_floor", "ts_wall_forest", "ts_wall"})
        CHECK(sprite_info(still).speed == 0);
    CHECK(sprite_info("ts_water").speed > 0);
}
