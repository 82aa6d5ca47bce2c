#include "masonry.h"

surface_of logs(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int beam = y / 5, inside = y % 5;
        const int step = std::array{4, 3, 3, 2, 1}[std::size_t(inside)];
        const bool crack = inside == 2 && speck(x / 5, beam, seed) < 0.3;
        return colours[step - crack - (speck(0, beam, seed + 1) < 0.3)];
    };
}

surface_of planks(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int board = x / 5, inside = x % 5;
        if (inside == 4 || (y + int(speck(board, 0, seed) * 30)) % 31 == 0)
            return colours[1];
        const int tone = int(speck(board, 1, seed) * 2.2);
        return colours[3 - (tone == 2) + (inside == 0) - (speck(x, y / 4, seed + 1) < 0.12)];
    };
}

surface_of bricks(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int row = y / 3, shifted = x + row % 2 * 3;
        if (y % 3 == 2 || shifted % 6 == 5)
            return colours[2];
        const double tone = speck(shifted / 6, row, seed);
        return colours[tone < 0.12 ? 2 : tone > 0.86 ? 4 : 3];
    };
}

surface_of plaster(const ramp& colours, const ramp& below, std::uint32_t seed)
{
    return [&colours, seed, under = bricks(below, seed)](int x, int y) {
        const double sound = hills(x, y, 9, seed) + 0.25 * (hills(x, y, 3, seed + 1) - 0.5);
        if (sound < 0.27)
            return under(x, y);
        return sound < 0.31 ? colours[2] : speck(x / 3, y / 6, seed) < 0.05 ? colours[3] : colours[4];
    };
}

surface_of sheet_metal(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int inside = x % 4;
        if (x % 24 == 23)
            return colours[1];
        const double eaten = hills(x, y, 8, seed) + 0.2 * (hills(x, y, 2.5, seed + 1) - 0.5);
        const int step = inside == 0 ? 4 : inside == 3 ? 2 : 3;
        return eaten > 0.72 ? rust[step - 1] : eaten > 0.67 ? mix(rust[step - 1], colours[step], 0.5) : colours[step];
    };
}

surface_of shingles(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int row = y / 4, inside = y % 4, shifted = x + row % 2 * 3, one = shifted / 6;
        const double tone = speck(one, row, seed), grown = hills(x, y, 12, seed + 2);
        if (tone < 0.025)
            return colours[0];
        if (inside == 3)
            return colours[1];
        if (grown > 0.74 && speck(x / 2, y / 2, seed + 3) < (grown - 0.7) * 5)
            return moss[inside == 0 ? 4 : 3];
        return colours[(inside == 0 ? 4 : 3) - (shifted % 6 == 5) - (tone > 0.78)];
    };
}

surface_of tar_paper(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        if (x % 40 == 0)
            return colours[1];
        const double wet = hills(x, y, 22, seed);
        if (wet > 0.78)
            return wet > 0.8 ? mix(water[3], colours[2], 0.4) : colours[1];
        return speck(x / 2, y / 2, seed) < 0.04 ? colours[3] : colours[2];
    };
}

void window(canvas& c, int x, int y, int width, int height, const ramp& frame, pane look)
{
    c.box(x, y, width, height, frame[4]);
    c.box(x, y + height - 1, width, 1, frame[5]);
    c.box(x + 1, y + 1, width - 2, height - 2, ink);
    const int left = x + 1, top = y + 1, w = width - 2, h = height - 2;
    switch (look) {
    case pane::warm:
    case pane::cold: {
        const ramp& light = look == pane::warm ? fire : lamp;
        c.each(left, top, w, h, [&](int i, int j) { return light[j - top < h / 2 ? 5 : 4 - (i == left + w - 1)]; });
        break;
    }
    case pane::boarded:
        for (int j = 0; j < h; j += 3)
            c.line(left - 1, top + j + 1, left + w, top + j, wood[3], 1), c.line(left - 1, top + j + 2, left + w, top + j + 1, wood[2], 1);
        return;
    case pane::broken:
        c.line(left, top + 2, left + 2, top, lamp[2], 1);
        c.set(left + w - 1, top + h - 1, lamp[3]);
        break;
    case pane::dark:
        c.each(left, top, w, h, [&](int i, int j) { return i - left + (j - top) < w / 2 + 1 ? lamp[2] : lamp[1]; });
        break;
    }
    c.box(x + width / 2, top, 1, h, frame[3]);
    if (h > 6)
        c.box(left, y + height / 2, w, 1, frame[3]);
}

void door(canvas& c, int x, int foot, const ramp& colours, bool open, int width, int height)
{
    const int top = foot - height;
    c.box(x, top, width, height, colours[1]);
    c.box(x, top, width, 1, colours[4]);
    c.box(x, top, 1, height, colours[4]);
    if (open) {
        c.box(x + 2, top + 2, width - 4, height - 2, ink);
        c.box(x + 2, top + 2, 3, height - 3, colours[2]);
        return;
    }
    c.each(x + 2, top + 2, width - 4, height - 3, [&](int i, int j) {
        return colours[(i - x) % 4 == 1 ? 1 : j < top + 4 ? 2 : 3];
    });
    c.box(x + width - 5, foot - height / 2, 1, 2, brass[5]);
}

