/*
 * Checks overlaps, point, line, rectangle and circle queries, and movement against shapes whose
 * places are worked out by hand. Each test builds a shape_world, creates instances in it and asks
 * for them by kind; corner_wall is found as a wall too. A wall is a box of 16 px placed by its top
 * left corner, a body one of 8 x 4 placed by its middle. Boxes include their left and upper edges
 * but not their right and lower ones, whereas queries include both their ends, and most numbers
 * here sit on that border.
 */
#include "engine/test_shapes.h"

#include "core/random.h"

#include <doctest/doctest.h>

#include <algorithm>

TEST_CASE("touching is not overlapping, and fractions count")
{
    shape_world world;
    create(wall, {100, 100});
    instance& walker = create(body, {88.5, 108});  // its right edge is 92.5, 7.5 px from the wall
    // The walker reaches 4 px to either side, so at 96 its right edge is at 100 and at 120 its
    // left edge at 116: both only touch. A hundredth of a pixel further in is an overlap.
    struct {
        double x;
        bool free;
    } cases[] = {{88.5, true}, {95.5, true}, {96, true}, {96.01, false}, {96.5, false}, {119.99, false}, {120, true}};
    for (const auto& c : cases) {
        CAPTURE(c.x);
        CHECK(!overlap_at(walker, {c.x, 108}, wall) == c.free);
    }
    CHECK(!overlap_at(walker, {108, 98}, wall));  // its lower edge on the wall's upper one
    CHECK(overlap_at(walker, {108, 98.5}, wall));

    // 3.5 px away at a speed of 4: three steps of a pixel are free, the fourth is not.
    walker.set_position({92.5, 108});
    int steps = 0;
    while (!overlap_at(walker, walker.position() + point{1, 0}, wall)) {
        walker.move_by(1, 0);
        ++steps;
    }
    CHECK(steps == 3);
}

TEST_CASE("the ends of a query belong to it")
{
    shape_world world;
    const instance& block = create(wall, {100, 100});  // covers 100 to below 116
    const auto hit = [&](auto* found) { return found == &block; };

    CHECK(hit(at_point({100, 100}, wall)));
    CHECK(!at_point({116, 108}, wall));
    CHECK(hit(at_point({115.9, 108}, wall)));

    CHECK(hit(on_segment({50, 108}, {100, 108}, wall)));  // ends on the first pixel
    CHECK(!on_segment({50, 108}, {99.9, 108}, wall));
    CHECK(!on_segment({116, 50}, {116, 200}, wall));  // runs along the edge that does not belong to it
    CHECK(hit(on_segment({100, 50}, {100, 200}, wall)));
    CHECK(hit(on_segment({108, 108}, {108, 108}, wall)));  // a segment without length

    CHECK(hit(in_rectangle({84, 84, 100, 100}, wall)));  // both corner pixels are inside
    CHECK(!in_rectangle({84, 84, 99, 99}, wall));
    // Sorted, the corners span 115 to 130 and take in the block's last pixel.
    CHECK(hit(in_rectangle({130, 130, 115, 115}, wall)));  // corners in any order
    CHECK(!in_rectangle({116, 100, 131, 115}, wall));      // the neighbouring cell

    CHECK(hit(in_circle({96, 108}, 4, wall)));  // the rim counts
    CHECK(!in_circle({95.9, 108}, 4, wall));
    CHECK(!in_circle({97, 97}, 4, wall));  // 4.24 px from the corner
}

