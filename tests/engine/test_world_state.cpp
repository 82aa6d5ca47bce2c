/*
 * Checks what a world does with its instances over time: sleeping and waking, collisions,
 * animation, drawing order, tile maps, views and scenery. Each case builds a fresh world from the
 * test shapes, places a few instances at positions chosen to fall just on or beside an edge, and
 * steps it where the result only shows after a frame. Drawing is checked through the recorded
 * calls, and recording is switched off again at the end of such a case.
 */
#include "engine/graphics/recording.h"
#include "engine/test_shapes.h"
#include "engine/world/camera.h"
#include "engine/world/scenery.h"
#include "engine/world/tiles.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <malloc.h>

TEST_CASE("culling sleeps what lies wholly outside and wakes exactly the others")
{
    shape_world world(2000, 2000);
    // Edges that merely touch don't overlap: 484 + 16 = 500 stays outside, 484.5 + 16 = 500.5
    // reaches in. A position on the right edge, 1000, is outside as well.
    const rectangle area{500, 500, 1000, 1000};
    instance& touching = create(wall, {484, 600});  // its right edge on the area's left one
    instance& reaching = create(wall, {484.5, 600});
    instance& outside = create(marker, {1000, 600});  // without a mask the position counts
    instance& inside = create(marker, {999.9, 600});
    instance& player = create(body, {100, 100});

    // The second argument is spared, although it stands far outside the area.
    sleep_outside(area, &player);
    CHECK(touching.is_asleep());
    CHECK(reaching.is_active());
    CHECK(outside.is_asleep());
    CHECK(inside.is_active());
    CHECK(player.is_active());

    sleep_all();
    CHECK(!exists(wall));
    wake_inside(area);
    CHECK(touching.is_asleep());
    CHECK(reaching.is_active());
    CHECK(outside.is_asleep());
    CHECK(inside.is_active());
    // Waking knows no such exception, so the player has to be woken by itself.
    CHECK(player.is_asleep());
    wake(player);
    CHECK(count(wall) == 1);
    CHECK(count(wall, who::asleep_too) == 2);
}

TEST_CASE("a long stay on one map leaves nothing behind: whoever wakes or is made takes no lasting memory")
{
    // The limit allows 10 bytes a round. Even one lost entry of 16 bytes a round would come to
    // 800,000 and be noticed.
    constexpr int times = 50'000, times_a_frame = 500, most_bytes = 500'000;
    const auto taken = [] {
        const struct mallinfo2 heap = mallinfo2();
        // Large blocks are mapped on their own and counted apart from the rest of the heap, so
        // both numbers are needed.
        return heap.uordblks + heap.hblkhd;
    };
    shape_world world;
    instance& sleeper = create(body, {100, 100});
    const std::size_t before = taken();
    for (int i = 0; i < times; ++i) {
        sleep(sleeper);
        wake(sleeper);
        destroy(create(marker, {}));
        if (i % times_a_frame == 0)
            world.step();
    }
    // Written as a sum, because the counts are unsigned and a difference would wrap if less were
    // taken than before.
    CHECK(taken() < before + most_bytes);
}

TEST_CASE("walls answer while they sleep, others only when asked for")
{
    shape_world world;
    instance& block = create(wall, {100, 100});
    instance& sleeper = create(body, {200, 108});
    sleep_all();
    // The line runs at a height of 108 through the block, which covers 100 to 116 both ways.
    CHECK(blocked({50, 108}, {150, 108}, wall));
    CHECK(at_point({108, 108}, wall) == &block);
    CHECK(!at_point({200, 108}, body));
    CHECK(at_point({200, 108}, body, {.seen = who::asleep_too}) == &sleeper);
    CHECK(nearest(wall, {0, 0}) == nullptr);  // loops and counts skip them as usual
    CHECK(nearest(wall, {0, 0}, nullptr, who::asleep_too) == &block);
    destroy(block);
    // A destroyed wall stops answering without a step in between, even if it was asleep.
    CHECK(!blocked({50, 108}, {150, 108}, wall));
}

