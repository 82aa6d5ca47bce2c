/*
 * Paints the parts of wrecked vehicles onto a canvas step by step: sheet metal, panes, wheels, and
 * the rust, moss and soot on them. Order matters, since several steps read what already lies
 * there: a wheel arch appears only where the body is filled, moss keeps to the painted hood, and
 * soot, edge light and the closing of the gap below need a finished outline. What looks accidental
 * comes from noise that is given the canvas seed and a position, not from a running generator.
 */
#include "bodywork.h"

#include "clutter.h"
#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

void set_down(canvas& c)
{
    constexpr double as_dull_as_a_street = 0.24;
    for (int x = 1; x < c.width() - 1; ++x) {  // no air is left in its tyres, and it is dark between them
        int low = c.height() - 1;
        // The search stops seven rows up, so a gap of six rows at most is closed: on a canvas 40
        // high, a column that ends in row 33 is filled from 34 to 39, while one that ends in row
        // 32 stays open.
        while (low > c.height() - 7 && !c.filled(x, low))
            --low;
        for (int y = low + 1; y < c.height() && c.filled(x, low); ++y)
            c.set(x, y, earth[0]);
    }
    // The edge is lit after `recede`, which would otherwise act on the fresh light as well.
    recede(c, as_dull_as_a_street);
    light_roof_edge(c);
    sink_in(c, 8);
}

void light_roof_edge(canvas& c)
{
    constexpr int painted = 270;  // the sum of red, green and blue, below which it is a pane, a tyre or moss
    const canvas bare = c;
    c.each(0, 0, c.width(), c.height() * 2 / 3, [&](int x, int y) {
        const rgba there = bare.get(x, y);
        if (!bare.filled(x, y) || there.r + there.g + there.b < painted)
            return clear;
        const bool faces_the_sky = !bare.filled(x, y - 1), faces_left = !bare.filled(x - 1, y);
        return faces_the_sky || faces_left ? mix(there, linen[6], 3 * x < 2 * c.width() ? 0.42 : 0.2) : clear;
    });
}

namespace {

// Rust eats its way up from the lower edge in few broad tongues: how many pixels of the column `x` it has taken.
int eaten_from_below(int x, int height, wear how, std::uint32_t seed)
{
    const double share = how == wear::abandoned ? 0.9 : 1.5;
    // With both noises at 0.6 the bracket is 0.14, so a side 20 high loses 2 rows when abandoned
    // and 4 otherwise. A mixed noise below 0.46 gives zero or less, and the caller's `up < eaten`
    // then finds no rust.
    return int(height * share * (0.8 * hills(x, 0, 9, seed) + 0.2 * hills(x, 0, 3, seed + 1) - 0.46));
}

// Where the paint of a roof has blistered: a spot with a dark core, from which rust has run down.
void blister(canvas& c, int x, int y, int run)
{
    c.tint(x - 1, y, rust[4], 0.6);
    c.tint(x + 2, y, rust[4], 0.6);
    for (const int i : {x, x + 1}) {
        c.tint(i, y - 1, rust[4], 0.6);
        c.tint(i, y, rust[2], 0.8);
        for (int down = 1; down < run - 2 * (i - x); ++down)
            c.tint(i, y + down, rust[3], 0.55);
    }
}

}

void flank(canvas& c, int x, int y, int width, int height, const ramp& colours, wear how)
{
    const int crease = y + height * 2 / 5;
    c.each(x, y, width, height, [&](int i, int j) {
        const int up = y + height - 1 - j, eaten = eaten_from_below(i, height, how, c.seed() + 2);
        // At a height of 20, row 0 takes step 5, rows 1 to 7 step 3, rows 8 to 18 step 2, and the
        // last one step 1.
        const int step = j == y ? 5 : j < crease ? 3 : up == 0 ? 1 : 2;
        if (how != wear::burnt && up < eaten)
            return rust[up == eaten - 1 ? 3 : up == 0 ? 1 : 2];
        const rgba coat = j == y ? mix(colours[5], colours[4], 0.6) : colours[step];
        return i > x + width - 3 ? mix(coat, colours[1], 0.4) : up < 2 ? mix(coat, earth[1], 0.4) : coat;
    });
}

