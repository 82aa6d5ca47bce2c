/*
 * Paints plants, moss, rust and water on to a canvas that already shows a car. Several of the
 * functions look for filled pixels to find the car's surface, so the car has to be drawn first, at
 * the size and place their fixed coordinates expect. A season supplies the ramps, and its `meadow`
 * also chooses between fresh and dry variants. Patterns from hills() and speck() depend on place
 * and seed, while c.random() moves on with every call, so adding or reordering such calls changes
 * what comes after them. The larger gardens build on the smaller: at_rest() on rust and moss,
 * thicket_around_it() on the grass.
 */
#include "car_gardens.h"

#include "growth.h"
#include "shrubs.h"
#include "thicket_plants.h"
#include "weathering.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr ramp hedge = faded(moss, pine, 0.4), old_gold = faded(brass, olive, 0.35), dog_rose = faded(flesh, linen, 0.3),
               ox_eye = faded(brass, linen, 0.2);

// The first row below the picture: the lowest pixels of the car are in row car_foot - 1.
constexpr int car_foot = 32;

// Small blooms of 2 x 2 px with one lit pixel, where the list says.
void bloom(canvas& c, std::initializer_list<spot> places, const ramp& petals)
{
    for (const auto& [x, y] : places) {
        // Each call paints over part of the one before. What remains is step 6 at the upper left,
        // 5 at the upper right, 4 at the lower left and 3 at the lower right.
        c.box(int(x), int(y), 2, 2, petals[4]);
        c.box(int(x), int(y), 2, 1, petals[5]);
        c.set(int(x), int(y), petals[6]);
        c.set(int(x) + 1, int(y) + 1, petals[3]);
    }
}

void stalk(canvas& c, int x, int base, int high, const ramp& leaves)
{
    c.box(x, base - high, 1, high, leaves[3]);
    // Pairs of leaves every 4 px, the right one a pixel higher, with the tip left free. A stalk 11
    // high has pairs at 3 and 7, one 8 high only at 3.
    for (int up = 3; up < high - 2; up += 4) {
        c.box(x - 2, base - up, 2, 1, leaves[5]);
        c.box(x + 1, base - up - 1, 2, 1, leaves[3]);
    }
}

void mushroom(canvas& c, int x, int base, int width, const ramp& cap)
{
    // The cap adds three rows above the stem, the topmost a pixel shorter at each side. With width
    // 6 the stem is 3 high and the whole mushroom 6.
    const int high = width / 2, middle = x + width / 2;
    c.box(middle - 1, base - high, 2, high, linen[5]);
    c.box(middle, base - high, 1, high, linen[3]);
    c.box(x, base - high - 1, width, 1, cap[3]);
    c.box(x, base - high - 2, width, 1, cap[4]);
    c.box(x + 1, base - high - 3, width - 2, 1, cap[5]);
    c.set(x + 2, base - high - 3, linen[6]);
    c.set(x + width - 2, base - high - 2, linen[5]);
}

// Moss like velvet lies in ragged cushions on what faces the sky.
void velvet(canvas& c, const season& now)
{
    constexpr ramp deep = faded(moss, birch, 0.3), dry = faded(olive, brass, 0.25);
    // The search for the upper edge ends here, so a column where the car begins lower gets no
    // moss.
    constexpr int lowest = 22;
    constexpr double bare_below = 0.5;
    const ramp& leaves = now.meadow ? dry : deep;
    const canvas bare = c;
    for (int x = 2; x < 54; ++x) {
        int top = 0;
        while (top < lowest && !bare.filled(x, top))
            ++top;
        // Cushions grow where hills() rises above `bare_below`: 0.8 gives 14 * 0.3 = 4.2 px plus
        // the speck. Well below it the number is negative and the loop does not run.
        const int thick = top < lowest ? int(14 * (hills(x, 0, 6, c.seed() + 5) - bare_below) + 2 * speck(x, 0, c.seed())) : 0;
        // From the top down the steps get darker every two pixels, and the last one is always 3: a
        // cushion of 5 px has 5, 5, 4, 4, 3. As a tint it stays within the car's shape.
        for (int down = 0; down < thick; ++down)
            c.tint(x, top + down, leaves[down + 1 == thick ? 3 : 5 - down / 2], 0.9);
        // Flecks sit one pixel below the top, and only on cushions thick enough to hold them.
        if (thick > 2 && speck(x, 7, c.seed()) < 0.12)
            c.set(x, top + 1, (now.meadow ? now.blossoms : linen)[6]);
    }
}