void chimney(canvas& c, int x, int y, const ramp& colours)
{
    c.each(x, y, 9, 15, [&, wall = bricks(colours, 5)](int i, int j) { return i > x + 6 ? colours[1] : wall(i, j); });
    c.box(x - 1, y, 11, 2, colours[4]);
    c.box(x + 1, y, 7, 1, ink);
}

void sill(canvas& c, int x, int y, int width, const ramp& colours)
{
    c.each(x, y, width, 4, [&](int i, int j) {
        const int stone_number = (i + j / 2 * 3) / 6;
        return colours[(i + j / 2 * 3) % 6 == 5 || j == y + 3 ? 1 : 2 + (speck(stone_number, j / 2, 6) < 0.5)];
    });
}

void ivy(canvas& c, int x, int y, int width, int height, const ramp& colours, double thick)
{
    c.each(x, y, width, height, [&](int i, int j) {
        if (!c.filled(i, j))
            return clear;
        const double grown = hills(i, j, 6, c.seed() + 11) + 0.3 * (hills(i, j, 2, c.seed() + 13) - 0.5) + 0.5 * thick - 0.35 * double(j - y) / height;
        if (grown < 0.72)
            return clear;
        const double leaf = speck(i / 2, j / 2, c.seed() + 12);
        return colours[leaf < 0.3 ? 2 : leaf > 0.8 ? 4 : 3];
    });
}

void side_box(canvas& c, int x, int y, int width, int height, const ramp& colours)
{
    c.each(x, y, width, height, [&](int i, int j) {
        return colours[i == x ? 5 : j >= y + height - 2 || i == x + width - 1 ? 2 : i > x + width * 2 / 3 ? 3 : 4];
    });
}

void front(canvas& c, int x, int y, int width, int height, const surface_of& wall)
{
    c.each(x, y, width, height, [&](int i, int j) {
        const rgba colour = wall(i - x, j - y);
        if (j - y < 3)
            return mix(colour, ink, 0.55);                 // the eaves' shadow
        return i - x >= width - 2 ? mix(colour, ink, 0.35) : j >= y + height - 2 ? mix(colour, ink, 0.3) : colour;
    });
}

void ridge_roof(canvas& c, int x, int y, int width, int height, const surface_of& roof, const ramp& trim)
{
    c.each(x, y, width, height, [&](int i, int j) {
        const double far = double(j - y) / height;
        return mix(roof(i - x, j - y), ink, 0.22 * (1 - far));
    });
    c.box(x, y, width, 2, trim[4]);
    c.box(x, y + 2, width, 1, trim[1]);
    c.box(x, y, 2, height, trim[4]);
    c.box(x + width - 2, y, 2, height, trim[2]);
    c.box(x, y + height - 2, width, 1, trim[3]);
    c.box(x, y + height - 1, width, 1, trim[1]);
}

void gable_house(canvas& c, int x, int foot, int width, int wall, int rise, int depth, const surface_of& front_wall, const surface_of& roof, const ramp& trim)
{
    const int eaves = foot - wall, middle = width / 2;
    const auto slope = [&](int i) { return rise * std::abs(i + 0.5 - middle) / middle; };      // how far the roof has come down
    // Back to front: both slopes, then the gable under their edge.
    for (int i = 0; i < width; ++i) {
        const int top = eaves - rise + int(slope(i)) - depth;
        const bool lit = i < middle;
        c.each(x + i, top, 1, depth + 3, [&](int, int j) {
            const int along = lit ? middle - i : i - middle;
            return mix(roof(j - top, along), ink, lit ? 0 : 0.38);
        });
        c.each(x + i, top + depth, 1, foot - top - depth, [&](int, int j) {
            if (j - top - depth < 2)
                return trim[lit ? 5 : 3];
            if (i < 3 || i >= width - 3)
                return clear;
            const rgba colour = front_wall(i, j - eaves + 100);
            return mix(colour, ink, j - top - depth < 5 ? 0.5 : i > width - 6 ? 0.35 : 0);
        });
        c.set(x + i, top, trim[lit ? 4 : 2]);
    }
    for (int j = 0; j < depth; ++j)
        c.set(x + middle, eaves - rise - depth + j, trim[4]);
}

void flat_roof(canvas& c, int x, int y, int width, int height, const surface_of& roof, const ramp& trim)
{
    c.each(x, y, width, height, [&](int i, int j) { return roof(i - x, j - y); });
    c.box(x, y, width, 3, trim[4]);
    c.box(x, y + 3, width, 3, trim[1]);
    c.box(x, y, 3, height, trim[4]);
    c.box(x + 3, y + 3, 2, height - 3, trim[1]);
    c.box(x + width - 3, y, 3, height, trim[3]);
    c.box(x, y + height - 4, width, 3, trim[5]);
    c.box(x, y + height - 1, width, 1, trim[2]);
}
