// What stands in and around the power plant's halls.

#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

namespace plant_fittings {

namespace {

void lamps(canvas& c, int x, int y, int across, int down)
{
    // The lamps are numbered row by row. With ten across, number 13 sits in column 3 of row 1, 12
    // pixels right and 3 down.
    for (int one = 0; one < across * down; ++one) {
        // One draw per lamp is compared with rising limits, so each share is the distance from the
        // limit before: 0.15 for fire, 0.15 for rot, 0.3 for linen and the rest for steel.
        const double fate = c.random();
        c.box(x + one % across * 4, y + one / across * 3, 2, 2,
            fate < 0.15      ? fire[4]
                : fate < 0.3 ? rot[5]
                : fate < 0.6 ? linen[4]
                             : steel[1]);
    }
}

void control_desk(canvas& c, int frame)
{
    cuboid(c, 1, 16, 46, 2, 12, paint);
    cuboid(c, 1, 29, 46, 10, 8, linen, 4);
    lamps(c, 4, 13, 10, 2);
    // The frame picks which of the three places has a lit screen; the other two get gauges. The
    // screen thus moves 14 pixels to the right from frame to frame.
    for (int place = 0; place < 3; ++place)
        if (place == frame)
            c.box(6 + place * 14, 5, 9, 5, lamp[4]);
        else
            gauge(c, 8 + place * 14, 6);
}

void mimic_panel(canvas& c, int frame)
{
    cuboid(c, 0, 43, 48, 4, 37, linen, 5);
    if (frame == 0) {  // the core, channel by channel
        // Every third row and column is ink, which leaves cells of two by two pixels. The tone is
        // drawn from the number of the cell, not of the pixel, so that a cell has a single colour.
        c.each(10, 9, 28, 28, [](int x, int y) {
            if (std::hypot(x - 24, y - 23) > 13.5)
                return clear;
            return x % 3 && y % 3 ? (speck(x / 3, y / 3, 1) < 0.4 ? violet[5] : steel[3]) : ink;
        });
        return;
    }
    c.box(3, 9, 42, 14, steel[2]);
    lamps(c, 5, 10, 10, 4);
    // The step grows with the frame: frame 1 has gauges at 7, 18, 29 and 40, frame 2 only at 7, 19
    // and 31.
    for (int x = 7; x < 42; x += 10 + frame)
        gauge(c, x, 29);
    c.box(3, 37, 42, 1, crimson[3]);
}

void switchgear(canvas& c, int frame)
{
    cuboid(c, 1, 41, 30, 6, 33, paint);
    c.box(16, 9, 1, 30, paint[1]);
    lamps(c, 4, 11, 3, 2);
    c.polygon({{9, 21}, {13, 29}, {5, 29}}, brass[5]);
    // Frame 0 is shut. Any other frame shows a dark opening, and only then does the loop below
    // draw its wires, which cross on their way down.
    c.box(19, 11, 9, 26, frame ? ink : paint[4]);
    for (int wire = 0; frame && wire < 3; ++wire)
        c.line(20 + wire * 3, 12, 26 - wire * 2, 38, wire == 1 ? crimson[4] : brass[4]);
    corrode(c, 1, 2, 30, 39, 0.15);
}

void grid_transformer(canvas& c, int frame)
{
    cuboid(c, 1, 59, 54, 6, 3, stone);
    cuboid(c, 6, 54, 44, 12, 22, frame ? olive : steel);
    for (int x = 9; x < 48; x += 3)
        c.box(x, 35, 1, 16, ink);
    // Each of the three columns has seven discs, from y = 5 to 23. As the step is odd, y % 2
    // changes each time and the two brick tones take turns.
    for (const int x : {14, 28, 42})
        for (int y = 5; y < 26; y += 3) {
            c.box(x - 1, y - 2, 2, 4, steel[2]);
            c.box(x - 3, y, 6, 2, brick[4 + y % 2]);
        }
    c.polygon({{28, 38}, {33, 47}, {23, 47}}, brass[5]);
    corrode(c, 6, 20, 44, 34, 0.2);
}

void rolled_cask(canvas& c, const ramp& colours)
{
    c.tube(1, 16, 19, 18, colours, 1, 5, false);
    for (const int band : {6, 13})
        c.tube(band, 16, 1, 18, colours, 1, 4, false);
    c.disk(18.5, 25, 4.5, 9, colours[5]);
    c.disk(18.5, 25, 3.3, 7.5, colours[3]);
    trefoil(c, 9, 25, 4);
    // The share of rust is fixed here; waste_cask passes on only the colours.
    corrode(c, 1, 16, 22, 18, 0.35);
}

// No two are in the same state. All stand on the same foot.
void waste_cask(canvas& c, int frame)
{
    // The order is that of the rows in looks below, as the frame serves as index there and is
    // compared with these names. A new state needs its row in the same place.
    enum state { whole, crushed, open, burst, rolled, overgrown };
    struct look {
        const ramp& colours;
        int sunk;  // pixels that it is lower than a whole one
        double rust_share;
    };
    // These are static because the rows of looks keep references to them and have to find them in
    // later calls.
    static constexpr ramp green = faded(paint, lamp, 0.4), red = faded(rust, crimson, 0.3);
    static const std::array looks{look{brass, 0, 0.15}, look{green, 7, 0.3}, look{red, 3, 0.6}, look{brass, 2, 0.3},
        look{green, 0, 0.35}, look{red, 5, 0.45}};
    const auto& [colours, sunk, rust_share] = looks[std::size_t(frame) % looks.size()];
    // A rolled cask leaves before anything upright is drawn, so sunk and rust_share of its row
    // have no effect.
    if (frame == rolled)
        return rolled_cask(c, colours);
    // The foot stays at 35 and only the height shrinks, so a damaged cask gets lower without
    // rising off the ground. The crushed one has sunk 7: its drum is 14 high and its lid lies at
    // 15.5.
    const double lid = 8.5 + sunk;
    drum(c, 1, 35, 22, 21 - sunk, colours);
    if (frame == open) {  // whatever was in it has gone
        c.disk(12, lid, 9, 4.4, ink);
        c.disk(12, lid + 1.5, 7.5, 2.6, rot[2]);
    }
    if (frame != overgrown)
        trefoil(c, 11, 23 + sunk / 2.0, 5);
    // Rust goes on before the slid lid, the crystal and the leaves, so that none of them is rusty.
    corrode(c, 1, 2, 22, 33, rust_share);
    if (frame == crushed) {  // its lid has slid aside
        c.disk(12, lid, 9, 4.2, ink);
        c.disk(8, lid - 1, 7.5, 3.6, colours[2]);
        c.disk(8, lid - 2, 7.5, 3.4, colours[5]);
    }
    if (frame == burst)  // by a crystal
        crystal_cluster(c, 13, 13, 12);
    if (frame == overgrown) {
        foliage(c, {{7, lid - 1, 6, 4.5}, {15, lid - 2, 6, 5}, {18, lid + 6, 4, 5}}, moss, 0.25, 0.9);
        // The limit falls from 0.95 at row 20 to about 0.33 at row 35, so moss gets denser towards
        // the foot. The test for filled pixels keeps it on the cask.
        c.each(1, 20, 22, 16, [&](int x, int y) {
            return c.filled(x, y) && hills(x, y, 5, c.seed()) > 0.95 - (y - 20) / 24.0 ? moss[x < 10 ? 4 : 3] : clear;
        });
    }
}

// x and foot say where a crystal stands on the canvas. A negative lean goes to the left, a
// positive one to the right.
struct shard {
    double x, foot, height, lean;
};
using growth = std::vector<shard>;  // those in front come last

// Each row is one frame of crystal_growth, which uses the frame as index without wrapping, so
// frames run from 0 to 5. The crystals are drawn in the order given here, and a later one covers
// those before it.
const growth growths[] = {
    {{14, 41, 20, -6}, {25, 41, 22, 6}, {20, 43, 34, 1}, {10, 44, 11, -5}, {29, 45, 12, 6}, {17, 46, 9, -2}},
    {{12, 42, 31, -5}, {20, 42, 24, 3}, {28, 43, 15, 6}, {8, 45, 12, -4}, {23, 46, 10, 2}},
    {{8, 41, 17, -4}, {15, 40, 24, -3}, {23, 40, 30, 2}, {31, 42, 20, 5}, {12, 45, 9, -3}, {20, 46, 13, 0}, {28, 46, 8, 4}},
    {{27, 42, 38, 4}, {19, 43, 20, -4}, {12, 44, 13, -6}, {33, 45, 12, 3}, {24, 46, 8, -1}},
    {{20, 42, 40, -2}, {12, 43, 16, -7}, {28, 43, 18, 7}, {16, 46, 11, -3}, {25, 46, 12, 3}},
    {{9, 43, 26, -2}, {30, 42, 28, 3}, {20, 43, 14, 0}, {14, 46, 9, -2}, {25, 46, 10, 3}, {34, 46, 7, 2}},
};

// The ground that a growth has burst open: rocks fill the box that stops people, from edge to edge, but their foot is uneven.
void burst_ground(canvas& c)
{
    constexpr ramp rocks = faded(stone, violet, 0.25);
    const double width = c.width() - 2, foot = c.height() - 1.5;
    const auto rock = [&](double x, double down, double wide, double high) {
        // The peak mostly falls left of the middle. The whole rock is filled first, then its left
        // face is lit and a dark line put down its right side, so the light comes from the left.
        const double left = x - wide / 2, right = x + wide / 2, top = down - high, peak = x + wide * c.random(-0.25, 0.1);
        c.polygon({{left, down - high * 0.55}, {peak, top}, {right, down - high * 0.5}, {right - 1.5, down - 0.5}, {x, down},
                      {left + 1.5, down - 1}},
            rocks[2]);
        c.polygon(
            {{left, down - high * 0.55}, {peak, top}, {peak + 1.5, top + high * 0.45}, {left + 2, down - high * 0.2}}, rocks[4]);
        c.line(left + 1, down - high * 0.55, peak, top, rocks[5]);
        c.line(right - 1, down - high * 0.45, right - 2, down - 1, rocks[1]);
    };
    // The rows go from back to front. The front one has five rocks instead of six, so that its
    // rocks do not stand right before those behind.
    for (const double behind : {7.0, 3.5, 0.0})
        for (int i = 0, count = behind > 0 ? 6 : 5; i < count; ++i) {
            // The bow is 0 in the middle and grows towards the ends: the first of five rocks has a
            // share of 0.1 and is moved back by about 2.2 pixels.
            const double share = (i + 0.5) / count, bow = 3.4 * std::pow(2 * share - 1, 2);  // its ends lie farther back
            rock(1 + width * share, foot - behind * 0.8 - bow + c.random(-1.4, 0.6), c.random(7, 10.5), c.random(5, 8));
        }
}

// What has broken off it lies before the rocks.
void broken_pieces(canvas& c)
{
    const double foot = c.height() - 2;
    // The pieces lie near the two ends, which leaves the middle free. The last argument differs
    // between the left and the right one.
    for (const double x : {8.0, 31.0})
        fallen_splinter(c, {x + c.random(-4, 4), foot - c.random(1, 3)}, 1, x > 20);
}

// A young crystal leans outwards at each end. They are darker than those in the middle, which lead.
void young_crystals(canvas& c, double foot)
{
    constexpr ramp colours = faded(amethyst, violet, 0.5);
    for (const int side : {-1, 1})
        crystal(c, c.width() / 2.0 + side * c.random(13, 16), foot + c.random(-2, 0), c.random(7, 10), 4, side * 1.5, colours,
            c.random());
}

void crystal_growth(canvas& c, int frame)
{
    // The order is that of depth: the ground, the young crystals at its ends, the growth itself
    // and last the pieces before it. All of them draw from the same random numbers of the canvas,
    // so another call in between changes what comes after.
    burst_ground(c);
    young_crystals(c, 44);
    // Width follows height: a crystal of 20 is 6.8 wide, one of 40 is 11.2.
    for (const shard& s : growths[frame])
        crystal(c, s.x, s.foot, s.height, 2.4 + s.height * 0.22, s.lean, amethyst, c.random());
    broken_pieces(c);
}

// Measures are for a canvas 38 pixels wide, and size scales them. The forms share these parameters
// so that crystal_flowers can keep them in one array.
void crystal_star(canvas& c, double size) { crystal_flower(c, {18 * size, 12 * size}, 17 * size, 7, c.random(0, 1.2)); }

// Short blades stand around a hollow, which glows.
void crystal_geode(canvas& c, double size)
{
    const double x = 19 * size, y = 13 * size;
    crystal_flower(c, {x, y}, 17 * size, 13, c.random(0, 1));
    // The disks shrink one inside the other and cover the inner ends of the blades. Their middle
    // moves down step by step, so the near wall of the hollow looks thinner than the far one.
    c.disk(x, y, 10.5 * size, 6.5 * size, amethyst[5]);
    c.disk(x, y + 0.5, 9.5 * size, 5.7 * size, amethyst[0]);
    c.disk(x, y + 1.5 * size, 8 * size, 4.2 * size, amethyst[2]);
    c.disk(x + 1, y + 2 * size, 5 * size, 2.4 * size, amethyst[4]);
    c.disk(x + 1, y + 2 * size, 2.4 * size, 1.1 * size, amethyst[6]);
}

// What is left of one that has crumbled.
void crystal_splinters(canvas& c, double size)
{
    fallen_splinter(c, {15 * size, 14 * size}, 0, false);
    fallen_splinter(c, {24 * size, 18 * size}, 0, true);
}

// The crystal flowers in the ash. One walks over it, so that it lies flat and has neither an outline nor a shadow, while the
// growths that stop people are tall and break the ground. Some have crumbled and the second half has gone out but for its core,
// so that the others stand out.
void crystal_flowers(canvas& c, int frame)
{
    constexpr std::array forms{crystal_star, crystal_splinters, crystal_geode, crystal_splinters};
    constexpr rgba dead = mix(stone[3], violet[2], 0.4);
    // Frames 0 to 3 are alive, and frames 4 to 7 repeat the same four forms gone out.
    const bool has_gone_out = frame >= int(forms.size());
    // The flower gets a canvas of its own, with the same seed, so that the loop below can tint
    // just the pixels that belong to it.
    canvas flower(c.width(), c.height(), c.seed());
    forms[std::size_t(frame) % forms.size()](flower, c.width() / 38.0);
    const double size = c.width() / 38.0, core = 3.5 * size;
    if (has_gone_out)
        for (int y = 0; y < c.height(); ++y)
            for (int x = 0; x < c.width(); ++x)
                if (flower.filled(x, y))
                    flower.tint(x, y, dead, std::hypot(x - 18 * size, 1.4 * (y - 12 * size)) < core ? 0.25 : 0.68);
    c.draw(flower, 0, 0, has_gone_out);
}

// One still hangs straight. Another is torn down to a strip, the third hangs by a corner.
void watcher_shrine(canvas& c, int frame)
{
    // The banner is drawn aside, since frame 0 takes it whole and frame 1 only parts of it. Frame
    // 2 draws its own cloth.
    canvas cloth(c.width(), c.height(), c.seed());
    watcher_banner(cloth, 6, 3, 30);
    c.box(15, 1, 2, 36, bark[4]);
    if (frame == 0)
        c.draw(cloth, 0, 0);
    if (frame == 1)
        for (int x = 4; x < 28; ++x) {
            // Columns 4 to 11 keep 35 rows, which makes the strip. The others end early at a
            // ragged edge: noise of 0.5 gives 11, so rows 0 to 15 remain.
            const int left = x < 12 ? 30 : 7 + int(9 * hills(x, 0, 3, 71));
            for (int y = 0; y < 5 + left; ++y)
                c.set(x, y, cloth.get(x, y));
        }
    if (frame == 2) {
        c.box(4, 3, 24, 2, steel[4]);
        for (int y = 0; y < 33; ++y)
            for (int x = 0; x < 17; ++x)
                if (x <= 3 + y / 2 && x + 2 > y / 4)
                    c.set(7 + x - y / 5, 5 + y, violet[(x + y / 6) % 6 == 5 ? 1 : x < 3 + y / 8 ? 3 : 2]);
        c.disk(8, 25, 3, 5, linen[4]);
        c.disk(8, 26, 1, 2, violet[4]);
    }
    cuboid(c, 1, 47, 30, 7, 7, stone, 4);
    // Frame 0 has six stubs, each with a flame right on top; the others have three and no flame.
    // The remainder of x varies their height by up to two pixels.
    for (int x = 4; x < 30; x += frame == 0 ? 5 : 9) {
        c.box(x, 33 + x % 3, 2, 4, linen[5]);
        if (frame == 0)
            c.box(x, 31 + x % 3, 2, 2, fire[5]);
    }
}

void warning_post(canvas& c, int)
{
    c.box(7, 12, 2, 15, steel[4]);
    c.box(1, 1, 14, 14, brass[4]);
    trefoil(c, 8, 8, 6.5);
}

void plant_stele(canvas& c, int)
{
    cuboid(c, 1, 55, 94, 8, 4, stone);
    cuboid(c, 4, 48, 88, 4, 20, linen);
    lettering(c, 56, 33, "ZAZUZ AES", crimson[3], 2);
    c.polygon({{5, 48}, {9, 2}, {16, 10}, {18, 48}}, linen[5]);
    c.ball(13, 9, 5, 5, brass, 0.4, 1);
    // The streaks come last, so that they run over the letters as well.
    streaks(c, 4, 28, 88, 20, stone[2], 0.2, 1);
}

}

void draw(album& art)
{
    draw_props(art,
        {{"s_control_desk", control_desk}, {"s_mimic_panel", mimic_panel}, {"s_switchgear", switchgear},
            {"s_grid_transformer", grid_transformer}, {"s_waste_cask", waste_cask}, {"s_crystal_growth", crystal_growth},
            {"s_watcher_shrine", watcher_shrine}, {"s_warning_post", warning_post}, {"s_plant_stele", plant_stele}});
    // Both sprites come from one function, which takes its scale from the width of the canvas it
    // is given.
    art.draw("s_crystal_shards", crystal_flowers);
    art.draw("s_crystal_flowers", crystal_flowers);
}

}
