#include "ordinary_player.h"

#include "foundation/difficulty.h"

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
