/*
 * Builds a dark figure from overlapping parts and lights its edge towards a lamp. Limbs and shapes
 * each get a canvas of their own, which `add` darkens and lays over `whole_`, so the order of
 * calls decides what covers what. `lit` works on a copy and leaves the figure unchanged.
 */
#include "silhouettes.h"

#include <algorithm>

void silhouette::limb(rgba colour, const std::vector<joint>& joints)
{
    canvas part(wide, tall);
    for (std::size_t i = 0; i + 1 < joints.size(); ++i) {
        const joint &a = joints[i], &b = joints[i + 1];
        const double u = b.x - a.x, v = b.y - a.y, length = u * u + v * v;
        part.each(0, 0, wide, tall, [&](int px, int py) {
            const double x = px + 0.5 - at_.x - a.x, y = at_.y - py - 0.5 - a.y;
            // Clamping rounds the ends. Halfway between halves of 5 and 7, the limb reaches 6 px
            // to either side.
            const double along = std::clamp((x * u + y * v) / length, 0.0, 1.0);
            return std::hypot(x - u * along, y - v * along) < a.half + (b.half - a.half) * along ? colour : clear;
        });
    }
    add(part);
}

void silhouette::shape(rgba colour, const std::vector<spot>& corners, bool sharp)
{
    canvas part(wide, tall);
    draw_contours(part, at_, {{colour, corners, sharp}});
    add(part);
}

void silhouette::add(const canvas& part)
{
    whole_.each(0, 0, wide, tall, [&](int x, int y) {
        if (!part.filled(x, y))
            return clear;
        const rgba front = mix(part.get(x, y), dark_, 0.62);
        // Tests the part alone, so an arm before a chest keeps its edge.
        return faces_lamp(part, x, y) ? mix(front, rim_, 0.3) : front;
    });
}

void silhouette::head_in_helmet(double x, double y)
{
    limb(skin[1], {{x - 4, y - 10, 5}, {x - 1, y - 2, 7}});
    limb(skin[1], {{x, y - 2, 6.4}, {x + 2.5, y - 5, 4.2}});
    shape(olive[4],
        {{x - 11, y - 7}, {x - 11, y + 1}, {x - 8, y + 7}, {x - 4, y + 10}, {x + 3, y + 10}, {x + 8, y + 7}, {x + 10, y + 2},
            {x + 12, y - 3}, {x + 4, y - 1}, {x - 4, y - 3}});
}

void silhouette::bare_head(double x, double y)
{
    limb(skin[3], {{x - 4, y - 10, 4}, {x, y, 5}});
    shape(skin[3],
        {{x - 6, y + 8}, {x + 6, y + 7}, {x + 8, y + 2}, {x + 10, y - 1}, {x + 7, y - 3}, {x + 6, y - 8}, {x, y - 9},
            {x - 6, y - 4}});
    shape(bark[2],
        {{x - 9, y - 4}, {x - 10, y + 6}, {x - 5, y + 12}, {x + 3, y + 12}, {x + 8, y + 7}, {x + 2, y + 6}, {x - 2, y + 2},
            {x - 3, y - 4}});
}

bool silhouette::faces_lamp(const canvas& part, int x, int y) const
{
    // A side counts only if the lamp lies clearly that way: 30 px right and 10 up give a limit of
    // 12.6, so just the right-hand neighbour matters.
    const double u = lamp_.x - x, v = lamp_.y - y, aslant = 0.4 * std::hypot(u, v);
    const auto is_open = [&](double towards, int right, int down) {
        const int way = towards < 0 ? -1 : 1;
        return std::abs(towards) > aslant && !part.filled(x + way * right, y + way * down);
    };
    return is_open(u, 1, 0) || is_open(v, 0, 1);
}

canvas silhouette::lit() const
{
    canvas result = whole_;
    result.each(0, 0, wide, tall, [&](int x, int y) {
        if (!whole_.filled(x, y) || !faces_lamp(whole_, x, y))
            return clear;
        // The rim has 0.9 of full alpha up to 32.5 px from the lamp, 0.65 at 65 px and 0.25 from
        // 117 px on.
        return with_alpha(rim_, int(255 * std::clamp(1.15 - std::hypot(x - lamp_.x, y - lamp_.y) / 130, 0.25, 0.9)));
    });
    return result;
}
