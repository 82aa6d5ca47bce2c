// The places of a raid, as the player meets them.

#include "ai/core/execution.h"
#include "core/files.h"
#include "core/random.h"
#include "dialogue/speakers.h"
#include "engine/graphics/recording.h"
#include "engine/space/collision.h"
#include "engine/space/paths.h"
#include "engine/world/frame.h"
#include "engine/world/scenery.h"
#include "environment/time/time_played.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "places/exported_plan.h"
#include "player/survivor.h"
#include "quests/quest_state.h"
#include "survey.h"
#include "test_folder.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/objects/doors.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/objects/quest_props.h"
#include "worldgen/objects/train.h"
#include "worldgen/templates/building_templates.h"
#include "worldgen/templates/template_index.h"

namespace {

// Fixture for a player on a freshly built map. The helpers that move him or press keys need a map,
// so ride_into or arrive_in comes first.
struct raid : map_survey {
    void ride_into(area_id area)
    {
        build(area, 1);
        go_in();
    }

    // With nobody else on the map.
    void arrive_in(area_id area)
    {
        // The others are removed before the wait for the player to get off, so that nobody can
        // hurt him meanwhile or wander into a later check.
        ride_into(area);
        destroy_all(family::npc_parent, farewell::quiet);
        step_off_the_train();
    }

    void step_off_the_train()
    {
        // Space cuts the ride short. The wait ends only in the move state, which the walking and
        // key presses of the tests rely on.
        press(keys::space);
        REQUIRE(until([] { return me().state == player_state::move; }));
    }

    void go_to(point place)
    {
        me().set_position(place);
        // The player is moved by hand, so the culling is made due on the next step. The 25 steps
        // then let the things around the new place wake up before a test looks at them.
        set_controller_timer(timer_culling, 1);
        step(25);
    }

    void use(const instance& way)
    {
        // The offset of 8 aims at the middle of a 16-pixel cell. The steps after the key give the
        // player time to arrive at the other end.
        go_to(way.position() + point{8, 8});
        press('F');
        step(25);
    }

    // Loading an index replaces the one before it, so afterwards this template is the only one
    // that can be found. The bytes are read while loading, which is why the folder can be deleted
    // at once. The name goes into the JSON unescaped and must contain no quotes or backslashes.
    void replace_template(const std::string& name, const std::string& bytes)
    {
        const std::string folder = new_test_folder();
        write_file(folder + "/one.bin", bytes);
        write_file(folder + "/index.json", R"({"building_index": {")" + name + R"(": "one.bin"}})");
        building_index_load(folder + "/index.json");
        delete_folder(folder);
    }
};

const scenery_piece& scenery_of(std::string_view kind)
{
    // Numbers without a piece give null and are passed over. A kind that is nowhere on the map
    // throws, so that the test fails with its name instead of following a null pointer.
    for (int number = 0; number < scenery_count(); ++number)
        if (const scenery_piece* piece = scenery(number); piece && piece->kind == kind_by_name(kind))
            return *piece;
    throw std::runtime_error(std::string(kind) + " is not on this map");
}

// Sleeping entrances count too, because the place asked about is often far from the player. The
// result is dereferenced unchecked, so the map must have at least one entrance.
instance& entrance_near(point place) { return *nearest(kind_by_name("indoor"), place, nullptr, who::asleep_too); }

}

