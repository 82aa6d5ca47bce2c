/*
 * Builds whole maps through map_survey, some to their end and some only to a chosen state of the
 * generator, and then reads grids, instances, the log or the recorded drawing. build starts a map,
 * build_until carries the same build further, so a case can tamper between two states, and go_in
 * comes after that. map_faults gives one text for each thing wrong, so an empty list is what a
 * sound map has. Drawing and settings stay as a case has set them, and have to be set before the
 * build that they are meant for.
 */
#include "core/clock.h"
#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "environment/time/time_played.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "game/menu/pause.h"
#include "game_ui/minimap/markers.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "survey.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "world/room_services.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/building_table.h"
#include "worldgen/tables/decor_table.h"

#include <doctest/doctest.h>

using namespace worldgen;

namespace {

// Looks for the text anywhere in a line, and a line that has it twice counts once. A case that
// asks about one build clears the log before it.
long lines_with(const running_game& game, std::string_view text)
{
    return std::ranges::count_if(game.log, [&](const std::string& line) { return line.find(text) != line.npos; });
}

// Adds up what the test returns, so the test has to give a bool: anything greater than one would
// count a cell more than once.
template <typename Test> int cells_where(const cell_area& area, Test test)
{
    int found = 0;
    each_cell(area, [&](cell c) { found += test(c); });
    return found;
}

// Where the interiors begin, right below the land.
bool land_reaches_indoors(map_survey& game)
{
    destroy_all(kind_by_name("camera"));  // it follows the player
    set_camera(0, raid_map_height(), 480, 270);
    record_drawing(true);
    game.step(2);  // the view takes one to come there
    const bool found = std::ranges::any_of(recorded(), [](const drawn& call) { return call.name.starts_with("s_floor_"); });
    record_drawing(false);
    return found;
}

}

// Each seed is built twice, first without drawing or grass and then with both. Equal fingerprints
// show that neither of them takes part in deciding the map, and the build of the next seed in
// between shows that the fingerprint tells two maps apart.
TEST_CASE("every map can be played and left on foot, and its seed alone decides it")
{
    constexpr int seed = 34;  // its first camp has a lake between the train and a building
    map_survey game;
    for (const area_id area : all_maps) {
        CAPTURE(int(area));
        set_drawing(false);
        settings_set("amount grass", 0);
        const map_generator& map = game.build(area, seed);
        for (const std::string& fault : map_faults(map))
            FAIL_CHECK(fault);
        // Kept as a number, because the builds that follow put another map in this one's place.
        const std::uint64_t print = map_fingerprint(map);
        CHECK(map_fingerprint(game.build(area, seed + 1)) != print);

        set_drawing(true);
        settings_set("amount grass", 0.1);
        CHECK(map_fingerprint(game.build(area, seed)) == print);
        game.go_in();
        CHECK_FALSE(land_reaches_indoors(game));
    }
}

TEST_CASE(
    "paths lead through nothing that stops people, and are the same whether a map was drawn while it was built by night, or not")
{
    constexpr int hours_until_night = 13;
    map_survey game;
    time_increment_hours(hours_until_night);
    for (const area_id area : {area_id::makeshift_camp, area_id::industrial_area, area_id::swamp}) {
        CAPTURE(int(area));
        set_drawing(false);
        const std::size_t steps = tracks_on(game.build(area, 5)).size();
        // Without this, the check for solids below would also pass on a map that has no tracks at
        // all.
        CHECK(steps > 0);
        // Solids that are asleep count too, or a track through one of them would go unnoticed.
        CHECK(std::ranges::none_of(tracks_on(*raid_map()), [](const step_of_track& step) {
            return at_point(step.place, {family::solid, family::solid_can_see}, {.seen = who::asleep_too});
        }));
        set_drawing(true);
        // Only the number of steps is compared, not where each of them lies.
        CHECK(tracks_on(game.build(area, 5)).size() == steps);
    }
}