TEST_CASE("collision handlers run for each pair that overlaps, the oldest first")
{
    shape_world world;
    // Static, so that the handler can reach it without a capture; it is cleared because it
    // outlives the test.
    static std::vector<instance*> bitten;
    bitten.clear();
    on_collision(body, wall, [](instance& self, instance&) { bitten.push_back(&self); });
    instance& first = create(small_body, {100, 100});  // inherits its parent's
    instance& second = create(body, {104, 104});
    create(body, {200, 200});
    // Covers 96 to 112 both ways. The first body covers 96 to 104 by 98 to 102 and the second 100
    // to 108 by 102 to 106, so both overlap it, and the third is far off.
    instance& block = create(wall, {96, 96});
    world.step(2);
    // Two steps give two rounds: the handlers run again in each step while the overlap lasts.
    CHECK(bitten == std::vector<instance*>{&first, &second, &first, &second});
    sleep(block);  // a sleeping one has no handlers, and causes none
    world.step();
    CHECK(bitten.size() == 4);
}

namespace {
class animated : public instance {
public:
    int ends = 0;
    void on_animation_end() override { ++ends; }
};
constinit kind_ref animated_kind{"animated"};
}

TEST_CASE("pictures advance after they were drawn, and tell when they end")
{
    // Loaded by hand, as this world is a plain test_world with kinds of its own.
    load_test_shapes();
    test_world world({{.name = "animated", .sprite = "s_animated", .behaviour = class_of<animated>}});
    animated& a = create_as<animated>(animated_kind, {10, 10});  // three frames at a speed of 0.5
    for (const double frame : {0.5, 1.0, 1.5, 2.0, 2.5}) {
        world.step();
        CHECK(a.frame == frame);
        CHECK(a.ends == 0);
    }
    // 2.5 + 0.5 reaches the count of three, so the frame goes back to 0 and the end is told once.
    world.step();
    CHECK(a.frame == 0);
    CHECK(a.ends == 1);
    // Multiplies the sprite's own speed: -1 x 0.5 takes the frame from 0 to -0.5, which wraps to
    // 2.5. Passing the start backwards counts as an end too.
    a.set_frame_speed(-1);
    world.step();
    CHECK(a.frame == 2.5);
    CHECK(a.ends == 2);
    a.set_frame_speed(0);
    world.step(10);
    CHECK(a.frame == 2.5);
    a.set_sprite("s_animated");  // the same one goes on, another starts afresh
    CHECK(a.frame == 2.5);
    a.set_sprite("s_cell");
    CHECK(a.frame == 0);
}

TEST_CASE("what is seen is drawn by depth: tiles, instances, the older first")
{
    shape_world world(5000, 5000);
    record_drawing(true);
    create_layer("ground", 10);
    create_layer("hidden", 0);
    tile_map& ground = create_tile_map("ground", {0, 0}, "s_cell", 16, 10, 10);
    ground.set(1, 1, 1);
    create(body, {100, 100}, 10).set_scale(2);
    create(wall, {50, 50}, -5);
    create(wall, {60, 50}, 20);
    create(wall, {3000, 3000}, 0);  // out of view
    create(wall, {70, 50}).visible = false;
    create_on("hidden", wall, {80, 50});
    show_layer("hidden", false);
    world.step();
    std::vector<double> depths;
    std::vector<point> places;
    for (const drawn& d : recorded())
        if (d.kind == drawn::what::sprite) {
            depths.push_back(d.depth);
            places.push_back(d.position);
        }
    // The greatest depth is drawn first and so lies at the back.
    CHECK(depths == std::vector<double>{20, 10, -5});
    CHECK(places == std::vector<point>{{60, 50}, {100, 100}, {50, 50}});
    move_camera(2900, 2900);
    world.step();
    CHECK(was_drawn("s_cell"));
    // The record holds only the latest frame, otherwise the body from the first step would still
    // be found.
    CHECK(!was_drawn("s_body"));
    record_drawing(false);
}

