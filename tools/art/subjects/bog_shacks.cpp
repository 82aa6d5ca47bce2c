// What fishermen have left on the swamp's land: humps where huts have been, and a few sheds, boats and stacks of reeds. They
// stand where other maps have wrecked cargo boxes, have the same sizes, and are as many.

#include "album.h"
#include "clutter.h"
#include "weathering.h"

#include <functional>

namespace {

constexpr ramp boards = faded(bark, wool, 0.35), thatch = faded(khaki, olive, 0.5), shingles = faded(bark, olive, 0.35);
constexpr ramp grey_tin = faded(steel, olive, 0.3), sod = faded(moss, olive, 0.5), red_tin = faded(rust, bark, 0.45),
               green_tin = faded(paint, olive, 0.35);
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
    recede(c, 0.2);
    soft_edge(c);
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
            if (const rgba green = moss_at(x, down, 0.5, c.seed()); green.a)
                return green;
            const bool is_joint = (x + int(3 * down)) % 6 == 5, is_worn = speck(x / 2, y / 3, c.seed()) < 0.25;
            const int step = (down < 0.12 ? 5 : down < 0.5 ? 4 : 3) - is_joint - is_worn - (x > w * 0.8);
            return s.roof[std::clamp(step, 1, 5)];
        });
    }
}

// It lies keel up, on one side.
void draw_boat(canvas& c, const ramp& hull)
{
    const int w = c.width(), h = c.height();
    for (int x = 1; x < w - 1; ++x) {
        const double t = 2.0 * x / w - 1, to_end = t < 0 ? std::pow(-t, 5) * 0.6 : std::pow(t, 2.4);
        const double half = 0.36 * std::sqrt(1 - to_end), top = h * (0.6 - 0.06 * t - half), foot = h * (0.62 - 0.06 * t + half);
        c.each(x, int(top), 1, int(foot) - int(top), [&](int, int y) {
            const double down = (y - top) / (foot - top), strake = down * 7;
            const bool is_keel = down > 0.32 && down < 0.32 + 1.6 / (foot - top);
            if (down < 0.3 + 0.5 * hills(x, 0, 8, c.seed()) && hills(x, y, 6, c.seed() + 1) > 0.52 && !is_keel)
                return cushion[down < 0.3 ? 3 : 2];
            if (std::hypot((t - 0.2) / 0.2, (down - 0.66) / 0.16) < 0.7 + 0.5 * hills(x, y, 3, c.seed()))
                return ink;  // stove in
            const int step = (down < 0.32 ? 4 : down < 0.6 ? 3 : 2) - (strake - int(strake) < 0.25) - (t > 0.7);
            return hull[is_keel ? 5 : std::max(step, 1)];
        });
    }
}

// Cut reeds under a cap of moss. Nobody fetched them.
void draw_stack(canvas& c)
{
    const int w = c.width(), h = c.height(), foot = h - 1;
    for (int x = 1; x < w - 1; ++x) {
        const double t = 2.0 * x / w - 1, top = h * (0.08 + 0.5 * t * t * t * t) + 2.5 * speck(x / 2, 4, c.seed());
        c.each(x, int(top), 1, foot - int(top), [&](int, int y) {
            const double down = (y - top) / (foot - top);
            if (const rgba green = moss_at(x, down, 0.45, c.seed()); green.a)
                return green;
            const bool is_tied = std::abs(down - 0.55 - 0.05 * t * t) < 0.05;
            return is_tied ? bark[1]
                           : thatch[std::clamp(int(4.4 - 1.6 * down - 1.2 * speck(x, y / 7, c.seed()) - (t > 0.4)), 1, 4)];
        });
    }
}

// What still looks out of a hump. `top_at` gives its outline.
using outline_of_hump = std::function<double(int x)>;

void add_rafters(canvas& c, const outline_of_hump& top_at)
{
    const int w = c.width();
    for (const double share : {0.42, 0.54, 0.66})
        c.line(
            w * share, top_at(int(w * share)) + 3, w * (share + 0.05), std::max(0.0, top_at(int(w * share)) - 5), boards[5], 2);
}

void add_chimney(canvas& c, const outline_of_hump& top_at)
{
    const int x = c.width() * 2 / 3, wide = c.width() / 8 + 1, foot = int(top_at(x)) + 4;
    c.each(x, 0, wide, foot, [&](int i, int y) {
        const bool is_joint = y % 3 == 2 || (i + y / 3 * 2) % 4 == 3;
        return y < 2 ? boards[i == x ? 5 : 4] : bricks[(i < x + wide / 2 ? 4 : 2) - is_joint];
    });
}