TEST_CASE_FIXTURE(raid, "the train brakes, lets the player out once, and leaves")
{
    int arrivals = 0;
    ride_into(area_id::forest);
    destroy_all(family::npc_parent, farewell::quiet);
    raid_train& train = *the_train();
    // The listener holds references to this test's locals, so it has to be forgotten before the
    // test returns.
    mods_listen("exit_train", [&](auto) {
        ++arrivals;
        CHECK(me().visible);
        CHECK(me().y() == train.y() + 24);  // a companion that a mod puts there stands beside the rails
    });
    const double stop = train.stop_x;
    const auto stands = [&] { return train.state == train_state::standing; };

    SUBCASE("by itself")
    {
        // The train comes from the right. From 800 pixels away it needs 398 to 400 steps, and
        // until then the player stays hidden. It halts about 40 pixels short of stop_x; the
        // tolerance of 0.01 is relative and allows roughly 0.4 pixels either way.
        train.set_x(stop + 800);
        step(397);
        CHECK_FALSE(me().visible);
        REQUIRE(until(stands, 3));
        CHECK(train.x() - stop == doctest::Approx(39.9).epsilon(0.01));
    }
    SUBCASE("behind a fade")
    {
        // Skipping ends the ride within 61 steps. The fade is complete when the train stands,
        // which hides the jump, and the player is put exactly at stop_x.
        press(keys::space);
        REQUIRE(until(stands, 61));
        CHECK(train.skip_alpha == 1);
        CHECK(me().x() == stop);
    }
    step(2);
    CHECK(me().visible);
    CHECK(me().y() == train.y() + 24);
    const double left_at = me().y();
    // Shows that the player has control again, not just that he is drawn.
    hold('S', 20);
    CHECK(me().y() > left_at);
    step(100);
    CHECK(train.skip_alpha == 0);
    CHECK(train.x() < stop + 20);
    // Put far to the left instead of waiting for the whole departure: from here the train must
    // come to rest within 60 steps.
    train.set_x(-290);
    step(60);
    CHECK(train.spd_now == 0);
    // One event for either way of arriving, even after the train has left.
    CHECK(arrivals == 1);
    mods_forget_listeners();
}

TEST_CASE_FIXTURE(raid, "the train that leaves pushes whoever stands on the rails aside, and nobody is caught in it")
{
    arrive_in(area_id::forest);
    const raid_train& train = *the_train();
    // On the rails, 30 pixels ahead of the train's front, which moves to the left.
    const double place = train.bounding_box().left - 30;
    double above_the_rail = 0;
    bool goes_north = false;
    SUBCASE("to the south") {}
    SUBCASE("to the north")
    {
        // Starting 28 pixels above the train's y is enough to be pushed north; starting level with
        // it, the player goes south.
        above_the_rail = 28;
        goes_north = true;
    }
    SUBCASE("not into a low wall")
    {
        // The wall lies 12 pixels below the rails and closes the southern side, so the player has
        // to go north although he starts level with the train.
        create(family::solid_can_see, {place - 8, train.y() + 12});
        goes_north = true;
    }
    me().set_position({place, train.y() - above_the_rail});
    const npc& boar = create_as<npc>(kind_by_name("enemy_boar"), {place - 40, train.y() - 4});
    // The front has now passed where the boar stood, 40 pixels beyond the player, so both have met
    // the train.
    REQUIRE(until([&] { return train.bounding_box().left < place - 40; }));
    CHECK_FALSE(overlaps(train, boar));
    CHECK_FALSE(overlap(me(), family::solid));
    CHECK_FALSE(overlap(me(), family::solid_can_see));
    // North means more than 20 pixels above the train's y. Comparing with goes_north also fails a
    // player who was pushed to the wrong side.
    CHECK((me().y() < train.y() - 20) == goes_north);
}

TEST_CASE_FIXTURE(raid, "the village: in at the police post, through the armoury's door with its key, and out again")
{
    arrive_in(area_id::forest);
    // Places are given in cells of 16 pixels: cell 143, 139 is pixel 2288, 2224.
    const instance& way_in = entrance_near({143 * 16, 139 * 16});
    use(way_in);
    REQUIRE(is_indoors(me().position()));
    // Kept because the way out is looked for around the place of arrival, after the player has
    // walked off to the door.
    const point inside = me().position();

    auto& door = dynamic_cast<locked_door&>(the("door_stazione_polizia_villaggio"));
    go_to(door.position() + point{8, 24});
    press('F');
    // Without the key, 40 steps of walking up must not carry the player past the door's lower
    // edge.
    hold('W', 40);
    CHECK(me().y() > door.y() + 16);

    equip("key_stazione_polizia_villaggio", key("player inventory"));
    step(200);
    press('F');
    hold('W', 60);
    CHECK(me().y() < door.y());
    // This door leaves the key with the player, unlike the one of the gun store, which uses it up.
    CHECK(inventory_item_exists("key_stazione_polizia_villaggio"));
    // The path grid has to be opened along with the door, or whoever follows it would still go
    // around.
    CHECK(room_path_grid()->is_free_at(door.position()));

    use(entrance_near(inside));
    CHECK(distance(me().position(), way_in.position()) < 16);
    CHECK_FALSE(overlap(me(), family::solid));

    use(entrance_near({135 * 16, 116 * 16}));  // the manhole behind the chapel
    REQUIRE(is_indoors(me().position()));
    // Seen from inside, the nearest entrance is the one that leads back out.
    use(entrance_near(me().position()));
    CHECK_FALSE(is_indoors(me().position()));
    CHECK_FALSE(overlap(me(), family::solid));
}

