// What stands about outdoors: campfires, lamps, barriers, wood.

#include "album.h"
#include "flames.h"
#include "growth.h"
#include "weathering.h"

namespace yard {

namespace {

void campfire(canvas& c, int frame)
{
    // Seven steps of 0.9 rad make 6.3, nearly a full turn, so the ring of stones closes evenly.
    // From `i` = 4 on the sine is negative: these stones lie on the far side and take the next
    // tone.
    for (int i = 0; i < 7; ++i)
        c.disk(8 + std::cos(i * 0.9) * 6.2, 12 + std::sin(i * 0.9) * 2.6, 1.9, 1.6, stone[3 + (i > 3)]);
    c.line(3, 13, 12, 10, bark[3], 2);
    c.line(4, 10, 13, 13, bark[2], 2);
    // The outline comes before the flames, so that they get none.
    c.outline();
    flames(c, 8, 13, 7.8, frame, fire_frames);
}

// A mast with one or two arms.
void street_lamp(canvas& c, int x, std::initializer_list<int> arms, bool lit, const ramp& colours = steel)
{
    const int h = c.height();
    c.box(x, 6, 2, h - 8, colours[4]);
    c.box(x + 1, 6, 1, h - 8, colours[2]);
    c.box(x - 1, h - 8, 4, 7, colours[3]);
    c.box(x - 1, h - 8, 1, 7, colours[5]);
    // An arm is the offset of its lamp from the mast, negative to the left: 6 with the mast at 4
    // puts the lamp around x = 10. An empty list leaves a bare mast.
    for (const int arm : arms) {
        c.line(x, 7, x + arm, 3, colours[4]);
        c.box(x + arm - 3, 2, 7, 2, colours[5]);
        c.box(x + arm - 2, 4, 5, 1, lit ? lamp[6] : steel[2]);
    }
    c.outline(colours[0]);
}

// Nobody has looked after street lamps for years: in `state` 1 their lamps are gone, in 2 the mast is bent, in 3 it is overgrown.
void dead_street_lamp(canvas& c, int state, int x, std::initializer_list<int> arms)
{
    const int h = c.height();
    // The stumps reach half as far as the arms did. They are drawn before the mast, so that the
    // outline at the end of street_lamp runs round them too.
    if (state == 1) {
        for (const int arm : arms) {
            c.line(x, 7, x + arm / 2, 5, steel[4]);
            c.line(x + arm / 2, 6, x + arm / 2 + 1, 13, gunmetal[2]);  // a wire
        }
        street_lamp(c, x, {}, false);
        return;
    }
    street_lamp(c, x, arms, false);
    if (state == 2) {
        // The picture is copied, wiped and put back row by row, the upper half shifted by an
        // eighth of the height above the middle. With h = 64 the top row moves 4 px and row 24
        // moves 1. It leans away from the first arm, so `arms` must not be empty.
        const canvas straight = c;
        const int way = *arms.begin() < 0 ? 1 : -1;
        c = canvas(c.width(), h, c.seed());
        for (int y = 0; y < h; ++y)
            c.draw(straight.part(0, y, c.width(), 1), way * std::max(0, h / 2 - y) / 8, y);
    }
    if (state == 3)
        foliage(c, {{x + 1.0, h - 6.0, 4.5, 4}, {x + 0.5, h - 14.0, 3, 6}, {x + 1.5, h - 25.0, 2.5, 6}}, pine, 0.3, 1);
}

void slab(canvas& c, int x, int y, int w, int top, int height, const ramp& colours)
{
    c.each(x, y, w, top, [&](int i, int j) { return colours[speck(i / 3, j / 2, c.seed()) < 0.12 ? 4 : 5]; });
    // The front has tone 3, one less in its last two rows, one less again in the two columns at
    // the right, and one more under a speck. So the index stays within 1 to 4.
    c.each(x, y + top, w, height, [&](int i, int j) {
        return colours[(j - y - top > height - 3 ? 2 : 3) - (i > x + w - 3) + (speck(i / 3, j / 2, c.seed() + 1) < 0.06)];
    });
    c.box(x, y, w, 1, colours[6]);
}

// Short logs, of which one sees the ends.
void log_pile(canvas& c)
{
    constexpr int thick = 10, bark_of_log[thick] = {2, 4, 5, 4, 3, 3, 3, 2, 2, 1};
    const int w = c.width(), h = c.height();
    // The bark repeats every 10 px from x = 1, and the ends have their centres at 6, 16 and so on,
    // so that they sit in the middle of their logs.
    c.each(1, 4, w - 2, h - 5, [&](int x, int y) { return bark[y > h - 8 ? 1 : bark_of_log[(x - 1) % thick]]; });
    for (int row = 0; row < 2; ++row)
        for (int x = 1 + thick / 2; x < w; x += thick) {
            const double y = h - 5.5 - row * 8;
            c.disk(x, y, 4.6, 4.4, wood[5]);
            c.disk(x + 0.3, y + 0.3, 3, 2.8, wood[4]);
            c.disk(x, y, 1, 1, wood[2]);
        }
    c.outline(bark[0]);
}

// A road block of concrete. Lorries have knocked corners off, and the red bands have faded.
void barrier(canvas& c, bool across)
{
    const int w = c.width(), h = c.height();
    if (across) {
        slab(c, 1, h - 17, w - 2, 5, 11, stone);
        c.each(2, h - 11, w - 4, 6, [&](int x, int y) {
            const bool red = (x + y) / 5 % 2;
            return hills(x, y, 3, c.seed()) > 0.72 ? clear : with_alpha(red ? crimson[3] : linen[3], red ? 200 : 130);
        });
        for (const int x : {8, w - 11}) {
            c.box(x, h - 4, 4, 3, stone[0]);  // for the fork of a lorry
            c.box(x, h - 16, 3, 1, rust[3]);
            c.box(x, h - 15, 3, 1, stone[2]);
        }
    } else {  // seen from its end, a single block, no deeper than the ground that it covers: people walk between two of them
        slab(c, 1, h - 21, w - 2, 10, 10, stone);
        c.box(w / 2 - 1, h - 17, 2, 3, rust[3]);
        c.each(2, h - 10, w - 4, 5,
            [](int x, int y) { return (x + y) / 5 % 2 ? with_alpha(crimson[3], 200) : with_alpha(linen[3], 130); });
    }
    c.each(0, 0, w, h, [&](int x, int y) {
        // `hills` gets 0 for y, so a column has one height of dirt: 0.5 gives 0.3 * 9 = 2.7, which
        // stains the three lowest rows. `filled` keeps it off the ground beside the block.
        const double dirt = 0.6 * hills(x, 0, 5, c.seed() + 1) - (h - 1 - y) / 9.0;
        return c.filled(x, y) && dirt > 0 ? with_alpha(earth[2], 150) : clear;
    });
    streaks(c, 2, h - 12, w - 4, 8, stone[1], 0.3, c.seed());
    c.outline(stone[0]);
}

}

void draw(album& art)
{
    art.draw("s_stick", campfire);
    art.draw("s_falo_1", campfire);
    art.draw("s_lampione1", [](canvas& c, int) { street_lamp(c, 4, {6}, true, wood); });
    art.draw("s_lampione_2", [](canvas& c, int) { street_lamp(c, 4, {6}, true); });
    // The frame serves as the state: any but 1, 2 and 3 shows the lamp whole but dark.
    art.draw("s_streetlight_l", [](canvas& c, int state) { dead_street_lamp(c, state, 17, {-12}); });
    art.draw("s_streetlight_r", [](canvas& c, int state) { dead_street_lamp(c, state, 5, {12}); });
    art.draw("s_streetlight_double", [](canvas& c, int state) { dead_street_lamp(c, state, 19, {-14, 14}); });

    art.draw("s_wood_pile_verticale", [](canvas& c, int) {  // it covers little ground
        canvas logs(c.width(), 28, c.seed());
        log_pile(logs);
        c.draw(logs, 0, c.height() - logs.height());
    });
    art.draw("s_legna", [](canvas& c, int) { log_pile(c); });
    art.draw("s_sawmill_tronco_verticale", [](canvas& c, int) { log_pile(c); });
    for (const std::string side : {"sx", "dx"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, true); });
    for (const std::string side : {"su", "giu"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, false); });
}

}
