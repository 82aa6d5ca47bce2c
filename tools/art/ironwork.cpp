#include "ironwork.h"

#include "weathering.h"

void cuboid(canvas& c, int x, int foot, int width, int depth, int height, const ramp& colours, int top)
{
    const int edge = foot - height;
    c.box(x, edge - depth, width, depth, mix(colours[top], colours[top - 1], 0.5));
    c.box(x, edge - depth, 1, depth, colours[top]);
    c.box(x, edge - 1, width, 1, colours[top]);
    c.each(x, edge, width, height,
        [&](int i, int j) { return colours[top - 2 + (i == x) - (i == x + width - 1 || j >= foot - 2)]; });
}

void drum(canvas& c, int x, int foot, int width, int height, const ramp& colours)
{
    const double radius = width / 2.0, squash = radius * 0.55;
    for (int i = 0; i < width; ++i) {
        const double across = (i + 0.5 - radius) / radius, bulge = squash * std::sqrt(1 - across * across);
        const int step = across < -0.75 ? 3 : across < -0.15 ? 4 : across < 0.5 ? 3 : 2, base = int(foot - squash + bulge);
        for (int up = 0; up < height; ++up)
            c.set(x + i, base - up, colours[step - (up == 0 || up == height / 3 || up == height * 2 / 3)]);
    }
    c.disk(x + radius, foot - squash - height + 1, radius, squash, colours[5]);
    c.disk(x + radius, foot - squash - height + 1, radius - 1, squash - 1, colours[3]);
}

void pipe(canvas& c, int x, int y, int to_x, int to_y, int bore, const ramp& colours)
{
    constexpr int flanges_apart = 44;
    const bool upright = x == to_x;
    const int left = std::min(x, to_x), top = std::min(y, to_y);
    const int width = std::abs(to_x - x) + bore, height = std::abs(to_y - y) + bore;
    for (int j = 0; j < height; ++j)
        for (int i = 0; i < width; ++i)
            c.tint(left + i + 2, top + j + 2, ink, 0.5);
    c.tube(left, top, width, height, colours, 1, 5, upright);
    corrode(c, left, top, width, height, 0.3);
    for (int along = flanges_apart / 2; along < std::max(width, height) - 8; along += flanges_apart)
        if (upright)
            c.tube(left - 1, top + along, bore + 2, 3, steel, 1, 5, true);
        else
            c.tube(left + along, top - 1, 3, bore + 2, steel, 1, 5, false);
}

void wheel_valve(canvas& c, double x, double y, double radius, const ramp& colours)
{
    for (const int lift : {0, 1})
        c.each(int(x - radius) - 1, int(y - radius) - 1, int(2 * radius) + 4, int(2 * radius) + 4, [&](int i, int j) {
            const double u = i - x - 1 + lift, v = j - y - 1 + lift, far = std::hypot(u, v);
            const bool iron = far <= radius && (far > radius * 0.72 || u == 0 || v == 0);
            return !iron ? clear : lift ? colours[u + v < 0 ? 5 : 3] : ink;
        });
}

void gauge(canvas& c, int x, int y)
{
    c.disk(x, y, 3.4, 3.4, steel[1]);
    c.disk(x, y, 2.4, 2.4, linen[6]);
    c.line(x - 1, y, x, y - 2, crimson[4]);
}

void rivets(canvas& c, int x, int y, int width, int height, const ramp& colours)
{
    for (int j = 0; j < height; ++j)
        for (int i = 0; i < width; ++i)
            if (((j == 0 || j == height - 1) && i % 5 == 0) || ((i == 0 || i == width - 1) && j % 5 == 0)) {
                c.set(x + i, y + j, colours[5]);
                c.set(x + i, y + j + 1, colours[1]);
            }
}

void hazard_stripes(canvas& c, int x, int y, int width, int height, int alpha)
{
    c.each(x, y, width, height, [&](int i, int j) {
        return with_alpha((i + j) % 10 < 5 ? brass[4] : stone[1], clouds(i, j, 8, 90) < 0.34 ? alpha / 3 : alpha);
    });
}

void corrode(canvas& c, int x, int y, int width, int height, double share)
{
    for (int j = y; j < y + height; ++j)
        for (int i = x; i < x + width; ++i)
            if (const double eaten = clouds(i, j * 0.7, 11, c.seed() + 91) - 0.75 + 0.45 * share; eaten > 0) {
                const int light = c.get(i, j).g;
                c.tint(i, j, rust[light > 130 ? 3 : light > 60 ? 2 : 1], eaten > 0.04 ? 0.8 : 0.4);
            }
}