void hood(canvas& c, int x, int y, int width, int depth, const ramp& colours, wear how)
{
    const bool burnt = how == wear::burnt;
    const int sheen = width * 3 / 5;  // the sky lies on its left part
    c.each(x, y, width, depth, [&](int i, int j) {
        const int from_left = i - x, from_right = x + width - 1 - i, down = j - y;
        // Cuts two pixels from each upper corner in the first row and one in the second. The lower
        // corners stay square, since `down` has grown by then.
        if (std::min(from_left, from_right) + down < 2)
            return clear;
        const rgba lit = mix(colours[4], colours[5], 0.35), plain = mix(colours[4], colours[3], 0.15);
        if (burnt) {  // dark, with a glowing edge, so that one knows its outline from afar
            const int step = down == 0 || from_left == 0 ? 5 : down == depth - 1 ? 2 : 3;
            return mix(colours[step], bark[1], step == 5 ? 0.0 : clouds(i, j, 14, c.seed() + 5) > 0.5 ? 0.62 : 0.3);
        }
        if (down == depth - 1 || from_right == 0)
            return colours[3];
        if (down == 0 || from_left == 0)
            return colours[5];
        return from_left + down < sheen ? lit : plain;
    });
    if (burnt)
        return;
    // Leaves have rotted to moss in one corner, where the rain stands.
    const double damp = how == wear::abandoned ? 0.36 : 0.2;
    if (speck(x, 1, c.seed() + 5) < damp && width > 18) {
        const double middle = x + width * (speck(x, 2, c.seed() + 5) < 0.5 ? 0.12 : 0.84), reach = 4 + depth * 0.45;
        c.each(x, y + 1, width, depth - 1, [&](int i, int j) {
            const double in = 1 - std::hypot((i - middle) / reach, (j - y - depth + 1) / (depth * 0.7))
                + 0.7 * (hills(i, j, 4, c.seed() + 6) - 0.5);
            const bool lit = hills(i, j, 3, c.seed() + 7) > 0.5 + 0.1 * (i - middle) / reach;
            return !c.filled(i, j) || in < 0.2 ? clear : mix(moss[lit ? 4 : 3], colours[3], 0.15);
        });
    }
    // A width of 50 gives two blisters, or three if plundered; below 22 only a plundered hood has
    // one. The 3 added and the 8 taken off the width leave room for the four columns of a spot.
    for (int spot = 0; spot < width / 22 + (how == wear::plundered); ++spot)
        blister(c, x + 3 + int(speck(spot, x, c.seed()) * (width - 8)), y + 2 + int(speck(spot, y, c.seed() + 1) * depth * 0.5),
            3 + int(speck(spot, 3, c.seed()) * depth * 0.5));
}

namespace {

constexpr ramp dusty = faded(lamp, stone, 0.45);  // no pane has been washed for years

}

void glass(canvas& c, const std::vector<spot>& corners, wear how)
{
    // Serves as a mask: the polygon lies here alone, so `filled` tells the pane from whatever the
    // real canvas holds, and a look at the neighbouring pixel finds its rim. There must be at
    // least one corner.
    canvas pane(c.width(), c.height());
    pane.polygon(corners, white);
    double left = corners.front().x, right = left, top = corners.front().y;
    for (const spot& corner : corners) {
        left = std::min(left, corner.x);
        right = std::max(right, corner.x);
        top = std::min(top, corner.y);
    }
    // One slanting reflection of the sky lies on each pane.
    const double from = left + (right - left) * 0.3, broad = std::clamp((right - left) * 0.2, 2.0, 4.0);
    const bool smashed = how == wear::plundered && speck(int(left), int(top), c.seed()) < 0.45;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!pane.filled(x, y))
            return clear;
        const double across = x + (y - top) - from;
        if (how == wear::burnt)
            return ink;
        if (smashed)  // splinters are left in the frame
            return !pane.filled(x, y + 1) && hills(x, y, 3, c.seed()) > 0.45 ? dusty[3] : ink;
        if (across >= 0 && across < broad)
            return dusty[y < top + 3 ? 4 : 3];
        return dusty[y < top + 1 ? 0 : 1];
    });
}