TEST_CASE("precise masks are looked at pixel by pixel, boxes on request")
{
    shape_world world;
    instance& corner = create(corner_wall, {100, 100});  // an L: column x = 100 and row y = 100
    instance& walker = create(body, {});

    CHECK(!at_point({108, 108}, wall));
    CHECK(at_point({108, 108}, wall, {.compare = shapes::boxes}) == &corner);
    CHECK(at_point({100.5, 108}, wall) == &corner);
    CHECK(!on_segment({105, 130}, {105, 103}, wall));
    CHECK(on_segment({105, 130}, {105, 100.5}, wall) == &corner);
    // Runs slantwise through the box but clear of both arms, so a test of boxes alone would report
    // it.
    CHECK(!blocked({103, 112}, {112, 103}, wall));
    CHECK(!in_circle({108, 108}, 6, wall));
    CHECK(in_circle({108, 108}, 7.1, wall) == &corner);  // reaches the pixels that end at 101
    CHECK(!in_rectangle({101, 101, 115, 115}, wall));
    CHECK(in_rectangle({100, 101, 115, 115}, wall) == &corner);
    CHECK(!overlap_at(walker, {108, 108}, wall));  // inside the box, between the arms
    CHECK(overlap_at(walker, {108, 102}, wall) == &corner);

    // Precise masks compare at positions rounded down.
    corner.set_position({100.9, 100.9});
    // The upper arm is taken to lie at 100 to 101. Rounding to the nearest would put it at 101 and
    // miss this point.
    CHECK(at_point({108, 100.95}, wall) == &corner);

    // doctest runs the test from its top for each subcase, so none sees what another did to the
    // corner.
    SUBCASE("mirrored: the arms meet at the right")
    {
        // Mirroring turns the shape about its origin at the left edge, so the origin moves to 116
        // for the box to cover 100 to 116 again.
        corner.set_position({116, 100});
        corner.set_scale(-1, 1);
        CHECK(corner.bounding_box() == rectangle{100, 100, 116, 116});
        CHECK(at_point({115.5, 108}, wall) == &corner);
        CHECK(!at_point({100.5, 108}, wall));
        CHECK(overlap_at(walker, {112, 108}, wall) == &corner);
        CHECK(!overlap_at(walker, {104, 108}, wall));
    }
    SUBCASE("turned by a quarter, counter-clockwise: the arms meet at the bottom left")
    {
        // The turn carries the shape upwards from its origin, which therefore goes to the bottom
        // left. The arms are now the column at x = 100 and the row at y = 115, and a line down to
        // 114 stops short of that row.
        corner.set_position({100, 116});
        corner.set_angle(90);
        CHECK(corner.bounding_box() == rectangle{100, 100, 116, 116});
        CHECK(at_point({108, 115.5}, wall) == &corner);
        CHECK(at_point({100.5, 108}, wall) == &corner);
        CHECK(!at_point({108, 100.5}, wall));
        CHECK(on_segment({110, 90}, {110, 130}, wall) == &corner);
        CHECK(!on_segment({110, 90}, {110, 114}, wall));
    }
    SUBCASE("twice the size")
    {
        corner.set_position({100, 100});
        corner.set_scale(2);
        // The upright arm is now 2 px wide, from 100 to 102.
        CHECK(at_point({101.5, 130}, wall) == &corner);
        CHECK(!at_point({102.5, 130}, wall));
    }
}

TEST_CASE("a turned box is as wide as it looks")
{
    shape_world world;
    instance& beam = create(body, {100, 100});  // 8 x 4 around its middle
    beam.set_scale(10, 1);                      // 80 x 4
    beam.set_angle(45);
    // 25 px across and up are 35.4 px along the beam, within its half length of 40. The same
    // distance to the upper left is far off its axis, though inside its bounding box of about 70
    // to 130.
    CHECK(at_point({125, 75}, body) == &beam);  // up to the right
    CHECK(!at_point({75, 75}, body));
    CHECK(at_point({75, 75}, body, {.compare = shapes::boxes}) == &beam);
    CHECK(!blocked({60, 95}, {95, 60}, body));
    CHECK(blocked({90, 90}, {130, 130}, body));
}

TEST_CASE("lists come nearest first, the older first when equally near")
{
    shape_world world;
    instance& far = create(wall, {300, 100});
    instance& twin_a = create(wall, {200, 92});
    instance& twin_b = create(wall, {200, 108});
    instance& near = create(body, {150, 108});
    hit_list hits;
    // At x = 200 the line is at y = 107.99, still in twin_a; it passes 108 at x = 208 and enters
    // twin_b there. The distances are 46, 100, 108 and 200.
    hits_on_segment({100, 107.9}, {316, 108.1}, {wall, body}, hits);  // crosses from one twin into the other
    REQUIRE(hits.size() == 4);
    CHECK(hits[0].object == &near);
    CHECK(hits[0].distance == doctest::Approx(46).epsilon(0.001));  // its left edge
    CHECK(hits[3].object == &far);

    // The list is filled anew: two hits remain of the four before.
    hits_on_segment({200, 0}, {200, 300}, wall, hits);  // down, through both twins
    REQUIRE(hits.size() == 2);
    CHECK(hits[0].object == &twin_a);

    // Rectangles sort by the distance of origins from their centre: twin_b 50, far 50.6, twin_a
    // 52.5, near 100.
    hits_in_rectangle({100, 50, 400, 166}, {wall, body}, hits);  // centre (250, 108), by origin
    REQUIRE(hits.size() == 4);
    CHECK(hits[0].object == &twin_b);
    CHECK(hits[1].object == &far);

    CHECK(at_point({200, 107.5}, all_kinds, {.except = &twin_a}) == nullptr);
    CHECK(on_segment({100, 108}, {400, 108}, wall) == &far);  // one answer: the oldest, not the nearest
}

