// What stands about outdoors: barrels, lamps, barriers, skips, wood, signs.

#include "album.h"
#include "flames.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"
#include "weathering.h"

namespace {

constexpr int fire_frames = 12;

void campfire(canvas& c, int frame)
{
    for (int i = 0; i < 7; ++i)
        c.disk(8 + std::cos(i * 0.9) * 6.2, 12 + std::sin(i * 0.9) * 2.6, 1.9, 1.6, stone[3 + (i > 3)]);
    c.line(3, 13, 12, 10, bark[3], 2);
    c.line(4, 10, 13, 13, bark[2], 2);
    c.outline();
    flames(c, 8, 13, 7, frame, fire_frames);
}

// A mast with one or two arms.
void street_lamp(canvas& c, int x, std::initializer_list<int> arms, bool lit, const ramp& colours = steel)
{
    const int h = c.height();
    c.box(x, 6, 2, h - 8, colours[4]);
    c.box(x + 1, 6, 1, h - 8, colours[2]);
    c.box(x - 1, h - 8, 4, 7, colours[3]);
    c.box(x - 1, h - 8, 1, 7, colours[5]);
    for (const int arm : arms) {
        c.line(x, 7, x + arm, 3, colours[4]);
        c.box(x + arm - 3, 2, 7, 2, colours[5]);
        c.box(x + arm - 2, 4, 5, 1, lit ? lamp[6] : steel[2]);
    }
    c.outline(colours[0]);
}

void slab(canvas& c, int x, int y, int w, int top, int height, const ramp& colours)
{
    c.each(x, y, w, top, [&](int i, int j) { return colours[speck(i / 3, j / 2, c.seed()) < 0.12 ? 4 : 5]; });
    c.each(x, y + top, w, height, [&](int i, int j) {
        return colours[(j - y - top > height - 3 ? 2 : 3) - (i > x + w - 3) + (speck(i / 3, j / 2, c.seed() + 1) < 0.06)];
    });
    c.box(x, y, w, 1, colours[6]);
}

// Skips and cargo boxes that have stood outside for years. Maps scatter hundreds of them, so they are dull, and no two have the
// same outline.
void wrecked_container(canvas& c, int frame)
{
    const ramp& colours = *std::array{&olive, &paint, &brick, &steel, &khaki, &leather, &wool, &rust}[std::size_t(frame)];
    const int w = c.width(), h = c.height(), foot = h - 2, lid = h / 3;
    const auto sheet = [&](int x, int y, int light) {
        if (y > h - 3 - 5 * hills(x, 0, 4, c.seed() + 2))
            return moss[2];
        return hills(x, y, 6, c.seed() + 3) > 0.62 ? rust[std::max(light - 1, 1)] : colours[light];
    };
    // A box whose upper edge runs from `left` to `right` px below the top, open or with a lid.
    const auto box = [&](int from, int to, double left, double right, bool open, int slant = 0) {
        c.each(from, 1, to - from, foot, [&](int x, int y) {
            const double down = y - left - (right - left) * (x - from) / (to - from);
            const int inward = slant * std::max(0.0, down - lid) / (h - lid);
            if (down < 0 || x < from + inward || x >= to - inward)
                return clear;
            if (down < lid && open && down > 1.5 && down < lid - 2 && x > from + 1 && x < to - 3)
                return down < 4 ? ink : hills(x, y, 3, c.seed()) > 0.55 ? moss[3] : colours[1];
            return sheet(x, y,
                down < lid                           ? (down < 1 || down > lid - 1.5 ? 5 : 4)
                    : down < lid + 1.5 || x > to - 4 ? 1
                    : x % 4 < 2                      ? 3
                                                     : 2);
        });
    };
    switch (frame) {
    case 0:  // its door has swung out
        box(1, w - 8, 3, 2, false);
        c.each(w - 9, lid + 1, 7, foot - lid - 1,
            [&](int x, int y) { return y < lid + 1 + (x - w + 9) / 2 ? clear : sheet(x, y, y < lid + 4 ? 5 : 3); });
        c.box(w - 14, lid + 4, 5, foot - lid - 8, colours[1]);
        break;
    case 1:  // a skip with slanting ends
        box(1, w - 1, h * 0.3, h * 0.3, true, w / 6);
        break;
    case 2:  // one end has sunk into the ground
        box(1, w - 1, 1, h * 0.45, false);
        break;
    case 3:  // full of what nobody fetched
        for (int i = 0; i < w / 4; ++i) {
            const int x = c.random_whole(4, w - 11), y = lid - 1 - int(std::sin(3.14 * x / w) * h / 6) + c.random_whole(0, 3);
            cuboid(c, x, y + 4, c.random_whole(4, 8), 3, 3, *std::array{&bark, &stone, &leather, &earth}[std::size_t(i % 4)], 4);
        }
        c.each(2, lid - 1, w - 4, foot - lid + 1, [&](int x, int y) {
            return sheet(x, y, y == lid - 1 ? 5 : x > w - 5 ? 1 : x % 4 < 2 ? 3 : 2);
        });
        break;
    case 4:  // torn apart
        box(1, w * 5 / 9, 2, 5, false);
        box(w * 5 / 9 + 1, w - 1, h * 0.42, h * 0.35, true);
        break;
    case 5:  // its lid stands open
        box(2, w - 2, h * 0.28, h * 0.28, true);
        c.each(3, 1, w - 7, int(h * 0.3),
            [&](int x, int y) { return y < 1 + (x > w / 2) * 2 ? clear : sheet(x, y, y < 4 ? 4 : 2); });
        break;
    case 6:  // on its side: one looks into it
        box(1, w - 1, 4, 2, false);
        c.each(4, lid + 4, w - 10, foot - lid - 6, [&](int x, int y) { return y < lid + 7 ? ink : colours[x % 4 < 2 ? 1 : 0]; });
        c.each(5, foot - 5, w - 12, 4, [&](int x, int y) { return hills(x, y, 4, c.seed()) > 0.45 ? moss[3] : earth[2]; });
        break;
    default:  // a shrub has taken it
        box(1, w - 1, h * 0.4, h * 0.25, true, w / 12);
        foliage(c,
            {{w * 0.3, h * 0.32, w * 0.16, h * 0.17}, {w * 0.52, h * 0.24, w * 0.17, h * 0.2},
                {w * 0.7, h * 0.36, w * 0.13, h * 0.14}},
            moss, 0.2, 0.8);
        break;
    }
    c.outline(colours[0]);
}

void log_pile(canvas& c, bool lying)
{
    const int w = c.width(), h = c.height();
    if (lying) {
        for (int row = 0; row < 4; ++row) {
            c.tube(2 + row * 3, h - 9 - row * 7, w - 9 - row * 6, 8, bark, 1, 4, false);
            c.disk(w - 7 - row * 3, h - 5 - row * 7, 3, 4, wood[5]);
            c.disk(w - 7 - row * 3, h - 5 - row * 7, 1.6, 2.3, wood[3]);
        }
    } else {
        for (int x = 2; x + 9 < w; x += 9)
            c.each(x, 4, 9, h - 12, [&](int i, int) { return bark[std::array{2, 4, 4, 3, 3, 3, 2, 2, 1}[std::size_t(i - x)]]; });
        for (int row = 0; row < 2; ++row)
            for (int x = 6 - row; x + 3 < w; x += 9) {
                c.disk(x + 0.5, h - 6 - row * 7, 4, 4, wood[5]);
                c.disk(x + 0.5, h - 6 - row * 7, 2.4, 2.4, wood[4]);
                c.disk(x + 0.5, h - 6 - row * 7, 1, 1, wood[2]);
            }
    }
    c.outline(bark[0]);
}

void barrier(canvas& c, bool across)
{
    const int w = c.width(), h = c.height();
    if (across)
        slab(c, 1, h - 17, w - 2, 4, 12, stone);
    else
        slab(c, 3, 2, w - 6, h - 12, 9, stone);
    for (int x = 3; x < w - 4; x += 8)
        if (across)
            c.box(x, h - 10, 4, 3, crimson[3]);
    c.outline(stone[0]);
}

}

