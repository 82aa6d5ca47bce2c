/*
 * Takes the player through generated maps and checks what arrival, doors, portals, quests and the
 * violet crystal do to him, to the view and to the things around him. The raid fixture builds the
 * map, removes the other characters and waits until the player has control; the cases then place
 * him, press keys and step frames. Quest state that the map should reflect has to be set before
 * arrive_in, which may be called again for another area. The last case needs no map and uses the
 * yard.
 */
#include "survivor.h"

#include "engine/space/paths.h"
#include "engine/world/camera.h"
#include "engine/world/scenery.h"
#include "environment/light/fog_of_war.h"
#include "game/menu/pause.h"
#include "game_ui/aim_cursor.h"
#include "inventory/carry_weight.h"
#include "items/item_getters.h"
#include "player/camera.h"
#include "player/interact/interact.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "survey.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/entrance.h"

using doctest::Approx;

namespace {

// Off the train, with nobody else on the map.
struct raid : map_survey {
    explicit raid(area_id area = area_id::forest) { arrive_in(area); }

    void arrive_in(area_id area)
    {
        build(area, 1);
        go_in();
        // Removed before the long wait, so that nobody can hurt the player while he arrives.
        destroy_all(family::npc_parent, farewell::quiet);
        // Arrival takes a while and differs by area, so this waits for control of the player, up
        // to a limit of 3000, instead of a fixed time.
        REQUIRE(until([] { return me().state == player_state::move; }, 3000));
    }

    void go_to(point place)
    {
        player_arrive_at(me(), place);
        step(10);
    }

    // Of a building, from outside.
    const entrance& go_to_a_door()
    {
        const entrance* door = nullptr;
        // Doors far from the player are asleep, so they are asked for too. An entrance counts only
        // if it stands outdoors and leads indoors, which leaves out the way back; of several, the
        // last one found is taken.
        for (const instance& way : each(kind_by_name("indoor"), who::asleep_too))
            if (const auto& e = dynamic_cast<const entrance&>(way); !is_indoors(e.position()) && is_indoors({e.tele_x, e.tele_y}))
                door = &e;
        REQUIRE(door);
        go_to(door->bounding_box().centre());
        return *door;
    }
};

}

TEST_CASE("with or without a train, or under the ground, the player comes into the world, in view and on the map")
{
    for (const area_id area : {area_id::forest, area_id::city, area_id::power_plant}) {
        raid game(area);
        game.step();
        // Compared after the very first frame, so the limit must be right from the start and not
        // only once something recalculates it.
        CHECK(me().max_weight == inventory_calculate_max_weight(me().backpack_now));  // with what a full stomach adds
        game.step(30);
        CHECK(me().visible);
        CHECK(camera_mode_is(camera_mode::player));
        CHECK(camera_view().width() == Approx(480));
        CHECK(camera_view().contains(me().position()));
        CHECK(me().position() != point{});
        CHECK(player_map_position().x > 0);
        CHECK(!is_indoors(player_map_position()));
    }
}

TEST_CASE_FIXTURE(raid, "from the map's southern edge one doesn't see into the interiors below it, nor the map from there")
{
    const double edge = raid_map_height();
    go_to({me().x(), edge - 20});
    aim_at(me().position() + point{0, 100});
    step(60);
    // Aiming 100 down from 20 above the edge would pull the view across it; it must stop exactly
    // at the edge. From the other side, its top must stop there.
    CHECK(camera_view().bottom == edge);
    go_to({me().x(), edge + 20});
    CHECK(camera_view().top == edge);
}