// The damage piles up: nothing is repaired between the checks, so each one has to look for a text
// that the earlier damage did not bring about.
TEST_CASE("the survey notices what is walled in, somebody in a wall or a pond, and a gap into the void")
{
    constexpr int state_before_npcs_settle = 17;
    map_survey game;
    const map_generator& map = game.build(area_id::forest, 1, state_before_npcs_settle);
    point pond;
    // The last cell that fits is kept: water with walkable land right below it.
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (map.is_water(c) && map.is_walkable(c + cell{0, 1}))
            pond = c.middle();
    });
    instance& bather = create(kind_by_name("scientist"), pond);
    game.build_until(state_before_culling);
    // The bather was created in the pond at state 17, and yet no fault may be left here, so the
    // later states must have brought him ashore. It also makes sure that what is found below comes
    // from the damage done there.
    REQUIRE(map_faults(map).empty());
    const auto finds = [&](std::string_view text) {
        return std::ranges::any_of(map_faults(map), [&](const std::string& fault) { return fault.find(text) != fault.npos; });
    };
    // Puts a solid on each cell of a block that reaches two cells beyond the thing's own on all
    // sides, 5 by 5. The middle cell gets one as well, which is why the boss ends up standing in a
    // solid.
    const auto wall_in = [](const instance* thing) {
        each_cell(area_of(cell_at(thing->position())).grown(2), [](cell c) { create(family::solid, c.corner()); });
    };
    // Back into the water, now that no state of the build is left to move him.
    bather.set_position(pond);
    CHECK(finds("stands in water"));
    wall_in(first(extraction_point_kind));
    CHECK(finds("to the exit"));
    wall_in(first(kind_by_name("chest_wood_box")));
    CHECK(finds("no way to chest_wood_box"));
    wall_in(first(kind_by_name("enemy_human_bandit_boss")));
    CHECK(finds("stands in solid"));

    // Asked before the gap is made, so that the same text afterwards can come from the gap alone.
    CHECK(!finds("void"));
    const point home = first(kind_by_name("forest_trader"))->position();
    // Opens the land to the west of the trader: the solids that go are those left of him and less
    // than eight tiles away.
    for (instance& wall : each(family::solid))
        if (wall.x() < home.x && distance(wall.position(), home) < 8 * tile_size)
            destroy(wall);
    CHECK(finds("into the void"));
}

TEST_CASE("what was scattered before a house's door is cleared away")
{
    map_survey game;
    const map_generator& map = game.build(area_id::forest, 1, 13);
    const point doorstep = first(kind_by_name("house_trader_forest"))->position() + point{24, 10};
    // Together the two offsets put the boulder 16 right of and 16 below the house's position.
    // place_obj_map makes it a designer's piece, and only the flag set in the second subcase turns
    // it into a scattered one.
    decor& boulder = place_obj_map(decor_id_of("rock_big"), doorstep + point{-8, 6});
    std::size_t traps = 1;
    SUBCASE("a designer's boulder stays, and the survey reports it") {}
    SUBCASE("a scattered one goes")
    {
        boulder.scattered = true;
        traps = 0;
    }
    game.build_until(state_before_culling);
    // The exact number matters: in the first subcase the boulder has to be the one fault, and in
    // the second nothing may be wrong.
    CHECK(map_faults(map).size() == traps);
}

TEST_CASE("the power plant has an exit of its own, for the time when its tunnel has none")
{
    map_survey game;
    const map_generator& map = game.build(area_id::power_plant, 1, 2);
    // The spawners go as early as state 2, so the rest of the build has to do without them, and a
    // map that cannot be left would show up among the faults.
    destroy_all(kind_by_name("spawner_extraction_npp"));
    game.build_until(state_before_culling);
    CHECK(map_faults(map).empty());
}

