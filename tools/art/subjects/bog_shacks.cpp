// What fishermen have left on the swamp's land: beehives, a hay rick, a stack of peat, a well, fish on a rack, traps, boats, logs
// and sheaves. Each is as small in life as it is here, has an outline of its own and a lit side, and moss only grows on its foot.
// They stand where other maps have wrecked cargo boxes, have the same sizes, and are as many.

#include "album.h"
#include "clutter.h"
#include "weathering.h"

namespace {

constexpr ramp boards = faded(bark, wool, 0.35), thatch = faded(khaki, moss, 0.2);
constexpr ramp cut_wood = faded(khaki, wood, 0.3), red_tin = faded(rust, bark, 0.25), green_tin = faded(paint, wool, 0.3),
               gold_reed = faded(khaki, brass, 0.22);
constexpr ramp red_hull = faded(faded(crimson, rust, 0.5), wool, 0.35);
constexpr ramp reed = faded(moss, olive, 0.4), cushion = faded(moss, pine, 0.3);

// It has sunk into the soil, whose damp has risen in it. Its lower edge is uneven, and blades of grass stand before its ends.
void stand_in_mud(canvas& c)
{
    const int foot = c.height() - 1, width = c.width();
    recede(c, 0.24);
    c.outline(bark[0]);
    for (int x = 0; x < width; ++x) {
        const int damp = 5 + int(3 * hills(x, 0, 7, c.seed() + 5)), sunk = int(3.6 * hills(x, 3, 5, c.seed() + 7));
        for (int up = 0; up < damp; ++up)
            c.tint(x, foot - up, mix(bark[1], moss[1], 0.5), 0.7 - 0.6 * up / damp);
        for (int up = 0; up < sunk; ++up)
            c.set(x, foot - up, clear);
    }
    for (int x = 1; x < width - 1; ++x) {
        const double to_end = std::abs(2.0 * x / width - 1),
                     tall = 12 * hills(x, 0, 4, c.seed() + 6) * (0.15 + 0.85 * to_end * to_end) - 1.5;
        const int top = foot - int(tall * (0.6 + 0.4 * speck(x, 1, c.seed()))),
                  lean = (x * 2 < width ? -1 : 1) * (foot - top) / 5;
        if (top >= foot)
            continue;
        c.line(x, foot, x + lean, top, reed[x % 3 ? 3 : 2]);
        if (foot - top > 3 && x % 2)
            c.box(x + lean, top, 1, 2, reed[4]);
    }
}

// Hives of coiled straw on a bench, under which one sees through.
void draw_beehives(canvas& c)
{
    const int w = c.width(), h = c.height(), count = w > 40 ? 3 : 2, bench = int(h * 0.74);
    for (int x = 3; x < w - 4; x += (w - 8) / 2)
        c.box(x, bench, 3, h - 1 - bench, boards[3]);
    c.box(1, bench - 1, w - 2, 2, boards[5]);
    c.box(1, bench + 1, w - 2, 2, boards[2]);
    for (int i = 0; i < count; ++i) {
        const double middle = w * (i + 0.5) / count, half = w * 0.45 / count, top = 1 + 3 * speck(i, 2, c.seed());
        c.each(int(middle - half), int(top), int(2 * half) + 1, bench - 1 - int(top), [&](int x, int y) {
            const double down = (y - top) / (bench - 1 - top), u = (x + 0.5 - middle) / half;
            if (std::abs(u) > std::sqrt(std::min(1.0, 0.08 + 1.9 * down)))
                return clear;
            if (std::hypot(u * half, y - bench + 3.5) < 1.9)
                return ink;
            const bool is_joint = y % 3 == 2;
            return gold_reed[std::clamp(int(5.4 - 1.7 * (u + 0.4) - 0.8 * down - is_joint), 1, 6)];
        });
        c.box(int(middle) - 1, int(top) - 1, 2, 2, gold_reed[5]);
    }
}

// Hay around a pole. The wind has combed it downwards, and someone has cut a piece out of its foot.
void draw_hay_rick(canvas& c)
{
    const double w = c.width(), h = c.height(), foot = h - 1, top = h * 0.1;
    c.line(w * 0.48, 0, w * 0.5, h * 0.3, boards[5], 2);
    c.each(0, 0, int(w), int(foot), [&](int x, int y) {
        const double down = (y - top) / (foot - top), u = (x + 0.5 - w / 2) / (w / 2 - 1);
        const double reach = down < 0.62 ? std::pow(std::max(0.0, down / 0.62), 0.62) : 1 - 0.16 * (down - 0.62) / 0.38;
        if (down < 0 || std::abs(u) > reach - 0.07 * speck(y / 2, x > w / 2, c.seed()))
            return clear;
        const bool is_under_the_eaves = down > 0.62 && down < 0.7,
                   is_strand = speck(x + int(3 * u * down), y / 5, c.seed()) < 0.3;
        if (u > 0.25 && u < 0.62 && down > 0.72)
            return thatch[speck(x / 3, y, c.seed()) < 0.4 ? 1 : 2];
        return gold_reed[std::clamp(int(5.5 - 1.8 * (u + 0.5) - 0.9 * down - is_strand - 1.4 * is_under_the_eaves), 1, 6)];
    });
    for (const double side : {-0.5, 0.45})  // stones on ropes hold it down
        c.line(w / 2, top + 1, w / 2 + side * w * 0.62, h * 0.6, boards[2]);
}

// Turves in rows, with gaps through which the wind dries them, under a lid of reeds.
void draw_peat(canvas& c)
{
    constexpr ramp peat = faded(bark, rust, 0.3);
    const int w = c.width(), h = c.height(), foot = h - 1, eaves = h * 2 / 5;
    c.each(2, eaves, w - 4, foot - eaves, [&](int x, int y) {
        const int row = (y - eaves) / 4, along = x + row % 2 * 3, turf = along / 7;
        if (along % 7 == 6 || (y - eaves) % 4 == 3)
            return ink;
        return peat[(x < w / 3 ? 4 : 3) + ((y - eaves) % 4 == 0) - (speck(turf, row, c.seed()) < 0.3)];
    });
    c.each(0, 0, w, eaves + 4, [&](int x, int y) {
        const double ridge = 2 + 1.5 * hills(x, 0, 9, c.seed()), inset = (1 - (y - ridge) / (eaves - ridge)) * w * 0.12;
        if (y < ridge || x < inset || x > w - 1 - inset || y > eaves + 3 * speck(x / 2, 3, c.seed()))
            return clear;
        const int step = (y < ridge + 2 ? 6 : y < eaves - 3 ? 5 : 4) - (speck(x, y / 4, c.seed()) < 0.3) - (x > w * 0.7);
        return hills(x, y, 6, c.seed() + 2) > 0.74 ? cushion[step - 1] : thatch[step];
    });
}

// A ring of stones with a winch under a shingled roof, and a bucket beside it.
void draw_well(canvas& c)
{
    constexpr ramp stones = faded(stone, khaki, 0.35);
    const double w = c.width(), h = c.height();
    const int foot = int(h) - 1, left = int(w * 0.2), right = int(w * 0.8), rim = int(h * 0.64);
    c.box(left + 2, int(h * 0.3), right - left - 3, rim - int(h * 0.3), clear);
    c.each(left - 3, rim, right - left + 7, foot - rim, [&](int x, int y) {
        const int row = (y - rim) / 4, along = x + row % 2 * 3;
        const bool is_joint = along % 6 == 5 || (y - rim) % 4 == 3;
        if (is_joint)
            return stones[1];
        const int light = 3 + (x < w * 0.42) + (x < w * 0.66);
        return stones[light - (speck(along / 6, row, c.seed()) < 0.35)];
    });
    c.box(left - 2, rim - 2, right - left + 5, 3, stones[5]);
    c.box(left + 1, rim - 1, right - left - 1, 2, ink);
    for (const int x : {left, right - 2})
        c.tube(x, int(h * 0.3), 3, rim - int(h * 0.3) + 1, boards, 2, 6);
    c.tube(left + 2, int(h * 0.46), right - left - 3, 3, boards, 2, 5, false);
    c.line(w / 2, h * 0.5, w / 2, rim - 1, linen[3]);
    for (int y = 0; y < h * 0.38; ++y) {
        const double half = w * (0.34 + 0.14 * y / (h * 0.38));
        for (int x = int(w / 2 - half); x < w / 2 + half; ++x) {
            const bool is_joint = y % 4 == 3 || (x + y / 4 * 3) % 6 == 5;
            const int light = y < 1 ? 6 : x < w * 0.6 ? 5 : 4;
            c.set(x, y, red_tin[light - is_joint - (speck(x / 6, y / 4, c.seed()) < 0.3)]);
        }
    }
    c.tube(int(w) - 7, foot - 8, 6, 8, boards, 2, 5);
    c.box(int(w) - 7, foot - 9, 6, 2, ink);
}

// Fish hang from poles to dry, in a row that the gulls have thinned out.
void draw_fish_rack(canvas& c)
{
    constexpr ramp scales = faded(steel, khaki, 0.3);
    const int w = c.width(), h = c.height(), foot = h - 1;
    for (const int x : {4, w - 6}) {
        c.line(x + 4, 1, x - 3, foot, boards[4], 2);
        c.line(x - 2, 1, x + 4, foot, boards[3], 2);
    }
    for (const auto& [pole, length] : {std::pair{h / 6, 7}, {h / 2, 8}}) {
        for (int x = 8; x < w - 9; x += 4) {
            const int tall = length + x % 3 - 1;
            if (speck(x, pole, c.seed()) < 0.14)
                continue;
            c.box(x, pole + 2, 3, tall - 2, scales[x < w / 2 ? 4 : 3]);
            c.box(x, pole + 2, 1, tall - 3, scales[6]);
            c.box(x + 1, pole + tall, 1, 1, scales[3]);
            c.box(x, pole + tall + 1, 3, 1, scales[4]);
        }
        c.tube(1, pole, w - 2, 2, boards, 3, 6, false);
    }
    c.box(7, foot - 4, w - 14, 4, boards[1]);  // a trough below
    c.box(7, foot - 5, w - 14, 1, boards[5]);
}

// Baskets of willow that taper to a closed end. Fish find their way in, but not out.
void draw_traps(canvas& c)
{
    constexpr ramp willow = faded(wood, khaki, 0.5);
    const double w = c.width(), h = c.height();
    for (const auto& [left, middle] : {std::pair{0.1, 0.27}, {0.02, 0.72}}) {
        const double from = w * left, length = w * 0.88, radius = h * 0.25;
        c.each(int(from), 0, int(length), int(h), [&](int x, int y) {
            const double along = (x - from) / length, half = radius * (along < 0.12 ? 1.0 : 1 - 0.72 * std::pow(along, 1.8));
            const double v = (y + 0.5 - middle * h) / half;
            if (std::abs(v) > 1)
                return clear;
            if (std::hypot((along - 0.07) / 0.07, v / 0.85) < 1)
                return ink;
            const bool is_hoop = x % 7 < 2, is_gap = !is_hoop && (y + x / 7) % 3 == 2;
            return is_gap ? willow[1] : willow[std::clamp(int(4.6 - 1.7 * v + is_hoop), 2, 6)];
        });
    }
}

// It lies keel up, with its pointed bow to the right.
void draw_boat(canvas& c, const ramp& hull)
{
    const int w = c.width(), h = c.height();
    for (int x = 1; x < w - 1; ++x) {
        const double t = 2.0 * x / w - 1, to_end = t < 0 ? std::pow(-t, 4) * 0.75 : std::pow(t, 1.9);
        const double half = 0.28 * std::sqrt(1 - to_end), top = h * (0.66 - 0.08 * t - half), foot = h * (0.68 - 0.08 * t + half);
        c.each(x, int(top), 1, int(foot) - int(top), [&](int, int y) {
            const double down = (y - top) / (foot - top), strake = down * 4 + 0.1;
            const bool is_keel = down > 0.32 && down < 0.32 + 1.6 / (foot - top);
            if (down > 0.7 - 0.2 * hills(x, 0, 8, c.seed()) && hills(x, y, 6, c.seed() + 1) > 0.5 && !is_keel)
                return cushion[down < 0.8 ? 3 : 2];
            if (std::hypot((t - 0.2) / 0.2, (down - 0.66) / 0.16) < 0.7 + 0.5 * hills(x, y, 3, c.seed()))
                return ink;  // stove in
            if (is_keel)
                return hull[5];
            const int step = (down < 0.55 ? 4 : 3) - (strake - int(strake) < 0.3) - (t > 0.6);
            return hull[std::max(step, 1)];
        });
    }
}

// Only keel, stem and ribs are left of a boat.
void draw_ribs(canvas& c)
{
    const int w = c.width(), h = c.height();
    const auto gunwale = [&](double t) { return h * (0.36 - 0.3 * t * t * t * t - (t > 0 ? 0.12 * t : 0)); };
    const auto keel = [&](double t) { return h * (0.94 - 0.5 * std::pow(std::abs(t), 5)); };
    for (int x = 2; x < w - 2; ++x) {
        const double t = 2.0 * x / w - 1, planks_from = h * (0.6 + 0.1 * hills(x, 0, 6, c.seed()) - 0.25 * (t > 0.5));
        c.each(x, int(gunwale(t)), 1, int(keel(t) - gunwale(t)), [&](int, int y) {
            const bool is_rib = x % std::max(4, w / 9) < 2;
            if (y > planks_from)
                return red_tin[y % 4 == 0 ? 2 : t < 0.2 ? 4 : 3];
            return is_rib ? boards[x % std::max(4, w / 9) ? 3 : 6] : y > planks_from - 4 ? boards[0] : clear;
        });
    }
    for (int x = w / 2; x < w - 2; ++x)
        c.box(x, int(gunwale(2.0 * x / w - 1)), 1, 2, boards[5]);
    c.line(w - 4, h * 0.05, w - 3, h * 0.5, boards[5], 2);
}

// Trunks that nobody has fetched, with their cut ends towards us.
void draw_logs(canvas& c)
{
    const double w = c.width(), h = c.height(), radius = h * 0.17;
    const int rows = 3, lowest = int(w / (2 * radius)) - 1;
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < lowest - row; ++i) {
            const double x = w / 2 + (i - (lowest - row - 1) / 2.0) * 2 * radius, y = h - 1 - radius - row * 1.7 * radius;
            c.disk(x, y, radius + 0.3, radius + 0.3, bark[1]);
            c.disk(x - 0.3, y - 0.3, radius - 0.8, radius - 0.8, cut_wood[row == rows - 1 ? 5 : 4]);
            c.disk(x + 0.4, y + 0.4, radius * 0.5, radius * 0.5, cut_wood[3]);
            c.set(int(x), int(y), bark[2]);
        }
    for (const double x : {0.06, 0.9})
        c.tube(int(w * x), int(h * 0.2), 3, int(h * 0.8), boards, 2, 6);
}

