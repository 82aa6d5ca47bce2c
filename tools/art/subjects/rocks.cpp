// Single rocks and stones. Every frame is another one.

#include "album.h"
#include "clutter.h"
#include "weathering.h"

namespace {

constexpr ramp boulder = faded(stone, khaki, 0.3);

// The sun lies on its upper edge, so that one takes it for no pool in the shade of a wood.
void light_upper_edge(canvas& c)
{
    const canvas bare = c;
    c.each(0, 0, c.width(), c.height() / 2,
        [&](int x, int y) { return bare.filled(x, y) && !bare.filled(x, y - 1) ? mix(boulder[6], linen[5], 0.4) : clear; });
}

// The top catches the light, the right lies in shadow, and each face has broken into smaller ones.
void draw_rock(canvas& c, int frame)
{
    const double w = c.width() / 32.0, h = c.height() / 28.0, wobble = 3;
    const bool flat = frame == 1, tall = frame == 2, large = c.width() > 20;
    const auto at = [&](double x, double y) {
        if (flat)
            y = 28 - (28 - y) * (large ? 0.82 : 0.95);
        if (!large)  // its box is the whole picture
            y = 14 + (y - 14) * 1.1;
        if (tall)
            x = 16 + (x - 16) * (large ? 0.88 : 1);
        return spot{(x + c.random(-wobble, wobble) / 2) * w, (y + c.random(-wobble, wobble) / 2) * h};
    };
    const auto between = [](spot a, spot b, double share) { return spot{a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share}; };
    const spot left = at(2, 12), back = at(8, 4), peak = at(22, 2.5), right = at(30, 9), ridge = at(20, 13), chin = at(9, 15.5),
               foot_left = at(2, 24), foot = at(6, 27), foot_middle = at(21, 27), foot_right = at(30, 24.5);
    c.polygon({left, chin, ridge, foot_middle, foot, foot_left}, boulder[3]);
    c.polygon({right, ridge, foot_middle, foot_right}, boulder[2]);
    c.polygon({left, back, peak, right, ridge, chin}, boulder[4]);
    c.polygon({left, back, peak, between(peak, ridge, 0.5), between(left, chin, 0.5)}, boulder[5]);
    if (!large)
        return;
    const spot notch = between(chin, foot_middle, 0.45), step = between(ridge, foot_right, 0.4);
    c.polygon({left, chin, notch, foot_left}, mix(boulder[3], boulder[4], 0.6));
    c.polygon({notch, foot_middle, foot}, mix(boulder[2], boulder[3], 0.4));
    c.polygon({step, foot_right, foot_middle}, boulder[1]);
    c.polygon({back, peak, between(back, ridge, 0.4)}, mix(boulder[5], boulder[6], 0.45));
    c.line(left.x + 1, left.y, chin.x, chin.y, boulder[5]);
    c.line(chin.x, chin.y, ridge.x, ridge.y, boulder[5]);
    c.line(ridge.x, ridge.y, right.x - 1, right.y, boulder[3]);
    crack(c, ridge.x - 3, ridge.y + 2, 1.8, 9, with_alpha(boulder[1], 220), c.seed());
    crack(c, back.x + 4, back.y + 3, 0.9, 6, with_alpha(boulder[3], 220), c.seed() + 1);
    c.each(0, 0, c.width(), int(ridge.y) + 3, [&](int x, int y) {
        const double cover = hills(x, y, 5, c.seed() + 4) + 0.3 * (speck(x / 2, y, c.seed()) - 0.5);
        return c.filled(x, y) && cover > 0.64 ? moss[cover > 0.78 ? 5 : 4 - (y > ridge.y)] : clear;
    });
    recede(c, 0.2);
    light_upper_edge(c);
    if (frame >= 4) {  // split by what grows in it
        c.line(17, 14, 14, 26, boulder[0], 2);
        crystal_cluster(c, 16, 19, 17);
    }
}

// Stones that stop people, so they fill their box: single ones, pairs, slabs and shards.
void draw_small_rock(canvas& c, int frame)
{
    const auto stone_at = [&](double x, double y, double wide, double high) {
        c.polygon({{x, y - high * 0.6}, {x + wide * 0.4, y - high}, {x + wide * 0.8, y - high * 0.9}, {x + wide, y - high * 0.4},
                      {x + wide * 0.9, y}, {x + wide * 0.1, y}},
            boulder[2]);
        c.polygon({{x, y - high * 0.6}, {x + wide * 0.4, y - high * 0.4}, {x + wide * 0.45, y}, {x + wide * 0.1, y}}, boulder[3]);
        c.polygon({{x, y - high * 0.6}, {x + wide * 0.4, y - high}, {x + wide * 0.8, y - high * 0.9},
                      {x + wide * 0.75, y - high * 0.45}, {x + wide * 0.4, y - high * 0.4}},
            boulder[5]);
    };
    switch (frame) {
    case 4: stone_at(6, 9.5, 9.5, 9.5); return stone_at(0.5, 11.5, 9, 8);
    case 5:
        stone_at(0.5, 11.5, 15, 10.5);
        return c.each(
            2, 2, 8, 3, [&](int x, int y) { return c.filled(x, y) && hills(x, y, 3, c.seed()) > 0.4 ? moss[4] : clear; });
    case 6:
        stone_at(5.5, 7, 10, 7);
        stone_at(0.5, 10.5, 8, 8.5);
        return stone_at(5, 11.5, 10.5, 6.5);
    case 7:
        c.polygon({{0.5, 11.5}, {1.5, 4}, {5, 0.5}, {9, 3}, {12, 1}, {14.5, 4}, {15.5, 11.5}}, boulder[2]);
        c.polygon({{0.5, 11.5}, {1.5, 4}, {5, 0.5}, {7, 11.5}}, boulder[4]);
        return c.polygon({{9, 11.5}, {9, 3}, {12, 1}, {13, 11.5}}, boulder[3]);
    default: return draw_rock(c, frame);
    }
}

}

void rocks(album& art)
{
    const auto draw_lit_rock = [](canvas& c, int frame) {
        draw_small_rock(c, frame);
        light_upper_edge(c);
    };
    art.draw("s_rock_small", dulled(draw_lit_rock, 0.06));
    art.draw("s_rock_big", dulled(draw_rock, 0));
}
