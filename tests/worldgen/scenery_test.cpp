/*
 * Checks how scenery settles on a map: what makes way, what it turns into and what it does to the
 * ground around it. Most cases use bare_map, whose generator is halted at state 1, so that a case
 * can write the grids by hand, put pieces down and let a few steps pass before it looks. Scattered
 * pieces have to yield while placed ones stay, so the way in which a piece is created is part of
 * each case. The last three cases build whole maps instead.
 */
#include "engine/world/scenery.h"
#include "foundation/settings.h"
#include "survey.h"
#include "world/families.h"
#include "worldgen/free_spot.h"
#include "worldgen/ground/wild/grass.h"
#include "worldgen/ground/wild/tree_stands.h"
#include "worldgen/objects/decor.h"
#include "worldgen/steps/cells.h"

#include <doctest/doctest.h>

#include <set>
#include <string>

using namespace worldgen;

namespace {

constexpr int tree = 1, tree_distrutto = 3, rock_small = 7, car = 17, house_dark = 243, tree_dead_snow = 632;

// A forest of which nothing but the grids exists yet, and which stays that way.
struct bare_map : map_survey {
    // The base class is complete before this member is set, so build can already be called here.
    map_generator& map = build(area_id::forest, 1, 1);
    const cell spot{100, 100};

    // Without this the generator would go on to its next states during the steps that the cases
    // take.
    bare_map() { map.stop_timer(0); }

    // Creates the piece directly and writes its id by hand, which makes it a scattered one, unlike
    // what place_obj_map puts down.
    void scatter(int id) const { create_as<decor>(decor_obj(id), spot.corner()).decor_id = id; }
    // Lets three steps pass first, in which pieces may vanish or change, so the list tells the
    // outcome and not what was created. It follows the order in which the instances are visited.
    std::vector<int> what_stands()
    {
        step(3);
        std::vector<int> ids;
        each_as<decor>(family::decor_parent, [&](const decor& piece) { ids.push_back(piece.decor_id); });
        return ids;
    }
};

}

// Each subcase adds one hindrance, and the same three pieces follow. The scattered tree has to go,
// while the placed rock stays, and so does the tree created without an id, which is the 0 in the
// expected list.
TEST_CASE_FIXTURE(bare_map, "scattered scenery makes way, but what a designer placed stays")
{
    SUBCASE("water") { map.grid_water.set(spot, water); }
    // One cell of this grid spans tiles_a_way tiles in each direction, so the tile's column and
    // row are divided by it.
    SUBCASE("a template's rail") { map.grid_train.set(spot.column / tiles_a_way, spot.row / tiles_a_way, 2); }
    SUBCASE("concrete") { map.grid_floor2.set(spot, floor_kind::concrete); }
    SUBCASE("a clearing") { map.grid_floor2.set(spot, floor_kind::no_decor); }
    SUBCASE("a fence") { map.grid_fence.set(spot, "s_tileset_fence_military"); }
    SUBCASE("the train's stop") { create(kind_by_name("train_stop"), spot.corner() + point{110, 0}); }
    SUBCASE("a door") { create(kind_by_name("indoor"), spot.corner() + point{16, 0}); }
    scatter(tree);
    place_obj_map(rock_small, spot.corner());
    create(decor_obj(tree), spot.corner());
    CHECK(what_stands() == std::vector{rock_small, 0});
}

// Snow and a radiation of 101 turn the tree, id 1, into the dead one in snow, id 632. It is listed
// after the rock although it was scattered first.
TEST_CASE_FIXTURE(bare_map, "a tree suits its ground, and of two rocks in one place one is left")
{
    map.grid_snow.clear(true);
    map.grid_radiation.clear(101);
    scatter(tree);
    scatter(rock_small);
    scatter(rock_small);
    CHECK(what_stands() == std::vector{rock_small, tree_dead_snow});
}

