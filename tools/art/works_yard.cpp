/*
 * Paints a yard lit from one place, `hearth`. `yard` lays the ground; the two scenes with figures
 * build them on a canvas of their own, warm the sides that face the fire and hand them to
 * `before_the_wall`. That function puts wall, shadows, glow, figures, barrel and embers on the
 * picture in this order. Its flag `high` chooses between flames before a taller wall and embers
 * before a ruined one.
 */
#include "works_yard.h"

#include "belongings.h"
#include "flames.h"
#include "silhouettes.h"

#include <algorithm>
#include <array>

namespace {

constexpr int yard_line = 205;
constexpr spot hearth{94, 166};

// Full within about 16 px of the hearth and gone at about 148; height counts a little more than
// width.
double firelight(double x, double y) { return std::clamp(1.12 - std::hypot(x - hearth.x, (y - hearth.y) * 1.1) / 132, 0.0, 1.0); }

// What is left of a wall: the fire lights each brick as a whole, and the top falls towards it. Where somebody died, most of it
// is gone, so that his cross stands against the sky.
bool has_fallen(int column, int row, bool high)
{
    constexpr std::array<int, 11> whole{8, 8, 12, 14, 14, 15, 20, 21, 26, 27, 34},
        broken{23, 25, 28, 29, 30, 30, 31, 31, 32, 33, 34};
    const auto& tops = high ? whole : broken;  // in courses
    // An entry is the number of courses missing from the top, and an odd one costs one more: with
    // 15, row 15 still falls because 15 < 16, and row 16 stands.
    return column >= int(tops.size()) || row < tops[std::size_t(column)] + row % 2;
}

void brick_wall(canvas& c, const mood& m, bool high)
{
    c.each(0, 0, 124, yard_line, [&](int x, int y) {
        const int row = y / 6, along = x + row % 2 * 6, column = along / 12;
        if (has_fallen(column, row, high))
            return clear;
        // Odd courses are shifted by half a brick of 12 px. The shift is taken back here, so that
        // the light is measured at the true middle of the brick.
        const double near = firelight(column * 12 + 6 - row % 2 * 6, row * 6 + 3), worn = speck(column, row, 42);
        const double lit = (high ? 1 : 0.7) * std::floor(9 * near + 0.4 * worn) / 9;
        const rgba dim = mix(m.dark, m.haze, 0.2), face = mix(mix(brick[4], m.dark, 0.08 + 0.14 * worn), fire[4], 0.42 * lit);
        const rgba tone = mix(dim, face, std::clamp(1.05 * lit, 0.0, 1.0));
        // The column is worked out anew with the shift of the course above, whose bricks lie half
        // a width off. Where that brick is gone, this upper edge catches the fire.
        if (y % 6 == 0 && has_fallen((x + (row + 1) % 2 * 6) / 12, row - 1, high))
            return mix(tone, fire[5], 0.3 * lit + 0.06);
        return y % 6 == 0 || along % 12 == 0 ? mix(tone, m.dark, 0.3) : tone;
    });
}

// The fire lies broadly on whatever of `things` is turned towards it, brightest at the edge.
void warm_near_side(canvas& things)
{
    const canvas before = things;
    things.each(0, 0, wide, tall, [&](int x, int y) {
        if (!before.filled(x, y))
            return clear;
        const double u = hearth.x - x, v = hearth.y - 12 - y, far = std::hypot(u, v) + 1;
        const int reach = 7 + int(4 * hills(x, y, 6, 50));
        int deep = 0;
        // Steps towards the fire until the shape ends, so a low count means a pixel at the lit
        // edge. Step 0 is the pixel itself, which makes the count at least 1.
        while (deep < reach && before.filled(x + int(std::lround(u / far * deep)), y + int(std::lround(v / far * deep))))
            ++deep;
        const double plane = deep < 2 ? 0.85 : deep < 5 ? 0.52 : deep < reach ? 0.3 : 0;
        // The light has its full strength within 44 px and none from 154 on.
        return with_alpha(fire[deep < 2 ? 5 : 4], int(255 * plane * std::clamp(1.4 - far / 110, 0.0, 1.0)));
    });
}

void barrel(canvas& c, const mood& m, int foot, bool high)
{
    const int x = int(hearth.x), top = foot - 40;
    c.disk(x, top, 15, 4, high ? fire[3] : mix(rust[1], m.dark, 0.4));
    if (high)
        flames(c, x, top + 3, 21, 9, 16);
    for (int i = -11; i <= 11 && !high; ++i) {  // what still glows
        // Heat fades outwards: the factor is 1.2 in the middle and about 0.28 at 11 px. Hotter
        // spots glow brighter and reach higher.
        const double heat = speck(i / 2, 1, 51) * (1.2 - std::abs(i) / 12.0);
        if (heat > 0.2)
            c.box(x + i, top + 1 - int(3 * heat), 1, 2, fire[heat > 0.55 ? 5 : 3]);
    }
    c.each(x - 15, top, 30, 42, [&](int i, int j) {
        // The front of the rim is half an ellipse, 4 px deep in the middle. The body starts below
        // it and ends in the same curve, so the opening stays visible and the front covers flames
        // that hang lower.
        const double across = (i + 0.5 - x) / 15, dip = 4 * std::sqrt(std::max(0.0, 1 - across * across));
        if (j < top + dip || j > foot - 4 + dip)
            return clear;
        // Adding 30 keeps the remainder by 8 from going negative left of the middle.
        const bool rib = (j - top - int(dip)) % 13 == 0,
                   hole = (j - top - int(dip)) % 13 == 7 && (i - x + 30) % 8 < 3
            && speck((i - x + 30) / 8, (j - top) / 13, 47) < 0.5;
        const double lit = 0.55 - 0.42 * std::abs(across + 0.35);
        return hole ? fire[5] : mix(rust[rib ? 4 : 3], m.dark, 0.75 - lit);
    });
    for (int i = -15; i < 15; ++i)
        c.set(x + i, top + int(4 * std::sqrt(std::max(0.0, 1 - i * i / 225.0))), fire[5]);
}

void pipe(canvas& c, int x, int y, int width, int height)
{
    const bool stands = width < height;
    c.box(x, y, width, height, steel[4]);
    c.box(x, y, stands ? 2 : width, stands ? height : 2, steel[stands ? 2 : 5]);
    c.box(
        stands ? x + width - 2 : x, stands ? y : y + height - 2, stands ? 2 : width, stands ? height : 2, steel[stands ? 5 : 2]);
}

void valve_wheel(canvas& c, spot hub)
{
    const auto at = [hub](double angle, double out) {
        return spot{hub.x + out * std::cos(angle), hub.y + out * std::sin(angle)};
    };
    for (const double angle : {0.52, 2.62, 4.71})
        c.line(hub.x, hub.y, at(angle, 15).x, at(angle, 15).y, crimson[4], 3);
    // At a radius of 15 a step of 0.02 moves 0.3 px, so the ring has no gaps.
    for (double angle = 0; angle < 6.28; angle += 0.02)
        c.box(int(std::lround(at(angle, 15).x)) - 1, int(std::lround(at(angle, 15).y)) - 1, 3, 3, crimson[4]);
    for (double angle = -0.9; angle < 0.5; angle += 0.02)  // towards the fire
        c.set(int(std::lround(at(angle, 16).x)), int(std::lround(at(angle, 16).y)), crimson[6]);
    c.disk(hub.x + 0.5, hub.y + 0.5, 3.5, 3.5, brass[4]);
}

// `high` flames, or embers.
void before_the_wall(canvas& c, const mood& m, canvas& who, spot at, bool high)
{
    brick_wall(c, m, high);
    // Each further step reads the figures 2 px farther right and paints lower down, so the shadow
    // slants to the left. The figures are drawn afterwards and cover its beginning.
    for (int x = 0; x < wide; ++x)
        for (int y = 0; y < 14; ++y)  // their shadows on the ground
            if (who.filled(x + y * 2, int(at.y) - 2 - y / 3))
                c.blend(x, int(at.y) - 4 + y / 2, with_alpha(m.dark, 120));
    fire_light(c, hearth.x, hearth.y + (high ? -8 : 14), high ? 70 : 40, fire[4]);
    c.draw(who, 0, 0);
    barrel(c, m, int(at.y) + 6, high);
    embers(c, hearth.x, hearth.y, 14);
}

}

