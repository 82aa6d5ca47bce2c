// The whole road, as the autopilot walks it: bunker, conductor, raid, result, barman.

#include "monkey.h"

#include "core/log.h"
#include "core/random.h"
#include "engine/graphics/sprites.h"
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
    // An instance of the family that is no container is passed over here, though the total in the
    // text below still counts it.
    int opened = 0;
    for (const instance& thing : each(family::chest_general, who::asleep_too))
        if (const auto* const chest = dynamic_cast<const container*>(&thing))
            opened += chest->already_looted;
    const raid_tally& tally = raid_tally_now();
    // Sorted by name, so the text doesn't depend on the order in which the instances are visited.
    std::map<std::string, int> people;
    for (const instance& other : each(family::npc_parent, who::asleep_too))
        ++people[std::string(facts_of(other.kind()).name)];
    std::string census;
    for (const auto& [kind, number] : people)
        census += join_text({number, " ", kind, ", "});
    return join_text({census, opened, " of ", count(family::chest_general, who::asleep_too), " containers opened, ",
        tally.xp_kill + tally.xp_loot, " experience, killer ", tally.who_killed_player.show, ", emission ",
        emission().state_emission_now, ", bleeding ", local_player()->bleed, ", at ", local_player()->x(), " ",
        local_player()->y()});
}

// Named, so that a difference tells where it began.
std::map<std::string, double> state_of_frame()
{
    // Drawing from the game's own source would shift the sequence for the raid under watch, so the
    // draw is made from a copy.
    random_source dice = game_random();
    std::map<std::string, double> state{
        {"next draw", dice.unit()}, {"view", camera_view().left + camera_view().top}, {"aim", aim_point().x + aim_point().y}};
    if (const player* const me = local_player())
        state["player"] = me->x() + me->y() + me->hp + me->stamina;
    // NPCs that share an npc_id are added into one entry, which starts at zero when operator[]
    // first meets the name.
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
    // Set after the arrival was recorded, so it doesn't show in that text, and it gives the
    // autopilot a bleeding to treat for the check on treatments.
    local_player()->bleed = 1;
    const raid_report first = pilot.play_raid({.long_way = true, .hardy = true});
    REQUIRE(first.survived);
    REQUIRE(first.looted.text() != "");
    CHECK(first.shots > 0);
    CHECK(first.reloads > 0);
    CHECK(first.treatments > 0);
    pilot.come_home();
    CHECK(goods_carried().text() == first.carried_at_end.text());
    CHECK(goods_in_save(pilot.file("save_shared_1.dat")).text() == (first.carried_at_end + stashed).text());

    const trade_report deals = pilot.run_errands();
    CHECK(std::ranges::any_of(first.looted.units, [&](const auto& found) { return deals.sold.units.contains(found.first); }));
    CHECK(deals.earned > 0);
    CHECK(deals.bought.text() != "");
    CHECK(deals.spent > 0);
    CHECK(goods_carried().text() == (first.carried_at_end - deals.sold + deals.bought).text());
    // Read after the errands: the death in the second raid has to leave this sum as it is.
    const double money = pilot.money();

    pilot.depart(area_id::forest, 3);
    // The same map and number as before have to give the same text, so containers opened,
    // experience gained and people killed in the first raid would show here.
    CHECK(state_on_arrival() == first_arrival);
    const raid_report second = pilot.play_raid({.hardy = true, .doomed = true});
    REQUIRE_FALSE(second.survived);
    CHECK(second.looted.text() != "");
    pilot.come_home();
    CHECK(goods_carried().text() == "");
    // The purchases are gone along with the haul; what lay in the stash before the first raid is
    // all that is left.
    CHECK(goods_in_save(pilot.file("save_shared_1.dat")).text() == stashed.text());
    CHECK(pilot.money() == money);
    CHECK(local_player()->hp > 0);
    CHECK(pilot.first_fault() == "");
}