void glass(canvas& c, int x, int y, int width, int height, wear how)
{
    const double right = x + width, below = y + height;
    glass(c, {{double(x), double(y)}, {right, double(y)}, {right, below}, {double(x), below}}, how);
}

void windscreen(canvas& c, const std::vector<spot>& corners, wear how)
{
    const bool broken = how == wear::plundered && speck(int(corners.front().x), 3, c.seed()) < 0.5;
    if (how == wear::burnt || broken)
        return glass(c, corners, how);
    canvas pane(c.width(), c.height());
    pane.polygon(corners, white);
    // The mean of x + y marks the diagonal through the middle of the corners. If it is 20, the
    // reflection covers the pixels whose x + y is 18, 19 or 20; the 1 added below stands for the
    // two half pixels to their centre.
    double middle = 0;
    for (const spot& corner : corners)
        middle += (corner.x + corner.y) / double(corners.size());
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!pane.filled(x, y))
            return clear;
        return std::abs(x + y + 1 - middle) < 1.6 ? dusty[3] : dusty[!pane.filled(x, y - 1) ? 2 : 1];
    });
}

void tyre(canvas& c, double x, int foot, double radius, bool flat)
{
    const double y = foot - radius + (flat ? 1 : 0);
    c.disk(x, y, radius, radius, ink);
    // Smaller by 1 and moved by 0.3, so that the dark rim is 1.3 wide on the right and below, but
    // only 0.7 on the left and above.
    c.disk(x - 0.3, y - 0.3, radius - 1, radius - 1, steel[1]);
    c.disk(x, y, radius * 0.62, radius * 0.62, flat ? rust[1] : steel[2]);
    c.disk(x - 0.3, y - 0.3, radius * 0.5, radius * 0.5, flat ? rust[2] : rust[3]);
    c.disk(x - 0.6, y - 0.8, radius * 0.26, radius * 0.26, steel[flat ? 3 : 4]);
    if (flat)
        c.box(int(x - radius), foot - 1, int(2 * radius + 0.5), 1, ink);
}

void axle(canvas& c, double x, int foot, double radius, wear how)
{
    const double y = foot - radius;
    // Covers the upper half of the arch only, and just what is already filled, so the body has to
    // be painted first. The wheel follows and hides the middle of the dark.
    c.each(int(x - radius) - 3, int(y - radius) - 3, int(2 * radius) + 7, int(radius) + 3, [&](int i, int j) {
        const double far = std::hypot(i + 0.5 - x, j + 0.5 - y);
        if (!c.filled(i, j) || far > radius + 2.6)
            return clear;
        return far < radius + 1.2 ? ink : hills(i, j, 3, c.seed() + 4) > (how == wear::abandoned ? 0.62 : 0.4) ? rust[2] : clear;
    });
    if (how == wear::burnt) {  // only the rim is left
        // At a radius of 5 the rim has 3.5 and still rests on `foot`, which leaves 3 pixels of
        // dark arch above it.
        c.disk(x, foot - radius * 0.7, radius * 0.7, radius * 0.7, rust[1]);
        c.disk(x, foot - radius * 0.7, radius * 0.4, radius * 0.4, rust[3]);
    } else
        tyre(c, x, foot, radius, how == wear::plundered);
}

void stand_on_bricks(canvas& c, int x, int sill, int foot, double radius)
{
    const int half = int(radius) + 2;
    c.disk(x, sill - 0.5, radius + 0.6, radius, ink);
    // Takes away the lower half of the disk and all else between sill and foot, so it has to come
    // before the bricks.
    c.erase(x - half, sill, 2 * half, foot - sill);
    c.disk(x, sill - 2.5, 1.8, 1.8, rust[2]);  // the hub
    // With `foot` at 40 and `sill` at 32 the courses start at rows 38, 36, 34, 32 and 30: the last
    // reaches up into the arch. `shift` moves every second one by a pixel.
    for (int y = foot - 2; y > sill - 3; y -= 2) {
        const int shift = (foot - y) / 2 % 2;
        c.box(x - 3 + shift, y, 6, 2, brick[3]);
        c.box(x - 3 + shift, y, 6, 1, brick[4]);
    }
}