void yard(canvas& c, const mood& m, const disk_of_light&)
{
    c.each(0, yard_line, 190, tall - yard_line, [&](int x, int y) {
        // Beyond 26 px down the edge runs outwards faster: at 40 it lies at 163 plus up to 7.
        const double deep = y - yard_line, end = 132 + deep * 0.5 + 7 * hills(y, 0, 8, 44) + (deep > 26 ? (deep - 26) * 0.8 : 0);
        if (x > end)
            return clear;
        // Rounded down to fifths, so the light lies in bands; depth counts threefold, which
        // flattens them into ellipses. Cracks show where a band reaches, dark hollows where none
        // does.
        const double lit = std::floor(5 * std::clamp(1 - std::hypot(x - hearth.x, deep * 3 - 20) / 104, 0.0, 1.0)) / 5;
        const bool crack = lit > 0 && std::abs(hills(x, y * 2.5, 19, 45) - 0.5) < 0.02;
        const double hollow = lit > 0 ? 0 : hills(x, y * 2.2, 26, 48) + 0.4 * hills(x, y * 1.7, 7, 49);
        const rgba tone = mix(mix(m.dark, m.haze, 0.16), mix(stone[3], fire[4], 0.45), 0.62 * lit);
        return crack || x > end - 2 ? mix(tone, m.dark, 0.5) : mix(tone, m.dark, hollow > 0.9 ? 0.5 : hollow > 0.7 ? 0.25 : 0);
    });
}

