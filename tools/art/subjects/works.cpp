// The industrial area's port and factories: cranes, containers, goods in the open, and the machines in the halls.

#include "album.h"
#include "clutter.h"
#include "container_lives.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"
#include "old_roofs.h"
#include "weathering.h"

#include <algorithm>
#include <span>

namespace works {

namespace {

// The shared outline of this file's pictures. It comes last in each of the drawings that call it,
// so that it follows the final shape and no later wear or tint changes its colour.
void edge(canvas& c) { c.outline(stone[0]); }

// Ships' paint, after years in the sun.
constexpr ramp shipping_colours[] = {faded(paint, lamp, 0.3), faded(faded(rust, leather, 0.45), stone, 0.2),
    faded(blue, paint, 0.25), faded(brass, khaki, 0.4), faded(faded(crimson, leather, 0.3), stone, 0.1),
    faded(olive, paint, 0.3)};

// Numbers wrap round after six, so 7 gives the same paint as 1. The number must not be negative,
// as the remainder would then point before the table.
const ramp& shipping_colour(int number) { return shipping_colours[number % 6]; }

// Letters of `canvas::text`, enlarged by `scale`. Their paint has flaked.
void faded_letters(canvas& c, int x, int y, std::string_view text, int scale)
{
    // The text is first written on a small canvas of its own and enlarged there, then carried over
    // pixel by pixel as a tint. The ribs and shades of the wall thus show through the letters,
    // which they would not if the letters were drawn directly. Where the hills pass 0.72, the tint
    // drops from 0.55 to 0.2 and the paint looks flaked.
    canvas small(canvas::text_width(text), 5);
    small.text(0, 0, text, linen[5]);
    const canvas large = small.scaled(scale);
    for (int j = 0; j < large.height(); ++j)
        for (int i = 0; i < large.width(); ++i)
            if (large.filled(i, j))
                c.tint(x + i, y + j, linen[4], hills(x + i, y + j, 9, c.seed() + 71) > 0.72 ? 0.2 : 0.55);
}

void ring(canvas& c, int x, int y)
{
    // Two shapes share one test: a ring between 4.6 and 7.2 pixels from the centre, and a slanting
    // bar inside it. The point (5, 0) belongs to the ring, (3, -3) to the bar, as its sum is 0,
    // and (2, 2) to neither, as its sum is 4.
    for (int j = -7; j < 8; ++j)
        for (int i = -7; i < 8; ++i)
            if (const double far = std::hypot(i, j); (far < 7.2 && far > 4.6) || (far < 4.7 && std::abs(i + j) < 2))
                c.tint(x + i, y + j, linen[4], hills(i, j, 4, c.seed()) > 0.65 ? 0.12 : 0.46);
}

void chevrons(canvas& c, int x, int y)
{
    // Subtracting the distance from the middle row pushes the ends back, so the points look to the
    // right. The three signs stand 7 pixels apart and each is 3 thick, which leaves 4 pixels of
    // wall between them.
    for (int one = 0; one < 3; ++one)
        for (int j = -6; j < 7; ++j)
            for (int thick = 0; thick < 3; ++thick)
                c.tint(x + one * 7 - std::abs(j) + thick, y + j, linen[4], 0.42);
}

// What its owner had painted on: a band, a name, a sign near one end, or nothing at all. No two numbers are alike.
void livery(canvas& c, int x, int y, int width, int height, int owner)
{
    // The number of the owner is used twice, so that kind and name vary apart from each other: the
    // remainder by 6 picks the kind of sign, the quotient picks the name. Owner 14 has kind 2 and
    // name 14 / 6 = 2, so TRANS is written in the middle of the wall.
    constexpr std::string_view names[] = {"SEVER", "KORAL", "TRANS", "ONEGA", "VOLNA", "AMBER"};
    const int middle = y + height / 2;
    switch (owner % 6) {
    case 0:
        for (int i = x + 4; i < x + width - 4; ++i)
            for (int j = middle - 3; j < middle + 3; ++j)
                c.tint(i, j, linen[4], hills(i, j, 6, c.seed() + 70) > 0.6 ? 0.1 : 0.4);
        break;
    case 1: ring(c, x + 17, middle); break;
    case 2: faded_letters(c, x + width / 2 - 19, middle - 5, names[owner / 6 % std::size(names)], 2); break;
    case 3: chevrons(c, x + width - 30, middle); break;
    case 4: faded_letters(c, x + 9, middle - 7, names[owner / 6 % std::size(names)], 2); break;
    // Kind 5 is left bare because freight_box gives just that kind its doors, and a sign would run
    // across them.
    default: return;
    }
    // Kinds 0 to 3 get a number too. It stays between 104 and 990, so it has three digits: owner
    // 14 gives 104 + 2954 % 887 = 397. It stands near the right end, except beside the chevrons,
    // which take that end themselves.
    if (owner % 6 < 4)
        faded_letters(c, x + (owner % 6 == 3 ? 8 : width - 20), y + 4, std::to_string(104 + owner * 211 % 887), 1);
}

// Something has driven into it: the upper left of the hollow lies in the shade, its lower right catches the light.
void dent(canvas& c, double x, double y, double rx, double ry)
{
    for (int j = int(y - ry); j <= int(y + ry); ++j)
        for (int i = int(x - rx); i <= int(x + rx); ++i) {
            // Within the ellipse, u and v run from -1 to 1, and their sum tells how far a pixel
            // lies towards the lower right. At u = v = -0.3 the sum is -0.6, which gives the
            // darkest shade; at u = v = 0.4 it is 0.8, which gives the bright rim. Between the two
            // the wall is hardly changed. Both radii must be above zero, as they are divisors.
            const double u = (i - x) / rx, v = (j - y) / ry;
            if (u * u + v * v < 1)
                c.tint(i, j, u + v < -0.1 ? ink : linen[4],
                    u + v < -0.5       ? 0.42
                        : u + v < -0.1 ? 0.24
                        : u + v > 0.6  ? 0.22
                                       : 0.05);
        }
}

// Rust begins at a scratch or at the lower rail, and never twice in the same way.
void rust_of_years(canvas& c, int x, int y, int width, int height)
{
    // Longer walls get more patches: a width of 92 gives two, 156 gives three.
    for (int patch = 1 + width / 60; patch > 0; --patch) {
        const double at = x + c.random(4, width - 4), wide = c.random(2, 6), from = y + c.random(1, height * 0.6),
                     longest = c.random(5, height * 0.8);
        for (int i = int(at - wide); i <= int(at + wide); ++i) {
            // Adding 1 to wide keeps aside below 1 even in the outermost column, so the run stays
            // longer than zero and the division further down holds. The outer columns start lower
            // and run less far, which makes the patch taper. Ragged is shared by two columns at a
            // time, so the drips are two pixels wide.
            const double aside = std::abs(i - at) / (wide + 1), ragged = speck(i / 2, patch, c.seed());
            const double top = from + 3 * aside * aside + 2 * ragged, run = longest * (1 - aside) * (0.4 + 0.6 * ragged);
            for (int j = int(top); j < int(top + run) && j < y + height; ++j) {
                const double down = (j - top) / run;
                // Rust weakens on its way down, from 0.66 at the top of a run to nearly 0.16 at
                // its end.
                c.tint(i, j, rust[down < 0.3 ? 3 : 2], 0.66 - 0.5 * down);
            }
        }
    }
    // A second layer creeps up from the lower edge. Hills of 0.8 give int(5.6 - 2) = 3 pixels of
    // rust, while below about 0.43 nothing is left, so parts of the rail stay bare.
    for (int i = x; i < x + width; ++i)
        for (int up = int(7 * hills(i, 0, 7, c.seed() + 72) - 2); up > 0; --up)
            c.tint(i, y + height - up, rust[2], 0.55);
}

// The long side of a container. Its ribs are deep, its rails and corner posts stand out.
void container_front(canvas& c, int x, int top, int width, int height, const ramp& colours, bool has_doors)
{
    const int foot = top + height, doors = x + width / 2 - 22;
    // The order of the tests decides what lies on top: upper rail, lower rail, corner posts, shade
    // under the roof, doors, and at last the ribs. Moving a test up would let its part cut through
    // those now before it.
    c.each(x, top, width, height, [&](int i, int j) {
        const int in = std::min(i - x, x + width - 1 - i);
        if (j == top)
            return colours[4];
        if (j >= foot - 3)
            return j == foot - 3 ? colours[3] : colours[1];
        // A post is four pixels wide. The innermost one is a dark seam and the outermost one is a
        // step lighter than the two between; the left post is also a step lighter than the right,
        // as the light comes from there.
        if (in < 4)
            return in == 3 ? colours[0] : colours[(i < x + 4 ? 4 : 3) - (in > 0)];
        if (j < top + 3)
            return colours[0];  // in the shade of the roof's rail
        if (has_doors && i >= doors && i < doors + 44)
            return (i - doors) % 22 == 0 ? colours[0] : j == top + 3 ? colours[3] : colours[2];
        constexpr int rib[] = {3, 3, 2, 2, 1, 1};
        return colours[rib[(i - x) % 6]];
    });
    // The bars are drawn over the finished wall, two to a door. Doors are 22 wide, so 27 and 38
    // are the same places on the second door as 5 and 16 on the first. These offsets must change
    // together with the 44 and 22 used above.
    if (has_doors)
        for (const int bar : {5, 16, 27, 38}) {
            c.box(doors + bar, top + 3, 1, height - 6, mix(steel[4], colours[3], 0.3));
            c.box(doors + bar + 1, top + 3, 1, height - 6, colours[0]);
            c.box(doors + bar - 1, foot - 11, 4, 2, steel[3]);
        }
    for (const int casting : {x, x + width - 4})
        for (const int y : {top, foot - 4}) {
            c.box(casting, y, 4, 4, colours[3]);
            c.box(casting + 1, y + 1, 2, 2, ink);
        }
}

// Sheet metal in the sun, with its ribs across. Dust and leaves have gathered in the hollows.
void container_top(canvas& c, int x, int top, int width, int depth, const ramp& colours)
{
    const rgba light = mix(colours[5], colours[4], 0.85), lit = mix(colours[5], colours[4], 0.3),
               dim = mix(colours[4], colours[3], 0.25);
    c.each(x, top, width, depth, [&](int i, int j) {
        if (j == top || i == x)
            return lit;
        if (i == x + width - 1 || j == top + 1 || i == x + 1)
            return colours[3];
        if (j >= top + depth - 2)
            return j == top + depth - 1 ? lit : dim;
        // Ribs repeat after 8 pixels: one lit column, five plain ones, then two dim ones.
        const rgba sheet = (i - x) % 8 == 0 ? lit : (i - x) % 8 > 5 ? dim : light;
        // Adding top to the seed gives two containers in one picture different dirt, though they
        // share the canvas and its seed.
        const double dirt = clouds(i, j * 1.4, 20, c.seed() + std::uint32_t(top));
        return dirt > 0.64 ? mix(sheet, earth[3], 0.24) : dirt > 0.57 ? mix(sheet, earth[3], 0.12) : sheet;
    });
}

// Ivy has climbed over the roof and hangs down the front, in strands of uneven length.
void hanging_ivy(canvas& c, double x, double eaves)
{
    // The clump starts on the roof, above the eaves, and goes on down the front as far as 14
    // pixels and more below. It must be drawn after both surfaces, or the front would cover the
    // strands.
    foliage(c,
        {{x - 9, eaves - 6, 6, 4}, {x - 2, eaves - 4, 7, 5}, {x + 6, eaves - 1, 6, 5}, {x - 7, eaves + 2, 4, 5},
            {x + 1, eaves + 6, 4, 6}, {x + 8, eaves + 7, 3, 6}, {x + 2, eaves + 14, 3, 5}, {x - 6, eaves + 8, 2, 3}},
        ivy_leaves, 0.2, 0.95);
}

// The left of a front lies in the sun, and a slanting edge parts it from the cool shade.
void shade_front(canvas& c, int x, int top, int width, int height)
{
    for (int j = top + 1; j < top + height; ++j)
        for (int i = x + width * 3 / 5 - (j - top) * 2 / 3; i < x + width; ++i)
            c.tint(i, j, blue[0], 0.3);
}

// Its long side faces us.
void freight_box(canvas& c, int x, int foot, int width, int depth, int height, const ramp& colours)
{
    // The place goes into the number as well as the seed, so two containers in one picture can
    // differ in sign, damage and ivy. One number drives all of these: owner 7 has a ring as 7 % 6
    // = 1, one dent as 7 % 3 = 1, and for the same remainder also ivy, near the left end because 7
    // is odd.
    const int eaves = foot - height, owner = int(scramble(c.seed() + std::uint32_t(foot * 7 + x)) % 997);
    const bool has_doors = owner % 6 == 5;
    // Foot is the row just below the container. The front reaches up from there to the eaves, and
    // the roof lies above them, so the whole takes height + depth rows.
    container_top(c, x, eaves - depth, width, depth, colours);
    container_front(c, x, eaves, width, height, colours, has_doors);
    livery(c, x, eaves, width, height, owner);
    for (int one = owner % 3; one > 0; --one)
        dent(c, x + c.random(12, width - 12), foot - c.random(7, 14), c.random(5, 10), c.random(4, 7));
    rust_of_years(c, x + 1, eaves + 3, width - 2, height - 3);
    // Shade falls on the front after paint, dents and rust, so that it darkens them together with
    // the metal. The roof's own rust comes later, since no part of the roof lies in this shade,
    // and the ivy last, hanging over both.
    shade_front(c, x, eaves, width, height);
    rust_of_years(c, x + 2, eaves - depth + 2, width - 4, depth - 4);
    if (owner % 3 == 1)
        hanging_ivy(c, x + width * (owner % 2 ? 0.2 : 0.82), eaves);
}

// A birch has pushed its way out, and leans over the edge.
void tree_on_roof(canvas& c, const container_roof& at)
{
    const auto [x, y] = at.middle();
    // The hole comes first, a dark disk within a steel one, and then the bent lips of metal around
    // it. The trunk must be drawn after them, as it comes out of the hole and leans left to the
    // crown.
    c.disk(x + 20, y + 3, 10, 6, steel[1]);
    c.disk(x + 20.5, y + 4, 8.5, 4.5, ink);
    for (const spot lip : {spot{x + 11, y + 1}, {x + 17, y - 3}, {x + 26, y - 2}})
        c.polygon({lip, {lip.x + 4, lip.y - 1}, {lip.x + 3, lip.y + 4}}, rust[5]);
    // The half-transparent shadow lies on the roof under the crown, so it goes before trunk and
    // leaves. The other things on roofs cast theirs in the same way, first and a little to the
    // right or below.
    c.disk(x - 2, y + 5, 24, 8, with_alpha(blue[0], 120));
    c.line(x + 20, y + 5, x - 2, y + 1, linen[6], 3);
    for (const int mark : {8, 12, 16})
        c.box(int(x) + mark, int(y) + 2 + mark / 8, 2, 2, ink);
    c.layer(bark[1], [&](canvas& crown) {
        foliage(crown,
            {{x - 22, y + 2, 9, 7}, {x - 12, y - 3, 10, 7}, {x - 1, y - 2, 9, 7}, {x - 16, y + 6, 9, 7}, {x - 5, y + 6, 9, 7},
                {x - 11, y + 2, 10, 7}},
            birch, 0.3, 1);
    });
}

// It dries up there, as the wind is best above the yard.
void washing_on_roof(canvas& c, const container_roof& at)
{
    // One cloth for each of the six pieces; the loop below must not count further than this list.
    const ramp* const cloth[] = {&linen, &crimson, &blue, &brass, &linen, &lamp};
    const int y = at.y + 3;
    for (int piece = 0; piece < 6; ++piece) {
        const bool is_shirt = piece % 2 == 0;  // the others are towels
        // Pieces hang 13 pixels apart, so the last one, a towel, ends 79 pixels from the left end
        // of the roof. That fits the 88 of a short container, but a seventh piece would not.
        const int x = at.x + 6 + piece * 13, width = is_shirt ? 9 : 8, length = is_shirt ? 9 : 12;
        c.box(x + 3, y + 4, width, length, with_alpha(blue[0], 130));
        c.box(x, y + 1, width, length, (*cloth[piece])[5]);
        c.box(x + width - 2, y + 1, 2, length, (*cloth[piece])[4]);
        if (is_shirt)
            c.box(x - 1, y + 1, width + 2, 3, (*cloth[piece])[5]);
    }
    // The line is drawn after the washing, so it passes unbroken over the upper edge.
    c.box(at.x + 2, y, at.width - 5, 1, linen[6]);
    for (const int post : {at.x + 1, at.x + at.width - 3})
        c.box(post, y - 2, 2, 7, wood[5]);
}

// Lettuce in boxes, a deck chair and a sunshade.
void roof_terrace(canvas& c, const container_roof& at)
{
    const int y = at.y + at.depth / 2 - 5;
    // Three beds of 14 pixels with gaps of 3 end at 52, and the chair ends at 84. The terrace
    // therefore needs a roof of at least that width. The middle bed has other plants, with red
    // fruit.
    for (int bed = 0; bed < 3; ++bed) {
        const int x = at.x + 4 + bed * 17;
        c.box(x + 2, y + 9, 14, 2, with_alpha(blue[0], 130));
        c.box(x, y, 14, 9, wood[4]);
        c.box(x + 1, y + 1, 12, 7, earth[1]);
        for (const int plant : {3, 7, 11}) {
            c.ball(x + plant, y + 4.5, 2.4, 3, bed == 1 ? moss : birch, 0.4, 1);
            if (bed == 1)
                c.box(x + plant - 1, y + 3 + plant % 2, 2, 2, crimson[5]);
        }
    }
    c.box(at.x + 73, y + 3, 11, 7, blue[4]);
    c.box(at.x + 76, y + 3, 2, 7, linen[6]);
    c.box(at.x + 80, y + 3, 2, 7, linen[6]);
    sunshade(c, at.x + 66, y + 4, 9);
}

// A boat lies on its keel there, with its oar.
void boat_on_roof(canvas& c, const container_roof& at)
{
    const auto [middle, y] = at.middle();
    // Half the width of the boat at some x: 8 pixels in the middle, about 6.7 at 15 pixels from
    // it, and none from 30 on. The lower limit of zero matters, because a negative number raised
    // to 0.6 is no number at all, and the tests on it would go wrong.
    const auto half_beam = [middle = middle](
                               int x) { return 8 * std::pow(std::max(0.0, 1 - std::pow((x - middle) / 30, 2)), 0.6); };
    for (int x = at.x; x < at.x + at.width; ++x)
        for (int j = at.y; j < at.y + at.depth + 2; ++j) {
            // This is how far a pixel lies inside the hull, and below zero it is outside. Two
            // pixels of rim, one dark line and then boards and benches follow from it.
            const double in = half_beam(x) - std::abs(j + 0.5 - y);
            // The shadow is the same hull moved 4 pixels right and 2 down. Only pixels outside the
            // boat are tinted, so the order of the two tests does not matter.
            if (in < 0 && half_beam(x - 4) > std::abs(j - 2 - y))
                c.tint(x, j, blue[0], 0.5);
            if (in >= 0)
                c.set(x, j, in < 2 ? linen[j < y ? 6 : 4] : in < 3 ? wood[1] : x % 15 < 4 ? wood[5] : wood[j % 4 ? 3 : 2]);
        }
    c.line(middle - 14, y + 5, middle + 20, y - 5, linen[5], 2);
}

// They still face the sun, but one has been stolen and one is broken.
void panels_on_roof(canvas& c, const container_roof& at)
{
    constexpr int wide = 15, deep = 12, missing = 3, broken = 1;
    for (int panel = 0; panel < 5; ++panel) {
        // Five panels at steps of 17 end 86 pixels from the left, just inside a roof of 88. The
        // missing one leaves its empty frame and skips the rest, shadow included.
        const int x = at.x + 3 + panel * (wide + 2), y = at.y + 3;
        if (panel == missing) {
            c.frame(x, y, wide, deep, steel[3]);
            continue;
        }
        c.box(x + 2, y + deep, wide, 2, with_alpha(blue[0], 130));
        c.each(x, y, wide, deep, [&](int i, int j) {
            if (i == x || j == y)
                return steel[6];
            const bool is_joint = (i - x) % 5 == 0 || (j - y) % 4 == 0;
            // Counting right and down together gives a slanting edge, so the upper left corner of
            // the panel shines a little. Joints are tested first and stay in one colour.
            return is_joint ? blue[4] : blue[i - x + j - y < 9 ? 3 : 2];
        });
        if (panel == broken)
            for (const spot end : {spot{2, 3}, {12, 2}, {4, 10}, {13, 8}})
                c.line(x + 8, y + 6, x + end.x, y + end.y, steel[6]);
    }
}

// A stork has built on it, and stands on one leg.
void nest_on_roof(canvas& c, const container_roof& at)
{
    const auto [x, y] = at.middle();
    c.disk(x + 3, y + 4, 17, 7, with_alpha(blue[0], 130));
    c.disk(x, y + 2, 16, 7, bark[2]);
    for (int twig = 0; twig < 34; ++twig) {
        // Steps of 0.37 radians take 34 twigs round about twice, and as the second round falls
        // between the twigs of the first, the rim looks woven. Chance sets how far out each one
        // starts.
        const double way = twig * 0.37, out = c.random(0.7, 1.15);
        const spot from{x + 14 * out * std::cos(way), y + 1 + 5.6 * out * std::sin(way)};
        c.line(from.x, from.y, from.x + c.random(-5, 5), from.y + c.random(-1, 1), wood[c.random_whole(3, 5)]);
    }
    c.disk(x, y, 9, 3, khaki[4]);
    // The leg is drawn before the body, which then covers its upper end.
    c.box(int(x) + 1, int(y) - 4, 1, 5, crimson[5]);
    c.layer(steel[1], [&](canvas& stork) {
        stork.ball(x, y - 6, 6, 3.4, linen, 0.6, 1);
        stork.box(int(x) - 7, int(y) - 6, 5, 2, ink);
        stork.line(x + 4, y - 8, x + 6, y - 13, linen[6], 2);
        stork.box(int(x) + 8, int(y) - 13, 5, 1, crimson[5]);
    });
}

// Somebody has left in a hurry, without the guitar.
void picnic_on_roof(canvas& c, const container_roof& at)
{
    const int x = at.x + 12, y = at.y + 2;
    c.box(x + 2, y + 2, 32, 16, with_alpha(blue[0], 110));
    c.each(x, y, 32, 15, [&](int i, int j) {
        // Columns and rows each have stripes of 4 pixels. Where two red stripes cross, the sum is
        // 2 and the cloth is full red; where there is one, it is half red; elsewhere it is white.
        const int reds = (i - x) / 4 % 2 + (j - y) / 4 % 2;
        return reds == 2 ? crimson[4] : reds ? mix(crimson[5], linen[6], 0.5) : linen[6];
    });
    for (const spot plate : {spot{x + 7.0, y + 5.0}, {x + 13.0, y + 11.0}}) {
        c.disk(plate.x, plate.y, 3.5, 2.6, snow[6]);
        c.disk(plate.x, plate.y, 2.2, 1.4, plate.y > y + 8 ? moss[4] : crimson[4]);
    }
    cuboid(c, x + 20, y + 12, 9, 5, 4, wood);
    c.layer(wood[0], [&](canvas& guitar) {
        const double i = x + 48, j = y + 9;
        guitar.disk(i, j, 6, 5, rust[5]);
        guitar.disk(i + 7, j - 1.5, 4.5, 4, rust[5]);
        guitar.line(i + 10, j - 3, i + 23, j - 6, wood[3], 2);
        guitar.disk(i + 4, j - 1, 2, 1.8, ink);
    });
}

// Its paint has faded, and grass has come up along its foot.
void stand_for_years(canvas& c)
{
    // Grass is put on by the last step, so the fading and warming before it do not touch it. For
    // the same reason a container must be complete, with its load and paintings, before this is
    // called.
    recede(c, 0.2);
    dull(c, 0.6);
    warm_above(c);
    sink_in(c, 7);
}

// Its doors face us, each with two bars and their handles.
void container_end(canvas& c, const container_life& life)
{
    const ramp& colours = life.paint;
    // The roof is first drawn lying on its side, on a canvas of 62 by 30, so that container_top
    // and the weathering can work along its length as on other containers.
    canvas lying(62, 30, c.seed());
    container_top(lying, 0, 0, 62, 30, colours);
    if (life.weather)
        life.weather(lying, {3, 3, 55, 24});
    // Swapping x and y turns it upright: pixel (5, 40) takes its colour from (39, 4) of the lying
    // roof. The 1 taken off both is the margin for the outline.
    c.each(1, 1, 30, 62, [&](int x, int y) { return lying.get(y - 1, x - 1); });
    c.each(1, 62, 30, 25, [&](int x, int y) {
        if (y == 62)
            return colours[5];
        // Posts are tested first, then the shade below the roof, the lower rail and the ribs. The
        // ribs lie across here, a dark row after every five lighter ones.
        return x < 4 || x > 27 ? colours[x < 4 ? 4 : 2]
            : y < 65           ? colours[0]
            : y > 83           ? colours[1]
                               : colours[(y - 65) % 6 ? 3 : 2];
    });
    // An open container shows a dark gap in place of the right door. The loop below then leaves
    // out the two bars on that side, which would otherwise hang in the gap.
    if (life.is_open) {
        c.box(17, 65, 10, 19, ink);
        c.box(17, 80, 10, 4, earth[1]);
    }
    c.box(15, 64, 2, 20, colours[0]);
    for (const int x : {6, 11, 20, 25})
        if (!life.is_open || x < 15) {
            c.box(x, 64, 1, 20, steel[4]);
            c.box(x + 1, 64, 1, 20, colours[1]);
            c.box(x - 1, 74, 3, 2, steel[5]);
        }
    for (const int x : {1, 27})
        for (const int y : {62, 83}) {
            c.box(x, y, 4, 4, colours[3]);
            c.box(x + 1, y + 1, 2, 2, ink);
        }
    rust_of_years(c, 2, 65, 28, 21);
    // Like the weathering above, these marks may be absent, hence the test. They go over the rust
    // but before the ageing, which then treats them as part of the wall.
    if (life.leave_marks)
        life.leave_marks(c);
    stand_for_years(c);
}

// Children have painted it there, as large as the wall allows.
void painted_whale(canvas& c, double x, double y)
{
    const auto paint_over = [&](int i, int j, rgba colour) {
        c.tint(i, j, colour, hills(i, j, 5, c.seed() + 8) > 0.75 ? 0.45 : 0.9);
    };
    for (int j = int(y) - 12; j < int(y) + 12; ++j)
        for (int i = int(x) - 28; i < int(x) + 32; ++i) {
            // The body is an ellipse of 21 by 9 around x and y. The tail follows a line that rises
            // to the right by a quarter pixel per column, and tail is the distance from that line,
            // above or below.
            const double u = (i + 0.5 - x) / 21, v = (j + 0.5 - y) / 9, out = std::hypot(u, v);
            const double tail = std::abs(j + 0.5 - (y - 3 - (i - x - 17) * 0.25)), fluke = i - x - 22;
            // A pixel of the body is tested first, so the tail joins without covering it. In the
            // fluke the allowed distance grows with each column: at 0 it is below 3, at 4 it lies
            // between 3 and 7. That opens the tail into two lobes. The slanting limit on v parts
            // the pale belly, with its grooves, from the back.
            if (out < 1)
                paint_over(i, j, v > 0.3 + 0.35 * u && u < 0.6 ? linen[i % 4 ? 6 : 4] : lamp[v < -0.5 ? 5 : 4]);
            else if ((u > 0.6 && fluke < 1 && tail < 2.5) || (fluke >= 0 && fluke < 7 && tail > fluke - 1 && tail < fluke + 3))
                paint_over(i, j, lamp[4]);
        }
    c.box(int(x) - 14, int(y) - 2, 2, 2, ink);
    for (const int drop : {-3, 0, 3})
        c.box(int(x) - 5 + drop, int(y) - 11 - (drop == 0), 2, 2, linen[6]);
}

// Fish on their way along the wall, and one that has turned round.
void painted_shoal(canvas& c, double x, double y)
{
    const legend chalks{{"o", rust[5]}, {"O", rust[6]}, {"w", linen[6]}, {"k", ink}};
    const canvas fish = picture(chalks, R"(
...OOOO...o
.OOwOOOOooo
OkOOwOOOoo.
.OOOwOoo.oo
...oooo...o
)");
    constexpr std::pair<int, int> places[] = {{-24, -5}, {-11, 2}, {-5, -8}, {8, -3}, {17, 4}, {21, -9}};
    // The fish that swims the other way is picked by its height of 4, which no other in the list
    // has. Another fish at that height would turn as well.
    for (const auto& [aside, down] : places)
        c.draw(fish, int(x) + aside, int(y) + down, down == 4);
}

using roof_mark = void (*)(canvas&, const container_roof&);

// One that lies alone. Those after the first six have something to find on their roofs (see container_rows.cpp).
struct freight {
    int colour;
    roof_mark mark;
};
constexpr freight alone[] = {{0, mossy_roof}, {1, wet_roof}, {2, rusty_roof}, {3, leaves_on_roof}, {4, mended_roof},
    {5, bleached_roof}, {1, washing_on_roof}, {2, picnic_on_roof}};

void lone_container(canvas& c, const freight& one)
{
    freight_box(c, 1, 55, 94, 26, 27, shipping_colour(one.colour));
    // The mark gets the roof less 3 pixels on each side. The container reaches from row 55 - 27 -
    // 26 = 2, so the roof starts at (1, 2) and the free part at (4, 5). If the container is moved
    // or resized, these numbers must follow.
    one.mark(c, {4, 5, 88, 20});
    stand_for_years(c);
}

// A long container, and a short one left on top of it. One of the two is red or orange. Here, too, the first six are calm.
struct stack {
    // The first two are numbers for shipping_colour, and shift is how far the upper container
    // stands from the left end of the lower one. The upper one is 94 long and the lower 158, so a
    // shift above 64 would leave it hanging over the end.
    int lower, upper, shift;
    roof_mark mark, lower_mark = nullptr;
    void (*painting)(canvas&, double, double) = nullptr;  // on the lower one
};
constexpr stack stacks[] = {{0, 3, 32, mossy_roof, rusty_roof}, {2, 1, 4, bleached_roof, leaves_on_roof},
    {4, 0, 60, wet_roof, bleached_roof}, {5, 4, 12, rusty_roof, mossy_roof}, {1, 2, 50, leaves_on_roof, mended_roof},
    {3, 4, 0, mended_roof, wet_roof}, {2, 4, 0, roof_terrace}, {5, 1, 62, boat_on_roof, nullptr, painted_whale},
    {4, 5, 56, panels_on_roof}, {2, 4, 22, tree_on_roof, nullptr, painted_shoal}, {1, 2, 4, nest_on_roof}};

void container_stack(canvas& c, const stack& s)
{
    constexpr int width = 94;
    // It is drawn from the bottom up: lower container, its mark, the shadow, then the upper
    // container, which covers what lies behind it. Its foot at 52 is the eaves of the lower one,
    // 79 - 27.
    freight_box(c, 1, 79, 158, 26, 27, shipping_colour(s.lower));
    if (s.lower_mark)
        s.lower_mark(c, {4, 29, 152, 20});
    for (int y = 27; y < 51; ++y)  // the upper one's shadow
        for (int x = 1 + s.shift + width; x < 4 + s.shift + width + (y - 27) / 2; ++x)
            c.tint(x, y, ink, 0.45);
    freight_box(c, 1 + s.shift, 52, width, 25, 26, shipping_colour(s.upper));
    s.mark(c, {4 + s.shift, 5, 88, 18});
    if (s.painting)
        s.painting(c, s.shift > 30 ? 34 : 118, 65);
    stand_for_years(c);
}

void truss(canvas& c, spot from, spot to, double depth, const ramp& colours)
{
    // A bay takes about 7 pixels, so the jib of the first crane, 90 long, gets 12. A truss shorter
    // than 7 gets none; the loop then does not run, and nothing is divided by zero.
    const int bays = int(std::hypot(to.x - from.x, to.y - from.y) / 7);
    const auto at = [&](int bay) {
        const double along = double(bay) / bays;
        // Even points lie on the upper beam and odd ones on the lower, which gives the zigzag. The
        // depth shrinks to 0.3 of itself at the far end, the same share that the lower beam below
        // uses, so the braces meet it all along.
        return spot{from.x + (to.x - from.x) * along, from.y + (to.y - from.y) * along + bay % 2 * depth * (1 - along * 0.7)};
    };
    for (int bay = 0; bay < bays; ++bay)
        c.line(at(bay).x, at(bay).y, at(bay + 1).x, at(bay + 1).y, colours[3]);
    c.line(from.x, from.y, to.x, to.y, colours[5], 2);
    c.line(from.x, from.y + depth, to.x, to.y + depth * 0.3, colours[3], 2);
}

void harbour_crane(canvas& c, int frame)
{
    const ramp& colours = frame ? paint : brass;
    cuboid(c, 41, 167, 62, 12, 7, stone);  // its foundation
    for (const int x : {42, 84})
        cuboid(c, x, 162, 18, 4, 5, steel);
    c.polygon({{46, 158}, {58, 108}, {66, 108}, {54, 158}}, colours[4]);
    c.polygon({{98, 158}, {86, 108}, {78, 108}, {90, 158}}, colours[2]);
    c.line(54, 136, 90, 136, colours[3], 3);
    c.line(55, 135, 82, 112, colours[2], 2);
    c.line(89, 135, 62, 112, colours[3], 2);
    drum(c, 56, 116, 32, 8, steel);
    // The second frame lowers the tip of the jib by 22 pixels. The stay and the top of the cable
    // use the same term and must move with it, while the hook remains at its height.
    truss(c, {62, 78}, {8, 6 + frame * 22.0}, 16, colours);
    c.line(84, 76, 92, 38, colours[4], 2);
    c.line(102, 76, 92, 38, colours[2], 2);
    c.line(92, 38, 8, 6 + frame * 22, steel[4]);
    cuboid(c, 54, 102, 54, 9, 20, colours);
    cuboid(c, 108, 100, 18, 8, 13, stone);
    window(c, 56, 85, 16, 11, steel, pane::broken);
    hazard_stripes(c, 54, 98, 54, 3);
    corrode(c, 0, 0, 144, 168, 0.3);
    // Cable and hook come after the rust, so they stay free of it.
    c.line(8, 8 + frame * 22, 8, 84, steel[3]);
    c.box(5, 84, 7, 7, crimson[4]);
    c.line(8, 91, 8, 96, steel[5], 2);
    c.line(8, 97, 13, 95, steel[5], 2);
    dull(c, 0.5);
    warm_above(c);
    edge(c);
}

void pallets(canvas& c, int frame)
{
    const auto pallet = [&](int foot) {
        c.each(1, foot - 13, 30, 13, [&](int x, int y) {
            // Seen from above, the deck takes nine rows, with a dark gap after every five columns
            // of board. The four rows below are the side: a board at the top and bottom, and
            // blocks between them with dark openings.
            return y < foot - 4 ? wood[x % 6 == 0 ? 1 : 4] : y == foot - 4 || y == foot - 1 || x % 13 < 5 ? wood[3] : ink;
        });
    };
    // Pallets are stacked from the lowest up, 4 pixels apart, so each one hides the deck below
    // except for its side. Frames with a load have a single pallet.
    for (int layer = 0; layer < (frame == 0 ? 3 : 1); ++layer)
        pallet(25 - layer * 4);
    switch (frame) {
    case 1:
        for (const int x : {3, 17})
            drum(c, x, 21, 12, 13, blue);
        break;
    case 2:
        for (int sack = 0; sack < 6; ++sack)
            c.ball(9.5 + sack % 2 * 13, 16 - sack / 2 * 4.5, 7, 4.4, cream, 0.3, 1);
        break;
    case 3:
        cuboid(c, 3, 20, 26, 8, 11, brick);
        c.each(3, 9, 26, 11, bricks(brick, 3));
        break;
    case 4:  // boards are missing, and grass comes through
        for (const int x : {7, 13, 25})
            c.each(x, 12, 5, 9,
                [&](int i, int j) { return j > 12 + hills(i, 0, 2, c.seed()) * 5 ? moss[2 + (i + j) % 3] : earth[1]; });
        break;
    case 5:  // another leans on it
        for (const int x : {6, 14, 23})
            c.box(x, 2, 3, 17, wood[2]);
        for (int y = 2; y < 18; y += 4) {
            c.box(5, y, 22, 3, wood[4]);
            c.box(5, y, 22, 1, wood[5]);
        }
        c.box(5, 18, 22, 1, ink);
        break;
    case 6:  // pipes under what is left of a tarpaulin
        for (int pipe = 0; pipe < 5; ++pipe)
            c.tube(2, 17 - pipe / 2 * 5 - pipe % 2 * 2, 28, 4, rust, 1, 5, false);
        c.polygon({{6, 3}, {20, 2}, {22, 12}, {17, 19}, {12, 14}, {5, 18}}, olive[3]);
        c.polygon({{6, 3}, {20, 2}, {21, 7}, {6, 8}}, olive[5]);
        break;
    default: break;
    }
    dull(c, 0.6);
    edge(c);
}

void cable_drum(canvas& c, int frame)
{
    c.disk(15, 11, 10, 10, wood[2]);
    c.disk(14, 13, 8.5, 8.5, frame ? rust[3] : wool[2]);
    c.disk(11, 15, 10, 10, wood[4]);
    // The joints between the boards are drawn only over pixels that have exactly the colour of the
    // near disk. Other parts keep theirs, so this has to come before the hub and before the
    // colours are dulled.
    for (int x = 3; x < 21; x += 4)
        for (int y = 6; y < 25; ++y)
            if (c.get(x, y) == wood[4])
                c.set(x, y, wood[3]);
    c.disk(11, 15, 3.5, 3.5, steel[3]);
    c.disk(11, 15, 1.6, 1.6, ink);
    dull(c, 0.6);
    edge(c);
}

// The skyline of a heap at some x; `corners` go from left to right.
double ridge_at(std::span<const spot> corners, double x)
{
    // Looks for the first corner to the right of x. The one before it then lies at or left of x,
    // so the two differ in x and the division is sound. Outside the row of corners the height of
    // the nearer end is used. In dug_right, x = 5 lies between (3, 25) and (8, 15), which gives 25
    // - 10 * 2 / 5 = 21. At least one corner is needed.
    const auto next = std::ranges::find_if(corners, [x](const spot& one) { return one.x > x; });
    if (next == corners.begin() || next == corners.end())
        return corners[next == corners.begin() ? 0 : corners.size() - 1].y;
    const spot from = *(next - 1);
    return from.y + (next->y - from.y) * (x - from.x) / (next->x - from.x);
}

void lump(canvas& c, int x, int y, int width, const ramp& stuff)
{
    c.box(x, y + 1, width, 2, stuff[1]);
    c.box(x, y, width, 2, stuff[3]);
    c.box(x, y, width - 1, 1, stuff[4]);
}

// Coal that was tipped here, and has slumped since. People have dug at one side; a birch or a shovel stands on the other.
void heap(canvas& c, int frame)
{
    constexpr spot dug_right[] = {{0, 37}, {3, 25}, {8, 15}, {17, 11}, {27, 3}, {38, 4}, {47, 8}, {53, 17}, {60, 19}, {67, 14},
        {73, 17}, {76, 27}, {79, 37}},
                   dug_left[] = {{0, 37}, {4, 27}, {7, 17}, {14, 15}, {20, 19}, {27, 16}, {33, 7}, {44, 3}, {54, 5}, {64, 11},
                       {72, 16}, {77, 28}, {79, 37}};
    const std::span<const spot> ridge = frame ? dug_left : dug_right;
    constexpr ramp coal = faded(wool, stone, 0.3);
    // The skyline is roughened by up to 0.8 pixels either way, in steps three columns wide. The
    // lumps use this same line further down, which keeps them on the heap.
    const auto top = [&](double x) { return ridge_at(ridge, x) + 1.6 * (speck(int(x) / 3, 0, c.seed()) - 0.5); };
    c.each(1, 1, 78, 42, [&](int x, int y) {
        const double aside = (x - 39.5) / 39.5, sky = top(x), down = y - sky;
        // The heap ends above at its skyline and below at an arc, which reaches row 43 in the
        // middle and rises to 36 at both ends.
        if (down < 0 || y > 36 + 7 * std::sqrt(std::max(1 - aside * aside, 0.0)))
            return clear;
        // It has come down in slides, each with a plane of its own, and is steep where the ridge falls.
        const double slide = x - 0.45 * down * (aside < 0 ? -1 : 1),
                     fall = ridge_at(ridge, slide + 3) - ridge_at(ridge, slide - 3);
        const double own = speck(int(slide + 100) / 8, frame, 31) - 0.5;
        // Slopes that fall to the right are darker, those that rise are lighter, and the left side
        // is lighter as a whole. On level ground in the middle the value is 2.3, so shade 2; a
        // fall of 10 pixels makes it negative, and the clamp below lifts it to 1.
        const double light = 2.3 - 0.28 * fall - 0.7 * aside + 1.3 * own;
        const double grain = speck((x + y / 2 % 2) / 2, y / 2, c.seed());
        return down < 1.5 && fall < 3 ? coal[4] : coal[std::clamp(int(light) + (grain > 0.86) - (grain < 0.16), 1, 4)];
    });
    for (int one = 0; one < 30; ++one) {
        // The product of two random numbers is mostly small, so the lumps gather near the foot:
        // 0.5 and 0.5 give row 33.5. The other limit keeps them 4 pixels below the skyline. Larger
        // ones are found below row 34.
        const double x = c.random(3, 72), y = std::max(top(x) + 4, 38 - 18 * c.random() * c.random());
        lump(c, int(x), int(y), c.random_whole(2, y > 34 ? 6 : 3), coal);
    }
    const int stem = frame ? 61 : 67, foot = frame ? 20 : 22;
    if (frame) {
        c.line(stem, foot, stem + 4, foot - 15, wood[4], 2);
        c.box(stem + 2, foot - 17, 6, 2, wood[5]);
        c.box(stem - 2, foot - 2, 5, 5, steel[4]);
    } else {
        c.line(stem, foot, stem + 1, foot - 13, linen[5]);
        for (const spot leaf : {spot{-2, -8}, {3, -10}, {-1, -12}, {3, -14}, {1, -17}})
            c.ball(stem + leaf.x, foot + leaf.y, 3.2, 2.4, faded(birch, moss, 0.5), 0.3, 0.8);
    }
    edge(c);
}

void brick_chimney(canvas& c, int)
{
    const surface_of wall = bricks(brick, 4);
    c.each(0, 4, 32, 134, [&](int x, int y) {
        // Half the width grows from about 7.7 pixels at the top to 12.8 at the foot. Beyond 1 a
        // pixel lies outside the chimney.
        const double across = (x - 15.5) / (7.5 + y / 26.0);
        if (std::abs(across) > 1)
            return clear;
        const rgba lit =
            mix(y % 30 < 2 ? steel[3] : wall(x, y), across < -0.2 ? linen[5] : ink, across < -0.2 ? 0.12 : across * 0.4 + 0.1);
        // Soot is thickest at the mouth and is gone by row 27, where 0.75 - y / 36 reaches zero.
        return mix(lit, ink, std::max(0.0, 0.75 - y / 36.0));
    });
    c.disk(16, 4, 8, 3, brick[3]);
    c.disk(16, 4, 6, 1.8, ink);
    cuboid(c, 1, 159, 30, 5, 19, brick);
    c.each(2, 141, 28, 16, wall);
    c.box(11, 148, 10, 10, steel[1]);
    dull(c);
    warm_above(c);
    edge(c);
}

// A coaster lying along the quay with her bow to the left: her deck from above, and her side down to the water.
void ship(canvas& c, int)
{
    constexpr int keel_line = 96, beam = 26, waterline = 157;
    const surface_of plates = sheet_metal(paint, 2);
    for (int x = 1; x < 383; ++x) {
        // The hull is drawn column by column. The bow widens over the first 80 columns, while the
        // stern narrows over the last 25 or so and still has about half its beam at the end, which
        // makes it blunt.
        const double fullness = std::min({std::sqrt(x / 80.0), std::sqrt((392 - x) / 34.0), 1.0});
        // Sheer lifts the deck towards the bow, by 13 pixels in the first column and not at all
        // from column 90 on.
        const int half = int(beam * fullness), sheer = int(std::pow(std::max(90 - x, 0), 2) / 600);
        const int far = keel_line - half - sheer, near = keel_line + half - sheer;
        // The lowest row of the hull is the least of three limits: the waterline, a steep line at
        // the bow and another at the stern. Amidships, at x 200, the deck runs from row 70 to 122
        // and the side goes down to 157.
        const int foot = std::min({waterline - beam + half, near + 4 + x * 2, near + 16 + (383 - x) * 2});
        c.each(x, far, 1, foot - far + 1, [&](int, int y) {
            if (y < far + 2 || (y >= near - 1 && y <= near + 1))
                return linen[y == near + 1 ? 2 : 5];
            // The plates are asked with x and y exchanged, so they lie across the deck.
            if (y < near)
                return mix(plates(y, x), ink, y < far + 6 ? 0.5 : 0.15);
            const ramp& coat = y > waterline - beam + half - 10 ? crimson : wool;
            // From shade 3, a seam takes one off and the turn of the stern another, so the index
            // stays between 1 and 3.
            return y == foot ? water[5] : coat[3 - (x % 32 == 0 || (y - near) % 12 == 0) - (x > 362)];
        });
    }
    streaks(c, 20, 122, 350, 30, rust[2], 0.6, c.seed());
    corrode(c, 0, 110, 384, 50, 0.25);
    c.text(52, 128, "ZARYA 7", linen[5]);
    c.tube(46, 34, 3, 58, linen, 2, 5);
    c.box(38, 46, 19, 2, linen[4]);
    c.line(47, 36, 6, 82, steel[4]);
    drum(c, 24, 96, 12, 6, steel);
    // The third container stands on the first: its foot at 76 is the other's eaves, 100 - 24. It
    // must come after it, and the one at 116, which stands nearest to us, after them all.
    for (const auto& [x, foot, colour] : {std::array{84, 100, 2}, {180, 100, 3}, {84, 76, 1}, {116, 116, 4}})
        freight_box(c, x, foot, 94, 16, 24, shipping_colour(colour));
    cuboid(c, 286, 114, 76, 22, 24, linen);
    cuboid(c, 292, 82, 48, 18, 26, linen);
    for (int x = 294; x < 336; x += 9)
        window(c, x, 59, 8, 9, linen, x == 312 ? pane::broken : pane::dark);
    for (int x = 294; x < 356; x += 12)
        c.disk(x, 100, 2.6, 2.6, lamp[1]);
    c.tube(342, 36, 16, 46, brass, 1, 5);
    c.tube(342, 36, 16, 10, wool, 0, 3);
    c.tube(312, 8, 2, 38, steel, 3, 5);
    c.box(304, 16, 18, 2, steel[5]);
    streaks(c, 286, 56, 76, 56, rust[3], 0.4, c.seed() + 1);
    edge(c);
}

// Along the arch of a hangar's gable. Its paint has flaked.
void painted_rainbow(canvas& c)
{
    constexpr double outermost = 0.95, band = 0.072;
    constexpr std::array colours{crimson[4], rust[5], brass[5], birch[4], blue[4]};
    for (int y = 48; y < 111; ++y)
        for (int x = 2; x < 158; ++x) {
            // Above row 100 this is an ellipse; below it the height no longer counts, so the bands
            // run straight down. Inside counts the bands from the outer edge: at x 10, y 100, out
            // is 0.87 and inside is 1.1, which is the second colour.
            const double out = std::hypot((x - 79.5) / 80, std::min(y - 100, 0) / 54.0), inside = (outermost - out) / band;
            if (inside >= 0 && inside < double(colours.size()))
                c.tint(x, y, colours[std::size_t(inside)], hills(x, y, 8, c.seed() + 12) > 0.72 ? 0.25 : 0.72);
        }
}

// A barrel roof, with its doors in the gable.
void hangar(canvas& c, int frame)
{
    const surface_of gable = sheet_metal(paint, 8);
    for (int x = 1; x < 159; ++x) {
        const double across = (x - 79.5) / 80;
        // The arch reaches row 46 in the middle and row 90 at the sides. Columns 1 to 158 keep
        // across within -1 and 1, so the root exists.
        const int arch = 100 - int(54 * std::sqrt(1 - across * across));
        c.each(x, arch - 44, 1, 44, [&](int, int y) {
            // Rows of sheets are counted from the arch and not from the top of the picture, so
            // they follow its curve. The tone goes by the place across the roof, brightest a
            // little left of the middle.
            const int step = across < -0.75 ? 3 : across < -0.1 ? 4 : across < 0.5 ? 3 : 2, row = (arch - y) / 11;
            const double fate = speck(x / 20, row, 5);  // no two sheets have aged alike
            const rgba sheet =
                fate < 0.2 ? mix(rust[step], steel[step], 0.35) : mix(steel[step], paint[step], fate < 0.5 ? 0.5 : 0.15);
            return (arch - y) % 11 == 0 || x % 20 == 0 ? mix(sheet, ink, 0.4) : x % 5 == 0 ? mix(sheet, ink, 0.14) : sheet;
        });
        c.each(x, arch, 1, 111 - arch,
            [&](int, int y) { return y < arch + 2 ? steel[5] : mix(gable(x, y), ink, y < arch + 6 ? 0.5 : 0.1); });
    }
    // The rainbow covers the gable from side to side, so it is painted before the gate and the
    // window, which then stand clear of it.
    if (frame == 1)
        painted_rainbow(c);
    rolling_gate(c, 46, 111, 68, 42, steel);
    window(c, 66, 55, 28, 9, steel, pane::broken);
    dull(c);
    warm_above(c);
    edge(c);
}

void lathe(canvas& c, int)
{
    // The feet come first, then the bed on top of them and the parts on the bed, so each one hides
    // the upper edge of what carries it.
    for (const int x : {4, 46})
        cuboid(c, x, 47, 14, 2, 12, paint, 4);
    cuboid(c, 1, 37, 62, 8, 5, paint);
    cuboid(c, 1, 30, 18, 7, 17, paint);
    c.tube(19, 14, 5, 13, steel, 2, 6, false);
    c.tube(24, 18, 26, 5, steel, 3, 6, false);
    cuboid(c, 50, 28, 10, 4, 10, paint);
    cuboid(c, 31, 36, 11, 5, 7, steel);
    wheel_valve(c, 36, 36, 4, steel);
    c.box(5, 17, 3, 3, crimson[4]);
    c.box(10, 17, 3, 3, rot[4]);
    corrode(c, 0, 0, 64, 48, 0.25);
    edge(c);
}

void press(canvas& c, int)
{
    cuboid(c, 3, 47, 46, 7, 8, steel);
    for (const int x : {6, 40})
        c.tube(x, 14, 6, 22, steel, 2, 6);
    c.tube(21, 14, 10, 10, steel, 2, 6);
    cuboid(c, 15, 29, 22, 2, 4, steel, 4);
    // The head of the press goes on after the columns and the ram, and hides their upper ends.
    cuboid(c, 3, 17, 46, 6, 10, brass);
    c.disk(52, 15, 10, 10, steel[2]);
    wheel_valve(c, 52, 14, 8, steel);
    cuboid(c, 52, 47, 10, 4, 14, brass);
    hazard_stripes(c, 3, 42, 46, 4);
    corrode(c, 0, 0, 64, 48, 0.25);
    edge(c);
}

void milling_machine(canvas& c, int)
{
    cuboid(c, 1, 47, 48, 12, 32, linen);
    c.box(6, 19, 34, 17, lamp[1]);
    c.tube(20, 19, 6, 8, steel, 2, 6);
    c.box(22, 27, 2, 4, steel[6]);
    c.box(10, 32, 26, 3, steel[4]);
    // A streak of light crosses the pane after the tool behind it has been drawn, which makes the
    // pane look like glass.
    c.line(8, 27, 15, 20, lamp[3]);
    c.box(1, 40, 48, 3, blue[3]);
    c.line(48, 10, 56, 12, steel[3], 2);
    cuboid(c, 51, 32, 12, 2, 17, steel);
    c.box(53, 17, 8, 6, lamp[3]);
    c.box(55, 26, 3, 3, crimson[4]);
    cuboid(c, 50, 47, 12, 5, 6, rust);
    // Rust is kept to the rows from 34 down, so the pane above stays free of it.
    corrode(c, 0, 34, 50, 14, 0.35);
    edge(c);
}

// A pressure chamber with a porthole, and something behind it.
void test_chamber(canvas& c, int)
{
    cuboid(c, 2, 63, 60, 10, 7, steel);
    for (const int x : {3, 54})
        pipe(c, x, 8, x, 46, 5, paint);
    pipe(c, 3, 6, 54, 6, 5, paint);
    // The chamber is drawn over the pipes, and the porthole over the chamber: a brass ring, the
    // dark violet inside, and the crystal shape with its glint.
    c.ball(32, 30, 22, 23, steel, 0.25, 0.95);
    c.disk(32, 32, 13, 13, brass[3]);
    c.ball(32, 32, 10.5, 10.5, violet, 0.1, 0.5);
    c.polygon({{32, 24}, {36, 33}, {32, 40}, {28, 33}}, violet[5]);
    c.line(26, 29, 29, 25, violet[6]);
    hazard_stripes(c, 2, 58, 60, 3);
    gauge(c, 50, 50);
    edge(c);
}

}

void draw(album& art)
{
    // These three take their pictures from tables, one row for each call, while the others below
    // get a frame number and choose for themselves. A new container is thus a new row.
    art.draw_each("s_container", alone, lone_container);
    art.draw_each("s_container_big", stacks, container_stack);
    art.draw_each("s_container_end", container_lives, container_end);
    art.draw("s_harbour_crane", harbour_crane);
    art.draw("s_pallets", pallets);
    art.draw("s_cable_drum", cable_drum);
    art.draw("s_coal_heap", heap);
    art.draw("s_brick_chimney", brick_chimney);
    art.draw("s_bollard", [](canvas& c, int) {
        drum(c, 2, 13, 8, 7, steel);
        c.ball(6, 4.5, 5, 3, brass, 0.3, 0.8);
        edge(c);
    });
    art.draw("s_boat_cargo", ship);
    art.draw("s_hangar", hangar);
    art.draw("s_machinery_1", lathe);
    art.draw("s_machinery_2", press);
    art.draw("s_machinery_cnc", milling_machine);
    art.draw("s_machinery_lab", test_chamber);
}

}
