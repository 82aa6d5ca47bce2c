#include "worldgen/ground/power_plant/ash_sweeps.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "environment/light/scenery_light.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/power_plant/ashland.h"
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/power_plant/shining_places.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;

namespace {

// A picture shows a form's section, which is the same all along it but for its size: the frames go from small to large. The form
// is put together from upright strips of the picture, which follow a curve.
struct strip {
    sprite_id picture;
    double frame, left, width;
    point at;
    double share;     // they fade out at their ends
    double tall = 1;  // how much of its height the part above the origin has
};
struct sweeps_in_view {
    rectangle area;  // as far as light reaches into the view
    std::vector<strip> strips;
    std::vector<point> shines;
};
room_state<shining_places> shining_faults;

struct section {
    double size;  // from 0 to 1
    double y;
};

// Cuts the form between `from` and `to` into strips as wide as it keeps its height and size. Each frame is squeezed to as many
// `heights`, so that the form rises in small steps.
template <typename Shape>
void add_strips(sprite_id picture, int heights, double from, double to, Shape shape, std::vector<strip>& strips)
{
    constexpr double widest = 8, fades_below = 0.22;
    const sprite_facts& info = sprite_info(picture);
    strip open{picture, -1, 0, 0, {}, 1};
    const auto close = [&] {
        if (open.width > 0)
            strips.push_back(open);
        open.width = 0;
    };
    for (double x = from; x < to; ++x) {
        const auto [size, y] = shape(x);
        if (size <= 0) {
            close();
            continue;
        }
        const double level = std::floor(std::min(size, 0.999) * info.frames * heights), frame = std::floor(level / heights);
        const double tall = (level + 1) / heights / (frame + 1), top = std::round(y) - info.origin.y;
        const double left = x - std::floor(x / info.width) * info.width;
        if (open.width <= 0 || frame != open.frame || tall != open.tall || top != open.at.y || left == 0
            || open.width >= widest) {
            close();
            open = {picture, frame, left, 0, {x, top}, std::min(1.0, size / fades_below), tall};
        }
        ++open.width;
    }
    close();
}

// Dunes lie one behind the other on lines that never meet, since all of them bend alike. Each begins where the last one on its
// line has ended. They run out before paving and ways, and leave salt pans bare.
constexpr double between_dunes = 176, rise = 0.24;

double crest_at(int line, double x)
{
    const double bend = map_seed() % 64 + line * 0.7;
    return line * between_dunes - rise * x + 24 * std::sin(x / 83 + bend) + 7 * std::sin(x / 31 - bend);
}

double size_of_dune(const map_generator& map, int line, point crest)
{
    constexpr double longest = 430, close_to_ways = 1, far_from_ways = 7;
    const auto [x, y] = crest;
    const double along = x / longest + line * 0.41, number = std::floor(along);
    random_source looks = looks_of({int(number) + 500, line + 3000});
    const double largest = looks.real(0.62, 1), lean = looks.real(0.7, 1.5);
    const double hump = std::sin(std::pow(along - number, lean) * std::numbers::pi);
    const double room = (distance_from_ways(map, {x, y}) - close_to_ways) / (far_from_ways - close_to_ways);
    return largest * std::min(1.0, 1.25 * hump) * std::clamp(room, 0.0, 1.0);
}

void add_dunes(const map_generator& map, point first, point last, sweeps_in_view& seen)
{
    constexpr double reach = 130;  // up and down
    const sprite_id dune("s_floor_dune");
    const int highest = int(std::floor((first.y - reach + rise * first.x) / between_dunes)),
              lowest = int(std::ceil((last.y + reach + rise * last.x) / between_dunes));
    for (int line = highest; line <= lowest; ++line) {
        double largest = 1;  // beside salt, which is looked for every few pixels
        const auto shape = [&](double x) {
            const double y = crest_at(line, x);
            if (y < first.y - reach || y > last.y + reach)
                return section{0, y};
            if (std::fmod(x, 8) == 0)
                largest = (salt_from - waste_at({x, y})) / 0.1;
            return section{largest > 0 ? std::min(size_of_dune(map, line, {x, y}), largest) : 0, y};
        };
        add_strips(dune, 4, first.x, last.x, shape, seen.strips);
    }
}

// How wide a fault may gape, from 0 to 1. It runs out before ways and salt pans.
double room_for_fault(const map_generator& map, point place)
{
    return std::clamp(std::min(distance_from_ways(map, place) / 3, (salt_from - waste_at(place)) / 0.05), 0.0, 1.0);
}

// Do a pool, a lake or their terraces lie there?
bool is_by_water(const map_generator& map, point place, const pool_test& is_soaked)
{
    constexpr double terraces = 36;
    return std::ranges::any_of(std::array{-terraces, 0.0, terraces}, [&](double down) {
        const point at = place + point{0, down};
        const cell c = cell_at(at);
        return map.is_water(c) || depth_of_crystal_pool(at, is_soaked) > 0;
    });
}

// None runs through water.
void add_fault(const map_generator& map, point middle, random_source& looks, const pool_test& is_soaked, sweeps_in_view& seen)
{
    constexpr double between_shines = 44, between_tests = 16, widest = 0.7;
    const double length = looks.real(220, 400), slope = looks.real(0.2, 0.55), bend = looks.real(0, 6);
    const double left = std::round(middle.x - length / 2), reach = slope * length / 2 + 40;
    if (!seen.area.overlaps({left, middle.y - reach, left + length, middle.y + reach}))
        return;
    const auto y_at = [&](double at) {
        const double x = at - left, jag = std::abs(std::remainder(x + 9 * std::sin(x / 31 + bend), 46)) / 23 - 0.5;
        return middle.y + slope * (x - length / 2) + 12 * std::sin(x / 38 + bend) + 9 * jag;
    };
    const auto shape = [&](double at) {
        if (at < seen.area.left || at > seen.area.right)
            return section{0, middle.y};
        const double x = at - left, along = x / length, y = y_at(at);
        const double uneven = 0.6 - 0.4 * std::sin(x / 11 + bend) * std::sin(x / 17 - bend);
        return section{widest * std::sin(along * std::numbers::pi) * uneven * room_for_fault(map, {at, y}), y};
    };
    for (double x = left; x < left + length; x += between_tests)
        if (is_by_water(map, {x, y_at(x)}, is_soaked))
            return;
    add_strips(sprite_id("s_floor_fault"), 1, left, left + length, shape, seen.strips);
    for (double x = left; x < left + length; x += between_shines)
        if (const auto [size, y] = shape(x); size > 0.25)
            seen.shines.push_back({x, std::round(y)});
}

void add_faults(const map_generator& map, const cell_area& view, const pool_test& is_soaked, sweeps_in_view& seen)
{
    constexpr box_of_places faults{34, 22, 50};
    constexpr int salt = 702;
    each_large_place(
        view, faults, salt, [&](cell c, random_source& looks) { add_fault(map, c.middle(), looks, is_soaked, seen); });
}

sweeps_in_view sweeps_in(const map_generator& map, const pool_test& is_soaked)
{
    constexpr double glow = 64;
    const cell_area view = cells_in_view(map, 0);
    const point first = cell{view.left, view.top}.corner(), last = cell{view.right + 1, view.bottom + 1}.corner();
    sweeps_in_view seen{{first.x - glow, first.y - glow, last.x + glow, last.y + glow}, {}, {}};
    add_dunes(map, first, last, seen);
    add_faults(map, view, is_soaked, seen);
    std::erase_if(seen.strips, [&](const strip& one) {
        const double height = sprite_info(one.picture).height;
        return one.at.x + one.width < first.x || one.at.x > last.x || one.at.y + height < first.y || one.at.y > last.y;
    });
    std::erase_if(seen.shines, [&](point at) { return !seen.area.contains(at); });
    return seen;
}

void draw_sweeps(const sweeps_in_view& seen)
{
    for (const strip& one : seen.strips) {
        const double foot = sprite_info(one.picture).origin.y, below = sprite_info(one.picture).height - foot;
        const double lower = std::round(foot * (1 - one.tall));
        draw_sprite_part(one.picture, one.frame, one.left, 0, one.width, foot, one.at + point{0, lower}, 1, (foot - lower) / foot,
            white, one.share);
        draw_sprite_part(
            one.picture, one.frame, one.left, foot, one.width, below, one.at + point{0, foot}, 1, 1, white, one.share);
    }
    for (const point at : seen.shines) {
        draw_light_in_steps(at, 32, rgb(48, 18, 75));
        shining_faults->add(at);
    }
}

}

void draw_ash_sweeps(const map_generator& map, const pool_test& is_soaked) { draw_sweeps(sweeps_in(map, is_soaked)); }

std::vector<point> shining_faults_in(const rectangle& area) { return shining_faults->around(area); }