// Rust has come up from the sills, in the tones of an evening sky. Tyres and panes stay dark.
void warm_rust(canvas& c)
{
    constexpr ramp warm = faded(rust, brass, 0.2);
    constexpr int painted = 200;  // the sum of red, green and blue
    for (int x = 2; x < 54; ++x) {
        // With hills() at 0.8 the rust is int(7.2) - 1 = 6 px high; low values give none.
        const int high = int(9 * hills(x, 9, 6, c.seed() + 6)) - 1;
        // It climbs from row 28 and gets fainter by 0.05 a pixel, from 0.6 to 0.35 at the sixth.
        // Pixels that are too dark are skipped one by one, so rust can go on above them.
        for (int up = 0; up < high; ++up)
            if (const rgba there = c.get(x, car_foot - 4 - up); there.r + there.g + there.b > painted)
                c.tint(x, car_foot - 4 - up, warm[up == high - 1 ? 5 : 4], 0.6 - 0.05 * up);
    }
}

}

// Leaves, young leaves, blossoms and the kind of meadow. The gardens take any meadow other than 0
// as dry, so summer has to keep 0.
const season summer{hedge, faded(birch, moss, 0.25), dog_rose, 0};
const season late_summer{faded(olive, moss, 0.3), old_gold, ox_eye, kinds_of_meadow - 1};

void moss_like_velvet(canvas& c, const season& now)
{
    velvet(c, now);
    lay_over(c, {1, 9, 2.4, 12}, now.leaves, nullptr);
}

void moss_and_mushrooms(canvas& c, const season& now)
{
    velvet(c, now);
    const ramp& cap = now.meadow ? wood : crimson;
    c.layer(bark[0], [&](canvas& caps) {
        for (const auto& [x, base, width] : {std::array{15, 10, 6}, {23, 11, 7}, {32, 10, 5}})
            mushroom(caps, x, base, width, cap);
    });
}

void nest_on_the_roof(canvas& c, const season&)
{
    constexpr ramp twigs = faded(bark, khaki, 0.4);
    c.layer(bark[0], [&](canvas& nest) {
        nest.disk(23, 6, 9.5, 4, twigs[2]);
        // The angle runs over half a circle, and as y points down, the twigs start along the lower
        // rim. The layer counts its random numbers from the start, so the nest depends on the seed
        // alone and takes none from c.
        for (int i = 0; i < 22; ++i) {
            const double way = 3.14 * (i + nest.random()) / 22, x = 23 + 9 * std::cos(way), y = 6 + 3.6 * std::sin(way);
            nest.line(x, y, x + nest.random(-5, 5), y + nest.random(-1, 1.5), twigs[i % 3 ? 3 : 5]);
        }
        // The order matters: the pale lining covers the inner ends of the twigs, the dark hollow
        // leaves a rim of it that is wider at the back, and the eggs lie on top.
        nest.disk(23, 4.6, 7, 2.2, twigs[5]);
        nest.disk(23, 4.8, 6, 1.8, bark[1]);
        for (const double x : {20.0, 23.5, 26.5}) {
            nest.disk(x, 4.2, 1.6, 1.6, linen[4]);
            nest.set(int(x) - 1, 3, linen[6]);
        }
    });
}

void climbers_at_the_tail(canvas& c, const season& now) { lay_over(c, {0, 22, 3, 17}, now.leaves, &now.blossoms); }

void climbers_at_the_nose(canvas& c, const season& now) { lay_over(c, {37, 55, 2.6, 13}, now.young_leaves, &linen); }

void roses_on_the_roof(canvas& c, const season& now) { lay_over(c, {3, 34, 3.4, 11}, now.leaves, &now.blossoms); }

// Bindweed hangs in thin strands from the bare frame of what has burnt.
void creeper_on_the_frame(canvas& c, const season& now) { lay_over(c, {4, 44, 1.1, 12}, now.young_leaves, &linen, 0.8); }

