// Text and particles, without a device: what they cost the processor.

#include "engine/effects/particles.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/surfaces.h"
#include "engine/text/text_layout.h"
#include "measure.h"

#include <string>

namespace {

// Measures laying out a text, drawing it with an outline, and moving and drawing particles. Each
// text figure comes from 1,000 repetitions in a run, so milliseconds times 1,000 over times gives
// microseconds for one. Fonts have to be started and a surface set as target before any part runs.
// The drawing parts end each run with clear_target, so that queued work is paid for within the run
// that caused it.
constexpr int times = 1000;
const std::string sentence = "The train leaves at dawn; whoever is not aboard stays here.";

void layouts()
{
    // Counts on through all runs, so no text comes twice and none can be found among layouts made
    // before.
    int number = 0;
    const double fresh = median_milliseconds([&] {
        for (int i = 0; i < times; ++i)
            lay_out_text(sentence + std::to_string(++number), {.wrap_width = 200});
    });
    const double known = median_milliseconds([&] {
        for (int i = 0; i < times; ++i)
            lay_out_text(sentence, {.wrap_width = 200});
    });
    print_figure("engine.text.new_layout", fresh * 1000 / times, "us for 60 letters");
    print_figure("engine.text.known_layout", known * 1000 / times, "us");
}

// Nine draws of a text are what the interface asks for all the time.
void outlines()
{
    const text_options outlined{.outline = 1};
    const double once = median_milliseconds([&] {
        for (int i = 0; i < times; ++i)
            draw_text({10, 10}, sentence, outlined);
        clear_target(0);  // sends off what is queued
    });
    print_figure("engine.text.outlined", once * 1000 / times, "us to draw 60 letters with an outline");
}

void particles()
{
    particle_system system;
    // The long life outlasts the measured steps, which keeps the number at 5,000, and the tiny
    // speed keeps the particles about where they were born.
    const particle_type spark{.shape = particle_shape::explosion,
        .life = 1000000,
        .size = {0.1, 0.2},
        .speed = {0, 0.01},
        .direction = {0, 360, 0, 3},
        .orientation = {0, 360},
        .colours = {0xffffff, 0x00a0ff, 0x0000ff},
        .alphas = {1, 0.25}};
    const particle_emitter everywhere{.x_maximum = 480, .y_maximum = 270};
    system.burst(everywhere, spark, 5000);
    print_figure("engine.particles.step", median_milliseconds([&] { system.step(); }), "ms for 5,000");
    print_figure("engine.particles.draw", median_milliseconds([&] {
        system.draw();
        clear_target(0);
    }),
        "ms for 5,000, nothing rasterised");
}

}

int main()
{
    begin_benchmark();
    start_up_fonts();
    const owned_surface screen(create_surface(480, 270));
    // Declared after the surface, so it ends before the surface is released.
    const target_scope target(screen);
    layouts();
    outlines();
    particles();
}