TEST_CASE("a map waits in silence until a key is let go, and its fallout waits too")
{
    map_survey game;
    int generated = 0;
    // Counts the event only if the roster is filled by the time it is sent. The single count
    // expected below thus proves two things: that it is sent once, and not too early.
    mods_listen("map_generated", [&](auto) { generated += !raid_npc_roster().empty(); });
    game.build(area_id::forest, 1, map_generator::waiting_for_player);
    // A key that is let go because the window loses its focus must not start the raid, and neither
    // must the real release that arrives while the window is in the background.
    feed_key(keys::alt, true);
    game.step();
    pretend_window({1920, 1080}, false);  // lets go of all keys
    feed_key(keys::alt, false);
    game.step(3);
    pretend_window({1920, 1080}, true);
    // Space is only held down here: thirty steps of that may not start anything.
    feed_key(keys::space, true);
    game.step(30);
    CHECK_FALSE(raid_is_playable());
    CHECK(master_gain() == 0);
    // Strong radiation on the whole map, so that a single step of fallout during the wait would
    // show in what the player has accumulated.
    raid_map()->grid_radiation.clear(600);
    // Pausing and going on again must not bring the sound back before the raid begins.
    game_pause();
    game.step(5);
    game_unpause();
    game.step(600);
    CHECK(master_gain() == 0);
    CHECK(local_player()->radiation_accumulata == 0);

    // Somebody who joins during the wait. The dummy state is set by hand, and the start of play
    // has to take him out of it.
    npc& latecomer = *as_npc(&create(kind_by_name("enemy_human_bandit_regular"), {2400, 2400}));
    latecomer.npc_id = "bandit_regular";
    latecomer.state = npc_state::dummy;
    feed_key(keys::space, false);
    game.step(2);
    CHECK(raid_is_playable());
    CHECK(master_gain() == 1);
    CHECK(latecomer.state != npc_state::dummy);
    CHECK(generated == 1);
    // The same radiation now has to reach the player, which shows that the zero above was due to
    // the wait and not to a player who cannot be harmed.
    game.step(60);
    CHECK(local_player()->radiation_accumulata > 0);

    // Leaves for the menu in the middle of a build: the sound has to come back although this map
    // never became playable, and no map may be left behind.
    game.build(area_id::forest, 1, 5);
    go_to_room(menu_room);
    game.step(2);
    CHECK(master_gain() == 1);
    CHECK_FALSE(raid_map());
}

TEST_CASE("a map id without a map leads to the forest")
{
    map_survey game;
    game.leave_for(area_id::mall, 1);
    // Written after leaving and before the room starts again, so that the restart is what reads
    // the changed id.
    db_write_ext("raid", "Map", "Map id", 5);
    restart_room();
    game.step();
    CHECK(game.build_until(map_generator::waiting_for_player).area == area_id::forest);
}

