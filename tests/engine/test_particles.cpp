/*
 * Steps particle systems frame by frame and checks the particles' places, counts and lives against
 * numbers worked out by hand, then records what drawing them would put on the screen. Where chance
 * plays a part, the checks use wide bounds or means over many particles. The game's random
 * numbers, the recording and the list of pictures by depth are shared beyond a single system, so
 * tests seed, switch off or compare them as a whole.
 */
#include "engine/off_screen.h"

#include "core/random.h"
#include "engine/effects/particles.h"
#include "engine/graphics/recording.h"

namespace {

void steps(particle_system& system, int count)
{
    for (int i = 0; i < count; ++i)
        system.step();
}

}

TEST_CASE("particles live and start within their ranges, and leave the game's random numbers alone")
{
    game_random().seed(5);
    // What the game's source must give next if nobody draws from it; a single number taken by the
    // system would make the last check fail.
    const auto next = random_source(5).next();
    particle_system system;
    // The range of directions runs across 0, from 355 up to 5, so it is ten degrees wide and not
    // 350.
    system.create({.life = {5, 10}, .size = {1, 2}, .speed = {2, 3}, .direction = {355, 5}}, {}, 300);
    for (const auto& p : system.particles()) {
        CHECK(std::abs(angle_difference(p.direction, 0)) <= 5);
        CHECK((p.speed >= 2 && p.speed <= 3 && p.size >= 1 && p.size <= 2));
    }
    // A particle of life n is gone after n steps: all are left after 4, those that live longer
    // than 7 after 7, and none after 10.
    steps(system, 4);
    CHECK(system.count() == 300);
    steps(system, 3);
    CHECK((system.count() > 50 && system.count() < 250));
    steps(system, 3);
    CHECK(system.count() == 0);
    CHECK(game_random().next() == next);
}

TEST_CASE("particles slow down to a stop, fall and turn")
{
    particle_system system;
    // Returns a copy, since the next call clears the system. The particle must still be alive
    // after the given frames, or front() has nothing to return.
    const auto place_after = [&](const particle_type& type, int frames) {
        system.clear();
        system.create(type, {100, 100});
        steps(system, frames);
        return system.particles().front();
    };
    // The third number is the change per step, applied after the move. Speed stops at 0, so the
    // other 16 frames don't carry the particle back.
    CHECK(place_after({.speed = {2, 2, -0.5}}, 20).x == doctest::Approx(105));  // 2 + 1.5 + 1 + 0.5
    // 90 degrees points up, where y gets smaller.
    CHECK(place_after({.speed = 1, .direction = 90}, 10).y == doctest::Approx(90));
    CHECK(place_after({.gravity = 0.5}, 4).y == doctest::Approx(103));                       // 0 + 0.5 + 1 + 1.5
    CHECK(place_after({.speed = 1, .direction = {0, 0, 90}}, 4).x == doctest::Approx(100));  // once around a square
    // 1 - 9 * 0.3 is below zero, but the size shown ends at 0.
    CHECK(place_after({.size = {1, 1, -0.3}}, 9).shown_size == 0);
    CHECK(place_after({.size = {1, 1, 0, 0.25}}, 50).size == 1);  // wiggles don't add up
}

TEST_CASE("emitters keep to their region and spread")
{
    particle_system system;
    const auto mean_distance = [&](emitter_shape shape, emitter_spread spread) {
        system.clear();
        const particle_emitter emitter{
            .x_minimum = 90, .x_maximum = 110, .y_minimum = 190, .y_maximum = 210, .shape = shape, .spread = spread};
        system.burst(emitter, {}, 1000);
        double sum = 0;
        for (const auto& p : system.particles()) {
            const double x = std::abs(p.x - 100) / 10, y = std::abs(p.y - 200) / 10;
            // How far out a particle lies in the measure of its shape: 0 in the middle, 1 on the
            // edge. At (105, 190) x is 0.5 and y is 1, which is 1 for a rectangle, but 1.12 for an
            // ellipse and so outside.
            const double reach = shape == emitter_shape::ellipse ? std::hypot(x, y)
                : shape == emitter_shape::diamond                ? x + y
                                                                 : std::max(x, y);
            CHECK(reach <= 1.0001);
            sum += reach;
        }
        return sum / 1000;
    };
    for (const auto shape : {emitter_shape::rectangle, emitter_shape::ellipse, emitter_shape::diamond, emitter_shape::line}) {
        const double even = mean_distance(shape, emitter_spread::linear);
        // Gaussian crowds towards the middle and inverse towards the edge. The margins keep the
        // scatter of 1000 particles from deciding.
        CHECK(mean_distance(shape, emitter_spread::gaussian) < even - 0.1);
        CHECK(mean_distance(shape, emitter_spread::inverse) > even + 0.05);
    }
}