// From the side: he sits on a crate, his elbows on his knees and a mug in his hands. What he found is behind him.
void warming_homecomer(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    const silhouette unlit(at, {hearth.x, hearth.y - 6}, m.dark, mix(fire[4], m.dark, 0.1));
    // Three layers share one place and light but are warmed one by one. Joined beforehand, the
    // edge of the arm would count as the inside of the body wherever they overlap and lose its
    // light.
    silhouette behind = unlit, him = unlit, arm = unlit;
    behind.shape(khaki[3], {{-41, 0}, {-43, 16}, {-39, 29}, {-24, 29}, {-21, 16}, {-22, 0}});
    behind.shape(khaki[4], {{-42, 19}, {-39, 31}, {-25, 31}, {-21, 18}});
    behind.limb(khaki[2], {{-39, 31, 3.6}, {-25, 31, 3.6}});
    behind.shape(wood[4], {{-17, 0}, {-17, 19}, {10, 19}, {10, 0}}, true);
    behind.shape(wood[2], {{-17, 9}, {-17, 11}, {10, 11}, {10, 9}}, true);
    behind.limb(wool[1], {{0, 23, 6}, {21, 26, 5}, {24, 5, 3.8}});
    behind.limb(leather[1], {{23, 4, 4}, {31, 2.6, 2.6}});
    him.shape(wool[2],
        {{-18, 8}, {-16, 24}, {-14, 40}, {-7, 54}, {4, 61}, {13, 59}, {16, 50}, {12, 36}, {11, 21}, {4, 16}, {0, 14}, {-2, 8}});
    him.limb(wool[4], {{0, 23, 7}, {18, 26, 5.6}, {15, 5, 4.2}});
    him.limb(leather[1], {{14, 4, 4.4}, {23, 2.6, 2.8}});
    him.head_in_helmet(14, 68);
    arm.limb(wool[4], {{4, 53, 5.6}, {14, 34, 4.8}, {25, 43, 3.4}});
    arm.limb(skin[2], {{26, 44, 3}, {28, 46, 2.6}});
    arm.shape(steel[3], {{26, 44}, {26, 52}, {32, 52}, {32, 44}}, true);
    canvas things(wide, tall);
    for (const silhouette* part : {&behind, &him, &arm}) {
        canvas warmed = part->lit();
        warm_near_side(warmed);
        things.draw(warmed, 0, 0);
    }
    scarf(things, int(at.x) + 11, int(at.y) - 61, 6, short_end::flies, 38);
    before_the_wall(c, m, things, at, true);
}

void pipe_grave(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    canvas things(wide, tall);
    const int x = int(at.x), foot = int(at.y), arms = foot - 54;
    pipe(things, x - 4, foot - 80, 8, 80);
    pipe(things, x - 23, arms, 46, 8);
    for (const int flange : {x - 25, x + 22})
        pipe(things, flange, arms - 2, 3, 12);
    pipe(things, x - 7, foot - 30, 14, 4);
    helmet(things, m, x, foot - 90);
    scarf(things, x, foot - 74, 5, short_end::hidden, 36);
    rifle(things, m, {x - 37.0, foot - 2.0}, {x - 26.0, foot - 62.0}, -1);
    // Fills the gaps that the random shifts open between the bricks drawn next; it begins at the
    // same height as their third course.
    things.box(x - 12, foot - 17, 24, 17, brick[2]);
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 6 - 2 * row; ++i) {
            const int left = x - 34 + row * 12 + i * 12 + int(3 * speck(i, row, 46)), top = foot - 5 - row * 6;
            things.box(left, top, 12, 6, brick[i % 3 ? 4 : 3]);
            things.box(left, top, 12, 1, brick[5]);
            things.box(left, top + 1, 1, 5, brick[1]);
        }
    darken_before(things, m.dark, 0.35, fire[4], [](int, int) { return 0; });
    warm_near_side(things);
    // Added after the darkening and warming, so the wheel keeps its own colours. The 4 puts its
    // hub in the middle of the 8 px thick arms.
    valve_wheel(things, {double(x), arms + 4.0});
    before_the_wall(c, m, things, at, false);
}
