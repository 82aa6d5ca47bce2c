#include "boulders.h"

#include "shrubs.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

namespace {

// x goes right, y towards the viewer, z up.
struct vector3 {
    double x, y, z;
};
double dot(vector3 a, vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
vector3 unit(vector3 a)
{
    const double length = std::sqrt(dot(a, a));
    return {a.x / length, a.y / length, a.z / length};
}

struct face {
    vector3 normal;
    double distance;  // from the middle
    double tone = 0;
};

// What lies behind all of its faces. One looks down on it along `towards`.
class body {
public:
    body(canvas& c, boulder_form form);
    const face* at(double right, double down) const;  // null beside it
    // Its extent on the picture
    double left = 0, right = 0, top = 0, bottom = 0;

private:
    static constexpr double depth_seen = 0.6, height_seen = 0.8;
    std::vector<face> faces_;
};

struct proportions {
    double high, taper, blunt, tilt;  // taper: how far its sides lean; blunt: how much of its edges is gone
    double deep = 1;                  // as a share of its width
};

proportions of(boulder_form form)
{
    switch (form) {
    case boulder_form::worn: return {0.85, 0.2, 0.28, 0.25};
    case boulder_form::slab: return {0.42, 0.06, 0.1, 0.2};
    case boulder_form::pointed: return {1.2, 0.2, 0.2, 0.6};
    case boulder_form::ridge: return {0.8, 0.1, 0.3, 0.3, 1.9};
    case boulder_form::plate: return {0.26, 0, 0, 0.1};
    case boulder_form::block: break;
    }
    return {0.8, 0.13, 0.2, 0.3};
}

// Its front is wide and its corners are broken off, so that it stands on nearly all of its ground.
body::body(canvas& c, boulder_form form)
{
    constexpr int sides = 8, broken_off = 1;  // the only corner that a plate has lost
    const auto [high, taper, blunt, tilt, deep] = of(form);
    const bool is_sharp = form == boulder_form::plate;
    const double turn = is_sharp ? (c.random() < 0.5 ? -1 : 1) * c.random(0.2, 0.7) : c.random(-0.25, 0.25);
    const auto add = [&, deep = deep](vector3 normal, double distance) {
        const vector3 n = unit(normal), stretched{n.x, n.y / deep, n.z};
        faces_.push_back({unit(stretched), distance / std::sqrt(dot(stretched, stretched)), c.random(-0.5, 0.5)});
    };
    if (form == boulder_form::ridge) {
        add({c.random(-0.9, -0.5), c.random(-0.2, 0.4), 1}, high * 0.8);
        add({c.random(0.4, 0.8), c.random(-0.2, 0.4), 1}, high * 0.8);
    }
    add({c.random(-tilt, tilt * 0.6), c.random(0, tilt), 1}, high);
    add({0, 0, -1}, high);
    for (int side = 0; side < sides; ++side) {
        const bool is_corner = side % 2;
        if (is_sharp && is_corner && side != broken_off)
            continue;
        const double way = turn + 2 * std::numbers::pi * side / sides + c.random(-0.15, 0.15), x = std::cos(way),
                     y = std::sin(way);
        add({x, y, taper * c.random(0, 2.4)}, is_corner ? c.random(1.1, 1.28) : c.random(0.92, 1.05));
        if (!is_sharp && (!is_corner || form == boulder_form::worn))
            add({x, y, c.random(0.8, 1.3)}, std::hypot(1, high) * (1 - blunt) * c.random(0.95, 1.1));
    }
    if (!is_sharp)
        add({c.random() < 0.5 ? -0.7 : 0.7, 0.7, c.random(0.3, 0.8)}, c.random(0.98, 1.12));  // a large piece has come off
    constexpr double reach = 2.6, step = 0.05;
    left = top = reach;
    right = bottom = -reach;
    for (double y = -reach; y < reach; y += step)
        for (double x = -reach; x < reach; x += step)
            if (at(x, y)) {
                left = std::min(left, x);
                right = std::max(right, x);
                top = std::min(top, y);
                bottom = std::max(bottom, y);
            }
}

const face* body::at(double across, double down) const
{
    constexpr vector3 towards{0, height_seen, depth_seen};
    const vector3 from{across, down / depth_seen, 0};
    double nearest = std::numeric_limits<double>::max(), farthest = -nearest;
    const face* seen = nullptr;
    for (const face& f : faces_) {
        const double way = dot(f.normal, towards), there = f.distance - dot(f.normal, from);
        if (way > 0 && there / way < nearest) {
            nearest = there / way;
            seen = &f;
        } else if (way < 0) {
            farthest = std::max(farthest, there / way);
        }
    }
    return nearest > farthest ? seen : nullptr;
}

double light_on(const face& f)
{
    static const vector3 light = unit({-0.45, 0.14, 0.8});
    return 0.3 + 0.5 * dot(f.normal, light) + 0.08 * f.tone;
}

// Small stones lie wherever one could still stand between large ones, the largest that fit.
void fill_gaps(canvas& c, const canvas& large, const boulder& box, const rock_surface& surface)
{
    struct size {
        int width, height;
    };
    constexpr size sizes[] = {{11, 9}, {8, 7}, {6, 5}};
    constexpr double free_from = 0.6, above_its_ground = 0.4;
    const int top = int(box.foot - box.height * (1 - above_its_ground)), right = int(box.x + box.width), bottom = int(box.foot);
    for (const auto [width, height] : sizes)
        for (int y = top; y + height <= bottom; ++y)
            for (int x = int(box.x); x + width <= right; ++x) {
                int free = 0;
                for (int i = x; i < x + width; ++i)
                    for (int j = y; j < y + height; ++j)
                        free += !large.filled(i, j) && !c.filled(i, j);
                if (free > free_from * width * height)
                    draw_boulder(c, {double(x), double(y + height), double(width), double(height), boulder_form::worn}, surface);
            }
}

}

void draw_boulder(canvas& c, const boulder& which, const rock_surface& surface)
{
    const ramp& colours = surface.colours;
    const auto between = [&](double light) {
        const double step = std::clamp(std::round(light * 14) / 2, 1.5, 5.0);
        return mix(colours[int(step)], colours[int(step) + 1], step - int(step));
    };
    const body rock(c, which.form);
    const std::uint32_t seed = c.seed() + std::uint32_t(c.random_whole(1, 1 << 20));
    const double top = which.foot - which.height;
    const auto face_at = [&](int x, int y) {
        const double across = (x + 0.5 - which.x) / which.width, down = (y + 0.5 - top) / which.height;
        if (across < 0 || across > 1 || down < 0 || down > 1)
            return static_cast<const face*>(nullptr);
        const double rough = 0.1 * (hills(x, y, 3, seed + 5) - 0.5);
        return rock.at(rock.left + (across + rough * (1 - std::abs(2 * across - 1))) * (rock.right - rock.left),
            rock.top + (down + rough * (1 - std::abs(2 * down - 1))) * (rock.bottom - rock.top));
    };
    const auto is_mossy = [&](const face& f, int x, int y) {
        return f.normal.z > 0.6 && hills(x, y, 6, seed + 2) * 0.8 + 0.3 * (1 - (y - top) / which.height) > 1.05 - surface.mossy;
    };
    c.each(int(which.x), int(top), int(which.width) + 2, int(which.height) + 2, [&](int x, int y) {
        const face* const here = face_at(x, y);
        if (!here)
            return clear;
        const face *const below = face_at(x, y + 1), *const aside = face_at(x + 1, y), *const above = face_at(x, y - 1),
                          *const before = face_at(x - 1, y);
        const double own = light_on(*here);
        if (!below || !aside || !above || !before)
            return colours[own > 0.6 && below && aside ? 2 : 1];
        if (is_mossy(*here, x, y))
            return surface.growth[!is_mossy(*here, x, y + 1) ? 3 : speck(x / 2, y, seed) > 0.7 ? 5 : 4];
        const bool is_edge = (below != here && light_on(*below) < own - 0.08) || (aside != here && light_on(*aside) < own - 0.08);
        const bool is_rim = !face_at(x, y - 2) || !face_at(x - 2, y);
        const double worn = hills(x + y / 2.0, y, 4, seed) - 0.5;
        const rgba bare = between(own
            + (is_edge || is_rim   ? 0.12
                    : worn > 0.22  ? 0.07
                    : worn < -0.24 ? -0.07
                                   : 0)
            - (y > which.foot - 4 ? 0.07 : 0));
        return here->normal.z > 0.8 ? snow_on_roof(bare, x, y, seed) : bare;
    });
}

void draw_outcrop(canvas& c, const boulder& box, std::span<const boulder> parts, bool is_mirrored, const rock_surface& surface)
{
    canvas large(c.width(), c.height(), c.seed());
    const double top = box.foot - box.height;
    for (const boulder& part : parts) {
        const double wide = part.width * box.width, foot = top + part.foot * box.height,
                     x = box.x + (is_mirrored ? 1 - part.x - part.width : part.x) * box.width;
        draw_boulder(large, {x, foot, wide, part.height * box.height, part.form}, surface);
        draw_tussock(
            large, {x + wide * large.random(0.15, 0.85), foot}, large.random(3, 5), large.random(2, 5), surface.growth, 0.45);
    }
    fill_gaps(c, large, box, surface);
    c.draw(large, 0, 0);
}

void lay_on_soil(canvas& c, int from)
{
    constexpr rgba soil = mix(moss[2], earth[1], 0.45);
    const canvas bare = c;
    c.each(0, from, c.width(), c.height(), [&](int x, int y) {
        for (const auto& [i, j] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {0, -2}})
            if (!bare.filled(x, y) && bare.filled(x + i, y + j))
                return soil;
        return clear;
    });
}

void split_with_crystals(canvas& c, const rock_surface& surface)
{
    const double w = c.width(), h = c.height(), foot = 0.7 * h, before = h - foot, size = std::min(0.6 * h, 6 + 0.45 * w);
    const double x = w * c.random(0.42, 0.58);
    c.disk(x, foot, size * 0.6, 3, stone[0]);
    crystal_cluster(c, x, foot + 1, size);
    draw_boulder(c, {0, h - 1, 0.58 * w, before * c.random(0.9, 1.1), boulder_form::worn}, surface);
    draw_boulder(c, {0.5 * w, h - 1, 0.5 * w, before * c.random(0.7, 0.9), boulder_form::worn}, surface);
}
