/*
 * Throws grenades, a mine and a bolt along a firing lane and checks what they do to targets, walls
 * and the player. Most cases place their targets first, then let throw_and_wait run frames until
 * the grenade is gone, and read the damage afterwards. Distances and damage limits come from the
 * item getters where they can, so the checks follow the item data.
 */
#include "ai/perception/player_signals.h"
#include "combat/weapons/grenade.h"
#include "engine/graphics/recording.h"
#include "firing_lane.h"
#include "foundation/settings.h"
#include "game/menu/pause.h"
#include "game/raid/raid_result.h"
#include "game_ui/hud/overlays.h"
#include "items/item_getters.h"
#include "world/raid_tally.h"

using doctest::Approx;

namespace {

struct throwing_lane : firing_lane {
    // Where it went off.
    point throw_and_wait(item_id item, point from, double distance)
    {
        // The handle stops being living once the grenade is gone. The position is read before each
        // step, so the result is where it stood at the start of its last frame. A grenade still
        // there after 400 frames fails the test.
        const handle<grenade> thrown = grenade_create(item, from, 0, distance, 3);
        thrown.living()->thrown_by_player = true;
        point last = from;
        for (int frame = 0; frame < 400 && thrown.living(); ++frame) {
            last = thrown.living()->position();
            step();
        }
        REQUIRE(!thrown.living());
        return last;
    }
};

}

TEST_CASE_FIXTURE(throwing_lane, "a blast falls off with distance, stops at walls, and hurts its thrower too")
{
    const point centre = ahead(150);
    const double full = item_grenade_get_radius_max_damage("grenade_f1"),
                 reach = item_grenade_get_radius_min_damage("grenade_f1");
    const double most = item_grenade_get_damage_max("grenade_f1"), least = item_grenade_get_damage_min("grenade_f1");
    // The targets sit one pixel inside the full-damage radius, halfway between the two radii, and
    // one pixel past the outer one. The falloff is linear, so halfway gives the mean of most and
    // least.
    const npc& near = put_target(centre + point{0, full - 1});
    const npc& midway = put_target(centre - point{0, (full + reach) / 2});
    const npc& far = put_target(centre + point{0, reach + 1});
    const npc& covered = put_target(centre + point{50, 0});
    // Stands between the centre and the target 50 px ahead. The other three targets are off to the
    // sides, where it doesn't cover them.
    create(family::solid, centre + point{16, -8});
    CHECK(distance(throw_and_wait("grenade_f1", ahead(0), 150), centre) < 0.1);
    CHECK(damage_taken(near) == most);
    CHECK(damage_taken(midway) == Approx((most + least) / 2));
    CHECK(damage_taken(far) == 0);
    CHECK(damage_taken(covered) == 0);

    const loot armor = dress_player("armor_loner_1");
    const double hp = self().hp;
    throw_and_wait("grenade_rgd5", ahead(0), 60);
    CHECK(self().hp < hp - 30);
    CHECK(armor.durability() == 80);
    CHECK(raid_tally_now().last_damage_source == "grenade");

    INFO("who rides past on the train is out of reach");
    const double left = self().hp;
    self().state = player_state::start;
    throw_and_wait("grenade_rgd5", ahead(0), 60);
    // Compared with >= so that only a loss of hp fails.
    CHECK(self().hp >= left);
    CHECK(armor.durability() == 80);
    self().state = player_state::move;

    INFO("once the raid is over, a blast changes nothing");
    // A blast that counted would overwrite this with "grenade", as the first one did.
    raid_tally_now().last_damage_source = "bleed";
    raid_result_show(true);
    throw_and_wait("grenade_rgd5", ahead(0), 60);
    CHECK(armor.durability() == 80);
    CHECK(raid_tally_now().last_damage_source == "bleed");
}

