#include "bodywork.h"

#include "clutter.h"
#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

void set_down(canvas& c)
{
    c.erase(0, c.height() - 1, c.width(), 1);
    recede(c, 0.28);
    sink_in(c, 8);
}

void flank(canvas& c, int x, int y, int width, int height, const ramp& colours, wear how)
{
    const double sound = how == wear::abandoned ? 1.0 : how == wear::plundered ? 0.84 : 0.42;
    c.each(x, y, width, height, [&](int i, int j) {
        const double down = double(j - y) / height;
        const int step = j == y ? 4 : down < 0.55 ? 3 : down < 0.85 ? 2 : 1;
        const double eaten = hills(i, j * 0.4, 5, c.seed() + 2) + 0.35 * down + 0.3 * (hills(i, 0, 2, c.seed() + 3) - 0.5);
        if (eaten > sound)
            return rust[std::max(1, step - (eaten > sound + 0.12 ? 2 : 1))];
        return down > 0.7 ? mix(colours[step], earth[2], 0.35) : colours[step];  // splashed with mud
    });
}

void hood(canvas& c, int x, int y, int width, int depth, const ramp& colours, wear how)
{
    const bool burnt = how == wear::burnt;
    c.each(x, y, width, depth, [&](int i, int j) {
        const int from_left = i - x, from_right = x + width - 1 - i, down = j - y;
        if (std::min(from_left, from_right) + down < 2)
            return clear;
        const double grown = clouds(i, j, 10, c.seed() + 5);
        if (grown > (how == wear::abandoned ? 0.74 : 0.68))
            return burnt ? rust[1] : moss[hills(i, j, 2.5, c.seed() + 6) > 0.55 ? 4 : 3];
        const int step = down == depth - 1 || from_left == 0 ? 5 : down == 0 || from_right == 0 ? 3 : 4;
        const double sheen = from_left + 2 * down < width * 0.6 ? 0 : 0.12;
        return mix(colours[step], burnt ? bark[1] : earth[3], burnt ? 0.5 : (grown > 0.52 ? 0.34 : 0.14) + sheen);
    });
    corrode(c, x, y, width, depth, how == wear::abandoned ? 0.15 : 0.4);
    for (int leaf = 0; !burnt && leaf < width * depth / 90; ++leaf)
        c.box(x + 2 + int(speck(leaf, x, c.seed()) * (width - 5)), y + 2 + int(speck(leaf, y, c.seed() + 1) * (depth - 3)), 2, 1,
            leaf % 2 ? wood[4] : bark[3]);
}

void glass(canvas& c, const std::vector<spot>& corners, wear how)
{
    canvas pane(c.width(), c.height());
    pane.polygon(corners, white);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!pane.filled(x, y))
            return clear;
        const int slanted = (x + y) % 17;
        const bool rim = !pane.filled(x, y + 1) || !pane.filled(x - 1, y);
        if (how == wear::burnt)
            return ink;
        if (how == wear::plundered && hills(x, y, 3, c.seed()) > (rim ? 0.7 : 0.42))
            return ink;
        return slanted < 3 ? lamp[3] : slanted == 3 || slanted == 6 ? lamp[2] : lamp[1];
    });
}

void glass(canvas& c, int x, int y, int width, int height, wear how)
{
    const double right = x + width, below = y + height;
    glass(c, {{double(x), double(y)}, {right, double(y)}, {right, below}, {double(x), below}}, how);
}

void tyre(canvas& c, double x, int foot, double radius, bool flat)
{
    const double y = foot - radius + (flat ? 1 : 0);
    c.disk(x, y, radius, radius, ink);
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
    c.each(int(x - radius) - 3, int(y - radius) - 3, int(2 * radius) + 7, int(radius) + 3, [&](int i, int j) {
        const double far = std::hypot(i + 0.5 - x, j + 0.5 - y);
        if (!c.filled(i, j) || far > radius + 2.6)
            return clear;
        return far < radius + 1.2 ? ink : hills(i, j, 3, c.seed() + 4) > (how == wear::abandoned ? 0.62 : 0.4) ? rust[2] : clear;
    });
    if (how == wear::burnt) {  // only the rim is left
        c.disk(x, foot - radius * 0.7, radius * 0.7, radius * 0.7, rust[1]);
        c.disk(x, foot - radius * 0.7, radius * 0.4, radius * 0.4, rust[3]);
    } else
        tyre(c, x, foot, radius, how == wear::plundered);
}

