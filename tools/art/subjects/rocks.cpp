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
    const bool flat = frame == 1, tall = frame == 2;
    const auto at = [&](double x, double y) {
        if (flat)
            y = 28 - (28 - y) * 0.82;
        if (tall)
            x = 16 + (x - 16) * 0.88;
        return spot{(x + c.random(-wobble, wobble) / 2) * w, (y + c.random(-wobble, wobble) / 2) * h};
    };
    const auto between = [](spot a, spot b, double share) { return spot{a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share}; };
    const spot left = at(2, 12), back = at(8, 4), peak = at(22, 2.5), right = at(30, 9), ridge = at(20, 13), chin = at(9, 15.5),
               foot_left = at(2, 24), foot = at(6, 27), foot_middle = at(21, 27), foot_right = at(30, 24.5);
    c.polygon({left, chin, ridge, foot_middle, foot, foot_left}, boulder[3]);
    c.polygon({right, ridge, foot_middle, foot_right}, boulder[2]);
    c.polygon({left, back, peak, right, ridge, chin}, boulder[4]);
    c.polygon({left, back, peak, between(peak, ridge, 0.5), between(left, chin, 0.5)}, boulder[5]);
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

// A stone with a broad foot: a lit top, a front that faces the light, and one that lies in shadow.
struct small_stone {
    double left, right, top, foot;
    double peak;  // where its highest point lies, from 0 to 1
};

void draw_stone(canvas& c, const small_stone& s)
{
    const double wide = s.right - s.left, high = s.foot - s.top;
    const auto at = [&](double across, double down) { return spot{s.left + across * wide, s.top + down * high}; };
    const double rise = 0.1 * (s.peak - 0.5);  // its front leans, so that no edge of it is upright
    const spot shoulder = at(0, 0.44 + rise), chin = at(0.3, 0.6), nose = at(0.4 + 0.4 * s.peak, 0.4), brow = at(1, 0.42 - rise);
    const spot back = at(0.12, 0.16), peak = at(s.peak - 0.14, 0), far_peak = at(s.peak + 0.14, 0), side = at(0.9, 0.18);
    const spot heel = at(0.3 + 0.3 * s.peak, 1), left_foot = at(0.07, 1), right_foot = at(0.93, 1), cheek = at(0.62, 0.72);
    c.polygon({shoulder, chin, nose, cheek, heel, left_foot, at(0, 0.84)}, boulder[3]);
    c.polygon({shoulder, chin, at(0.22, 1), left_foot, at(0, 0.84)}, boulder[4]);
    c.polygon({nose, brow, at(1, 0.84), right_foot, heel, cheek}, boulder[2]);
    c.polygon({brow, at(1, 0.84), right_foot, at(0.74, 1)}, mix(boulder[1], boulder[2], 0.5));
    c.polygon({shoulder, back, peak, far_peak, side, brow, nose, chin}, boulder[4]);
    c.polygon({shoulder, back, peak, far_peak, nose, chin}, boulder[5]);
    for (int x = int(s.left); x < s.right; ++x)
        c.tint(x, int(s.foot) - 1, boulder[0], 0.55);
}

// Stones that stop people, so they fill their box: single ones, pairs and groups, those behind first.
const std::vector<small_stone>& small_rock(int frame)
{
    static const std::vector<small_stone> forms[] = {
        {{0, 16, 0, 12, 0.42}},
        {{5, 16, 0, 12, 0.5}, {0, 10, 3, 12, 0.4}},
        {{0, 16, 0, 12, 0.68}},
        {{0, 12, 0, 12, 0.5}, {7, 16, 3, 12, 0.6}},
        {{0, 16, 1, 12, 0.3}},
        {{2, 15, 0, 10, 0.5}, {0, 8, 4, 12, 0.5}, {7, 16, 5, 12, 0.4}},
        {{5, 16, 0, 12, 0.35}, {0, 8, 3, 12, 0.6}},
        {{3, 16, 0, 12, 0.4}, {0, 7, 4, 12, 0.5}},
    };
    return forms[frame];
}

void draw_small_rock(canvas& c, int frame)
{
    for (const small_stone& s : small_rock(frame))
        draw_stone(c, s);
    c.each(0, 0, c.width(), 6, [&](int x, int y) {  // moss in the hollows of its top
        return c.filled(x, y) && hills(x, y * 1.5, 5, c.seed() + 3) > 0.64 ? moss[y < 3 ? 5 : 4] : clear;
    });
}

}

void rocks(album& art)
{
    const auto draw_lit_rock = [](canvas& c, int frame) {
        draw_small_rock(c, frame);
        light_upper_edge(c);
    };
    art.draw("s_rock_small", dulled(draw_lit_rock, 0.14));
    art.draw("s_rock_big", dulled(draw_rock, 0));
}