TEST_CASE("swapping the mask, the scale or an origin counts at once")
{
    shape_world world;
    instance& thing = create(marker, {100, 100});
    CHECK(!thing.has_mask());
    CHECK(!at_point({101, 101}, marker));
    // The mask counts from the next query on, though the instance has not moved.
    thing.set_mask("s_cell");  // a kind without a picture can have a mask
    CHECK(at_point({101, 101}, marker) == &thing);
    thing.set_sprite("s_body");
    CHECK(thing.bounding_box().width() == 16);  // the mask goes before the picture
    // Without a mask of its own the thing takes the picture's shape, 8 x 4 around (100, 100).
    thing.set_mask(no_sprite);
    CHECK(thing.bounding_box() == rectangle{96, 98, 104, 102});
    // The origin belongs to the sprite, so the box has to shift without any call on the instance.
    set_sprite_origin("s_body", 0, 0);
    CHECK(thing.bounding_box() == rectangle{100, 100, 108, 104});
    CHECK(at_point({107, 103}, marker) == &thing);
}

TEST_CASE("segments find the same through cells as one by one")
{
    shape_world world(1000, 700);
    // A fixed seed gives the same walls and lines on each run. Both also lie outside the room of
    // 1000 x 700, where the grid of cells must not lose them.
    random_source random(7);
    for (int i = 0; i < 400; ++i) {
        instance& w = create(random.chance(50) ? wall : corner_wall, {random.real(-100, 1100), random.real(-100, 800)});
        w.set_scale(random.real(0.5, 8), random.real(0.5, 8));
    }
    hit_list hits;
    for (int i = 0; i < 300; ++i) {
        const point from{random.real(-200, 1200), random.real(-200, 900)};
        // One line in five is exactly upright, a case where a slope cannot be divided by the
        // width.
        const point to =
            random.chance(20) ? point{from.x, random.real(-200, 900)} : point{random.real(-200, 1200), random.real(-200, 900)};
        // The yardstick asks each wall in turn and uses no cells.
        std::size_t expected = 0;
        for (const instance& w : each(wall))
            expected += touches_segment(w, from, to);
        hits_on_segment(from, to, wall, hits);
        CHECK(hits.size() == expected);
        CHECK(blocked(from, to, wall) == (expected > 0));
        CHECK(std::is_sorted(hits.begin(), hits.end(), [](const hit& a, const hit& b) { return a.distance < b.distance; }));
    }
}

TEST_CASE("a line to nowhere meets nobody, and takes no time")
{
    shape_world world;
    create(wall, {100, 100});
    for (const double x : {double(NAN), double(INFINITY), 1e300})
        CHECK(!blocked({50, 0}, {x, 0}, wall));
}

TEST_CASE("gaps, and a step around a corner")
{
    shape_world world;
    instance& walker = create(body, {80, 108});
    const instance& block = create(wall, {100, 100});
    CHECK(gap(walker, block) == 16);
    // 3 px to the right and 4 px below the corner at (116, 116) make 5.
    CHECK(gap(block.bounding_box(), point{119, 120}) == 5);
    CHECK(gap(block.bounding_box(), point{110, 110}) == 0);

    // The walker touches the block and its goal lies straight behind it, so the direct way is shut
    // and x can only pass 110 by a detour.
    walker.set_position({96, 108});
    for (int i = 0; i < 60; ++i)
        steer_step(walker, {140, 108}, 1, wall);
    CHECK(walker.x() > 110);  // it slid around the block
    CHECK(!overlap(walker, wall));
    // The walker's right edge is at 0.1, still in the room; at -4 it is at 0 and only touches.
    walker.set_position({-3.9, 10});
    CHECK(!outside_room(walker));
    walker.set_position({-4, 10});
    CHECK(outside_room(walker));
}