TEST_CASE_FIXTURE(raid, "a door that opens takes its shadow off the floor")
{
    arrive_in(area_id::forest);
    auto& door = dynamic_cast<locked_door&>(the("door_stazione_polizia_villaggio"));
    go_to(door.position() + point{8, 24});
    equip(door.key_item(), key("player inventory"));
    // Recording starts before the door opens, so that the redrawing of the floor is caught.
    record_drawing(true);
    door_open(door);
    REQUIRE(door.open);
    // A floor shadow is told from other drawing by three things: it goes into a target, it is a
    // shape, and it is twice as high as wide, such as 16 by 32.
    const auto is_floor_shadow = [](const drawn& call) {
        return call.target && call.kind == drawn::what::shape && call.area.height() == 2 * call.area.width();
    };
    // At least one shadow must have been redrawn; otherwise the check that none covers the door
    // would pass on an empty recording.
    REQUIRE(until([&] { return std::ranges::any_of(recorded(), is_floor_shadow); }, 3));
    CHECK(std::ranges::none_of(recorded(), [&](const drawn& call) {
        return is_floor_shadow(call) && call.area.contains(door.position() + point{8, 8});
    }));
    record_drawing(false);
}

TEST_CASE_FIXTURE(raid, "the swamp at night: the switch is where it is drawn, and the soldiers hold off the ghouls that it draws")
{
    quest_slots()[0].id = "clear_swamp";
    // The quest and the hour are set before the map is built, so that the swamp is made for this
    // quest at night. From 8 o'clock, for instance, 15 hours are added.
    quest_save();
    time_increment_hours(23 - time_get_hours());
    // Not arrive_in, which would destroy the very soldiers this test is about.
    ride_into(area_id::swamp);
    step_off_the_train();
    auto& tower = dynamic_cast<lighthouse&>(the("faro"));
    const point source = the("spawner_ghoul_quest_swamp").position();
    CHECK(source.y < tower.y() - 150);
    CHECK(distance(source, tower.position()) < 270);  // any farther, and their bodies would be loot without end

    // The switch is found by its drawn piece, so the key works only if the picture and the thing
    // that answers are in the same place.
    go_to(scenery_of("lamp_switch").place + point{8, 12});
    CHECK_FALSE(overlap(me(), family::solid));
    press('F');
    step(2);
    REQUIRE(tower.light_on);
    go_to(tower.position() + point{56, 240});  // too far to see the soldiers, but not their beam

    double farthest_from_post = 0;
    bool is_distracted = false;
    const auto is_cleared = [&] {
        // Health is refilled on each call, since the player's death would end a wait that is about
        // the soldiers.
        me().hp = me().hp_max;
        for (const npc& gunner : each_npc(kind_by_name("green_quest_swamp"))) {
            farthest_from_post = std::max(farthest_from_post, distance(gunner.position(), gunner.original));
            // Collected with |= because the last reason can be overwritten before the wait is
            // over.
            is_distracted |= gunner.ai_execution->perception.last_reason == "culled";
        }
        return check_quest_in_corso("clear_swamp") == 2;
    };
    set_drawing(false);
    // At most 4200 steps, run without drawing to save time.
    CHECK(until(is_cleared, 70 * 60));
    set_drawing(true);
    CHECK(count(kind_by_name("green_quest_swamp")) == 4);
    CHECK_FALSE(is_distracted);  // by the culling, which wakes them for the beam, but made them forget the ghouls
    CHECK(farthest_from_post < 64);
}

TEST_CASE_FIXTURE(raid, "the swamp: whoever has talked to the professor by the crystal can tell the doctor")
{
    // The speaker is fetched anew on each call, so the count follows what the player has learnt in
    // between.
    const auto questions_for_the_doctor = [] { return speaker_get(key("medic"), lista_text()).question.size(); };
    quest_mark_complete("clear_swamp");
    ride_into(area_id::swamp);
    step_off_the_train();
    const std::size_t before = questions_for_the_doctor();
    go_to(the("scientist__cristallo_viola").position() + point{10, 0});
    press('F');
    REQUIRE(until([] { return me().state == player_state::talk; }, 60));
    CHECK(questions_for_the_doctor() == before + 1);
}

