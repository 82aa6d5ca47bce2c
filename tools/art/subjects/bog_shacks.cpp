// What fishermen have left on the swamp's land: nets on a pole, traps, boats, beehives, a hay rick, a heap of peat, a well,
// trunks and sheaves. Each is as small in life as it is here, has an outline of its own and a lit side. It stands crooked, moss
// has grown on it, and sedge in front of its foot. They stand where other maps have wrecked cargo boxes, have the same sizes, and
// are as many.

#include "album.h"
#include "clutter.h"
#include "weathering.h"

namespace bog_shacks {

namespace {

constexpr ramp boards = faded(faded(bark, stone, 0.35), moss, 0.12), straw = faded(faded(khaki, bark, 0.42), moss, 0.12);
constexpr ramp shingles = faded(faded(rust, bark, 0.55), stone, 0.2), red_hull = faded(faded(rust, bark, 0.4), stone, 0.3),
               blue_hull = faded(faded(blue, linen, 0.25), bark, 0.1), green_hull = faded(faded(paint, moss, 0.3), bark, 0.15);
constexpr ramp reed = faded(moss, olive, 0.4), cushion = faded(moss, birch, 0.2);

// One end has sunk deeper than the other, and the middle sags.
void sink_askew(canvas& c)
{
    const canvas upright = c;
    c = canvas(upright.width(), upright.height(), upright.seed());
    const double deepest = upright.width() / 10.0 * (0.6 + 0.6 * speck(1, 1, c.seed()));
    const bool is_left_lower = speck(2, 1, c.seed()) < 0.5;
    for (int x = 0; x < c.width(); ++x) {
        const double along = (x + 0.5) / c.width(),
                     down = deepest * (is_left_lower ? 1 - along : along) + 1.4 * hills(x, 0, 9, c.seed());
        for (int y = int(down); y < c.height(); ++y)
            c.set(x, y, upright.get(x, y - int(down)));
    }
}

// Moss lies in cushions on what faces the sky.
void grow_moss(canvas& c)
{
    const canvas bare = c;
    for (int x = 0; x < c.width(); ++x)
        for (int y = 0, below_sky = 0; y < c.height() - 4; ++y) {
            below_sky = bare.filled(x, y) ? below_sky + 1 : 0;
            const double thick = 9 * (hills(x, y / 9, 8, c.seed() + 11) - 0.5);
            if (below_sky > 0 && below_sky < thick && bare.filled(x - 1, y + 1) && bare.filled(x + 1, y + 1))
                c.set(x, y, cushion[below_sky == 1 ? 4 : below_sky + 1 < thick ? 3 : 2]);
        }
}

// Damp has risen in it, and sedge stands before it in a few clumps that lean apart.
void stand_in_sedge(canvas& c)
{
    const int foot = c.height() - 1, width = c.width();
    for (int x = 0; x < width; ++x) {
        const int damp = 3 + int(4 * hills(x, 0, 7, c.seed() + 5)), sunk = int(1.7 * hills(x, 3, 5, c.seed() + 7));
        for (int up = 0; up < damp; ++up)
            c.tint(x, foot - up, mix(bark[1], moss[1], 0.6), 0.7 - 0.6 * up / damp);
        for (int up = 0; up < sunk; ++up)
            c.set(x, foot - up, clear);
    }
    for (int x = 0; x < width; ++x) {
        const double to_end = std::abs(2.0 * x / width - 1), thick = hills(x, 9, 6, c.seed() + 8) + 0.3 * to_end;
        const double up = (3 + 4 * speck(x, 1, c.seed() + 8)) * std::clamp(4 * thick - 2.5, 0.0, 1.0);
        if (up < 2)
            continue;
        const double tip = x + (speck(x, 2, c.seed() + 8) - 0.5) * up * 0.6;
        c.line(x, foot, tip, foot - up, reed[x % 3 ? 2 : 3]);
        if (x % 3 == 0)
            c.line((x + tip) / 2, foot - up / 2, tip, foot - up, reed[4]);
    }
}

// Coiled straw that the rain has turned grey. `way` is where its entrance lies, from -1 to 1.
void hive(canvas& c, double middle, double top, double half, double foot, double way)
{
    c.layer(straw[0], [&](canvas& own) {
        own.each(int(middle - half) - 1, int(top), int(2 * half) + 3, int(foot - top), [&](int x, int y) {
            const double down = (y + 0.5 - top) / (foot - top),
                         bulge = std::sqrt(std::clamp(2.1 * down, 0.0, 1.0)) - 0.16 * down * down;
            const double u = (x + 0.5 - middle - 1.5 * way * (1 - down)) / half;
            if (std::abs(u) > bulge)
                return clear;
            if (std::hypot((u - 0.35 * way) * half, y - foot + 4) < 1.8)
                return bark[0];
            const bool is_joint = (y + int(1.5 * u * u)) % 3 == 2;
            return straw[std::clamp(int(5.2 - 1.9 * (u + 0.4) - 0.9 * down - is_joint), 1, 5)];
        });
    });
}

// Hives of several sizes stand side by side on a bench of thick planks.
void draw_beehives(canvas& c)
{
    const double w = c.width(), h = c.height(), bench = h * 0.76;
    const bool is_large = w > 40;
    c.box(0, int(bench) - 1, int(w), 3, boards[5]);
    c.box(0, int(bench) + 2, int(w), int(h - bench), boards[2]);
    for (int x = 4; x < w; x += 7)
        c.box(x, int(bench) + 2, 1, int(h - bench), boards[1]);
    const double half = is_large ? w * 0.17 : w * 0.26;
    if (is_large)
        hive(c, w * 0.5, h * 0.02, half, bench, 0.1);
    hive(c, w - half - 1, h * 0.2, half, bench + 1, 0.4);
    hive(c, half + 1, h * 0.1, half, bench + 1, -0.3);
}

// A stack of hay as broad as a loaf. The wind has combed it, and somebody has cut a piece out of its foot.
void draw_hay_rick(canvas& c)
{
    const double w = c.width(), h = c.height(), foot = h - 1, top = h * 0.12, ridge = w * 0.42;
    c.line(ridge + 4, 0, ridge + 1, h * 0.4, boards[5], 2);
    c.each(0, 0, int(w), int(foot), [&](int x, int y) {
        const double down = (y - top) / (foot - top), aside = x + 0.5 - ridge, u = aside / (aside < 0 ? ridge : w - ridge);
        const double reach = std::pow(std::clamp(down * 1.5, 0.0, 1.0), aside < 0 ? 0.36 : 0.5);
        if (down < 0 || std::abs(u) > reach - 0.05 * speck(y / 2, x > ridge, c.seed()))
            return clear;
        const bool is_strand = speck(int(aside / (0.35 + 0.65 * down)) + 50, y / 6, c.seed()) < 0.36;
        const bool is_cut = u > 0.2 && u < 0.62 && down > 0.68 + 0.1 * u;
        return straw[std::clamp(int(5.7 - 1.9 * (u + 0.4) - 1.2 * down - is_strand - 1.5 * is_cut), 1, 6)];
    });
}

// Turves that were piled up to dry, and have slumped to a heap on which grass grows.
void draw_peat(canvas& c)
{
    constexpr ramp peat = faded(faded(bark, rust, 0.16), earth, 0.3);
    const double w = c.width(), h = c.height();
    constexpr int course = 4;
    for (int row = 0; row * course < h * 0.8; ++row) {
        const double up = row * course / (h * 0.8), inset = w * 0.4 * std::pow(up, 4);
        for (double x = inset * 0.7 + speck(row, 1, c.seed()); x < w - 3 - inset * 1.2;) {
            const double wide = 5 + 4 * speck(row, int(x), c.seed()),
                         y = h - 6 - row * course + 1.6 * speck(int(x), row, c.seed() + 1);
            const int light = (x < w * 0.4) + (speck(int(x), row, c.seed() + 2) < 0.4);
            c.box(int(x), int(y), int(wide), course + 1, peat[0]);
            c.box(int(x), int(y), int(wide) - 1, course - 1, peat[2 + light]);
            c.box(int(x), int(y), int(wide) - 2, 1, peat[4 + light]);
            x += wide;
        }
    }
}

// A ring of stones with a winch, under a roof that has lost shingles.
void draw_well(canvas& c)
{
    constexpr ramp stones = faded(stone, moss, 0.3);
    const double w = c.width(), h = c.height(), middle = w * 0.5, half = w * 0.46, rim = h * 0.56;
    const int eaves = int(h * 0.34);
    c.each(int(middle - half) + 2, eaves - 3, int(2 * half) - 3, int(rim) - eaves + 4, [&](int x, int y) {
        return boards[x % 5 == 0 ? 0 : y < eaves + 2 ? 1 : 2];  // its back wall
    });
    for (const double x : {middle - half + 1, middle + half - 4})
        c.tube(int(x), eaves - 3, 3, int(rim) - eaves + 4, boards, 2, 5);
    c.tube(int(middle - half) + 3, int(h * 0.5), int(2 * half) - 5, 2, boards, 2, 5, false);
    c.line(middle + 2, h * 0.5, middle + 2, rim, linen[2]);
    c.each(int(middle - half) - 2, int(rim) - 2, int(2 * half) + 5, int(h - rim) + 2, [&](int x, int y) {
        const double u = (x + 0.5 - middle) / (half + 2), bend = 3 * std::sqrt(std::max(0.0, 1 - u * u));
        if (y < rim + bend)
            return y < rim - bend ? clear : y > rim + bend - 2 || std::abs(u) > 0.84 ? stones[u < 0.1 ? 5 : 4] : bark[0];
        const int row = int(y - rim - bend) / 4, along = x + row % 2 * 3 + int(2 * speck(row, 3, c.seed()));
        if (along % 7 == 6 || int(y - rim - bend) % 4 == 3)
            return stones[1];
        return stones[(u < -0.2 ? 4 : u < 0.5 ? 3 : 2) - (speck(along / 7, row, c.seed()) < 0.35)];
    });
    for (int y = 0; y < eaves; ++y)
        for (int x = int(w * 0.14 * (1 - double(y) / eaves)); x < w - w * 0.14 * (1 - double(y) / eaves); ++x) {
            const int course = y / 4, shingle = (x + course * 3) / 5;
            const double lost = speck(shingle, course, c.seed() + 3);
            if (lost < 0.09 || (course == (eaves - 1) / 4 && lost < 0.3))
                continue;
            const bool is_joint = y % 4 == 3 || (x + course * 3) % 5 == 4;
            c.set(x, y, shingles[(x < w * 0.55 ? 4 : 3) + (y % 4 == 0) - is_joint * 2 - (lost > 0.75)]);
        }
}

// A wall of pale boards, from whose rail a net hangs in bays to dry. One sees the boards through it. Corks and a ball of blue
// glass hang along its hem.
void draw_net(canvas& c)
{
    constexpr ramp twine = faded(paint, linen, 0.3), planks = faded(boards, linen, 0.16);
    const int w = c.width(), h = c.height(), board = w > 40 ? 6 : 5, bay = w > 40 ? 15 : 13;
    const auto rail = [&](int x) { return int(h * 0.16 + 0.05 * x); };
    c.each(2, 0, w - 4, h, [&](int x, int y) {
        const int plank = x / board, top = rail(x) + 2 + int(3 * speck(plank, 1, c.seed()));
        if (y < top || x % board == board - 1)
            return y < top ? clear : planks[1];
        return planks[(y == top ? 6 : x % board == 0 ? 5 : 4) - (speck(plank, 2, c.seed()) < 0.35)];
    });
    for (int x = 3; x < w - 3; ++x) {
        const double along = std::abs(2.0 * ((x + 4) % bay) / bay - 1);  // 1 where it is tied up
        const int top = rail(x) + 1, hem = top + int(h * (0.5 - 0.26 * along * along));
        for (int y = top; y < hem; ++y) {
            c.tint(x, y, twine[1], 0.34);
            if ((x + y) % 4 == 0 || (x - y + 64) % 4 == 0)
                c.set(x, y, twine[along > 0.7 ? 5 : 4]);
        }
        c.set(x, hem, twine[5]);
        if (x % 5 == 1)
            c.box(x, hem, 2, 2, rust[5]);
    }
    for (const int x : {1, w - 4})
        c.tube(x, rail(x) - 4, 3, h - rail(x) + 4, planks, 2, 5);
    for (int x = 0; x < w; ++x) {
        c.set(x, rail(x) - 1, planks[6]);
        c.box(x, rail(x), 1, 2, planks[3]);
    }
    c.ball(w * 0.68, h * 0.68, 3, 3, blue, 0.3, 1);
}

// Baskets of willow that taper to a closed end. Fish find their way in, but not out.
void draw_traps(canvas& c)
{
    constexpr ramp willow = faded(faded(wood, bark, 0.4), moss, 0.15);
    const double w = c.width(), h = c.height();
    for (const auto& [left, middle, size] : {std::array{0.12, 0.22, 0.9}, {0.2, 0.5, 0.94}, {0.0, 0.8, 1.1}})
        c.layer(willow[0], [&](canvas& own) {
            const double from = w * left, length = w * 0.88 * size, radius = h * 0.27 * size;
            own.each(int(std::ceil(from)), 0, int(length), int(h), [&](int x, int y) {
                const double along = (x - from) / length, half = radius * (1 - 0.62 * std::pow(along, 1.6));
                const double v = (y + 0.5 - middle * h - 3 * along) / half;
                if (std::abs(v) > (along < 0.12 ? std::sqrt(std::max(0.0, 1 - std::pow(1 - along / 0.12, 2))) : 1))
                    return clear;
                if (std::hypot((along - 0.11) / 0.09, v / 0.78) < 1)
                    return bark[0];
                const bool is_hoop =
                    std::abs(along - 0.14) < 0.03 || std::abs(along - 0.42) < 0.025 || std::abs(along - 0.7) < 0.025;
                const bool is_gap = !is_hoop && int((v + 1) * 3.5) % 2 == 1;
                return willow[std::clamp(int(4.2 - 1.5 * v + is_hoop - 1.5 * is_gap), 1, 5)];
            });
        });
}

// It lies keel up, with its pointed bow to the right. A pale line parts its tarred bottom from its painted sides.
void draw_boat(canvas& c, const ramp& bottom, const ramp& sides)
{
    constexpr ramp bare = faded(wood, khaki, 0.4);
    constexpr double keel = 0.24, waterline = 0.6;
    const int w = c.width(), h = c.height(), transom = w / 10;
    for (int x = 1; x < w - 1; ++x) {
        const double t = 2.0 * x / w - 1, to_bow = std::max(0.0, (t - 0.1) / 0.9), to_stern = std::max(0.0, -t - 0.5) * 0.3;
        const double half = 0.33 * std::sqrt(1 - std::pow(to_bow, 2.5)) - 0.1 * to_stern;
        const double top = h * (0.62 - half), foot = h * (0.66 + half), high = foot - top;
        c.each(x, int(top), 1, int(foot) - int(top), [&](int, int y) {
            const double down = (y + 0.5 - top) / high;
            const int from_keel = y - int(top + keel * high), from_line = y - int(top + waterline * high);
            if (x <= transom && from_keel > 1)  // its flat stern
                return bare[x == transom ? 1 : y % 5 == 0 ? 3 : 4];
            if (from_keel == 0 || from_keel == 1)
                return bare[from_keel == 0 ? 6 : 1];
            if (down > 0.9)
                return bare[5];
            if (from_line == 0)
                return linen[5];
            const int step = (from_keel < 0 ? 5 : 4) - (t > 0.6) - (down > 0.78);
            const bool is_seam = from_line == -4 || from_line == 4;
            return (from_line < 0 ? bottom : sides)[std::clamp(step - is_seam, 1, 5)];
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
        const double t = 2.0 * x / w - 1, planks_from = h * (0.47 + 0.1 * hills(x, 0, 6, c.seed()) - 0.2 * (t > 0.5));
        c.each(x, int(gunwale(t)), 1, int(keel(t) - gunwale(t)), [&](int, int y) {
            const bool is_rib = x % std::max(4, w / 9) < 2;
            if (y > planks_from)
                return red_hull[y % 4 == 0 ? 2 : t < 0.2 ? 4 : 3];
            return is_rib ? boards[x % std::max(4, w / 9) ? 3 : 6] : y > planks_from - 4 ? boards[0] : clear;
        });
    }
    for (int x = w / 2; x < w - 2; ++x)
        c.box(x, int(gunwale(2.0 * x / w - 1)), 1, 2, boards[5]);
    c.line(w - 4, h * 0.05, w - 3, h * 0.5, boards[5], 2);
}

// Trunks that nobody has fetched. They have slid apart, and their cut ends face the light.
void draw_logs(canvas& c)
{
    constexpr ramp rind = faded(faded(bark, stone, 0.2), moss, 0.2), cut = faded(faded(khaki, wood, 0.35), bark, 0.3);
    const double w = c.width(), h = c.height();
    struct trunk {
        double from, to, height, thick, slope;  // in shares of the picture
    };
    for (const trunk& own : {trunk{0.14, 0.94, 0.24, 0.15, 0.04}, {0.06, 1.02, 0.5, 0.18, -0.04}, {0.0, 1.02, 0.8, 0.2, 0.03}})
        c.layer(rind[0], [&](canvas& wood_alone) {
            const double thick = own.thick * h, end = own.from * w + thick * 0.6;
            const auto axis = [&](double x) { return h * (own.height + own.slope * (x - end) / w * 3); };
            wood_alone.each(int(end), 0, int(own.to * w - end), int(h), [&](int x, int y) {
                const double v = (y + 0.5 - axis(x)) / (thick * (1 - 0.15 * x / w));
                if (std::abs(v) > 1 || x > own.to * w - 3 * speck(y, 1, c.seed()))
                    return clear;
                const bool is_furrow = hills(x * 0.3, y, 2, c.seed() + 4) < 0.42;
                return rind[std::clamp(int(4.3 - 2.3 * v - 1.2 * is_furrow), 1, 5)];
            });
            wood_alone.disk(end, axis(end), thick * 0.72, thick, cut[2]);
            wood_alone.disk(end - 0.3, axis(end) - 0.3, thick * 0.6, thick * 0.85, cut[5]);
            wood_alone.disk(end, axis(end), thick * 0.34, thick * 0.5, cut[3]);
            wood_alone.set(int(end), int(axis(end)), cut[1]);
        });
}

// Reeds that were cut and tied. They lean against each other in two rows.
void draw_sheaves(canvas& c)
{
    const double w = c.width(), h = c.height(), foot = h - 1;
    struct sheaf {
        double middle, top, lean;
    };
    for (const sheaf& own : {sheaf{0.3, 0.04, 0.1}, {0.68, 0.0, -0.1}, {0.16, 0.3, 0.06}, {0.5, 0.26, 0.1}, {0.84, 0.3, -0.04}})
        c.layer(straw[0], [&](canvas& alone) {
            const double waist = foot - (1 - own.top) * h * 0.6, half = w * 0.2;
            alone.each(0, 0, int(w), int(foot), [&](int x, int y) {
                const double top = h * own.top + 5 * speck(x, 1, c.seed()), axis = own.middle * w + own.lean * (foot - y);
                const double spread = y < waist ? 0.5 + 0.6 * (waist - y) / waist : 0.5 + 0.6 * (y - waist) / (foot - waist);
                const double u = (x + 0.5 - axis) / (half * spread);
                if (y < top || std::abs(u) > 1)
                    return clear;
                if (std::abs(y - waist) < 1.2)
                    return bark[1];
                const bool is_stalk = hills(3 * u * half, y * 0.2, 3, c.seed()) < 0.45;
                return straw[std::clamp(int(4.9 - 1.6 * u - 1.5 * is_stalk - (y > waist && y < waist + 4)), 1, 5)];
            });
        });
}

// The first five also stand in water (see decor_looks.cpp).
constexpr void (*leftovers[])(canvas&) = {draw_ribs, [](canvas& c) { draw_boat(c, green_hull, red_hull); }, draw_traps, draw_net,
    [](canvas& c) { draw_boat(c, red_hull, blue_hull); }, draw_beehives, draw_hay_rick, draw_peat, draw_well, draw_logs,
    draw_sheaves};

void leftover(canvas& c, int frame)
{
    leftovers[frame](c);
    sink_askew(c);
    grow_moss(c);
    recede(c, 0.08);
    soft_edge(c);
    stand_in_sedge(c);
}

}

void draw(album& art)
{
    art.draw("s_bog_shack_big", leftover);
    art.draw("s_bog_shack_small", leftover);
}

}