TEST_CASE_FIXTURE(bare_map, "no full crown hides a rock, though the rock came later")
{
    constexpr int trees = 60, apart = 80;
    const auto full_crowns = [&] {
        int crowns = 0;
        each_as<decor>(family::decor_parent, [&](const decor& piece) {
            const bool is_leafy = piece.frame >= 5 && piece.frame < 8;  // birches and oaks
            crowns += piece.decor_id == tree && piece.sprite() == sprite_id("s_tree") && is_leafy;
        });
        return crowns;
    };
    // Ten trees to a row, 80 apart: number 23 stands in column 3 of row 2, at 840, 760.
    const auto foot_of = [](int i) { return point{600.0 + apart * (i % 10), 600.0 + apart * (i / 10)}; };
    for (int i = 0; i < trees; ++i)
        place_obj_map(tree, foot_of(i));
    step(3);
    // Some full crowns have to exist first, or their absence at the end would prove nothing.
    REQUIRE(full_crowns() > 0);
    for (int i = 0; i < trees; ++i)
        place_obj_map(rock_small, foot_of(i) - point{8, 44});
    step(3);
    // Makes the finishing timer run out in the next step, as the halted generator does not get
    // that far.
    set_timers(family::decor_parent, decor::timer_finish, 1);
    step(2);
    CHECK(full_crowns() == 0);
}

TEST_CASE_FIXTURE(bare_map, "a tree whose frame was fixed keeps it when the map is finished")
{
    decor& fixed = place_obj_map(tree, spot.corner());
    step(3);
    // One more than the frame it has now, so that keeping the old one would fail too.
    const int other = int(fixed.frame) + 1;
    fixed.fix_frame(other);
    set_timers(family::decor_parent, decor::timer_finish, 1);
    step(2);
    CHECK(fixed.frame == other);
}

TEST_CASE_FIXTURE(bare_map, "scenery may show a mod's picture, which has a single frame")
{
    const sprite_id of_a_mod = "s_faro";
    REQUIRE(sprite_info(of_a_mod).frames == 1);
    // Moves right in steps of 100 until grass no longer plays a part.
    point place = spot.corner();
    while (is_lost_in_grass(place))
        place.x += 100;
    for (const char* kind : {"tree", "tree_dead", "tree_swamp", "car", "container", "container_end", "container_big", "ind_tank1",
             "hangar", "scrap_heap", "sandbag_wall", "wood_pile_orizzontale", "swamp_erba_alta"}) {
        CAPTURE(std::string(kind));
        instance& piece = create(kind_by_name(kind), place);
        piece.set_sprite(of_a_mod);
        step(3);
        CHECK(piece.sprite() == of_a_mod);
        // Each piece goes before the next kind is created in the same place.
        destroy(piece);
    }
}

// The same house is scattered each time, and only open ground lets it stand. Its doorstep is two
// cells right and one below, at 102, 101, and the hindrances lie there or one way behind the
// house.
TEST_CASE_FIXTURE(bare_map, "a scattered house stands beside the roads, and where one can come out of its door")
{
    map.grid_tile.clear(walkable);
    const cell doorstep = spot + cell{2, 1};
    int houses = 0;
    SUBCASE("open ground") { houses = 1; }
    SUBCASE("rock") { map.grid_tile.set(doorstep, wall); }
    SUBCASE("a pond") { map.grid_water.set(doorstep, water); }
    SUBCASE("a road behind it") { map.grid_strada.set(spot.column / tiles_a_way, spot.row / tiles_a_way - 1, paved); }
    SUBCASE("rails behind it") { map.grid_train.set(spot.column / tiles_a_way, spot.row / tiles_a_way - 1, paved); }
    SUBCASE("a boulder") { place_obj_map(rock_small, doorstep.middle() + point{0, 8}); }
    scatter(house_dark);
    CHECK(std::ranges::count(what_stands(), house_dark) == houses);
}

TEST_CASE_FIXTURE(bare_map, "wrecks on a road lie neither in each other nor on people")
{
    map.grid_strada.clear(paved);
    int wrecks = 1;
    SUBCASE("an empty road") {}
    SUBCASE("somebody stands there")
    {
        create(kind_by_name("enemy_human_bandit_regular"), spot.corner() + point{8, -4});
        wrecks = 0;
    }
    // All of them fall on the same cell, so at most one can stay.
    for (int i = 0; i < 60; ++i)
        scatter(tree_distrutto);
    CHECK(std::ssize(what_stands()) == wrecks);
}

