// What is left of houses. In towns it lies about in heaps of broken concrete and bricks; in wild land, boulders have come out of
// the ground in its place. It stops whoever walks into it, so it covers its box to the edges.

#include "album.h"
#include "boulders.h"
#include "clutter.h"
#include "outcrops.h"
#include "shrubs.h"
#include "weathering.h"

namespace {

constexpr ramp concrete = shaded(faded(stone, khaki, 0.42), 0.5), painted = faded(concrete, paint, 0.4),
               old_brick = faded(brick, rust, 0.15), iron = faded(rust, stone, 0.25);

using enum boulder_form;
const piles heaps{
    .narrow{
        {{0.2, 0.42, 0.8, 0.4, slab}, {0, 0.74, 0.84, 0.46, slab}, {0.24, 0.99, 0.76, 0.38, block}, {0, 0.99, 0.36, 0.22, block}},
        {{0, 0.5, 0.86, 0.48, slab}, {0.4, 0.72, 0.6, 0.36, block}, {0, 0.99, 0.9, 0.42, slab}},
        {{0.1, 0.64, 0.9, 0.62, slab}, {0, 0.9, 0.56, 0.36, block}, {0.42, 0.99, 0.58, 0.36, block}},
    },
    .low{
        {{0.3, 0.84, 0.7, 0.84, plate}, {0, 1, 0.6, 0.74, plate}, {0.56, 1, 0.4, 0.5, block}},
        {{0, 0.96, 0.56, 0.9, block}, {0.4, 1, 0.6, 0.8, plate}},
        {{0, 0.76, 0.6, 0.76, plate}, {0.36, 0.98, 0.64, 0.86, plate}, {0.04, 1, 0.42, 0.5, block}},
    },
    .broad{
        {{0, 0.66, 1, 0.64, plate}, {0, 1, 0.64, 0.54, plate}, {0.52, 1, 0.48, 0.42, block}},
        {{0, 0.6, 0.62, 0.56, block}, {0.3, 0.86, 0.7, 0.7, plate}, {0, 1, 0.7, 0.46, plate}},
        {{0.1, 0.8, 0.9, 0.8, plate}, {0, 1, 0.5, 0.44, block}, {0.46, 1, 0.54, 0.36, plate}},
    },
    .high{
        {{0.1, 0.56, 0.9, 0.54, slab}, {0, 0.8, 0.6, 0.42, slab}, {0.44, 0.92, 0.56, 0.4, block}, {0, 0.99, 0.52, 0.26, block}},
        {{0, 0.5, 0.7, 0.46, slab}, {0.4, 0.66, 0.6, 0.44, block}, {0, 0.94, 0.94, 0.46, slab}, {0.6, 1, 0.4, 0.22, block}},
        {{0.06, 0.72, 0.94, 0.72, slab}, {0, 1, 0.56, 0.36, block}, {0.5, 0.98, 0.5, 0.4, slab}},
        {{0, 0.42, 0.66, 0.4, block}, {0.34, 0.58, 0.66, 0.42, slab}, {0, 0.84, 0.7, 0.46, slab}, {0.3, 1, 0.7, 0.34, block}},
    },
};

// Mortar between the courses of whatever is there.
void lay_in_courses(canvas& c)
{
    constexpr int high = 3, wide = 6;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            c.tint(x, y, old_brick[1], y % high == 0 || (x + y / high % 2 * wide / 2) % wide == 0 ? 0.45 : 0);
}

void draw_pipe(canvas& c)
{
    const int wide = c.width() - 6, high = c.height() - 6;
    const double half = high / 2.0, middle = 4 + half;
    c.layer(concrete[1], [&](canvas& one) {
        one.tube(1, 4, wide, high, concrete, 2, 5, false);
        one.box(c.random_whole(8, 16), 4, 1, high, concrete[2]);
        one.disk(wide + 1, middle, 4, half, concrete[5]);
        one.disk(wide + 1.4, middle, 2.4, half - 2, concrete[0]);
    });
}

// Bars that held the concrete together stick out where it broke.
void bare_bars(canvas& c)
{
    const canvas bare = c;
    for (int x = 3 + c.random_whole(0, 3); x < c.width() - 4; x += c.random_whole(5, 14)) {
        int top = 0;
        while (top < c.height() / 2 && !bare.filled(x, top))
            ++top;
        const int bent = x % 2 ? 1 : -1, long_ones = std::min(top, 4);
        c.line(x, top + 1, x, top + 2 - long_ones, iron[3]);
        c.set(x + bent, top + 1 - long_ones, iron[5]);
    }
}

void draw_heap(canvas& c, int variant, bool of_bricks)
{
    const rock_surface surface{of_bricks ? old_brick : variant % 3 == 1 ? painted : concrete, moss, 0.3};
    draw_pile(c, heaps.that_fit(c), variant, surface);
    if (of_bricks)
        lay_in_courses(c);
    else if (variant / 2 % 2 && c.width() > c.height())  // others would seem to stand
        draw_pipe(c);
    else
        bare_bars(c);
    if (!of_bricks)
        crack(c, c.width() * 0.4, c.height() * 0.2, c.random(0, 3), c.height() / 3, concrete[2], c.seed());
}

void grow_crystals(canvas& c)
{
    const double w = c.width(), h = c.height(), x = w * c.random(0.42, 0.58), size = w > h ? 12 : w < 20 ? 13 : 20;
    const double foot = h - (w > h ? 3 : h * 0.2);
    c.disk(x, foot, size * 0.42, 2.5, stone[0]);
    crystal_cluster(c, x, foot, size);
}

// Every other picture of concrete has a crystal.
void draw_rubble(album& art, const std::string& name, bool is_brick)
{
    constexpr int looks = 4, in_green = 1, in_a_meadow = 3;  // see `let_overgrow`
    const int states = is_brick ? 1 : 2, variants = states * forms_of_outcrop;
    const bool has_idol = name == "s_brick_1x2";
    const auto draw = [=](canvas& c, int frame) {
        const int look = frame / variants, variant = frame % variants, form = variant / states;
        const bool has_crystals = !is_brick && variant % 2 == 0;
        if (look > 0) {
            const ramp& growth =
                look == in_a_meadow ? blades_of_any_meadow() : blades_of_meadow(look == in_green ? 1 : kinds_of_meadow - 1);
            draw_rock_of_wild_land(
                c, has_idol && look == in_green && form == forms_of_outcrop - 1 ? idol : form, growth, has_crystals);
            return;
        }
        draw_heap(c, form, is_brick);
        recede(c, 0.1);
        if (has_crystals)
            grow_crystals(c);
        sink_in(c, 6);
    };
    art.draw(name, draw).count(looks * variants);
}

}

void rubble(album& art)
{
    for (const char* name : {"s_concrete_32x16", "s_concrete_16x32", "s_concrete_32x48"})
        draw_rubble(art, name, false);
    for (const char* name : {"s_brick_2x1", "s_brick_1x2", "s_brick_2x2"})
        draw_rubble(art, name, true);
}