TEST_CASE_FIXTURE(raid, "the city: one of three ways in, and every pair of entrances is a pair")
{
    arrive_in(area_id::city);
    // Both ends of a passage share one kind, and that is how an entrance finds its partner. One
    // instance would lead nowhere, and with three the partner would be ambiguous.
    for (const instance& way : each(kind_by_name("indoor_specific_parent"), who::asleep_too))
        CHECK_MESSAGE(count(way.kind(), who::asleep_too) == 2, facts_of(way.kind()).name);
    CHECK(exists(kind_by_name("quest_documents_revelations_2_spawner"), who::asleep_too));  // three templates deep

    const instance& way_in = the("indoor_specific_city_start_central");
    go_to(way_in.position() + point{8, 8});
    const point before = me().position();
    // The key is fed down and up by hand rather than pressed, so that the wait can stop at the
    // jump itself and look at the interactions before later steps change them.
    feed_key('F', true);
    REQUIRE(until([&] { return distance(me().position(), before) > 100; }, 3));
    CHECK(this_room().interactions.list.empty());  // or a prompt would flash over open ground
    feed_key('F', false);
    step(25);
    // The middle of cell 153, 176, which is pixel 2456, 2824.
    CHECK(me().position() == point{153 * 16 + 8, 176 * 16 + 8});
    CHECK_FALSE(exists(kind_by_name("indoor_specific_city_start_block"), who::asleep_too));
    step(60);
    CHECK(the_train()->go_back);
}

TEST_CASE_FIXTURE(raid, "the city: nobody slips past the gate of the headquarters while the machinery runs")
{
    arrive_in(area_id::city);
    const point gate = the("headquarter_block_down").position();
    // Goes near the gate first, so that its walls are awake when the overlaps are tested.
    go_to(gate + point{-48, 32});
    std::vector<double> openings;
    // Tries 192 heights, one pixel apart, and keeps those at which the player's body fits between
    // the walls. The first and the last are then the tightest paths along either jaw.
    for (double y = gate.y - 64; y < gate.y + 128; ++y)
        if (!overlap_at(me(), {gate.x, y}, {family::solid, family::solid_can_see}))
            openings.push_back(y);
    // Without an opening, front and back would have nothing to return.
    REQUIRE_FALSE(openings.empty());

    double y = openings.front();
    bool survives = false;
    SUBCASE("along the upper jaw") {}
    SUBCASE("along the lower jaw") { y = openings.back(); }
    SUBCASE("switched off")
    {
        quest_mark_complete("machinery");
        survives = true;
    }
    // Starts 24 pixels left of the gate and walks right. Getting more than 8 pixels beyond its x
    // counts as passing, and that must agree with being alive.
    go_to({gate.x - 24, y});
    hold('D', 60);
    CHECK((me().hp > 0) == survives);
    CHECK((me().x() > gate.x + 8) == survives);
}

TEST_CASE_FIXTURE(raid, "the mall: the exit in the basement takes only those who have unlocked its gate")
{
    arrive_in(area_id::mall);
    const point gate = the("door_mall_u_extract").position();
    // The player is still at the train, so the exit behind the gate may be asleep; it is chosen by
    // its distance from the gate, not from him.
    const auto& exit = dynamic_cast<extraction_point&>(*nearest(extraction_point_kind, gate, nullptr, who::asleep_too));
    go_to(gate + point{8, 24});
    hold('W', 40);
    // The countdown has not started: the shut gate keeps the player out of the exit's reach.
    CHECK(exit.timer_exit == 0);

    equip("key_mall_extract", key("player inventory"));
    step(2);
    press('F');
    hold('W', 90);
    CHECK(until([] { return exists(kind_by_name("exit_screen")); }, 300));
    // The screen must come from leaving, not from dying.
    CHECK(me().hp > 0);
}

