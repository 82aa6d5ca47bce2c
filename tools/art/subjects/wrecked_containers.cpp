// Skips and cargo boxes that have stood outside for years. Maps scatter hundreds of them, so they are dull, and no two have the
// same outline.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "ironwork.h"
#include "lost_things.h"
#include "overgrowth.h"
#include "weathering.h"

namespace wrecked_containers {

namespace {

// What is left of a cargo box: its upper side is `lid` px deep, and each of its upper corners may have sunk.
struct cargo_box {
    int left, right;
    double sunk_left, sunk_right;
    bool open = false;
    int slant = 0;  // px by which the ends of a skip lean inwards
};

// Sheet metal in the light of `step`, with moss in places along the ground.
rgba sheet(const canvas& c, const ramp& colours, int x, int y, int step)
{
    if (y > c.height() + 2 - 9 * hills(x, 0, 6, c.seed() + 2))
        return moss[step > 2 ? 3 : 2];
    return colours[step];
}

int lid_of(const canvas& c) { return c.height() / 3; }

void draw(canvas& c, const ramp& colours, const cargo_box& b)
{
    const int foot = c.height() - 1, lid = lid_of(c);
    c.each(b.left, 1, b.right - b.left, foot - 1, [&](int x, int y) {
        const double down = y - b.sunk_left - (b.sunk_right - b.sunk_left) * (x - b.left) / (b.right - b.left);
        const int inward = int(b.slant * std::max(0.0, down - lid) / (foot - lid));
        const int from_left = x - b.left - inward, from_right = b.right - 1 - inward - x;
        if (down < 0 || from_left < 0 || from_right < 0)
            return clear;
        if (b.open && down >= 2 && down < lid - 1 && from_left > 1 && from_right > 1) {
            if (down < 4)
                return ink;
            const double rubbish = hills(x, y, 3, c.seed());
            return rubbish > 0.62 ? moss[3] : rubbish > 0.5 ? earth[3] : colours[1];
        }
        if (down < lid) {
            const bool rib = !b.open && (x - b.left) % 6 == 5;
            const double litter = clouds(x, 1.6 * y, 9, c.seed() + 6) + 0.06 * down / lid;
            if (!b.open && down > 1 && down < lid - 2 && litter > 0.62)  // leaves have gathered in its hollows
                return litter > 0.7 ? moss[4] : mix(colours[3], khaki[4], speck(x, y, c.seed()));
            return sheet(c, colours, x, y, down < 1 || down > lid - 1.5 ? 6 : rib ? 4 : 5);
        }
        if (from_left < 2 || from_right < 2)  // the posts at its corners
            return sheet(c, colours, x, y, from_left < 2 ? 5 : 3);
        if (down < lid + 1.5)
            return colours[0];
        constexpr int rib[] = {4, 3, 2, 2};
        return sheet(c, colours, x, y, rib[(x - b.left) % 4]);
    });
    corrode(c, b.left, 0, b.right - b.left, foot, 0.45);
}

// One sees its floor, so that nobody tries to walk in.
void inside(canvas& c, const ramp& colours, int x, int width)
{
    const int top = lid_of(c) + 4, foot = c.height() - 2, floor = (foot - top) / 2;
    c.each(x, top, width, foot - top - floor, [&](int i, int j) { return j == top ? ink : colours[i % 4 < 2 ? 1 : 0]; });
    c.each(x, foot - floor, width, floor, [&](int i, int j) {
        return hills(i, j, 4, c.seed()) > 0.5 ? moss[3] : earth[hills(i, j, 3, c.seed() + 1) > 0.5 ? 3 : 2];
    });
}

void open_door(canvas& c, const ramp& colours)
{
    const int w = c.width(), lid = lid_of(c), foot = c.height() - 1;
    draw(c, colours, {1, w - 7, 3, 2});
    inside(c, colours, w - 15, 6);
    c.each(w - 9, lid + 1, 8, foot - lid - 1, [&](int x, int y) {
        return y < lid + 1 + (x - w + 9) / 2 ? clear : sheet(c, colours, x, y, y < lid + 4 ? 5 : x % 4 ? 3 : 2);
    });
}

void skip(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    draw(c, colours, {1, w - 1, h * 0.28, h * 0.28, true, w / 20});
    for (const int x : {w / 4, w * 3 / 4})
        c.box(x, h / 2 + 5, 2, h / 3, colours[4]);
}

// It has sunk into soft ground with one end, and leans. A positive `slope` lowers its right end.
void keel_over(canvas& c, const ramp& colours, double slope)
{
    const int w = c.width(), h = c.height(), foot = h - 1;
    canvas whole(w, h, c.seed());
    draw(whole, colours, {1, w - 1, h * 0.12, h * 0.12});
    c.each(1, 1, w - 2, foot - 1, [&](int x, int y) {
        const double across = x + 0.5 - w / 2.0, down = y + 0.5 - h / 2.0;
        const int from = int(h / 2.0 + down - across * slope);
        return whole.get(int(w / 2.0 + across + down * slope), std::min(from, foot - 1));
    });
    for (int x = 1; x < w - 1; ++x) {  // earth that it has pushed up
        const double low = (slope > 0 ? x : w - x) / double(w);
        const int up = int(h * 0.46 * low * low * (0.6 + 0.5 * hills(x, 0, 6, c.seed() + 4))) + 1;
        c.each(x, foot - up, 1, up,
            [&](int, int y) { return y == foot - up ? moss[4] : earth[clouds(x, y, 5, c.seed() + 5) > 0.5 ? 4 : 3]; });
    }
}

void sunken(canvas& c, const ramp& colours) { keel_over(c, colours, 0.2); }

// Nobody fetched what is in it.
void full(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height(), rim = int(h * 0.25) + lid_of(c) - 1;
    draw(c, colours, {1, w - 1, h * 0.25, h * 0.25, true});
    c.line(w * 0.62, rim - 3, w * 0.84, 3, wood[3], 2);
    for (int row = 0; row < 3; ++row)
        for (int x = 4 + row % 2 * 3; x < w - 9; x += c.random_whole(5, 8)) {
            const ramp& kind = *std::array{&bark, &stone, &leather, &earth, &wool}[std::size_t(c.random_whole(0, 4))];
            const int up = int(std::sin(3.14 * (x + 3) / w) * h / 5);
            cuboid(c, x, rim - up + row * up / 2, c.random_whole(4, 8), 3, 3, kind, 4);
        }
    c.box(3, rim, w - 6, 1, colours[5]);
}

// Its doors stand open, the sun falls in through a hole in its roof, and a thicket has swallowed the other end.
void half_swallowed(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height(), lid = lid_of(c), foot = h - 2, door = w / 2;
    draw(c, colours, {1, w - 1, 2, h * 0.16});
    const int top = lid + 4;
    c.each(5, top, door - 5, foot - top, [&](int x, int y) {
        const double in_the_sun = 1 - std::abs(x - 5 - (door - 5) * (0.35 + 0.3 * (y - top) / (foot - top))) / (w * 0.12);
        return y == top || x == 5 ? colours[0] : mix(colours[1], brass[4], std::clamp(in_the_sun, 0.0, 0.8));
    });
    foliage(c, {{w * 0.3, foot - h * 0.06, w * 0.06, h * 0.07}}, moss, 0.4, 0.9);
    c.each(door, lid + 2, w / 8, foot - lid - 1, [&](int x, int y) {
        return y < lid + 2 + (x - door) / 2 ? clear : sheet(c, colours, x, y, x == door ? 5 : x % 3 ? 3 : 2);
    });
    foliage(c, {{w * 0.78, h * 0.3, w * 0.14, h * 0.15}, {w * 0.9, h * 0.55, w * 0.09, h * 0.3}}, moss, 0.15, 0.75);
}

void open_lid(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    draw(c, colours, {1, w - 1, h * 0.28, h * 0.28, true});
    c.each(2, 1, w - 5, int(h * 0.28), [&](int x, int y) {
        const int bent = 2 * (x > w / 2);
        return y < 1 + bent ? clear : sheet(c, colours, x, y, y < 2 + bent ? 6 : x % 6 == 5 ? 2 : 3);
    });
}

// A side has been cut out of it.
void cut_open(canvas& c, const ramp& colours)
{
    const int w = c.width();
    draw(c, colours, {1, w - 1, 3, 2});
    inside(c, colours, 5, w - 13);
}

// A skip full of earth, in which flowers have taken root.
void overgrown(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    draw(c, colours, {1, w - 1, h * 0.28, h * 0.22, true, w / 20});
    std::vector<clump> plants;
    for (int x = 5; x < w - 4; x += 3)
        plants.push_back({double(x), h * (0.36 - 0.16 * hills(x, 0, 7, c.seed() + 3)), 2.8, 3});
    foliage(c, plants, moss, 0.3, 0.9);
    for (int x = 6; x < w - 5; x += 5)
        c.box(x, int(h * 0.3 - 4 * speck(x, 1, c.seed())), 2, 1, flesh[6]);
}

void sunken_left(canvas& c, const ramp& colours) { keel_over(c, colours, -0.16); }

// A tree came down on it.
void struck(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height(), dent = w * 2 / 5;
    draw(c, colours, {1, dent, 2, h * 0.14});
    draw(c, colours, {dent, w - 1, h * 0.14, 3});
    c.layer(bark[0], [&](canvas& log) {
        const int thick = h / 8 + 1;
        log.line(dent + w * 0.2, 3, dent - w * 0.12, h - 3, bark[3], thick);
        log.line(dent + w * 0.2 - 1, 3, dent - w * 0.12 - 1, h - 4, bark[4], 2);
        log.line(dent + w * 0.1, h * 0.35, dent + w * 0.3, h * 0.42, bark[3], 2);
    });
}

// It is whole but for its paint, of which the owner's band has lasted longest.
void banded(canvas& c, const ramp& colours)
{
    draw(c, colours, {1, c.width() - 1, 1, 2});
    for (int x = 3; x < c.width() - 3; ++x)
        for (int y = c.height() / 2 + 2; y < c.height() / 2 + 5; ++y)
            c.tint(x, y, linen[4], hills(x, y, 4, c.seed()) > 0.7 ? 0.15 : 0.5);
}

struct wreck {
    const ramp& colours;
    void (*draw)(canvas&, const ramp& colours);
};
constexpr ramp dull_red = faded(brick, rust, 0.4), dull_blue = faded(blue, wool, 0.4), ochre = faded(khaki, brass, 0.25),
               grey = faded(stone, khaki, 0.3);
constexpr wreck wrecks[] = {{dull_red, open_door}, {dull_blue, skip}, {brick, sunken}, {wool, full}, {ochre, half_swallowed},
    {leather, open_lid}, {dull_blue, cut_open}, {rust, overgrown}, {grey, sunken_left}, {leather, struck}, {blue, banded}};

}

void draw(album& art)
{
    for (const auto& [size, draw_lost_thing] : {std::pair{"big", &lost_things::draw_large}, {"small", &lost_things::draw_small}})
        let_overgrow(art.draw_each(std::string("s_container_distrutto_") + size, wrecks,
                         [](canvas& c, const wreck& w) {
                             w.draw(c, w.colours);
                             recede(c, 0.24);
                             sink_in(c, 6);
                         }),
            draw_lost_thing);
}

}
