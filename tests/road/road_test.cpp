// The whole road, as the autopilot walks it: bunker, conductor, raid, result, barman.

#include "monkey.h"

#include "core/random.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "environment/weather/emission.h"
#include "foundation/difficulty.h"
#include "game_ui/aim_cursor.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "worldgen/raid_map.h"

#include <doctest/doctest.h>

namespace {

// What a raid must not take over from the one before.
std::string state_on_arrival()
{
    int opened = 0;
    for (const instance& thing : each(family::chest_general, who::asleep_too))
        if (const auto* const chest = dynamic_cast<const container*>(&thing))
            opened += chest->already_looted;
    const raid_tally& tally = raid_tally_now();
    return join_text(
        {opened, " of ", count(family::chest_general, who::asleep_too), " containers opened, ", tally.xp_kill + tally.xp_loot,
            " experience, killer ", tally.who_killed_player.show, ", emission ", emission().state_emission_now, ", bleeding ",
            local_player()->bleed, ", at ", local_player()->x(), " ", local_player()->y()});
}

// Named, so that a difference tells where it began.
std::map<std::string, double> state_of_frame()
{
    random_source dice = game_random();
    std::map<std::string, double> state{
        {"next draw", dice.unit()}, {"view", camera_view().left + camera_view().top}, {"aim", aim_point().x + aim_point().y}};
    if (const player* const me = local_player())
        state["player"] = me->x() + me->y() + me->hp + me->stamina;
    for (const npc& other : each_npc())
        state[other.npc_id.str()] += other.x() + other.y() + other.hp;
    return state;
}

}

TEST_CASE("road: what was looted comes home and is sold; the next raid is fresh, and its death costs what was carried")
{
    autopilot pilot;
    difficulty_reset_all("hunter");
    const goods stashed = goods_in_stash();

    pilot.depart(area_id::forest, 3);
    const std::string first_arrival = state_on_arrival();
    const raid_report first = pilot.play_raid({.hardy = true});
    REQUIRE(first.survived);
    REQUIRE(first.looted.text() != "");
    pilot.come_home();
    CHECK(goods_carried().text() == first.carried_at_end.text());
    CHECK(goods_in_save(pilot.file("save_shared_1.dat")).text() == (first.carried_at_end + stashed).text());

    pilot.run_errands();
    CHECK(goods_carried().text() != first.carried_at_end.text());
    const double money = pilot.money();

    pilot.depart(area_id::forest, 3);
    CHECK(state_on_arrival() == first_arrival);
    const raid_report second = pilot.play_raid({.hardy = true, .doomed = true});
    REQUIRE_FALSE(second.survived);
    pilot.come_home();
    CHECK(goods_carried().text() == "");
    CHECK(goods_in_save(pilot.file("save_shared_1.dat")).text() == stashed.text());
    CHECK(pilot.money() == money);
    CHECK(local_player()->hp > 0);
    CHECK(pilot.first_fault() == "");
}

TEST_CASE("road: a death costs the haul, and of what was brought along only what the difficulty says")
{
    const struct {
        const char* rule;
        const char* lost;
    } rules[] = {
        {"hardcore_lose_ammo", "ammo_12x70"},
        {"hardcore_lose_medication", "pills_anti_rad"},
        {"hardcore_lose_consumable", "bread"},
        {"hardcore_lose_keys", "key_city_police_station_armory"},
        {"hardcore_lose_other", "rope"},
        {"hardcore_lose_equipment", "makarov"},
    };
    autopilot pilot;
    inventory_get_items()->items.clear();
    pilot.wear("makarov", placement::weapon_1);
    for (const char* item : {"ammo_12x70", "pills_anti_rad", "bread", "key_city_police_station_armory", "rope"})
        inventory_add_item(item, 1);

    for (const auto& [rule, lost] : rules) {
        CAPTURE(std::string(rule));
        difficulty_reset_all("standard");
        difficulty_set(rule, true);
        goods expected = goods_carried();
        expected.units.erase(lost);
        pilot.depart(area_id::forest, 3);
        REQUIRE_FALSE(pilot.play_raid({.containers = 1, .hardy = true, .doomed = true}).survived);
        pilot.come_home();
        CHECK(goods_carried().text() == expected.text());
    }
}

TEST_CASE("road: the same seed and the same input give the same raid, frame for frame")
{
    const auto play = [] {
        autopilot pilot;
        pilot.depart(area_id::swamp, 5);
        std::vector<std::map<std::string, double>> frames;
        const frame_function watch = every_frame([&] { frames.push_back(state_of_frame()); });
        const raid_report raid = pilot.play_raid({.long_way = true, .hardy = true});
        stop_every_frame(watch);
        CHECK(raid.shots > 0);
        return frames;
    };
    const auto first = play(), second = play();
    for (std::size_t frame = 0; frame < first.size(); ++frame)
        for (const auto& [name, number] : first[frame])
            REQUIRE_MESSAGE(second.at(frame).at(name) == number, name, " in frame ", frame);
}

TEST_CASE("road: keys at random neither break the game nor trap the player")
{
    monkey player(1);
    player.play(3000);
    player.leave_for(area_id::forest, 1);
    player.play(6000);
    CHECK(player.first_fault() == "");
}