// Sunflowers have seeded themselves in the bed of a pick-up.
void flowers_in_the_bed(canvas& c, const season& now)
{
    c.layer(now.leaves[0], [&](canvas& plants) {
        // The foliage comes first, so that the stalks stand before it.
        foliage(plants, {{9, 18, 5, 3}, {17, 18, 6, 3}}, now.leaves, 0.2, 0.7);
        for (const auto& [x, high] : {std::pair{7, 11}, {19, 13}, {13, 15}, {23, 8}}) {
            stalk(plants, x, 19, high, now.leaves);
            // Two crossed boxes of 5 x 3 and 3 x 5 px make a head without corners, centred on (x,
            // top). The tallest stalk has top = 4, so its head begins in row 2 and leaves room for
            // the layer's edge.
            const int top = 19 - high;
            plants.box(x - 2, top - 1, 5, 3, brass[4]);
            plants.box(x - 1, top - 2, 3, 5, brass[4]);
            plants.box(x - 2, top - 1, 3, 1, brass[5]);
            plants.box(x - 1, top - 2, 2, 1, brass[5]);
            plants.box(x - 1, top - 1, 3, 3, bark[2]);
            plants.set(x - 1, top - 1, bark[4]);
        }
    });
}

// Rain has filled an open car, and water lilies live in it.
void pond_in_the_cabin(canvas& c, const season& now)
{
    // This canvas is only a mask; its white is never drawn.
    canvas pool(c.width(), c.height());
    pool.polygon({{14, 13}, {37, 13}, {39, 24}, {12, 24}}, white);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!pool.filled(x, y))
            return clear;
        // Pixels with nothing of the pool above or to the left form a dark edge, as if the car's
        // body threw its shade there.
        if (!pool.filled(x, y - 1) || !pool.filled(x - 1, y))
            return water[0];
        // Streaks 4 px long that move 2 px to the left with each row: columns 18 to 21 in row 14,
        // 16 to 19 in row 15.
        const int glint = (x + 2 * y) % 23;
        return glint < 4 && y < 21 ? lamp[5] : blue[y < 18 ? 4 : 3];
    });
    // The lighter disk is smaller and shifted to the upper left, which leaves a dark rim at the
    // lower right of each leaf.
    for (const auto& [x, y] : {spot{18, 17}, {25, 21}, {32, 17}, {16, 22}}) {
        c.disk(x, y, 3, 1.6, moss[3]);
        c.disk(x - 0.4, y - 0.4, 2.4, 1, moss[5]);
    }
    bloom(c, {{18, 15}, {31, 15}}, now.meadow ? ox_eye : linen);
    for (const int x : {11, 13, 15})  // reeds at its back
        c.line(x, 16, x - 2 + x % 3, 5 + x % 4, now.leaves[x % 2 ? 5 : 4]);
}

// The leaves of a maple that has gone since lie in drifts, thickest below the windscreen.
void leaves_on_the_roof(canvas& c, const season&)
{
    const std::array<rgba, 4> tones{old_gold[5], old_gold[4], mix(rust[4], old_gold[4], 0.4), old_gold[3]};
    const canvas bare = c;
    // Leaves are 2 x 1 px and laid like bricks: x starts at an even column, and odd rows are
    // shifted by one.
    for (const clump& drift : {clump{17, 9, 8, 3.4}, clump{38, 20, 7, 4}, clump{48, 15, 6, 3.4}, clump{6, 19, 4, 4}})
        for (int y = int(drift.y - drift.ry); y < drift.y + drift.ry; ++y)
            for (int x = int(drift.x - drift.rx) / 2 * 2 + y % 2; x < drift.x + drift.rx; x += 2) {
                // 0 at the middle of a drift and 1 at its rim. The speck adds up to a half, so the
                // inner half is closed and the rest thins out. Both pixels of a leaf must lie on
                // the car, or it would hang in the air.
                const double far = std::hypot((x + 1 - drift.x) / drift.rx, (y + 0.5 - drift.y) / drift.ry);
                if (bare.filled(x, y) && bare.filled(x + 1, y) && far + 0.5 * speck(x, y, c.seed()) < 1)
                    c.box(x, y, 2, 1, tones[std::size_t(4 * speck(x, y, c.seed() + 1))]);
            }
}

void high_grass(canvas& c, const season& now)
{
    const ramp& blades = blades_of_meadow(now.meadow);
    for (const auto& [x, high] : {std::pair{4, 17.0}, {9, 22.0}, {14, 15.0}, {52, 13.0}}) {
        draw_tussock(c, {double(x), car_foot - 1.0}, 6, high, blades, 0.62);
        // A pale ear on top of each tussock: for a height of 17 it covers rows 13 to 16.
        c.box(x, car_foot - 2 - int(high), 1, 4, khaki[5]);
        c.set(x + 1, car_foot - 1 - int(high), khaki[4]);
    }
}