TEST_CASE_FIXTURE(raid, "the power plant: a hall is entered where its stamp object stands")
{
    // arrive_in would wait for a player who steps off a train, and here there is none: he starts
    // indoors.
    ride_into(area_id::power_plant);
    destroy_all(family::npc_parent, farewell::quiet);
    step(5);
    CHECK_FALSE(the_train());
    CHECK(is_indoors(me().position()));
    for (const char* hall : {"deserialize_npp", "deserialize_npp_blue", "deserialize_npp_green", "deserialize_npp_red"}) {
        use(the(hall));
        REQUIRE(is_indoors(me().position()));
        use(entrance_near(me().position()));
        CHECK_FALSE(is_indoors(me().position()));
        CHECK_FALSE(overlap(me(), family::solid));
    }
}

TEST_CASE_FIXTURE(raid, "a stamp puts every grid where its origin is, and no file can break the map")
{
    map_generator& map = build(area_id::forest, 1, 1);
    const std::string plan = "template r_test 12 12\narea open 0 0 1 1\narea water 4 6 5 7\narea road 0 0 0 0\nput blood 1 1\n"
                             "area wood_fence 2 2 2 2\narea paving 3 3 3 3\nput chest_bag 1 1\nput car 2 8";
    replace_template("r_test", exported(plan));
    // The origin is tile 10, 10, and each grid scales it to its own cells. Tile 10 is cell 5 where
    // cells are two tiles wide, and cell 1 among the road cells of six tiles. Water at 4 to 5, 6
    // to 7 ends at tile 15, 17. The bag at 1, 1 stands at 11 * 16 + 8 = 184 and 11 * 16 + 14 =
    // 190.
    building_deserialize_indoor("r_test", 10, 10, 2, 3, 4, 4);
    CHECK(map.grid_map.get(5, 5) == worldgen::walkable);
    CHECK(map.grid_map.get(10, 10) == worldgen::wall);
    CHECK(map.is_water({15, 17}));
    CHECK(map.is_road({1, 1}));
    CHECK(map.grid_fence.get(12, 12) == sprite_id("s_tileset_fence_wood_big"));
    CHECK(map.grid_floor2.get(13, 13) == floor_kind::concrete);
    CHECK(the("chest_bag").position() == point{184, 190});
    // The minimum covers the whole square from 8 to 15, so a single darker cell would show. Column
    // 16 is already outside.
    CHECK(map.grid_light_indoor.minimum(8, 8, 15, 15) == 3);
    CHECK_FALSE(map.grid_indoor.get(16, 15));
    // The index now lists r_test alone, so even a template of the real map can't be found.
    CHECK_THROWS_WITH(building_deserialize("r_b_forest_layout", 0, 0), doctest::Contains("Couldn't find a buffer"));

    const std::string whole = exported(plan);
    // The seed is fixed, so a failing round can be repeated.
    random_source random(5);
    for (int round = 0; round < 300; ++round) {
        std::string damaged = whole;
        // The new byte may equal the old one or do no harm, so reading may also succeed. What is
        // required is that a failure is a fatal_error with the file's name; any other exception
        // ends the test.
        damaged[random.whole(0, std::ssize(whole) - 1)] = static_cast<char>(random.whole(0, 255));
        replace_template("r_test", damaged);
        try {
            building_deserialize("r_test", 290, 290);
        } catch (const fatal_error& error) {
            REQUIRE(std::string(error.what()).find("one.bin") != std::string::npos);
        }
    }

    map.stop_timer(0);
    step(3);
    // The template contains just the object that stamps this same template, so each stamp would
    // bring the next. The error comes while steps run, not from the first stamp.
    replace_template("r_i_city_block_apartment_h1_side_entrance",
        exported("template r_i_city_block_apartment_h1_side_entrance 1 1\n"
                 "put deserialize_city_block_apartment_h1_side_entrance 0 0 0 0"));
    building_deserialize("r_i_city_block_apartment_h1_side_entrance", 0, 0);
    CHECK_THROWS_WITH(step(20), doctest::Contains("nested without end"));
}

TEST_CASE_FIXTURE(raid, "about a fifth of the chance spawners leave a container")
{
    build(area_id::forest, 1, 1);
    for (int made = 0; made < 400; ++made)
        create(kind_by_name("spawner_chest_attachment"), {100, 100});
    // A fifth of 400 is 80. The tolerance is relative and lets 60 to 106 pass. The containers are
    // there at once, while the spawners go within the next two steps.
    CHECK(count(kind_by_name("chest_attachment")) == doctest::Approx(80).epsilon(0.25));
    step(2);
    CHECK_FALSE(exists(kind_by_name("spawner_chest_attachment")));
}
