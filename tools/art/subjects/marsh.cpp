// The swamp: what its fishermen left, the sewer's mouth, what grows near the crystal, and the mist.

#include "album.h"
#include "clutter.h"
#include "ironwork.h"
#include "masonry.h"
#include "weathering.h"

namespace marsh {

namespace {

// The subjects that use this call it last, once all their shapes are drawn.
void edge(canvas& c) { c.outline(bark[0]); }

// The last frame lies keel up.
void rowing_boat(canvas& c, int frame)
{
    // The frame picks the ramp: 0 is paint, 1 wood, 2 bark. A fourth frame would need a fourth
    // ramp here.
    const ramp& hull = *std::array{&paint, &wood, &bark}[std::size_t(frame)];
    for (int x = 1; x < 47; ++x) {
        // Half the hull's width in this column. The smallest term rules, so the right end narrows
        // to a point, the left stays blunt and 1 caps the middle: x = 1 gives 5, x = 9 to 27 give
        // 7, x = 46 gives 1. The loop stops before 47, where the width would reach 0.
        const int half = int(7.4 * std::sqrt(std::min({(47 - x) / 22.0, 0.55 + x / 24.0, 1.0})));
        // Four rows more than the open top needs. Those below 9 + half show the near side of the
        // hull.
        c.each(x, 9 - half, 1, 2 * half + 5, [&](int, int y) {
            const int from_keel = std::abs(y - 9);
            if (frame == 2)
                return hull[y == 8 ? 5 : y % 3 == 0 ? 2 : y < 12 ? 4 : 3];
            if (y > 9 + half)
                return hull[y % 2 ? 3 : 2];
            if (from_keel >= half - 1 || x < 3)
                return hull[5];
            // Benches cross at x = 10 to 13, 24 to 27 and 38 to 41. Between them, the two rows
            // below the far rim lie in shadow, and the rest is water. With half = 7 the rim takes
            // rows 2 and 3, the shadow rows 4 and 5.
            return x % 14 > 9 ? wood[4] : y < 11 - half + 2 ? bark[1] : water[3];
        });
    }
    ivy(c, 0, 8, 48, 14, moss, 0.5);
    recede(c, 0.2);
    edge(c);
}

// Of the net only rags are left, between which one walks through.
void net_rack(canvas& c, int frame)
{
    c.each(4, 5, 40, 24, [&](int x, int y) {
        // The noise is read at one fixed row, so each column of net has a single depth. A value of
        // 0.5 lets it hang to row 12, as 26 * 0.25 + 6 = 12.5; below about 0.21 nothing hangs.
        const bool hangs = y < 26 * (hills(x, 0, 8, c.seed()) - 0.25) + 6;
        return hangs && ((x + y) % 4 == 0 || (x - y + 32) % 4 == 0) ? khaki[4 - (y > 12)] : clear;
    });
    for (const int x : {2, 44})
        c.tube(x, 1, 2, 31, bark, 2, 4);
    c.tube(0, 3, 48, 1, bark, 3, 4, false);
    // Each frame shifts the floats by three pixels: frame 0 has them at 9, 19, 29 and 39, frame 1
    // at 12, 22 and 32.
    for (int x = 9 + frame * 3; x < 42; x += 10)
        c.ball(x, 8, 2, 2, rust, 0.5, 0.9);
}

void culvert(canvas& c, int)
{
    c.each(1, 1, 94, 54, [&](int x, int y) {
        // Noise frays the rim of the ellipse. Its seed is fixed, so the bank keeps its shape
        // whatever seed the canvas has.
        const bool on_bank = std::hypot((x - 48) / 47.0, (y - 48) / 46.0) + 0.08 * hills(x, y, 5, 2) < 1.03;
        // The bank darkens towards the lower right. Halving x and y makes the specks two pixels
        // wide, and the clamp keeps to tones 1 to 4.
        return on_bank ? moss[std::clamp(int(4.6 - x / 50.0 - y / 40.0 + speck(x / 2, y / 2, 3)), 1, 4)] : clear;
    });
    c.polygon({{6, 55}, {22, 20}, {74, 20}, {90, 55}}, stone[3]);
    cuboid(c, 22, 55, 52, 5, 36, stone);
    streaks(c, 10, 20, 76, 34, moss[1], 0.6, c.seed());
    // The black disk is three pixels smaller each way, which leaves this one showing as a ring.
    c.disk(48, 39, 17, 16, stone[5]);
    c.disk(48, 39, 14, 13, ink);
    c.box(41, 48, 14, 7, rot[2]);
    c.box(44, 49, 3, 6, rot[4]);
    // The outer bars are shorter, to stay inside the round mouth: the middle one covers rows 28 to
    // 50, the one at 38 only rows 30 to 47.
    for (int x = 38; x < 60; x += 5)
        c.box(x, 28 + std::abs(x - 48) / 4, 1, 23 - std::abs(x - 48) / 2, rust[3]);
    ivy(c, 0, 12, 96, 30, pine, 0.4);
    edge(c);
}

// The foot stays at x, and lean is the shift to the side for each row above it. With 16 rows and a
// lean of 0.13 the top ends about two pixels off.
void cross(canvas& c, int x, int top, int foot, int arm, double lean, const ramp& colours)
{
    const auto bar = [&](int y, int half, int tilt) {
        const double middle = x + lean * (foot - y);
        c.line(middle - half, y - tilt, middle + half, y + tilt, colours[4], 2);
    };
    c.line(x, foot, x + lean * (foot - top), top, colours[3], 2);
    // The lower bar is half as long and slopes down to the right. From row 3 to row 19 the bars
    // sit at rows 7 and 12.
    bar(top + (foot - top) / 4, arm, 0);
    bar(top + (foot - top) * 3 / 5, arm / 2, 1);
}

void grave(canvas& c, int frame)
{
    c.ball(8, 18.5, 8, 5, frame % 2 ? moss : earth, 0.2, 0.6);
    if (frame < 3) {
        cross(c, 8, 3, 19, 4, (frame - 1) * 0.13, frame == 1 ? paint : bark);
    } else if (frame == 3) {
        // The slab covers the ball from row 9 down, so only a rounded top is left of it.
        c.ball(8, 9, 5, 4, stone, 0.5, 0.8);
        side_box(c, 3, 9, 10, 11, stone);
        c.box(5, 11, 6, 1, stone[2]);
        c.box(5, 14, 4, 1, stone[2]);
    } else {
        c.polygon({{6, 6}, {10, 6}, {12, 20}, {4, 20}}, steel[4]);
        c.polygon({{8, 6}, {10, 6}, {12, 20}, {9, 20}}, steel[3]);
        c.disk(8, 4, 2.4, 2.4, crimson[4]);
    }
    edge(c);
}

void flesh_growth(canvas& c, int)
{
    for (int root = 0; root < 5; ++root)
        c.line(16, 19, 2 + root * 7, c.random(20, 24), flesh[2], 2);
    for (int lump = 0; lump < 7; ++lump) {
        // Lumps spread wider as they go down, from 1.4 pixels either way for the first to 9.8 for
        // the last, and the lower ones cover the upper.
        const double x = 16 + c.random(-1.4, 1.4) * (lump + 1), y = 8 + lump * 1.8, size = c.random(3.5, 6);
        c.disk(x, y + 1, size + 0.5, size, flesh[1]);
        c.ball(x, y, size, size * 0.9, flesh, 0.25, 0.75);
        if (lump % 3 == 0)
            c.disk(x, y, 1.6, 1.6, rot[5]);
    }
    c.outline(flesh[0]);
}

// The lighthouse's knife switch, on a post.
void lamp_switch(canvas& c, int)
{
    c.tube(6, 16, 4, 11, steel, 2, 5);
    cuboid(c, 1, 18, 14, 2, 13, linen, 6);
    hazard_stripes(c, 1, 15, 14, 3);
    c.box(5, 7, 6, 7, ink);
    c.box(7, 8, 2, 5, brass[5]);
    c.box(5, 12, 6, 2, crimson[5]);
    c.box(11, 1, 3, 2, fire[5]);
    c.outline();
}

// He sits with a hand on his wound, and his head sinks and rises.
void dying_man(canvas& c, int frame)
{
    const legend colours{{"0123456", olive}, {"s", skin[4]}, {"S", skin[3]}, {"h", bark[2]}, {"b", blood[3]}, {"k", leather[2]}};
    c.draw(picture(colours, R"(
..44443.............
.4544433............
.44433332...........
.443ssb32...........
.3322bbb2.4443....k.
.333b22344433344.kk.
.SS3333333222333kkk.
..2222222....2222kk.
)"),
        1, 7);
    // Drawn after the body, so that the head covers the shoulders as it sinks, one pixel right and
    // down with each frame.
    c.draw(picture(colours, R"(
.hhhh.
hhhhhh
hhssss
hSs#s#
.SSsS.
)"),
        3 + frame, 2 + frame);
    c.outline();
}

// They go from low blades to a tall clump, as the game picks the frame that fits its place.
void bulrushes(canvas& c, int frame)
{
    // The blades start from row 16, 9 or 2 in frames 0 to 2, give or take a few rows. The tallest
    // are held at row 1 below.
    const int lowest = 16 - 7 * frame;
    for (int x = 2; x < 15; x += 4) {
        const int top = std::max(1, lowest + c.random_whole(-2, 4)), lean = c.random_whole(-1, 1);
        c.line(x, 23, x + lean, top, olive[3]);
        c.line(x, 22, x - 2, std::min(22, top + 8), mix(moss[4], olive[3], 0.5));
        if (frame > 0)
            c.tube(x + lean, top + 1, 2, 5, leather, 2, 4);
    }
}

void sewer_shaft(canvas& c, int)
{
    c.box(0, 0, 16, 16, stone[4]);
    hazard_stripes(c, 0, 0, 16, 16);
    c.box(2, 2, 12, 12, ink);
    c.box(2, 11, 12, 3, rot[1]);
    // Rungs at rows 3, 6 and 9 take tones 5, 4 and 3, so they darken with depth.
    for (int y = 3; y < 12; y += 3)
        c.box(5, y, 6, 1, steel[5 - y / 4]);
}

// A bank of mist seen from above: long, flat wisps that taper to both ends. Where they overlap, they are thicker, in three tones.
void mist(canvas& c, int)
{
    constexpr rgba pale_green = mix(mix(snow[4], water[6], 0.5), moss[6], 0.25);
    constexpr int wisps = 15, tones = 3, of_one = 14;
    // Wisps are only counted here and painted once at the end, so that overlaps give even steps of
    // tone.
    std::vector<int> thickness(std::size_t(c.width() * c.height()));
    for (int i = 0; i < wisps; ++i) {
        // v places the wisp between the back and the front of the bank. Room shrinks from half the
        // canvas width at v = 0 to about 0.55 of that at either end, which makes the bank oval.
        const double v = c.random(-1, 1), room = c.width() / 2.0 * std::sqrt(1 - 0.7 * v * v);
        const double half = room * c.random(0.3, 0.62), middle = c.width() / 2.0 + c.random(-1, 1) * (room - half),
                     high = half * c.random(0.05, 0.1), foot = c.height() * (0.5 + 0.4 * v);
        for (int y = int(foot - high); y <= int(foot + high * 0.5); ++y) {
            // up is 0 at the foot, where the wisp is widest, and 1 or -1 at its tips. Rounding can
            // put the first row just past the tip; reach is then negative and the loop below does
            // not run.
            const double up = (foot - y) / (y < foot ? high : high * 0.5),
                         reach = half * (1 - std::abs(up)) * c.random(0.8, 1.05);
            for (int x = std::max(0, int(middle - reach)); x < std::min(c.width(), int(middle + reach)); ++x)
                ++thickness[std::size_t(y * c.width() + x)];
        }
    }
    // One, two, and three or more wisps give an alpha of 14, 28 and 42.
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        return with_alpha(pale_green, of_one * std::min(thickness[std::size_t(y * c.width() + x)], tones));
    });
}

}