void at_rest(canvas& c, const season& now)
{
    // Rust goes first, so that moss lies on top where the two meet.
    warm_rust(c);
    velvet(c, now);
    // Drawn before the choice below, so bare and overgrown cars use up the same first two random
    // numbers.
    const double reach = c.random(12, 20);
    if (c.random() < 0.5)  // the others stay bare, as a place of calm
        return;
    // The climber starts from one end of the car or the other and covers `reach` columns from
    // there.
    lay_over(c, c.random() < 0.5 ? climber{0, reach, 1.5, 20} : climber{55 - reach, 55, 1.5, 15}, now.leaves, nullptr);
}

namespace {

// A low, round plant that leans against a wheel: dark at its foot, with leaves that catch the light.
void cushion_at_a_wheel(canvas& c, double x, double wide, double high, const season& now)
{
    const double half = wide / 2;
    c.layer(now.leaves[0], [&](canvas& plant) {
        // Two low clumps side by side and a higher one between them. Its top is at 0.55 + 0.46 =
        // about 1 times `high` above the ground.
        foliage(plant,
            {{x - half * 0.5, car_foot - 0.3 * high, half * 0.6, 0.36 * high},
                {x + half * 0.5, car_foot - 0.26 * high, half * 0.6, 0.32 * high},
                {x, car_foot - 0.55 * high, half * 0.62, 0.46 * high}},
            now.leaves, 0.16, 0.92);
    });
}

}

// The car's own shade lies on the grass, and only its tips catch the light. Wherever a wheel has kept the wind off, something
// has taken root.
void grass_before_it(canvas& c, const season& now)
{
    constexpr rgba shade = mix(pine[0], water[1], 0.4);
    constexpr double at_the_tail = 9, at_the_nose = 47;
    const ramp& blades = blades_of_meadow(now.meadow);
    // Shade lies only on filled pixels and fades upwards: alpha 150 in the lowest row, then 120,
    // 90, 60 and 30.
    c.each(0, car_foot - 5, c.width(), 5,
        [&](int x, int y) { return c.filled(x, y) ? with_alpha(shade, 150 - 30 * (car_foot - 1 - y)) : clear; });
    canvas grass(c.width(), c.height(), c.seed());
    for (double x = 1; x < c.width(); x += c.random(2.4, 4)) {
        constexpr double bare_below = 0.36;  // between tufts, its edge lies in the shade
        // The denser the spot, the taller the tuft: with hills() at 0.6, dense is 0.24 and the
        // height 2 + 11 * 0.24 = 4.6 px. At or below `bare_below` there is a gap.
        if (const double dense = hills(x, 0, 9, c.seed() + 8) - bare_below; dense > 0)
            draw_tussock(grass, {x, car_foot - 1.0}, 5, 2 + 11 * dense, blades, 0.55 + 0.6 * dense);
    }
    c.draw(grass, 0, 0);
    // One end gets a plant, or in a fifth of the cases both. If `at_both` is false, exactly one of
    // the two conditions below holds, so no car goes without.
    const bool at_both = c.random() < 0.2, tail_first = c.random() < 0.5;
    if (at_both || tail_first)
        cushion_at_a_wheel(c, at_the_tail + c.random(-4, 4), c.random(10, 15), c.random(5, 8), now);
    if (at_both || !tail_first)
        cushion_at_a_wheel(c, at_the_nose + c.random(-4, 4), c.random(10, 15), c.random(5, 8), now);
    // Two to six flowers, drawn last so that neither grass nor cushions hide them.
    for (int flower = c.random_whole(2, 6); flower > 0; --flower)
        bloom(c, {{c.random(2, 52), car_foot - c.random(3, 7)}}, now.meadow ? now.blossoms : linen);
}

void thicket_around_it(canvas& c, const season& now)
{
    const bool is_dry = now.meadow != 0;
    // The grass goes first, so the large plant at one end stands before it.
    grass_before_it(c, now);
    draw_thicket_plant(
        c, is_dry ? thicket::dock : thicket::fern, {c.random() < 0.5 ? 5.0 : 51.0, car_foot}, {c.random(8, 12), 9});
}