TEST_CASE("a count below zero is a chance, streams and children go on by themselves")
{
    particle_system system;
    // -10 means one chance in ten, so about 200 of 2000 calls make a particle.
    for (int i = 0; i < 2000; ++i)
        system.create({}, {}, -10);
    CHECK((system.count() > 130 && system.count() < 270));

    system.clear();
    particle_emitter& emitter = system.add_emitter();
    emitter.streamed = std::make_shared<particle_type>(particle_type{.life = 1000});
    emitter.stream_count = 3;
    steps(system, 5);
    CHECK(system.count() == 15);

    // Stopped first, or the stream would add to the count below.
    emitter.stream_count = 0;
    system.clear();
    const auto smoke = std::make_shared<particle_type>(particle_type{.life = 100});
    // The parent leaves one child in each of its 5 steps, the last included, and 10 at its death.
    // It is gone itself, so 5 + 10 remain.
    system.create({.life = 5, .each_step = smoke, .at_death = smoke, .each_step_count = 1, .at_death_count = 10}, {});
    steps(system, 5);
    CHECK(system.count() == 15);
}

TEST_CASE_FIXTURE(off_screen, "colours pass over the life; a changed type counts for those born later")
{
    particle_type type{.life = 100, .colours = {rgb(0, 0, 0), rgb(200, 0, 0), rgb(200, 100, 0)}, .alphas = {1, 0}};
    particle_system system;
    system.create(type, {});
    type.colours = rgb(0, 0, 255);
    system.create(type, {});

    record_drawing(true);
    struct {
        // Three colours split the life of 100 into two halves. Frame 25 is halfway to the first
        // red, frame 50 is on it, and frame 75 is halfway to a green of 100. The second particle
        // has one colour and stays blue.
        int frames;
        int red, green;
    } const cases[] = {{25, 100, 0}, {25, 200, 0}, {25, 200, 50}};
    for (const auto& c : cases) {
        steps(system, c.frames);
        forget_recorded();
        system.draw();
        REQUIRE(recorded().size() == 2);
        CHECK(recorded()[0].tint == rgb(c.red, c.green, 0));
        CHECK(recorded()[1].tint == rgb(0, 0, 255));
    }
    CHECK(recorded()[0].alpha == doctest::Approx(0.25));

    // From dense_from on, particles share the strength of one. A thousand of them get about 0.001
    // each, less than one step of an 8-bit colour.
    system.dense_from = 1;
    while (system.count() < 1000)
        system.create(type, {});
    forget_recorded();
    system.draw();
    CHECK(recorded().empty());  // what is too faint to see takes no time
    record_drawing(false);
}

TEST_CASE_FIXTURE(off_screen, "particles that share the strength of one also do so while only their edges are in view")
{
    particle_system system;
    system.dense_from = 1;
    const rectangle view = visible_area();
    // The centres lie 4 pixels left of the view and only the edges reach in. All ten must still be
    // counted, for a share of 1 / 10.
    system.create({.life = 100}, {view.left - 4, view.top}, 10);
    record_drawing(true);
    system.draw();
    REQUIRE(recorded().size() == 10);
    CHECK(recorded()[0].alpha == doctest::Approx(0.1));
    record_drawing(false);
}

TEST_CASE("types that change all the time leave nothing behind, also in a system that never empties")
{
    particle_system system;
    particle_type type{.life = 10};
    // Every round brings a type never seen before. If each kept a number of its own, the last
    // course would be near 2000; staying below 100 shows that old ones are used again.
    for (int i = 0; i < 2000; ++i) {
        type.x_scale = 1 + i;
        system.create(type, {});
        system.step();
    }
    // The newest has made 1 step and the oldest 9; the one with 10 has just died.
    CHECK(system.count() == 9);
    CHECK(system.particles().back().course < 100);
}

TEST_CASE("systems are drawn deepest first, the older first at one depth")
{
    particle_system near(-10), far(50), also_near(-10);
    // A reference to the live list, so it shows the new order after set_depth. Comparing it whole
    // needs a list without pictures from elsewhere.
    const auto& pictures = depth_pictures();
    CHECK(pictures == std::vector<depth_picture*>{&far, &near, &also_near});
    far.set_depth(-20);
    CHECK(pictures == std::vector<depth_picture*>{&near, &also_near, &far});
}
