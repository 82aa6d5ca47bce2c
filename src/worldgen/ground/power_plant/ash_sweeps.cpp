#include "worldgen/ground/power_plant/ash_sweeps.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/patterned_ground.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

// A picture shows a form's section, which is the same all along it but for its size: the frames go from small to large. The form
// is put together from upright strips of the picture, which follow a curve.
struct kind_of_sweep {
    const char* picture;
    box_of_places boxes;
    double shortest, longest;  // px
    double slope;              // how far it sinks to the right, for each px
    double bow;                // how much lower its ends lie than its middle
    double wave, jag;          // px, in long and in short bends
    double unevenness;         // how much thinner it is in places, from 0 to 1
    colour shine;              // what it lights up around it; 0 for none
};
constexpr kind_of_sweep kinds[] = {
    {"s_floor_dune", {13, 9, 88}, 150, 400, -0.2, 44, 7, 0, 0, 0},
    {"s_floor_fault", {24, 15, 80}, 220, 400, 0.42, -16, 12, 9, 0.8, rgb(120, 40, 170)},
};

struct strip {
    sprite_id picture;
    double frame, left, width;
    point at;
    double share;  // they fade out at their ends
};
struct shine {
    point at;
    colour tint;
};

// They are put together anew only when other cells come into view.
struct sweeps_in_view {
    std::optional<cell_area> view;
    std::vector<strip> strips;
    std::vector<shine> shines;
    std::vector<point> hearts;  // of craters
};
room_state<sweeps_in_view> kept;

struct curve {
    double length, slope, bow, bend;
};

curve curve_of(const kind_of_sweep& kind, random_source& looks)
{
    const double length = looks.real(kind.shortest, kind.longest);
    return {length, kind.slope * looks.real(0.4, 1.4), kind.bow * looks.real(0.3, 1.2) * length / kind.longest, looks.real(0, 6)};
}

void add_sweep(const kind_of_sweep& kind, const curve& way, point middle, sweeps_in_view& seen)
{
    const auto [length, slope, bow, bend] = way;
    constexpr double widest = 8, between_shines = 26, fading = 9;
    const sprite_id picture(kind.picture);
    const auto& info = sprite_info(picture);
    strip open{picture, -1, 0, 0, {}, 1};
    const auto close = [&] {
        if (open.width > 0)
            seen.strips.push_back(open);
        open.width = 0;
    };
    for (double x = 0; x < length; ++x) {
        const double along = x / length, aside = 2 * along - 1;
        const double jag = std::abs(std::remainder(x + 9 * std::sin(x / 31 + bend), 46)) / 23 - 0.5;
        const double y = slope * (x - length / 2) + bow * aside * aside + kind.wave * std::sin(x / 38 + bend) + kind.jag * jag;
        const double uneven = 1 - kind.unevenness * (0.5 + 0.5 * std::sin(x / 11 + bend) * std::sin(x / 17 - bend));
        const double size = std::sin(along * std::numbers::pi) * (0.55 + 0.45 * length / kind.longest) * uneven;
        const double frame = std::floor(std::min(size, 0.999) * info.frames), left = std::fmod(x, double(info.width));
        const point at{std::round(middle.x - length / 2) + x, std::round(middle.y + y) - info.origin.y};
        if (open.width <= 0 || frame != open.frame || at.y != open.at.y || left == 0 || open.width >= widest) {
            close();
            open = {picture, frame, left, 0, at, std::min({1.0, along * fading, (1 - along) * fading})};
        }
        ++open.width;
        if (kind.shine && size > 0.4 && std::fmod(x, between_shines) == 0)
            seen.shines.push_back({{at.x, std::round(middle.y + y)}, kind.shine});
    }
    close();
}

// Two dunes that bend towards each other are the rim of a crater. The crystal glows at its bottom.
void add_crater(point middle, random_source& looks, sweeps_in_view& seen)
{
    constexpr kind_of_sweep rim{"s_floor_dune", {}, 0, 300, 0, 0, 3, 0, 0, 0};
    const double length = looks.real(190, 270), half = length * looks.real(0.19, 0.24), bend = looks.real(0, 6);
    add_sweep(rim, {length, 0, half, bend}, middle - point{0, half}, seen);
    add_sweep(rim, {length, 0, -half, bend}, middle + point{0, half}, seen);
    seen.hearts.push_back(middle + point{0, half * 0.3});
    seen.shines.push_back({seen.hearts.back(), rgb(120, 40, 170)});
}

sweeps_in_view sweeps_in(const cell_area& view)
{
    constexpr box_of_places craters{34, 24, 75};
    constexpr double half_a_sweep = 200, reach = 190;  // across and down
    const point first = cell{view.left, view.top}.corner(), last = cell{view.right + 1, view.bottom + 1}.corner();
    const auto is_near = [&](point at) {
        return at.x > first.x - half_a_sweep && at.x < last.x + half_a_sweep && at.y > first.y - reach && at.y < last.y + reach;
    };
    sweeps_in_view seen{view, {}, {}, {}};
    int salt = 700;
    for (const kind_of_sweep& kind : kinds)
        each_large_place(view, kind.boxes, ++salt, [&](cell c, random_source& looks) {
            if (is_near(c.middle()))
                add_sweep(kind, curve_of(kind, looks), c.middle(), seen);
        });
    each_large_place(view, craters, ++salt, [&](cell c, random_source& looks) {
        if (is_near(c.middle()))
            add_crater(c.middle(), looks, seen);
    });
    std::erase_if(seen.strips, [&](const strip& one) {
        const double height = sprite_info(one.picture).height;
        return one.at.x + one.width < first.x || one.at.x > last.x || one.at.y + height < first.y || one.at.y > last.y;
    });
    std::erase_if(seen.shines, [&](const shine& one) {
        constexpr double glow = 64;
        return one.at.x < first.x - glow || one.at.x > last.x + glow || one.at.y < first.y - glow || one.at.y > last.y + glow;
    });
    return seen;
}

}

void draw_ash_sweeps(const map_generator& map)
{
    if (const cell_area view = cells_in_view(map, 0); kept->view != view)
        *kept = sweeps_in(view);
    for (const strip& one : kept->strips)
        draw_sprite_part(one.picture, one.frame, one.left, 0, one.width, sprite_info(one.picture).height, one.at.x, one.at.y, 1,
            1, white, one.share);
    const sprite_id heart("s_floor_violet_pool"), glow("s_glow_128x128_2");
    for (const point at : kept->hearts)
        draw_sprite(heart, double(sprite_info(heart).frames - 1 - int(at.x) % 3), at.x, at.y);  // one of the largest
    const draw_scope scope;
    drawing().blending = blending::brighten;
    for (const shine& one : kept->shines)
        draw_sprite(glow, 0, one.at.x, one.at.y, 0.7, 0.5, 0, one.tint, 0.45);
}

std::vector<point> shining_faults()
{
    std::vector<point> places;
    for (const shine& one : kept->shines)
        places.push_back(one.at);
    return places;
}
