// What fishermen have left on the swamp's land: sheds, huts of reeds, boats, logs and sheaves. Each has an outline of its own and
// a lit side, and moss only grows on its foot. They stand where other maps have wrecked cargo boxes, have the same sizes, and are
// as many.

#include "album.h"
#include "clutter.h"
#include "weathering.h"

namespace {

constexpr ramp boards = faded(bark, wool, 0.35), thatch = faded(khaki, brass, 0.2), shingles = faded(bark, stone, 0.25);
constexpr ramp grey_tin = faded(steel, olive, 0.3), cut_wood = faded(khaki, wood, 0.3), red_tin = faded(rust, bark, 0.25),
               green_tin = faded(paint, wool, 0.3), gold_reed = faded(khaki, brass, 0.35);
constexpr ramp red_hull = faded(faded(crimson, rust, 0.5), wool, 0.35);
constexpr ramp bricks = faded(rust, stone, 0.5), reed = faded(moss, olive, 0.4), cushion = faded(moss, pine, 0.3);

// Moss creeps down from the ridge in tongues with a lit edge. `down` is how far from there a pixel lies, from 0 to 1.
rgba moss_at(int x, double down, double share, std::uint32_t seed)
{
    const double tongue = share * (1.9 * hills(x, 0, 7, seed + 3) - 0.35 + 0.3 * speck(x / 2, 1, seed + 3));
    const bool is_lit = down < 0.2 && hills(x, 0, 3, seed + 4) > 0.45;
    return down > tongue ? clear : cushion[is_lit ? 4 : down > tongue - 0.14 ? 2 : 3];
}

// Mud and a green line show how high the water stood. Reeds grow over the foot, thickest at the ends.
void stand_in_mud(canvas& c)
{
    const int foot = c.height() - 1, width = c.width();
    recede(c, 0.15);
    c.outline(bark[0]);
    for (int x = 0; x < width; ++x) {
        const int high = 4 + int(2 * hills(x, 0, 7, c.seed() + 5));
        for (int up = 0; up < high; ++up)
            c.tint(x, foot - up, up == high - 1 ? moss[2] : water[0], up == high - 1 ? 0.6 : 0.75 - 0.08 * up);
    }
    for (int x = 1; x < width - 1; ++x) {
        const double to_end = std::abs(2.0 * x / width - 1),
                     tall = 11 * hills(x, 0, 5, c.seed() + 6) * (0.35 + 0.65 * to_end) - 1.5;
        const int top = foot - int(tall * (0.6 + 0.4 * speck(x, 1, c.seed())));
        if (top < foot)
            c.line(x, foot, x + (x * 2 < width ? -1 : 1) * (foot - top) / 5, top, reed[2]);
        if (foot - top > 4 && x % 2)
            c.box(x + (x * 2 < width ? -1 : 1) * (foot - top) / 5, top, 1, 2, reed[4]);
    }
}

// A shed whose roof hangs between the heights of its ends, all in shares of the picture.
struct shed {
    const ramp& roof;
    double left, right, sag;  // of the ridge
    double eaves;             // 1 when it has sunk in up to there
    double door;              // its middle
    bool has_hole = false;    // in the roof
};

void draw_shed(canvas& c, const shed& s)
{
    const int w = c.width(), h = c.height(), foot = h - 1;
    const auto hangs = [&](int x) {
        const double t = double(x) / w;
        return h * (std::lerp(s.left, s.right, t) + s.sag * 4 * t * (1 - t)) + 1.2 * hills(x, 0, 6, c.seed());
    };
    const auto eaves_at = [&](int x) {
        return std::min<double>(foot, h * s.eaves + 0.45 * (hangs(x) - h * s.left) + 1.6 * speck(x / 3, 2, c.seed()));
    };
    for (int x = 3; x < w - 3; ++x)
        c.each(x, int(eaves_at(x)), 1, foot - int(eaves_at(x)), [&](int, int y) {
            return y < eaves_at(x) + 2 ? ink : boards[x % 4 == 3 ? 0 : speck(x / 4, 3, c.seed()) < 0.4 ? 1 : 2 + (x < w / 3)];
        });
    const int gap = w / 5, door = int(w * s.door);
    c.each(door - gap / 2, 0, gap + 1, foot, [&](int x, int y) {
        return y <= eaves_at(x) ? clear : y > foot - 3 ? water[1] : x == door - gap / 2 ? boards[4] : ink;
    });
    if (speck(0, 8, c.seed()) < 0.4)
        c.tube(int(w * 0.72), 2, 3, h / 3, grey_tin, 1, 3);
    for (int x = 1; x < w - 1; ++x) {
        const double ridge = hangs(x), eaves = eaves_at(x);
        c.each(x, int(ridge), 1, int(eaves) - int(ridge) + 1, [&](int, int y) {
            const double down = (y - ridge) / (eaves - ridge),
                         inset = (1 - down) * w * 0.1;  // the ridge is shorter than the eaves
            if (x < 1 + inset || x > w - 2 - inset)
                return clear;
            if (s.has_hole && std::hypot((x - w * 0.62) / (w * 0.2), down - 0.5) < 0.75 + 0.5 * (hills(x, y, 3, c.seed()) - 0.5))
                return x % 5 == 0 ? boards[3] : ink;
            if (const rgba green = moss_at(x, down, 0.12, c.seed()); green.a)
                return green;
            const bool is_joint = (x + int(3 * down)) % 6 == 5, is_worn = speck(x / 2, y / 3, c.seed()) < 0.25;
            const int step = (down < 0.12 ? 6 : down < 0.55 ? 5 : 4) - is_joint - is_worn - (x > w * 0.8);
            return s.roof[std::clamp(step, 1, 5)];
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

// A hut that is all roof. One looks at its gable, from which the ridge leads back.
void draw_reed_hut(canvas& c)
{
    const double w = c.width(), h = c.height(), foot = h - 1;
    const spot top{0.36 * w, 0.14 * h}, back{0.8 * w, 0.04 * h}, left{0.03 * w, foot}, middle{0.62 * w, foot},
        right{0.98 * w, 0.86 * h};
    c.polygon({top, back, right, middle}, thatch[2]);
    c.each(int(top.x), 0, int(w - top.x), int(foot), [&](int x, int y) {
        const double down = (y - top.y) / (foot - top.y);
        return c.filled(x, y)
            ? thatch[std::clamp(int(4.6 - 2.4 * down - (int(down * 12) % 3 == 2) - 0.8 * speck(x, y / 3, c.seed())), 1, 4)]
            : clear;
    });
    c.polygon({top, left, middle}, thatch[4]);
    c.polygon({{top.x, top.y + 0.28 * h}, {0.19 * w, foot}, {0.5 * w, foot}}, ink);
    c.line(0.2 * w, 0.72 * h, 0.5 * w, 0.62 * h, boards[4], 2);  // nobody is to go in
    c.line(top.x, top.y, left.x, left.y, thatch[5], 2);
    c.line(top.x, top.y, middle.x, middle.y, boards[3], 2);
    c.line(top.x - 3, 0, top.x + 3, top.y + 4, boards[5], 2);
    c.line(top.x + 4, 0, top.x - 2, top.y + 4, boards[4], 2);
    c.line(top.x, top.y, back.x, back.y, thatch[6], 1);
}

// The wind has taken the reeds of this one, but for some on the far side.
void draw_bare_hut(canvas& c)
{
    const double w = c.width(), h = c.height(), foot = h - 1;
    const spot top{0.3 * w, 0.12 * h}, back{0.78 * w, 0.08 * h};
    c.each(int(w * 0.3), 0, int(w * 0.66), int(foot), [&](int x, int y) {
        const double down = (y - top.y) / (foot - top.y), aside = x - top.x - 0.2 * w * down;
        const bool hangs = down > 0 && aside > 0.16 * w && aside < 0.5 * w && down < 0.35 + 0.6 * hills(x, 0, 5, c.seed());
        return hangs ? thatch[std::clamp(int(4.4 - 2 * down - speck(x, y / 3, c.seed())), 1, 4)] : clear;
    });
    for (const double share : {1.0, 0.5, 0.0}) {
        const spot joint{std::lerp(top.x, back.x, share), std::lerp(top.y, back.y, share)};
        c.line(joint.x, joint.y, joint.x - 0.24 * w, foot, boards[share > 0 ? 3 : 5], 2);
        c.line(joint.x - 2, joint.y - 3, joint.x + 0.2 * w, foot, boards[share > 0 ? 2 : 4], 2);
    }
    c.line(top.x - 2, top.y, back.x + 2, back.y, boards[6], 2);
    c.line(0.16 * w, 0.6 * h, 0.42 * w, 0.6 * h, boards[4], 2);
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

// A chimney has outlived its hut, of which one wall and some rafters stand.
void draw_hearth(canvas& c)
{
    const int w = c.width(), h = c.height(), foot = h - 1, wide = w / 5 + 1, left = w / 5;
    c.each(w / 3, 0, w * 3 / 5, foot, [&](int x, int y) {
        const double top = h * (0.4 + 0.3 * std::pow((x - w / 3.0) / (w * 0.6), 1.6)) + 2 * speck(x / 4, 1, c.seed());
        const bool is_gap = std::abs(x - w * 0.62) < w * 0.06 && y > h * 0.58 && y < h * 0.8;
        return y < top ? clear : is_gap ? ink : boards[y < top + 1 ? 6 : y % 4 == 3 ? 1 : x < w * 0.6 ? 4 : 3];
    });
    c.line(w * 0.4, h * 0.3, w - 2, h * 0.7, boards[5], 2);
    c.each(left, 1, wide, foot - 1, [&](int x, int y) {
        const bool is_joint = y % 3 == 2 || (x + y / 3 * 2) % 4 == 3;
        return bricks[(x < left + wide / 2 ? 5 : 3) - is_joint];
    });
    c.box(left - 1, 0, wide + 2, 2, bricks[5]);
    c.each(left - 2, int(h * 0.62), wide + 5, int(h * 0.4), [&](int x, int y) {
        const bool is_mouth = x > left && x < left + wide && y > h * 0.72;
        return is_mouth ? ink : bricks[(x < left + wide / 2 ? 5 : 3) - (y % 3 == 2)];
    });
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

constexpr shed sheds[] = {
    {red_tin, 0.1, 0.16, 0.1, 0.52, 0.36}, {thatch, 0.06, 0.2, 0.08, 0.5, 0.6}, {shingles, 0.2, 0.34, 0.06, 1, 0.5, true}};
constexpr void (*others[])(canvas&) = {draw_reed_hut, draw_ribs, draw_logs, draw_hearth, draw_sheaves,
    [](canvas& c) { draw_boat(c, red_hull); }, draw_bare_hut, [](canvas& c) { draw_boat(c, green_tin); }};

void leftover(canvas& c, int frame)
{
    constexpr int first_other = int(std::size(sheds));
    if (frame < first_other)
        draw_shed(c, sheds[frame]);
    else
        others[frame - first_other](c);
    stand_in_mud(c);
}

}

void bog_shacks(album& art)
{
    art.draw("s_bog_shack_big", leftover);
    art.draw("s_bog_shack_small", leftover);
}