// A function that runs every frame fills the building grid, so no try finds room for an exit. The
// first build and twenty new ones make the 21 seeds in the log, and the last of them has to end
// with an exit all the same.
TEST_CASE("a map without a place for an exit is built anew, but not for ever")
{
    map_survey game;
    set_drawing(false);
    settings_set("amount grass", 0);
    const auto clock = std::make_shared<manual_clock>();
    // Starts at the present time of the clock it replaces, so that time does not jump for what has
    // already been stamped.
    clock->time = game_clock().microseconds();
    const auto real_clock = set_game_clock(clock);
    // Moves the clock on by a second a frame, which makes the many builds take long in game time.
    // The map pointer is tested first, as there may be no map in some of these frames.
    const frame_function spoil = every_frame([=] {
        clock->time += 1'000'000;
        if (map_generator* map = raid_map(); map && !map->marker_array.empty())
            map->grid_building.clear(occupied);
    });
    game.log.clear();
    const map_generator& map = game.build(area_id::forest, 1);
    stop_every_frame(spoil);
    set_drawing(true);
    CHECK(lines_with(game, "Map seed") == 21);
    CHECK(lines_with(game, "No extraction point found") > 0);
    CHECK(count(extraction_point_kind) == 1);
    CHECK(map_faults(map).empty());

    game.go_in();
    // The clock ran on by a second in each frame of all those builds, so a run counted from the
    // first of them would be past these ten seconds.
    CHECK(milliseconds() - raid_tally_now().run_start_time < 10'000);  // none of it counts as survived
    // The clock is shared by the whole program, and the cases that run later need the real one.
    set_game_clock(real_clock);
}

TEST_CASE("a forest without room for its sawmill is built anew")
{
    map_survey game;
    game.log.clear();
    game.leave_for(area_id::forest, 1);
    // Gaps that take every smaller site.
    auto& taken = game.build_until(9).grid_building;
    // Full columns at 0, 45, 90 and so on leave strips of 44 columns between them. Only this try
    // is spoilt, so the next one can find its site.
    for (int column = 0; column < taken.columns(); column += 45)
        fill(taken, {column, 0, column, taken.rows() - 1}, occupied);
    game.build_until(state_before_culling);
    CHECK(lines_with(game, "Map seed") > 1);
    CHECK(exists(kind_by_name("quest_find_usb_sawmill")));
}

// Looks for the upper edge of a pond, goes there and waits for the deep pool to be painted over
// it.
TEST_CASE("a pond's bank, whose tiles are empty, is drawn as a pool")
{
    map_survey game;
    const map_generator& map = game.build(area_id::forest, 3);
    std::vector<cell> banks;
    // Stays 20 cells away from the map's rim. A cell counts if it is water and the one above it is
    // not.
    each_cell(whole(map.grid_tile).grown(-20), [&](cell c) {
        if (map.is_water(c) && !map.is_water(c + cell{0, -1}))
            banks.push_back(c);
    });
    REQUIRE_FALSE(banks.empty());
    const point bank = banks.front().middle();
    game.go_in();
    game.step(5);
    game.press(keys::space);  // skips the ride
    game.step(200);
    // The player stands one tile above the bank, on dry land, and the camera is moved along with
    // him.
    local_player()->set_position(bank - point{0, tile_size});
    first(kind_by_name("camera"))->set_position(bank);
    record_drawing(true);
    const auto is_painted = [&] {
        return std::ranges::any_of(recorded(), [&](const drawn& call) {
            return call.name == "s_pool_deep" && std::hypot(call.position.x - bank.x, call.position.y - bank.y) < 26;
        });
    };
    CHECK(game.until(is_painted, 100));  // the view takes its time to come there
    record_drawing(false);
}

// Learns from the recorded drawing where the yards are, and then compares that with the grid of
// fences. Two views are drawn: the first for the painted cells, the second for the springs.
TEST_CASE("no fence of the power plant runs through a spring or a basin")
{
    map_survey game;
    const map_generator& map = game.build(area_id::power_plant, 1);
    game.go_in();
    destroy_all(kind_by_name("camera"));  // it follows the player
    set_camera(600, 600, 1200, 900);
    record_drawing(true);
    game.step(2);
    grid<bool> painted(map.grid_tile_w, map.grid_tile_h, false, false);
    for (const drawn& call : recorded())
        if (const cell c = cell_at(call.position); call.name == "s_floor_plant_yards")
            painted.set(c, true);
    // Along the walls, the land has covered the edges of the yards.
    constexpr int spring = 3, broken_edge = 2;  // a frame, and cells
    set_camera(2800, 600, 900, 500);
    game.step(2);
    int water = 0, cut_off = 0;
    for (const drawn& call : recorded())
        if (call.name == "s_floor_plant_yards" && int(call.frame) == spring) {
            ++water;
            // The distance is negative on the paving. A spring is cut off if it lies outside it or
            // less than two cells within, for example at -1, while -3 is deep enough.
            cut_off += distance_from_paving(map, cell_at(call.position).middle()) > -broken_edge;
        }
    record_drawing(false);
    // Guards the zero below, which would mean nothing if no spring had been drawn.
    CHECK(water > 50);
    CHECK(cut_off == 0);
    // All 25 cells of the 5 by 5 block around the cell have to be painted, which leaves out the
    // edges.
    const auto is_well_inside = [&](cell c) { return !holds(painted, area_of(c).grown(2), false); };
    CHECK(cells_where(whole(painted), is_well_inside) > 50);
    CHECK(cells_where(whole(painted), [&](cell c) { return is_well_inside(c) && map.grid_fence.get(c); }) == 0);
}

TEST_CASE("the ground is drawn unless the loading screen hides it, also on a map that nobody plays yet")
{
    map_survey game;
    // With its timer stopped the map does not go on by itself, so the loading screen stays until
    // it is destroyed here.
    game.build(area_id::forest, 3).stop_timer(0);
    record_drawing(true);
    const auto shows_ground = [&] {
        game.step();
        return std::ranges::any_of(recorded(), [](const drawn& call) { return call.name.starts_with("s_floor_"); });
    };
    CHECK_FALSE(shows_ground());
    destroy_all(family::loading_map);
    CHECK(shows_ground());
    record_drawing(false);
}

TEST_CASE("water has a tile wherever it lies, and neither it nor rock nor the void can be walked")
{
    map_survey game;
    for (const area_id area : {area_id::forest, area_id::makeshift_camp, area_id::swamp}) {
        CAPTURE(int(area));
        const map_generator& map = game.build(area, 3);
        // In the swamp only the rows from 110 on are looked at.
        const cell_area outdoors = area == area_id::swamp ? cell_area{0, 110, 299, 299} : whole(map.grid_tile);
        const auto is_free = [](cell c) { return this_room().grid_motion.get(c) == 0; };
        CHECK(cells_where(outdoors, [&](cell c) { return map.is_water(c); }) > 100);
        CHECK(cells_where(outdoors, [&](cell c) { return map.is_water(c) != (map.layer_tileset_water->get(c) != 0); }) == 0);
        // This holds one way only: what is not walkable must be blocked, but a walkable cell may
        // be blocked too, by a thing that stands on it.
        CHECK(cells_where(outdoors, [&](cell c) { return is_free(c) && !map.is_walkable(c); }) == 0);
        CHECK_FALSE(is_free({1, map.grid_tile_h + 1}));
        // Open water begins only behind a collider.
        CHECK(cells_where(outdoors.grown(-8), [&](cell c) {
            const bool near_land = map.is_walkable(c + cell{-2, 0}) || map.is_walkable(c + cell{0, -2});
            return near_land && !holds(map.grid_water, area_of(c).grown(1), dry) && !at_point(c.middle(), family::solid_can_see);
        }) == 0);
        // Nor does a wall push anybody into a lake.
        std::optional<cell> bank;
        each_cell(outdoors.grown(-8), [&](cell c) {
            if (!map.is_water(c) && holds(map.grid_water, area_of(c + cell{1, 0}, 5), water))
                bank = c;
        });
        REQUIRE(bank);
        // A solid is put on a dry cell beside the water and a boar into it. Its timer is run by
        // hand, and wherever that pushes the boar, it may not be water.
        create(family::solid, bank->corner());
        npc& boar = create_as<npc>(kind_by_name("enemy_boar"), bank->middle());
        boar.on_timer(npc::timer_unstuck);
        CHECK_FALSE(is_water_at(boar.position()));
    }
}

TEST_CASE("everybody outdoors but the rabbits is on the roster, and the groups have their routes")
{
    map_survey game;
    const map_generator& map = game.build(area_id::makeshift_camp, 2, 19);
    int travellers = 0;
    for (const npc& who : each_npc()) {
        const bool belongs = who.y() < map.map_height && who.kind() != kind_by_name("enemy_rabbit");
        // Checked both ways: nobody who belongs is missing, and nobody indoors and no rabbit has a
        // place on the roster.
        REQUIRE(who.ai_roster_index.has_value() == belongs);
        if (belongs)
            CHECK(roster_npc(*who.ai_roster_index) == &who);
        travellers += who.follow_path && who.path_goto.size() == 3;
    }
    CHECK(travellers >= 12);
    CHECK(count(kind_by_name("boss_arman")) == 1);
    CHECK(count(kind_by_name("enemy_rabbit")) > 0);

    // A dead one keeps his entry, marked by its hp, so the indices of the others stay valid, while
    // asking for the npc himself gives null.
    roster_mark_dead(*roster_npc(3));
    CHECK_FALSE(roster_npc(3));
    CHECK(raid_npc_roster()[3].hp == roster_dead_hp);
}

TEST_CASE("quests change a map's plan, in a raid only")
{
    map_survey game;
    const auto accept_quests = [] {
        quest_slots()[0].id = "the_war_ga";
        quest_slots()[1].id = "motel_2";
    };
    accept_quests();
    // Kept as a number, since the same table is asked again once the raid has changed it.
    const std::size_t objects_at_peace = area_data(area_id::makeshift_camp).objects.size();
    CHECK(area_data(area_id::makeshift_camp).buildings[1].list[0] == "r_b_motel_before_quest");
    game.leave_for(area_id::makeshift_camp, 1);
    // The same two quests are in the slots both times, so that only the raid makes a difference.
    accept_quests();
    CHECK(area_data(area_id::makeshift_camp).objects.size() == objects_at_peace + 2);
    CHECK(area_data(area_id::makeshift_camp).buildings[1].list[0] == "r_b_motel_quest");
}

TEST_CASE("the outpost that the player found for the Corporation is on the camp's map")
{
    map_survey game;
    // False has to come first: a quest once marked complete stays so for the second round.
    for (const bool found : {false, true}) {
        if (found)
            quest_mark_complete("place_gps_outpost_for_cc");
        game.build(area_id::makeshift_camp, 1);
        CHECK(std::ranges::count(minimap_markers_now().places, 4, &minimap_markers::place_of_interest::kind) == int(found));
    }
}

TEST_CASE("every building has a row, and a door or none for each frame of its sprite")
{
    const running_game game;
    for (const decor_row& row : decor_rows()) {
        CAPTURE(row.kind);
        const building_def* building = find_building(row.id);
        // Works in both directions: a row marked as a building needs a definition, and a
        // definition is an error for any other row.
        REQUIRE((building != nullptr) == row.traits.building);
        if (building)
            CHECK(std::ssize(building->entrances) == sprite_info(decor_sprite(row.id)).frames);
    }
}
