/*
 * Builds creatures out of limbs and small parts, and moves them by changing a stance. The stance
 * functions take a copy and give back a new one, so they keep no state and frames can be made in
 * any order. `animate`, `act` and `fell` wrap a creature's drawing function for the album, which
 * calls it later, frame by frame.
 */
#include "anatomy.h"

#include <numbers>

namespace {

constexpr double full_turn = 2 * std::numbers::pi;

// On the ground it goes back, through the air it comes forward.
spot step(double phase, double reach, double lift) { return {std::cos(phase) * reach, std::min(0.0, std::sin(phase)) * lift}; }

}

// Each pixel's centre is measured against the nearest point of every segment, and the segment it
// lies deepest in decides the shade. Light comes from the upper left: halfway up from the core it
// is 0.85 * 0.5 = 0.425, above 0.3, so the pixel takes `middle` + 1.
void limb(canvas& c, std::initializer_list<joint> joints, const ramp& colours, int middle, bool seam)
{
    canvas drawn(c.width(), c.height());
    drawn.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        double deepest = 0, light = 0;
        for (const joint* a = joints.begin(); a + 1 != joints.end(); ++a) {
            const joint& b = a[1];
            const double dx = b.at.x - a->at.x, dy = b.at.y - a->at.y;
            // The tiny addend keeps two joints on one spot from dividing by zero; they give a disk
            // of the first radius.
            const double along = ((x + 0.5 - a->at.x) * dx + (y + 0.5 - a->at.y) * dy) / (dx * dx + dy * dy + 1e-9);
            const double share = std::clamp(along, 0.0, 1.0), radius = std::lerp(a->radius, b.radius, share);
            const spot core = between(a->at, b.at, share);
            const double u = x + 0.5 - core.x, v = y + 0.5 - core.y, depth = radius - std::hypot(u, v);
            if (depth > deepest) {
                deepest = depth;
                light = -(0.5 * u + 0.85 * v) / std::max(radius, 1.0);
            }
        }
        return deepest > 0 ? colours[middle + (light > 0.3) - (light < -0.3)] : clear;
    });
    if (seam) {
        // The edge is made on a copy that holds the limb alone, and is painted only where the body
        // is filled already, so the silhouette gains no line. The first joint must be the one at
        // the body.
        canvas edged = drawn;
        edged.outline(colours[0]);
        const double below = joints.begin()->at.y;  // the limb grows out of the body above that
        c.each(
            0, int(below + 0.5), c.width(), c.height(), [&](int x, int y) { return c.filled(x, y) ? edged.get(x, y) : clear; });
    }
    c.draw(drawn, 0, 0);
}

// Both halves of the limb are equally long, so the joint stands off the middle by half the root of
// length² - span²: length 10 over a span of 6 gives 4. A span beyond the length leaves the limb
// straight.
spot bend(spot from, spot to, double length, double side)
{
    const double dx = to.x - from.x, dy = to.y - from.y, span = std::max(std::hypot(dx, dy), 0.01);
    const double out = side * std::sqrt(std::max(0.0, length * length - span * span)) / 2;
    return between(from, to, 0.5) + spot{dy / span * out, -dx / span * out};
}

void thorn(canvas& c, spot root, spot tip, rgba root_colour, rgba tip_colour)
{
    const spot from = root + spot{-0.5, -0.5}, to = tip + spot{-0.5, -0.5};
    c.line(from.x, from.y, to.x, to.y, root_colour);
    c.line(to.x, to.y, to.x, to.y, tip_colour);
}

void shard(canvas& c, spot root, spot tip, double width, const ramp& colours)
{
    const double length = std::hypot(tip.x - root.x, tip.y - root.y);
    const spot right{(root.y - tip.y) / length * width / 2, (tip.x - root.x) / length * width / 2}, left{-right.x, -right.y};
    const spot shoulder = between(root, tip, 0.6);
    c.polygon({root + left, shoulder + left, tip, shoulder + right, root + right}, colours[3]);
    c.polygon({root + left, shoulder + left, tip, root}, colours[5]);
    thorn(c, between(root, tip, 0.7), between(root, tip, 0.92), colours[5], colours[6]);
}

void glow(canvas& c, spot at, double rx, double ry, const ramp& colours, bool alive)
{
    c.disk(at.x, at.y, rx, ry, colours[alive ? 3 : 1]);
    c.disk(at.x - 0.2, at.y - 0.3, rx * 0.75, ry * 0.75, colours[alive ? 5 : 2]);
    if (alive)
        c.disk(at.x - rx * 0.25, at.y - ry * 0.3, rx * 0.38, ry * 0.38, colours[6]);
}