TEST_CASE("road: a death costs the haul, and of what was brought along only what the difficulty says")
{
    // Each row names one rule and the items brought along that it costs. The first row has no
    // rule, and then nothing brought along may be lost.
    const struct {
        const char* rule;
        std::vector<const char*> lost;
    } rules[] = {
        {nullptr, {}},
        {"hardcore_lose_ammo", {"ammo_12x70"}},
        {"hardcore_lose_medication", {"pills_anti_rad"}},
        {"hardcore_lose_consumable", {"bread"}},
        {"hardcore_lose_keys", {"key_city_police_station_armory"}},
        {"hardcore_lose_other", {"rope"}},
        {"hardcore_lose_equipment", {"makarov", "armor_bandit_1", "backpack9", "headset_lamp1"}},
    };
    autopilot pilot;
    const goods stashed = goods_in_stash();

    for (const auto& [rule, lost] : rules) {
        CAPTURE(std::string(rule ? rule : "no rule"));
        // Clears the rule of the round before, so that each row is tested by itself.
        difficulty_reset_all("standard");
        if (rule)
            difficulty_set(rule, true);
        inventory_get_items()->items.clear();
        pilot.wear("makarov", placement::weapon_1);
        pilot.wear("armor_bandit_1", placement::armor);
        pilot.wear("backpack9", placement::backpack);
        // The quest item stands in no row, so it must survive under each of the rules.
        for (const char* item : {"headset_lamp1", "ammo_12x70", "pills_anti_rad", "bread", "key_city_police_station_armory",
                 "rope", "quest_find_usb_sawmill"})
            inventory_add_item(item, 1);
        // Counted before the raid, less the row's items. With hardcore_lose_keys one key is struck
        // out and the other named items stay; erase() returns 1 only if the item was really
        // carried.
        goods expected = goods_carried();
        for (const char* item : lost)
            REQUIRE(expected.units.erase(item) == 1);

        pilot.depart(area_id::forest, 4);
        const raid_report raid = pilot.play_raid({.containers = 1, .hardy = true, .doomed = true});
        REQUIRE_FALSE(raid.survived);
        REQUIRE(raid.looted.text() != "");
        pilot.come_home();
        CHECK(goods_carried().text() == expected.text());
        CHECK(goods_in_save(pilot.file("save_shared_1.dat")).text() == (expected + stashed).text());
    }
    CHECK(pilot.first_fault() == "");
}

TEST_CASE("road: the same seed and the same input give the same raid, frame for frame")
{
    const auto play = [] {
        autopilot pilot;
        pilot.depart(area_id::swamp, 5);
        std::vector<std::map<std::string, double>> frames;
        // The function writes into frames, which ends with this lambda, so it has to be stopped
        // before the return.
        const frame_function watch = every_frame([&] { frames.push_back(state_of_frame()); });
        const raid_report raid = pilot.play_raid({.long_way = true, .hardy = true});
        stop_every_frame(watch);
        CHECK(raid.shots > 0);
        return frames;
    };
    const auto first = play(), second = play();
    // Stops at the first number that differs, so the message names the frame where it began. at()
    // throws if the second raid is shorter or lacks a name; a longer one fails the size check
    // below.
    for (std::size_t frame = 0; frame < first.size(); ++frame)
        for (const auto& [name, number] : first[frame])
            REQUIRE_MESSAGE(second.at(frame).at(name) == number, name, " in frame ", frame);
    CHECK(second.size() == first.size());
}

TEST_CASE("road: the autopilot notices a fault in the log, and that it is stuck")
{
    autopilot pilot;
    REQUIRE(pilot.first_fault() == "");
    // Looking up an unknown name is enough to write the fault to the log.
    const sprite_id unknown("s_that_nobody_drew");
    CHECK(pilot.first_fault() == "Unknown sprite: s_that_nobody_drew");

    // The position is captured once, by value, and restored every frame, so the autopilot can't
    // get anywhere and has to give up with fatal_error.
    const frame_function tether = every_frame([place = local_player()->position()] { local_player()->set_position(place); });
    CHECK_THROWS_AS(pilot.depart(area_id::forest, 3), fatal_error);
    stop_every_frame(tether);
    CHECK(is_in_hub());
}

TEST_CASE("road: keys at random neither break the game nor trap the player")
{
    monkey player(1);
    player.play(3000);
    // The first stretch of random keys is played before the departure, the second and longer one
    // in the forest.
    player.leave_for(area_id::forest, 1);
    player.play(6000);
    CHECK(player.first_fault() == "");
}