TEST_CASE_FIXTURE(raid, "a task can lead to a tree, which is no instance any more")
{
    const kind_id tree = kind_by_name("tree");
    quest_add({.id = "q", .objective = {quest_create_approach(tree, 40)}});
    quest_slots()[0].id = "q";
    const auto is_offered = [] {
        // Exactly one: an offer that was listed twice would fail as well as a missing one.
        return std::ranges::count(this_room().interactions.list, enum_p_int::investigate, &interaction::code) == 1;
    };
    const scenery_piece* found = nullptr;
    // Empty numbers are skipped and there is no upper end, so the map must contain at least one
    // tree.
    for (int number = 0; !found; ++number)
        if (const scenery_piece* piece = scenery(number); piece && piece->kind == tree)
            found = piece;
    // 30 away lies within the 40 that the objective asks for; the far corner afterwards doesn't,
    // and the offer must vanish again.
    go_to(found->place + point{0, 30});
    CHECK(is_offered());
    go_to({-100, -100});
    CHECK_FALSE(is_offered());
}

TEST_CASE_FIXTURE(raid, "the ground irradiates by the hour, less the armour; indoors the map keeps the entrance")
{
    // Sets the cell under the feet, 8 below the player's origin, in a grid of cells 8 wide.
    raid_map()->grid_radiation.set(cell_of(me().x(), 8), cell_of(me().y() + 8, 8), 600);
    dress_player("armor_loner_3");
    me().radiation_accumulata = 0;
    step(60);
    // 60 frames are one second, or 1/3600 of an hour, so multiplying by 3600 gives the hourly rate
    // back: the ground's 600 less what the armour holds off.
    CHECK(me().radiation_accumulata * 3600 == Approx(600 - item_armor_get_radiation("armor_loner_3")));
    CHECK(is_playing(me().radiation_voice));

    const point portal = me().position();
    go_to({portal.x, raid_map_height() + 500});  // as a portal does it
    // Interiors lie below the map's height, so the player's real position would be off the map;
    // the last place outdoors is kept instead.
    CHECK(player_map_position() == portal);

    const entrance& door = go_to_a_door();
    const point outside = me().position();
    press('F');
    CHECK(me().position() == point{door.tele_x, door.tele_y});
    CHECK(me().is_indoor);
    CHECK(player_map_position() == outside);
    CHECK(camera_view().contains(me().position()));
}

TEST_CASE_FIXTURE(raid, "who comes through a door sees at once what stands there, and looks where he aims")
{
    go_to_a_door();
    press('F');
    REQUIRE(me().is_indoor);
    step(60);
    aim_at(me().position() + point{60, 0});
    step(60);
    const auto looks_right = [] { return std::abs(aim_point().y - me().y()) < 15 && aim_point().x > me().x() + 30; };
    REQUIRE(looks_right());

    feed_key('F', true);
    // Stops at the first frame outdoors, so that the checks see that frame and not a later,
    // settled one.
    REQUIRE(until([&] { return !is_indoors(me().position()); }, 3));
    CHECK(looks_right());
    const auto [angle, left, right] = field_of_view();
    CHECK(point_in_triangle(me().position() + point{100, 0}, me().position(), left, right));
    const rectangle first_view = camera_view();  // the camera still moves a little after this frame
    const auto things_in_view = [&] {
        int things = 0;
        // Sleeping things aren't counted, so whatever the door failed to wake at once would make
        // the later count higher.
        for (const instance& thing : each(family::solid))
            things += first_view.contains(thing.position());
        return things;
    };
    const int at_first = things_in_view();
    feed_key('F', false);
    step(30);
    CHECK(at_first == things_in_view());
    // Keeps the comparison from passing with nothing in view.
    CHECK(at_first > 0);
}

TEST_CASE_FIXTURE(raid, "a pause in the very frame of a door stops what stands behind it too")
{
    feed_pad(0, true);
    go_to_a_door();
    feed_key('F', true);
    // Fed together with the door key and before the same step, so that the door and the pause fall
    // into one frame.
    feed_pad_button(0, pad_button::start, true);
    step();
    REQUIRE(me().is_indoor);
    REQUIRE(game_is_paused());
    // Even what was woken for the new place must be gone during the pause, and return with
    // game_unpause.
    CHECK_FALSE(exists(family::solid));
    game_unpause();
    CHECK(exists(family::solid));
}