void lay_in_pool(canvas& c, const ramp& colours)
{
    // The edge comes first so that the pool gets none, and the pool needs a canvas of its own to
    // lie under the body.
    c.outline();
    const double w = c.width(), h = c.height();
    canvas pool(c.width(), c.height());
    pool.disk(w * 0.48, h - 3, w * 0.42, 2.6, colours[1]);
    pool.disk(w * 0.62, h - 2, w * 0.26, 2, colours[2]);
    pool.draw(c, 0, 0);
    c = pool;
}

// Needs two keys or more, in rising frames. With keys at 0, 2 and 6, frame 3 lies a quarter of the
// way from the second to the third. Outside the keys the first or last stance holds.
stance stance_at(std::span<const key_stance> keys, double frame)
{
    std::size_t next = 1;
    while (next + 1 < keys.size() && keys[next].frame < frame)
        ++next;
    const key_stance &a = keys[next - 1], &b = keys[next];
    const double share = std::clamp((frame - a.frame) / (b.frame - a.frame), 0.0, 1.0);
    stance s;
    for (const auto part :
        {&stance::hip, &stance::chest, &stance::head, &stance::hand, &stance::far_hand, &stance::foot, &stance::far_foot})
        s.*part = between(a.is.*part, b.is.*part, share);
    s.rage = std::lerp(a.is.rage, b.is.rage, share);
    return s;
}

stance breathing(stance s, int frame)
{
    s.chest.y += frame >= 2;
    s.head.y += frame == 3;
    s.rage += frame == 1 || frame == 2 ? 0.15 : 0;
    return s;
}

stance striding(stance s, int frame, double reach, double hand_reach, double lift)
{
    // Foot and far hand share a phase, the other two are half a turn away. The foot is `reach`
    // ahead at frame 0, slides back along the ground until frame 3 and is lifted in 4 and 5.
    const double phase = full_turn * frame / 6, opposite = phase + full_turn / 2;
    s.foot = s.foot + step(phase, reach, lift);
    s.far_foot = s.far_foot + step(opposite, reach, lift);
    s.hand = s.hand + step(opposite, hand_reach, lift);
    s.far_hand = s.far_hand + step(phase, hand_reach, lift);
    const spot limp{0, frame == 0 || frame == 1 ? 1.0 : 0};  // on one side only
    s.hip = s.hip + limp;
    s.chest = s.chest + limp;
    s.head.y += frame == 1 || frame == 2;
    return s;
}

stance galloping(stance s, int frame, double reach, double lift)
{
    const double phase = full_turn * frame / 6, lag = 0.8, opposite = phase + full_turn / 2;
    s.hand = s.hand + step(phase, reach, lift);
    s.far_hand = s.far_hand + step(phase - lag, reach, lift);
    s.foot = s.foot + step(opposite, reach, lift);
    s.far_foot = s.far_foot + step(opposite - lag, reach, lift);
    // Moves in whole pixels: 0.87 * 0.7 rounds to 1 in frames 1 and 2, and to -1 in 4 and 5. The
    // hip goes the other way, so the back tilts.
    const double rock = std::round(std::sin(phase) * 0.7);
    s.chest.y += rock;
    s.head.y += rock;
    s.hip = s.hip + spot{-std::cos(phase) * 0.8, -rock};
    return s;
}

void put(canvas& c, const canvas& part, spot middle)
{
    c.draw(part, int(std::lround(middle.x - part.width() / 2.0)), int(std::lround(middle.y - part.height() / 2.0)));
}

void animate(album& art, const std::string& name, drawing draw, std::function<stance(int)> at)
{
    art.draw(name, [=](canvas& c, int frame) {
        draw(c, at(frame), true);
        c.outline();
    });
}

// `stance_at` only borrows the keys, so the function given to the album keeps a copy of them.
void act(album& art, const std::string& name, drawing draw, std::vector<key_stance> keys)
{
    animate(art, name, draw, [keys](int frame) { return stance_at(keys, frame); });
}

void fell(album& art, const std::string& name, drawing draw, const stance& lying, const ramp& pool)
{
    art.draw(name, [=](canvas& c, int) {
        draw(c, lying, false);
        lay_in_pool(c, pool);
    });
}
