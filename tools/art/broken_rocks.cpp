/*
 * Paints rocks that are given as lists of flat polygons, each marked with the way it looks. Every
 * rock is first scaled, and mirrored if asked, to fit its canvas; then each pixel looks up the
 * face it lies on and those around it. The pixel's own face sets the basic light, its neighbours
 * decide on outline, cracks and lit edges, and moss and snow settle on what faces the sky. Nothing
 * is drawn from a running generator: form, seed, surface and canvas size settle the picture.
 */
#include "broken_rocks.h"

#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

bool surround(const std::vector<spot>& corners, spot place)
{
    bool is_inside = false;
    for (std::size_t i = 0, before = corners.size() - 1; i < corners.size(); before = i++) {
        const spot a = corners[i], b = corners[before];
        // Counts how many edges lie to the right of the place; an odd number means inside. An edge
        // holds only one of its two ends, so a shared corner is not counted twice, and a level
        // edge is skipped before it could divide by zero.
        if ((a.y > place.y) != (b.y > place.y) && place.x < a.x + (b.x - a.x) * (place.y - a.y) / (b.y - a.y))
            is_inside = !is_inside;
    }
    return is_inside;
}

constexpr double light_on(rock_side way)
{
    // The numbers are places on the colour ramp, fractions included: 3.2 is colour 3 with a fifth
    // of colour 4.
    switch (way) {
    case rock_side::sky: return 5;
    case rock_side::left: return 4.2;
    case rock_side::front: return 3.2;
    case rock_side::right: return 2.2;
    case rock_side::shade: return 3.8;
    case rock_side::hollow: break;
    }
    return 2;
}

constexpr rock_side mirrored(rock_side way)
{
    return way == rock_side::left ? rock_side::right : way == rock_side::right ? rock_side::left : way;
}

// One rock as it lies on a canvas.
class placed_rock {
public:
    placed_rock(
        const canvas& c, const broken_rock& which, spot size, bool is_mirrored, const rock_surface& surface, std::uint32_t seed)
        : surface_(surface), faces_(which), seed_(seed)
    {
        for (rock_face& one : faces_) {
            // The side has to change along with the corners, or the light would come from the
            // right on mirrored rocks.
            if (is_mirrored)
                one.way = mirrored(one.way);
            for (spot& corner : one.corners) {
                corner = {corner.x * c.width() / size.x, corner.y * c.height() / size.y};
                if (is_mirrored)
                    corner.x = c.width() - corner.x;
                foot_ = std::max(foot_, corner.y);
            }
        }
    }
    rgba colour_at(int x, int y) const;

private:
    const rock_face* at(int x, int y) const;
    bool is_mossy(int x, int y) const;
    rgba moss_at(int x, int y) const;
    double wear(const rock_face& here, int x, int y) const;
    rgba bare_rock(const rock_face& here, std::initializer_list<const rock_face*> next, int x, int y) const;

    const rock_surface& surface_;
    broken_rock faces_;
    std::uint32_t seed_;
    double foot_ = 0;
};

const rock_face* placed_rock::at(int x, int y) const
{
    constexpr double rough = 1.6;
    const spot place{x + 0.5 + rough * (hills(x, y, 3, seed_) - 0.5), y + 0.5 + rough * (hills(x, y, 3, seed_ + 1) - 0.5)};
    // Searches from the back, so a later face covers an earlier one, as if painted over it.
    for (std::size_t i = faces_.size(); i-- > 0;)
        if (surround(faces_[i].corners, place))
            return &faces_[i];
    return nullptr;
}

// It has settled on the upper sides, and hangs over their edges here and there.
bool placed_rock::is_mossy(int x, int y) const
{
    const int hangs = int(5 * speck(x / 2, 3, seed_) - 1);
    // Looks for the nearest upper side above the pixel and lets the moss there decide, so a tongue
    // continues what grows at the edge. A speck of 0.9 lets it hang 3 rows down; two columns share
    // one speck.
    for (int up = 0; up <= std::max(hangs, 0); ++up)
        if (const rock_face* const there = at(x, y - up); there && there->way == rock_side::sky)
            return hills(x + 0.6 * (y - up), y - up - 0.6 * x, 7, seed_ + 2) + 0.35 * hills(x, y - up, 2, seed_ + 3)
                > 1.15 - surface_.mossy;
    return false;
}

