/*
 * Sends an ordinary_player into the forest twice: once to loot until go_looting returns an outing,
 * and once to meet a single bandit, frame by frame. The first test judges the totals and the first
 * reported fault, the second compares where the gun points before and after the player reacts.
 */
#include "ordinary_player.h"

#include "foundation/difficulty.h"
#include "npc/actors/npc.h"
#include "npc/actors/npc_setup.h"
#include "player/player.h"
#include "world/families.h"

#include <doctest/doctest.h>

// Whether one raid is survived is chance, and any change to a map throws the dice anew: raid_trials counts that.
TEST_CASE("the ordinary player loots the forest until the raid has a result")
{
    ordinary_player player(2);
    difficulty_reset_all("rookie");
    player.take({"armoured", {}, "ak_74", "ammo_545x39", "armor_loner_3", "medikit_2"});
    player.depart(area_id::forest, 2);
    const outing raid = player.go_looting();
    CHECK(raid.containers > 0);
    CHECK(raid.haul > 0);
    CHECK(player.first_fault() == "");
}

TEST_CASE("the ordinary player turns to a bandit who shoots at him from out of his sight")
{
    ordinary_player player(1);
    player.depart(area_id::forest, 1);
    // The forest's own NPCs go first, so that the shots and the turn can only come from the bandit
    // 150 px to the left.
    destroy_all(family::npc_parent, farewell::quiet);
    const npc& bandit = npc_create_by_id("bandit_veteran", local_player()->position() - point{150, 0});
    const auto turned_away = [&] {
        const double to_bandit = direction(local_player()->position(), bandit.position());
        return std::abs(angle_difference(local_player()->weapon_pointing_direction, to_bandit));
    };
    const auto play = [&] {
        if (!player.see_to_dangers())
            player.step();
    };
    for (int frame = 0; frame < 600 && !bandit.shooting; ++frame)
        play();
    REQUIRE(bandit.shooting);
    CHECK(turned_away() > 60);
    for (int frame = 0; frame < 60; ++frame)
        play();
    CHECK(turned_away() < 20);
}