TEST_CASE_FIXTURE(bare_map, "a wreck radiates in rings, and twice as much when it was there before the map was finished")
{
    map.grid_radiation.clear(0);
    const decor& wreck = place_obj_map(car, {1600, 1600});
    step(3);
    // The wreck may have moved when it settled, so the point follows it to the right, but is never
    // left of 1620.
    const point on_it{std::max(wreck.x(), 1620.0), 1590};
    CHECK(radiation_at(on_it) == doctest::Approx(30));
    // At 32 below, a quarter of the 30 is left, and at 40 nothing.
    CHECK(radiation_at({on_it.x, 1600 + 32}) == doctest::Approx(7.5));
    CHECK(radiation_at({on_it.x, 1600 + 40}) == 0);
    const point place = wreck.position();
    set_timers(family::decor_parent, decor::timer_finish, 1);
    step(2);
    CHECK(radiation_at(on_it) == doctest::Approx(60));
    // It has not moved, so the doubling to 60 does not come from another distance.
    CHECK(wreck.position() == place);
}

TEST_CASE("of scenery with several pictures only fires and anomalies run through them")
{
    map_survey game;
    std::set<std::string> moving;
    // A picture runs if it has more than one frame and neither its own speed nor the instance's is
    // zero. The names gather in one set over all maps.
    const auto look_around = [&] {
        for (const kind_id family : {kind_id(family::decor_parent), kind_id(family::hub_parent)})
            for (const instance& piece : each(family, who::asleep_too))
                if (const sprite_facts& picture = sprite_info(piece.sprite());
                    picture.frames > 1 && picture.speed * piece.frame_speed() != 0)
                    moving.insert(picture.name);
    };
    // Once before any build as well, for what stands in the room where the game starts.
    look_around();
    for (const area_id area : all_maps) {
        game.build(area, 1);
        look_around();
    }
    for (const char* fire :
        {"s_barrel", "s_stick", "s_falo_1", "s_flare_stack", "s_anomaly_fire", "s_anomaly_gas", "s_anomaly_electric"})
        moving.erase(fire);
    CHECK(moving == std::set<std::string>{});
}

TEST_CASE("batched scenery takes up its ground, and goes with its solid")
{
    map_survey game;
    game.build(area_id::forest, 1);
    CHECK(count(decor_obj(tree)) == 0);
    decor* rock = first_as<decor>(decor_obj(rock_small));
    REQUIRE(rock);
    // Taken before the rock is destroyed, as it is needed to ask for the piece afterwards.
    const int piece = rock->baked_piece;
    CHECK(scenery(piece));
    destroy(*rock);
    CHECK_FALSE(scenery(piece));

    game.go_in();
    game.step(30);
    std::vector<int> near;
    // Three hundred random spots, each with a square around it: the foot of no batched tree may
    // lie within.
    for (int i = 0; i < 300; ++i) {
        const free_spot spot = get_random_free_spot().value();
        const rectangle ground = square_around({spot.x, spot.y}, 7);
        scenery_in(ground, near);
        for (const int number : near)
            if (scenery(number)->kind == decor_obj(tree))
                CHECK_FALSE(ground.contains(scenery(number)->place));
    }
}

TEST_CASE("grass grows on open, dry ground, and as thickly as the setting says")
{
    map_survey game;
    const auto tufts_with = [&](double amount) {
        settings_set("amount grass", amount);
        const map_generator& map = game.build(area_id::forest, 1);
        const std::vector<sprite_id> images = grass_images();
        int tufts = 0, misplaced = 0;
        for (const auto& region : first_as<vertex_grass>(kind_by_name("vertex_grass"))->regions().cells())
            for (const tuft& grown : region) {
                const sprite_facts& picture = sprite_info(images[grown.kind]);
                // The middle of the tuft's picture decides the cell it belongs to, not its upper
                // left corner.
                const cell c = cell_at({grown.left + picture.width / 2.0, grown.top + picture.height / 2.0});
                ++tufts;
                misplaced += !map.is_walkable(c);
            }
        CHECK(misplaced == 0);
        return double(tufts);
    };
    CHECK(tufts_with(0) == 0);
    // Twice the setting has to give twice as many tufts, within about two per cent.
    CHECK(tufts_with(0.6) / tufts_with(0.3) == doctest::Approx(2).epsilon(0.02));
}