// Flakes have come off the upper sides; the others show in layers how the rock was made.
double placed_rock::wear(const rock_face& here, int x, int y) const
{
    if (here.way == rock_side::sky)
        return hills(x, y, 5, seed_ + 4) > 0.68 ? -0.5 : 0;
    // Stretched threefold along x, the noise forms layers, which climb one row for every four
    // columns to the right.
    const double layer = hills(x / 3.0, y + x / 4.0, 2.6, seed_ + 5);
    return layer > 0.66 ? 0.5 : layer < 0.3 ? -0.5 : 0;
}

rgba placed_rock::moss_at(int x, int y) const
{
    const bool ends_below = !is_mossy(x, y + 1), is_lit = !is_mossy(x, y - 1) || !is_mossy(x - 1, y);
    return surface_.growth[ends_below ? 2 : is_lit ? 5 : speck(x / 2, y, seed_) > 0.75 ? 3 : 4];
}

// Edges towards a darker face catch the light, and between two that look the same way there is a crack.
rgba placed_rock::bare_rock(const rock_face& here, std::initializer_list<const rock_face*> next, int x, int y) const
{
    const double own = light_on(here.way), worn = own + wear(here, x, y);
    if (std::ranges::any_of(next, [&](const rock_face* other) { return other != &here && other->way == here.way; }))
        return surface_.colours[int(worn) - 2];
    const bool is_edge = std::ranges::any_of(next, [&](const rock_face* other) { return light_on(other->way) < own; });
    // A front of 3.2 beside a right face becomes 4 at the edge, and 3.5 in the lowest rows. Edges
    // take no wear, so that they stay clean lines.
    const double light = (is_edge ? own + (here.way == rock_side::sky ? 0.6 : 0.8) : worn) - (y > foot_ - 4 ? 0.5 : 0);
    const int step = std::clamp(int(light), 0, 5);
    return mix(surface_.colours[step], surface_.colours[step + 1], light - step);
}

rgba placed_rock::colour_at(int x, int y) const
{
    const rock_face *const here = at(x, y), *const below = at(x, y + 1), *const beside = at(x + 1, y);
    if (!here)
        return clear;
    if (!below || !beside)
        return surface_.colours[0];
    if (!at(x, y - 1) || !at(x - 1, y))
        return surface_.colours[here->way == rock_side::sky ? 2 : 1];
    if (is_mossy(x, y))
        return moss_at(x, y);
    const rgba bare = bare_rock(*here, {below, beside}, x, y);
    return here->way == rock_side::sky ? snow_on_roof(bare, x, y, seed_) : bare;
}

}

broken_rock splinter(double x, double foot, double width, double height, double top)
{
    const auto at = [&](double right, double up) { return spot{x + width * right, foot - height * up}; };
    // The front is the whole outline; the sky and right faces lie over parts of it and must
    // therefore come later.
    return {{rock_side::front, {at(0, 0), at(0, 0.55), at(top, 1), at(0.8, 0.9), at(1, 0.5), at(1, 0)}},
        {rock_side::sky, {at(0, 0.55), at(top, 1), at(0.8, 0.9), at(0.66, 0.5), at(0.2, 0.4)}},
        {rock_side::right, {at(0.66, 0.5), at(0.8, 0.9), at(1, 0.5), at(1, 0), at(0.74, 0)}}};
}

broken_rock plate(const std::vector<spot>& corners, double thick)
{
    broken_rock whole{{rock_side::sky, corners}};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const spot a = corners[i], b = corners[(i + 1) % corners.size()];
        // Only edges that run to the left get a side, so the corners must go clockwise on the
        // picture. For (0,0), (10,0), (10,5), (0,5) that is the lower edge alone; one that also
        // runs downwards looks to the right.
        if (b.x < a.x)
            whole.push_back({b.y > a.y ? rock_side::right : rock_side::front, {a, b, {b.x, b.y + thick}, {a.x, a.y + thick}}});
    }
    return whole;
}

const rock_forms& that_fit(
    const canvas& c, const rock_forms& narrow, const rock_forms& low, const rock_forms& broad, const rock_forms& high)
{
    const int w = c.width(), h = c.height();
    return w < h / 2 ? narrow : w > h ? low : h > 40 ? high : broad;
}

void draw_broken_rocks(canvas& c, const rock_forms& forms, int form, const rock_surface& surface)
{
    const int count = int(forms.all.size());
    std::uint32_t seed = c.seed();
    // With three forms, 0 to 2 are drawn as they are, 3 to 5 mirrored, and 6 is the first again.
    // `forms.all` must not be empty. Steps of 17 keep the seeds of the rocks apart, as each uses a
    // few numbers above its own.
    for (const broken_rock& one : forms.all[std::size_t(form % count)]) {
        const placed_rock rock(c, one, forms.size, form / count % 2, surface, seed += 17);
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return rock.colour_at(x, y); });
    }
}