// Sedge has found a dry place, and hangs over on all sides.
void add_sedge(canvas& c, const outline_of_hump& top_at)
{
    const double middle = c.width() * 0.45, foot = top_at(int(middle)) + 4, reach = c.width() * 0.3;
    for (int i = 0; i < 17; ++i) {
        const double aside = (i * 7 % 17) / 8.0 - 1, up = foot * (1 - 0.5 * aside * aside) * c.random(0.75, 1);
        const double root = middle + aside * reach * 0.4, bend = root + aside * reach * 0.5;
        c.line(root, foot, bend, foot - up, reed[i < 9 ? 2 : 3]);
        c.line(bend, foot - up, bend + aside * reach * 0.5, foot - up * 0.6, reed[i < 9 ? 3 : 5]);
    }
}

void add_nothing(canvas&, const outline_of_hump&) {}

// The bog has taken a hut back, and grass has grown over it. Places and heights are shares of the picture.
struct hump {
    double crest, height, slope;         // the higher `slope`, the flatter the top
    double second_crest, second_height;  // where the other end of the roof still holds
    void (*add)(canvas&, const outline_of_hump&);
    const ramp& green = sod;
    bool shows_door = false;
};

void draw_hump(canvas& c, const hump& shape)
{
    const int w = c.width(), h = c.height(), foot = h - 1;
    const auto rises = [](double t, double crest, double height, double slope) {
        const double aside = t < crest ? (crest - t) / crest : (t - crest) / (1 - crest);
        return height - (height - 0.18) * std::pow(aside, slope);
    };
    const outline_of_hump top_at = [&](int x) {
        const double t = double(x) / (w - 1);
        const double high = std::max(
            rises(t, shape.crest, shape.height, shape.slope), rises(t, shape.second_crest, shape.second_height, shape.slope));
        return h * (1 - high) + 2.5 * hills(x, 0, 8, c.seed());
    };
    shape.add(c, top_at);
    for (int x = 0; x < w; ++x) {
        const double top = top_at(x), slope = top_at(x + 2) - top_at(x - 2);
        c.each(x, int(top), 1, foot - int(top) + 1, [&](int, int y) {
            const double down = (y - top) / (foot - top + 1), rough = hills(x, y * 1.6, 5, c.seed() + 1) - 0.5;
            const double light = 4.9 - 2.9 * down - 0.35 * slope + 2.2 * rough;
            return speck(x / 2, y / 2, c.seed()) < 0.08 ? shape.green[std::clamp(int(light) + 1, 2, 5)]
                                                        : shape.green[std::clamp(int(light), 2, 4)];
        });
        if (speck(x / 2, 5, c.seed()) < 0.4)
            c.box(x, int(top) - 1 - x % 2, 1, 2, shape.green[slope > 0.6 ? 3 : 4]);
    }
    if (!shape.shows_door)
        return;
    const int wide = w / 4, left = int(w * shape.crest) - wide / 2, lintel = h / 2;
    c.box(left, lintel, wide, foot - lintel, ink);
    c.box(left - 1, lintel - 1, wide + 2, 2, boards[4]);
    c.box(left - 1, lintel + 1, 2, foot - lintel, boards[3]);
    c.box(left + wide - 1, lintel + 1, 2, foot - lintel, boards[2]);
    for (int x = left; x < left + wide; x += 2)
        c.box(x, lintel + 1, 1, 1 + int(3 * speck(x, 6, c.seed())), shape.green[3]);
    c.line(left - 1, lintel + 4, left + wide, lintel + h / 4, boards[4], 2);  // nobody is to go in
}

constexpr shed sheds[] = {
    {red_tin, 0.1, 0.16, 0.1, 0.52, 0.36}, {thatch, 0.06, 0.2, 0.08, 0.5, 0.6}, {shingles, 0.2, 0.34, 0.06, 1, 0.5, true}};
constexpr hump humps[] = {{0.35, 0.86, 2.2, 0.35, 0, add_rafters}, {0.25, 0.62, 2.6, 0.78, 0.84, add_nothing, cushion},
    {0.45, 0.6, 5, 0.5, 0, add_sedge}, {0.42, 0.8, 3.4, 0.5, 0, add_nothing, sod, true}, {0.3, 0.66, 3, 0.7, 0.56, add_chimney},
    {0.2, 0.88, 1.3, 0.8, 0.5, add_nothing, cushion}};

void leftover(canvas& c, int frame)
{
    constexpr int first_hump = int(std::size(sheds)), boat = first_hump + int(std::size(humps));
    if (frame < first_hump)
        draw_shed(c, sheds[frame]);
    else if (frame < boat)
        draw_hump(c, humps[frame - first_hump]);
    else if (frame == boat)
        draw_boat(c, green_tin);
    else
        draw_stack(c);
    stand_in_mud(c);
}

}

void bog_shacks(album& art)
{
    art.draw("s_bog_shack_big", leftover);
    art.draw("s_bog_shack_small", leftover);
}