void draw(album& art)
{
    art.draw("s_rowing_boat", rowing_boat);
    art.draw("s_net_rack", net_rack);
    art.draw("s_culvert", culvert);
    art.draw("s_tomba", grave);
    art.draw("s_wayside_cross", [](canvas& c, int) {
        c.ball(12, 40, 7, 3.4, stone, 0.2, 0.7);
        cross(c, 12, 5, 40, 8, 0, bark);
        // Two boards slant down from the top as a roof, the left one lit and the right one in
        // shade.
        c.line(3, 12, 12, 2, wood[4], 2);
        c.line(21, 12, 12, 2, wood[2], 2);
        c.box(13, 16, 3, 9, crimson[4]);
        edge(c);
    });
    art.draw("s_crystal_outcrop", [](canvas& c, int frame) { crystal_cluster(c, 20, 41, 22 + frame * 5); });
    art.draw("s_flesh_growth", flesh_growth);
    art.draw("s_lamp_switch", lamp_switch);
    art.draw("s_dying_man", dying_man);
    art.draw("s_erba_alta_swamp", bulrushes);
    art.draw("s_tombino", sewer_shaft);
    art.draw("s_quest_activate_sewer", [](canvas& c, int) {
        c.tube(0, 13, 16, 9, rust, 1, 5, false);
        c.tube(4, 10, 8, 13, steel, 1, 5);
        wheel_valve(c, 7, 7, 6, brass);
        edge(c);
    });
    art.draw("s_ground_mist", mist);
}

}
