/*
 * Builds a boulder as a solid enclosed by random planes, and paints it by asking for each pixel
 * which plane is seen there. The solid is made and measured once; the pixels of the box are then
 * mapped onto its extent, so it fills the box whatever shape came out. The face that is found
 * decides light, moss and snow, and a comparison with the faces at neighbouring pixels gives the
 * outline and the lit edges. Faces are told apart by address, so they must stay where they are
 * while a boulder is painted.
 */
#include "boulders.h"

#include "weathering.h"
#include "winter.h"

#include <algorithm>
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
};

constexpr proportions of(boulder_form form)
{
    return form == boulder_form::worn ? proportions{0.85, 0.2, 0.28, 0.25} : proportions{0.8, 0.13, 0.2, 0.3};
}

// Its front is wide and its corners are broken off, so that it stands on nearly all of its ground.
body::body(canvas& c, boulder_form form)
{
    constexpr int sides = 8;
    const auto [high, taper, blunt, tilt] = of(form);
    const double turn = c.random(-0.25, 0.25);
    const auto add = [&](vector3 normal, double distance) { faces_.push_back({unit(normal), distance, c.random(-0.5, 0.5)}); };
    add({c.random(-tilt, tilt * 0.6), c.random(0, tilt), 1}, high);
    add({0, 0, -1}, high);
    for (int side = 0; side < sides; ++side) {
        const bool is_corner = side % 2;
        const double way = turn + 2 * std::numbers::pi * side / sides + c.random(-0.15, 0.15), x = std::cos(way),
                     y = std::sin(way);
        // Odd sides cut the corners: the corner of a square whose sides are 1 away lies 1.41 from
        // the middle, so a plane at 1.1 to 1.28 breaks it off.
        add({x, y, taper * c.random(0, 2.4)}, is_corner ? c.random(1.1, 1.28) : c.random(0.92, 1.05));
        // These planes slant between the sides and the top. A block has them above its four broad
        // sides only, a worn boulder above all eight.
        if (!is_corner || form == boulder_form::worn)
            add({x, y, c.random(0.8, 1.3)}, std::hypot(1, high) * (1 - blunt) * c.random(0.95, 1.1));
    }
    add({c.random() < 0.5 ? -0.7 : 0.7, 0.7, c.random(0.3, 0.8)}, c.random(0.98, 1.12));  // a large piece has come off
    constexpr double reach = 2.6, step = 0.05;
    // The limits start the wrong way round, so that the first point found sets all four. This can
    // run only after the last face was added.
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
    // Starts the line of sight at height 0. A step of 1 towards the viewer thus lies 0.6 lower on
    // the picture, and a step of 1 up lies 0.8 higher.
    const vector3 from{across, down / depth_seen, 0};
    double nearest = std::numeric_limits<double>::max(), farthest = -nearest;
    const face* seen = nullptr;
    for (const face& f : faces_) {
        const double way = dot(f.normal, towards), there = f.distance - dot(f.normal, from);
        // Faces that look at the viewer bound the line of sight at its near end, the others at its
        // far end. If the bounds cross, the line misses the solid; otherwise the closest near
        // bound belongs to the face one sees.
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
    // A level top comes to about 0.73 and an upright front to about 0.38; `tone` shifts either by
    // 0.04 at most.
    return 0.3 + 0.5 * dot(f.normal, light) + 0.08 * f.tone;
}

// One that has broken, and fills its place in a picture.
class placed_boulder {
public:
    placed_boulder(canvas& c, const boulder& which, const rock_surface& surface)
        : which_(which), surface_(surface), rock_(c, which.form), seed_(c.seed() + std::uint32_t(c.random_whole(1, 1 << 20)))
    {
    }
    rgba colour_at(int x, int y) const;

private:
    const face* face_at(int x, int y) const;
    bool is_mossy(const face& there, int x, int y) const;
    rgba bare_rock(const face& here, int x, int y) const;
    double down(int y) const { return (y + 0.5 - which_.foot) / which_.height + 1; }  // from 0 to 1

    boulder which_;
    const rock_surface& surface_;
    body rock_;
    std::uint32_t seed_;
};

const face* placed_boulder::face_at(int x, int y) const
{
    const double right = (x + 0.5 - which_.x) / which_.width, below = down(y), rough = 0.1 * (hills(x, y, 3, seed_ + 5) - 0.5);
    if (std::min(right, below) < 0 || std::max(right, below) > 1)
        return nullptr;
    // The roughness fades to nothing at both ends of the box, so it bends the edges between faces
    // but never pushes the outline out of its place.
    const auto inside = [rough](double share) { return share + rough * (1 - std::abs(2 * share - 1)); };
    return rock_.at(std::lerp(rock_.left, rock_.right, inside(right)), std::lerp(rock_.top, rock_.bottom, inside(below)));
}

bool placed_boulder::is_mossy(const face& there, int x, int y) const
{
    // With `mossy` at 0.5 the noise must exceed about 0.31 at the top of the boulder, but 0.69 at
    // its foot.
    return there.normal.z > 0.6 && 0.8 * hills(x, y, 6, seed_ + 2) + 0.3 * (1 - down(y)) > 1.05 - surface_.mossy;
}

// Edges towards a darker face catch the light.
rgba placed_boulder::bare_rock(const face& here, int x, int y) const
{
    constexpr double edge = 0.12, patch = 0.07;
    const double own = light_on(here), worn = hills(x + y / 2.0, y, 4, seed_) - 0.5;
    const auto is_darker = [&](const face* other) { return other != &here && light_on(*other) < own - 0.08; };
    // The faces below and to the right must exist, since `is_darker` looks into them; `colour_at`
    // has dealt with the outline before it calls this. Hence also the 2 above and to the left, as
    // the first pixel there is outline already.
    const bool is_lit = is_darker(face_at(x, y + 1)) || is_darker(face_at(x + 1, y)) || !face_at(x, y - 2) || !face_at(x - 2, y);
    const double light = own
        + (is_lit              ? edge
                : worn > 0.22  ? patch
                : worn < -0.24 ? -patch
                               : 0)
        - (y > which_.foot - 4 ? patch : 0);
    // Rounds to half steps: a light of 0.375 gives 2.5, an even mix of colours 2 and 3. The upper
    // limit of 5 keeps the next index at 6.
    const double step = std::clamp(std::round(light * 14) / 2, 1.5, 5.0);
    return mix(surface_.colours[int(step)], surface_.colours[int(step) + 1], step - int(step));
}

rgba placed_boulder::colour_at(int x, int y) const
{
    const face* const here = face_at(x, y);
    if (!here)
        return clear;
    const bool ends_in_shade = !face_at(x, y + 1) || !face_at(x + 1, y);
    if (ends_in_shade || !face_at(x, y - 1) || !face_at(x - 1, y))
        return surface_.colours[light_on(*here) > 0.6 && !ends_in_shade ? 2 : 1];
    if (is_mossy(*here, x, y))
        return surface_.growth[!is_mossy(*here, x, y + 1) ? 3 : speck(x / 2, y, seed_) > 0.7 ? 5 : 4];
    const rgba bare = bare_rock(*here, x, y);
    return here->normal.z > 0.8 ? snow_on_roof(bare, x, y, seed_) : bare;
}

}