TEST_CASE_FIXTURE(throwing_lane, "a wall throws a grenade back, and sets one without bounce off on its near side")
{
    // Four solids 16 px apart, from 32 px above the lane's line to 16 px below it.
    for (int row = -2; row < 2; ++row)
        create(family::solid, {ahead(200).x, ahead(200).y + 16 * row});
    // Thrown from 120 with a distance of 120, it would end at 240. Ending short of 170 means the
    // wall at 200 sent it back.
    CHECK(throw_and_wait("grenade_rgd5", ahead(120), 120).x < ahead(170).x);
    const npc& before_wall = put_target(ahead(180) + point{0, 12});
    const npc& behind_wall = put_target(ahead(226));
    throw_and_wait("grenade_rgn", ahead(100.5), 200);
    CHECK(damage_taken(before_wall) == item_grenade_get_damage_max("grenade_rgn"));
    CHECK(damage_taken(behind_wall) == 0);
}

TEST_CASE_FIXTURE(throwing_lane, "a mine waits until it is armed and stepped on; a flash blinds; a bolt slides 91 px")
{
    const handle<> mine = create(kind_by_name("grenade_mine_pmn"), {self().x(), self().y() + 4});
    const double hp = self().hp;
    // After exactly the fuse time the mine is still there, and the next frame sets it off under
    // the player.
    step(static_cast<int>(item_grenade_get_fuse_time("grenade_mine_pmn")));
    CHECK(mine.living());
    step();
    CHECK(!mine.living());
    CHECK(self().hp == Approx(hp - 50).epsilon(0.01));

    throw_and_wait("grenade_flash", ahead(0), 105);
    const instance* const blindness = first(kind_by_name("hud_effect_flash"));
    REQUIRE(blindness);
    // 270 frames at 60 a second are the 4.5 seconds that the perception code reports below.
    CHECK(blindness->timer_left(hud_effect_flash::timer_hold) == Approx(270).epsilon(0.01));
    CHECK(ai_perception_blind_seconds(self()) == Approx(4.5).epsilon(0.01));  // enemies know how long they have

    aim_at(ahead(100));
    press('G');
    step(70);
    const instance* const thrown = first(kind_by_name("bolt"));
    REQUIRE(thrown);
    CHECK(distance(thrown->position(), self().position()) == Approx(4 + 91).epsilon(0.02));
    step(540);
    CHECK(!exists(kind_by_name("bolt")));
}

TEST_CASE_FIXTURE(throwing_lane, "a grenade that was left behind goes off there when the game is paused")
{
    const npc& left_behind = put_target(ahead(520));
    grenade_create("grenade_f1", ahead(500), 0, 20, 3);
    game_pause();
    step();
    game_unpause();
    CHECK(damage_taken(left_behind) > 0);
    // Sleeping instances are searched too, so a grenade merely put to sleep by the pause would be
    // found.
    CHECK(!exists(family::grenade_parent, who::asleep_too));
}

TEST_CASE_FIXTURE(throwing_lane, "a flash blinds with white, or with black for those who ask for it")
{
    throw_and_wait("grenade_flash", ahead(0), 50);
    set_drawing(true);
    record_drawing(true);
    // Runs one frame, then looks for a fully opaque shape of that colour at least 480 wide. The
    // height isn't checked.
    const auto covers_screen = [&](colour tint) {
        step();
        return std::ranges::any_of(recorded(), [&](const drawn& call) {
            return call.kind == drawn::what::shape && call.tint == tint && call.alpha == 1
                && call.area.right - call.area.left >= 480;
        });
    };
    CHECK(covers_screen(white));
    settings_set("black flashbang", true);
    CHECK(!covers_screen(white));
    CHECK(covers_screen(black));
    record_drawing(false);
}

TEST_CASE_FIXTURE(throwing_lane, "the chemical grenade's gas hurts after the blast, and clears")
{
    const npc& victim = put_target(ahead(150));
    throw_and_wait("grenade_chemical", ahead(0), 150);
    // Read before a cloud is moved onto the victim, so that any further damage comes from the gas.
    const double by_blast = damage_taken(victim);
    const kind_id gas = kind_by_name("anomaly_gas");
    REQUIRE(count(gas) == 8);
    first(gas)->set_position(victim.position());
    step(370);
    CHECK(damage_taken(victim) > by_blast);
    CHECK(!exists(gas));
}