void stand_on_bricks(canvas& c, int x, int sill, int foot, double radius)
{
    const int half = int(radius) + 2;
    c.disk(x, sill - 0.5, radius + 0.6, radius, ink);
    c.erase(x - half, sill, 2 * half, foot - sill);
    c.disk(x, sill - 2.5, 1.8, 1.8, rust[2]);  // the hub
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
    c.each(0, 0, c.width(), c.height(),
        [&](int x, int y) { return c.filled(x, y) ? with_alpha(ink, 20 * int(1 + 9 * clouds(x, y, 22, c.seed()))) : clear; });
}

void overgrow(canvas& c, int tree)
{
    const int foot = c.height() - 1;
    c.each(0, 0, c.width(), foot, [&](int x, int y) {
        const double grown = clouds(x, y, 12, c.seed() + 9) + (y > foot - 8 ? 0.12 : 0) - 0.002 * std::abs(x - tree);
        if (!c.filled(x, y) || grown < 0.47)
            return clear;
        const double leaf = hills(x, y, 2.5, c.seed() + 10);
        const bool lit = clouds(x - 1, y - 2, 12, c.seed() + 9) < grown - 0.02;
        return moss[grown < 0.5 ? 1 : std::min(4, (lit ? 3 : 2) + (leaf > 0.62) - (leaf < 0.3))];
    });
    const double up = foot * 0.16;
    c.line(tree + 1, foot * 0.55, tree, up + 1, bark[3], 2);
    foliage(c, {{tree - 5.0, up + 2, 6, 4}, {tree + 5.0, up + 3, 6, 4}, {tree + 0.0, up, 7, 4}}, moss, 0.2, 0.85);
}

void underside(canvas& c, int x, int y, int width, std::span<const int> axles, double radius)
{
    const int foot = c.height() - 1, height = foot - y, across = int(2 * radius) + 1, tread = height / 4 + 1;
    const int middle = y + height / 2;
    c.each(x, y, width, height, [&](int i, int j) {
        const int step = j == y ? 4 : i % 11 == 0 ? 3 : j < middle ? 2 : 1;
        return hills(i, j, 6, c.seed()) > 0.6 ? rust[step] : gunmetal[step];
    });
    for (const int rail : {y + height / 3 - 2, y + height * 2 / 3})
        for (int down = 0; down < 4; ++down)
            c.box(x + 1, rail + down, width - 2, 1, down < 3 ? steel[4 - down] : ink);
    corrode(c, x, y, width, height, 0.5);
    c.tube(axles.front(), middle - 1, axles.back() - axles.front(), 3, steel, 1, 4, false);  // the shaft
    cuboid(c, x + width * 7 / 10, middle + height / 4, width / 8, height / 4, height / 5, gunmetal, 4);
    for (const int axle : axles) {
        c.tube(axle - 1, y + 2, 3, height - 4, steel, 1, 4);
        const int left = axle - across / 2;
        for (const int top : {y - 1, foot - tread}) {
            c.box(left, top, across, tread + 1, ink);
            for (int groove = left + 1; groove < left + across - 1; groove += 3)
                c.box(groove, top + 2, 2, tread - 2, steel[top < middle ? 2 : 1]);
        }
        c.disk(axle + 0.5, y - 1, radius + 0.6, radius * 0.75, ink);
        c.disk(axle + 0.5, y - 1.4, radius - 0.4, radius * 0.58, steel[2]);
        c.disk(axle + 0.5, y - 1.4, radius * 0.55, radius * 0.36, rust[3]);
        c.disk(axle + 0.5, y - 1.4, radius * 0.2, radius * 0.2, ink);
    }
}

void sink(canvas& c, int from, double slope)
{
    for (int x = from; x < c.width(); ++x)
        for (int y = c.height() - 1; y >= 0; --y)
            c.set(x, y, c.get(x, y - int((x - from) * slope + 0.5)));
}