TEST_CASE_FIXTURE(raid, "a grenade that is left at the door goes off there, and doesn't wait for the player")
{
    go_to_a_door();
    const point doorstep = me().position();
    const npc& victim = put_target(doorstep + point{30, 0});
    aim_at(victim.position());
    empty_inventory();
    in_quick_slot("grenade_rgd5");
    press('3');
    REQUIRE(until([] { return exists(family::grenade_parent); }));
    // Leaves as soon as the grenade exists, so it has to go off while the player is indoors.
    press('F');
    REQUIRE(me().is_indoor);
    step(60);
    CHECK(damage_taken(victim) > 50);

    const double hp = me().hp;
    go_to(doorstep);
    step(200);
    // A grenade that had waited for him would go off within these 200 frames and cost health.
    CHECK(me().hp == hp);
}

TEST_CASE_FIXTURE(raid, "the violet crystal gives back what the player was eating, and lets go in the end")
{
    quest_slots()[0].id = "the_crystal";
    // Leaves the crystal created below as the only one, so that it is certain which one catches
    // the player.
    destroy_all(kind_by_name("cristallo_viola"));
    empty_inventory();
    in_quick_slot("milk");
    press('3');
    create(kind_by_name("cristallo_viola"), {me().x() + 40, me().y() + 16});
    step(2);
    CHECK(me().state == player_state::cristallo_viola);
    // The milk was already in his hands, so it counts again only if the crystal broke off the meal
    // and returned it.
    CHECK(inventory_get_total_of_item("milk") == 1);
    REQUIRE(until([] { return me().state == player_state::move; }, 1000));
    CHECK(me().position() == point{3430, 1450});
    CHECK(camera_mode_is(camera_mode::player));
}

TEST_CASE_FIXTURE(raid, "once the violet crystal has let the player go, nobody looks for a way over its closed bridge")
{
    quest_mark_complete("clear_swamp");
    quest_slots()[0].id = "the_crystal";
    // Builds a second map, now that the quests are set; the fixture's forest knew nothing of them.
    arrive_in(area_id::swamp);
    const point crystal = first(kind_by_name("cristallo_viola"), who::asleep_too)->position();
    const point shore{4176, 760}, far_shore{4176, 520};
    path way;
    // Proves that a way exists beforehand; otherwise the failing search at the end would say
    // nothing.
    REQUIRE(room_path_grid()->search(far_shore, shore, way));
    go_to(crystal + point{0, 60});
    REQUIRE(until([] { return me().position() == point{3430, 1450}; }, 1000));
    CHECK_FALSE(room_path_grid()->search(far_shore, shore, way));
}

TEST_CASE_FIXTURE(yard, "in the violet crystal's long scene nobody bleeds, falls sick, goes on reloading or is torn to pieces")
{
    quest_slots()[0].id = "the_crystal";
    arm_player("ak_74u_1");
    inventory_add_item("ammo_545x39_sub", 30);
    // An empty magazine, so that R has something to reload.
    player_loadout_set_ammo(1, 0);
    player_loadout_set_ammo_item(1, "ammo_545x39_sub");
    me().hp = 30;
    me().bleed = 3;
    me().radiation_accumulata = 15;      // enough to be sick every few seconds
    me().timer_cristallo_viola = -5000;  // so that it would show
    press('R');
    REQUIRE(me().reloading);
    create(kind_by_name("cristallo_viola"), {me().x() + 40, me().y() + 16});
    step(2);
    CHECK(me().state == player_state::cristallo_viola);
    CHECK_FALSE(me().reloading);
    put("enemy_ghoul", 'a');
    // With 30 health, bleeding, sickness or the ghoul could kill him, and a dead player never gets
    // back to the move state, so the wait itself is the check.
    CHECK(until([] { return me().state == player_state::move; }, 7000));
    CHECK(me().bleed == 0);
}