TEST_CASE("a shader for all instances leaves out pictures from files, whose opacity has no marks for it")
{
    shape_world world;
    const std::string folder = new_test_folder();
    save_image(folder + "/of_a_mod.png", 16, 16, make_image(16, 16).pixels.get());
    // Depth 1 is drawn before depth 0, which fixes the order of the two shaders below.
    create(wall, {50, 50}, 1);
    create(wall, {60, 50}, 0).set_sprite(load_sprite(folder + "/of_a_mod.png"));
    // The picture was read when it was loaded, so its file may go before it is drawn.
    std::filesystem::remove_all(folder);
    record_drawing(true);
    draw_instances_through("shd_deep_snow");
    world.step();
    std::vector<std::string> shaders;
    for (const drawn& d : recorded())
        if (d.kind == drawn::what::sprite)
            shaders.push_back(d.shader);
    CHECK(shaders == std::vector<std::string>{"shd_deep_snow", ""});
    // An empty name ends the shader for all instances.
    draw_instances_through("");
    record_drawing(false);
}

TEST_CASE("tile maps forgive cells outside")
{
    shape_world world;
    create_layer("walls", -16);
    tile_map& map = create_tile_map("walls", {32, 64}, "s_cell", 16, 4, 2);
    map.set(3, 1, 7 | tile_mirrored);
    // Columns run from 0 to 3, so this one is dropped without a trace.
    map.set(4, 1, 9);
    CHECK(map.get(3, 1) == (7 | tile_mirrored));
    CHECK(map.get(4, 1) == 0);
    // The map covers 32 to 96 by 64 to 96. 63.9 / 16 = 3.99 and 31.9 / 16 = 1.99 still fall into
    // column 3 and row 1.
    CHECK(map.at({32 + 63.9, 64 + 31.9}) == (7 | tile_mirrored));
    CHECK(map.at({31.9, 64}) == 0);
    CHECK(tile_map_on("walls") == &map);
}

TEST_CASE("room, GUI and window lie over each other")
{
    shape_world world;
    set_camera(100, 50, 960, 540);
    // The GUI is twice the view: (580 - 100) x 2 = 960 and (320 - 50) x 2 = 540. The way back
    // halves and adds the camera: 1080 / 2 + 50 = 590.
    CHECK(room_to_gui({580, 320}, 1920, 1080) == point{960, 540});
    CHECK(gui_to_room({0, 1080}, 1920, 1080) == point{100, 590});
    const point there = window_to_room(room_to_window({123, 45}));
    CHECK(there.x == doctest::Approx(123));
    CHECK(there.y == doctest::Approx(45));
}

TEST_CASE("scenery stays when its instances are gone, until the room ends")
{
    shape_world world(2000, 2000);
    instance& tree = create(wall, {1000, 1000}, -1016);
    // The negative scale mirrors around the left origin, so the 32 pixels lie to the left of 1000;
    // downwards it covers 1000 to 1032.
    tree.set_scale(-2, 2);  // covers 968 to 1000
    const int piece = add_scenery(tree);
    add_scenery(create(body, {990, 990}));
    destroy_all(wall);
    world.step();
    std::vector<int> found;
    // Meets the tree only in a corner of one pixel, 968 to 969 by 1000 to 1001, and misses the
    // body, which begins at 986.
    scenery_in({960, 990, 969, 1001}, found);
    CHECK(found == std::vector<int>{piece});
    CHECK(scenery(piece)->depth == -1016);
    scenery_in({900, 900, 1100, 1100}, found);
    // Each search replaces what was in the list before.
    CHECK(found.size() == 2);
    remove_scenery(piece);
    scenery_in({900, 900, 1100, 1100}, found);
    CHECK(found.size() == 1);
    restart_room();
    // The restart takes effect with the step.
    world.step();
    CHECK(scenery_count() == 0);
}