// Reeds that were cut and tied, and lean against each other.
void draw_sheaves(canvas& c)
{
    const double w = c.width(), h = c.height(), foot = h - 1;
    for (const double middle : {0.76, 0.24, 0.5}) {
        const double waist = h * 0.36, half = w * 0.2;
        c.each(int((middle - 0.24) * w), 0, int(0.48 * w) + 1, int(foot), [&](int x, int y) {
            const double top = h * (middle == 0.5 ? 0.02 : 0.12) + 4 * speck(x, 1, c.seed());
            const double spread = y < waist ? 0.45 + 0.35 * (waist - y) / waist : 0.45 + 0.6 * (y - waist) / (foot - waist);
            const double u = (x + 0.5 - middle * w) / (half * spread);
            if (y < top || std::abs(u) > 1)
                return clear;
            if (std::abs(y - waist) < 1.2)
                return bark[2];
            return gold_reed[std::clamp(
                int(4.7 - 1.5 * u - 1.2 * speck(x, y / 6, c.seed()) - (y > waist && y < waist + 4)), 1, 6)];
        });
    }
}

// The first five also stand in water (see decor.cpp).
constexpr void (*leftovers[])(canvas&) = {draw_ribs, [](canvas& c) { draw_boat(c, red_hull); }, draw_traps, draw_fish_rack,
    [](canvas& c) { draw_boat(c, green_tin); }, draw_beehives, draw_hay_rick, draw_peat, draw_well, draw_logs, draw_sheaves};

void leftover(canvas& c, int frame)
{
    leftovers[frame](c);
    stand_in_mud(c);
}

}

void bog_shacks(album& art)
{
    art.draw("s_bog_shack_big", leftover);
    art.draw("s_bog_shack_small", leftover);
}