void yard(album& art)
{
    art.draw("s_stick", campfire);
    art.draw("s_falo_1", campfire);
    art.draw("s_lampione1", [](canvas& c, int) { street_lamp(c, 4, {6}, true, wood); });
    art.draw("s_lampione_2", [](canvas& c, int) { street_lamp(c, 4, {6}, true); });
    art.draw("s_streetlight_l", [](canvas& c, int) { street_lamp(c, 17, {-12}, false); });
    art.draw("s_streetlight_r", [](canvas& c, int) { street_lamp(c, 5, {12}, false); });
    art.draw("s_streetlight_double", [](canvas& c, int) { street_lamp(c, 19, {-14, 14}, false); });

    for (const std::string size : {"big", "small"})
        art.draw("s_container_distrutto_" + size, wrecked_container).count(8);

    art.draw("s_wood_pile_orizzontale", [](canvas& c, int) { log_pile(c, true); });
    art.draw("s_wood_pile_verticale", [](canvas& c, int) { log_pile(c, false); });
    art.draw("s_legna", [](canvas& c, int) { log_pile(c, false); });
    art.draw("s_sawmill_tronco_verticale", [](canvas& c, int) { log_pile(c, false); });
    for (const std::string side : {"sx", "dx"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, true); });
    for (const std::string side : {"su", "giu"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, false); });
}