void draw_boulder(canvas& c, const boulder& which, const rock_surface& surface)
{
    const placed_boulder one(c, which, surface);
    c.each(int(which.x), int(which.foot - which.height), int(which.width) + 2, int(which.height) + 2,
        [&](int x, int y) { return one.colour_at(x, y); });
}

void lay_on_soil(canvas& c, int from)
{
    constexpr rgba soil = mix(moss[2], earth[1], 0.45);
    // Without the copy, soil just laid would count as rock and spread further.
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
    // On a canvas 40 wide and 60 high the crystals stand at row 42 and are 24 tall. The boulders
    // come last, to hide their foot, and overlap by 0.08 of the width, so that no gap shows
    // between them.
    const double w = c.width(), h = c.height(), foot = 0.7 * h, before = h - foot, size = std::min(0.6 * h, 6 + 0.45 * w);
    const double x = w * c.random(0.42, 0.58);
    c.disk(x, foot, size * 0.6, 3, stone[0]);
    crystal_cluster(c, x, foot + 1, size);
    draw_boulder(c, {0, h - 1, 0.58 * w, before * c.random(0.9, 1.1), boulder_form::worn}, surface);
    draw_boulder(c, {0.5 * w, h - 1, 0.5 * w, before * c.random(0.7, 0.9), boulder_form::worn}, surface);
}