void raised_bonnet(canvas& c, int x, int y, int width, int depth, const ramp& colours)
{
    c.box(x, y, width, depth, ink);
    cuboid(c, x + 2, y + depth - 1, width - 4, depth / 2, 2, gunmetal, 3);
    c.box(x + 3, y + depth / 2 - 2, 3, 2, rust[3]);
    const double left = x, far = y, rise = width * 1.1;
    c.polygon({{left - 1, far + depth * 0.4}, {left + width * 0.5, far - rise}, {left + width * 0.9, far - rise + 2},
                  {left + 3, far + depth * 0.7}},
        colours[2]);
    c.polygon({{left - 1, far + depth * 0.4}, {left + width * 0.5, far - rise}, {left + width * 0.7, far - rise + 1},
                  {left + 1, far + depth * 0.5}},
        colours[4]);
}

void searched_case(canvas& c, int x, int foot, int width, const ramp& colours, const ramp& lining)
{
    c.box(x, foot - 10, width, 4, colours[5]);  // the lid has fallen back
    c.box(x + 1, foot - 9, width - 2, 3, lining[3]);
    c.box(x, foot - 6, width, 4, colours[4]);
    c.box(x + 1, foot - 6, width - 2, 3, lining[1]);
    c.box(x + 2, foot - 4, width - 3, 1, lining[2]);
    c.box(x, foot - 2, width, 2, colours[2]);
    c.box(x + width / 2, foot - 2, 1, 1, steel[5]);
}

void blacken(canvas& c)
{
    const canvas bare = c;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!bare.filled(x, y))
            return clear;
        if (!bare.filled(x, y - 1) || !bare.filled(x - 1, y))  // the rim glows with fresh rust
            return with_alpha(rust[5], 190);
        const double soot = clouds(x, y, 18, c.seed());
        return soot > 0.6 ? with_alpha(ink, 85) : soot > 0.5 ? with_alpha(ink, 40) : clear;
    });
}

void overgrow(canvas& c, int tree)
{
    static constexpr ramp ivy = faded(pine, moss, 0.5);
    // On a canvas 100 wide and 40 high the ivy reaches 36 to either side, since 0.36 of the width
    // exceeds 0.6 of the height, and `thick` is 4.
    const double high = c.height(), reach = std::max(high * 0.6, c.width() * 0.36), thick = 2 + high * 0.05;
    const ramp* petals = speck(tree, 2, c.seed()) < 0.5 ? &linen : &flesh;
    lay_over(c, {tree - reach, tree + reach, thick, high * 0.6}, ivy, speck(tree, 1, c.seed()) > 0.6 ? nullptr : petals);
}

void upturned_wheel(canvas& c, double x, double y, double radius)
{
    c.disk(x, y, radius + 1.4, radius + 1.2, ink);
    c.disk(x, y, radius, radius - 0.2, steel[1]);
    c.disk(x - 0.5, y - 0.6, radius - 1, radius - 1.4, steel[2]);
    c.disk(x, y, radius * 0.55, radius * 0.5, rust[2]);
    c.disk(x - 0.4, y - 0.4, radius * 0.4, radius * 0.36, rust[4]);
    c.disk(x, y, 0.8, 0.8, ink);
}

void sink(canvas& c, int from, double slope)
{
    // Each column is moved down in place. Going from the bottom up reads every pixel before it is
    // overwritten, which holds only while `slope` is not negative. At a slope of 0.1, the column
    // 20 after `from` drops by 2.
    for (int x = from; x < c.width(); ++x)
        for (int y = c.height() - 1; y >= 0; --y)
            c.set(x, y, c.get(x, y - int((x - from) * slope + 0.5)));
}
