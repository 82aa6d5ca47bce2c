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
    double frame, left;  // where it is cut out of the picture
    double width;
    point at;
    double opacity;  // forms fade out at their ends
    double tall;     // how much of its height the part above the origin has
};
struct sweeps_in_view {
    rectangle area;  // as far as light reaches into the view
    std::vector<strip> strips;
    std::vector<point> shines;
};
room_state<shining_places> shining_faults;

// Each frame is squeezed to as many `heights`, so that the form rises in small steps.
struct form {
    sprite_id picture;
    int heights;
};
struct section {
    double size;  // from 0 to 1
    double y;
};

// The strip at `x`, one pixel wide.
strip cut_out(const form& whole, double x, const section& here)
{
    constexpr double fades_below = 0.22, largest = 0.999;
    const sprite_facts& picture = sprite_info(whole.picture);
    const double height = std::floor(std::min(here.size, largest) * picture.frames * whole.heights);
    const double frame = std::floor(height / whole.heights);
    return {.picture = whole.picture,
        .frame = frame,
        .left = x - std::floor(x / picture.width) * picture.width,
        .width = 1,
        .at = {x, std::round(here.y) - picture.origin.y},
        .opacity = std::min(1.0, here.size / fades_below),
        .tall = (height + 1) / whole.heights / (frame + 1)};
}

// No strip lies across the seam of its picture, which repeats.
bool goes_on(const strip& last, const strip& next)
{
    constexpr double widest = 8;
    return last.width < widest && last.frame == next.frame && last.tall == next.tall && last.at.y == next.at.y && next.left != 0;
}

// Cuts a form between `from` and `to` into strips as wide as it keeps its height and size.
template <typename Shape> void add_strips(const form& whole, double from, double to, Shape shape, std::vector<strip>& strips)
{
    bool is_open = false;
    for (double x = from; x < to; ++x) {
        const section here = shape(x);
        if (here.size <= 0) {
            is_open = false;
            continue;
        }
        const strip next = cut_out(whole, x, here);
        if (is_open && goes_on(strips.back(), next))
            ++strips.back().width;
        else
            strips.push_back(next);
        is_open = true;
    }
}

struct wave {
    double height, length;  // px; a full swing takes 2 pi lengths

    double at(double x, double shift) const { return height * std::sin(x / length + shift); }
};

// Dunes lie one behind the other on lines that never meet, since all of them bend alike. Each begins where the last one on its
// line has ended. They run out before paving and ways, and leave salt pans bare.
constexpr double between_dunes = 176;  // px down
constexpr double rise = 0.24;          // px up for each to the right

double crest_at(int line, double x)
{
    constexpr wave long_bends{24, 83}, short_bends{7, 31};
    const double bend = map_seed() % 64 + line * 0.7;
    return line * between_dunes - rise * x + long_bends.at(x, bend) + short_bends.at(x, -bend);
}

double size_of_dune(const map_generator& map, int line, point crest)
{
    constexpr double longest = 430;                         // px
    constexpr double close_to_ways = 1, far_from_ways = 7;  // cells
    constexpr double shift_of_a_line = 0.41;                // of a dune's length, to the left of the line above
    constexpr double steepness = 1.25;
    const double along = crest.x / longest + line * shift_of_a_line, number = std::floor(along);
    random_source looks = looks_of({int(number) + 500, line + 3000});
    const double largest = looks.real(0.62, 1), lean = looks.real(0.7, 1.5);
    const double hump = std::sin(std::pow(along - number, lean) * std::numbers::pi);
    const double room = (distance_from_ways(map, crest) - close_to_ways) / (far_from_ways - close_to_ways);
    return largest * std::min(1.0, steepness * hump) * std::clamp(room, 0.0, 1.0);
}

// How large a form may be at a place: 1 or more far from salt pans, and 0 or less on them. It shrinks while `waste_at` rises by
// `over`.
double room_before_salt(point place, double over) { return (salt_from - waste_at(place)) / over; }

void add_dunes(const map_generator& map, const rectangle& shown, std::vector<strip>& strips)
{
    constexpr double reach = 130;  // px up and down
    constexpr double shrinks_over = 0.1;
    constexpr int between_looks = 8;  // px
    const double top = shown.top - reach, bottom = shown.bottom + reach;
    const int highest = int(std::floor((top + rise * shown.left) / between_dunes)),
              lowest = int(std::ceil((bottom + rise * shown.right) / between_dunes));
    for (int line = highest; line <= lowest; ++line) {
        double largest = 1;  // beside salt, which is looked for every few pixels
        const auto shape = [&](double x) {
            const point crest{x, crest_at(line, x)};
            if (crest.y < top || crest.y > bottom)
                return section{0, crest.y};
            if (std::fmod(x, between_looks) == 0)
                largest = room_before_salt(crest, shrinks_over);
            return section{largest > 0 ? std::min(size_of_dune(map, line, crest), largest) : 0, crest.y};
        };
        add_strips({"s_floor_dune", 4}, shown.left, shown.right, shape, strips);
    }
}

struct fault {
    double left, length;  // px
    double middle_y, slope, bend;

    rectangle area() const
    {
        constexpr double beyond = 40;
        const double reach = slope * length / 2 + beyond;
        return {left, middle_y - reach, left + length, middle_y + reach};
    }

    double y_at(double x) const
    {
        constexpr wave bends{12, 38}, shifts{9, 31};
        constexpr double height_of_jags = 9, half_a_jag = 23;  // px
        const double along = x - left;
        const double jag = std::abs(std::remainder(along + shifts.at(along, bend), 2 * half_a_jag)) / half_a_jag - 0.5;
        return middle_y + slope * (along - length / 2) + bends.at(along, bend) + height_of_jags * jag;
    }

    // It runs out at its ends, and before ways and salt pans.
    double size_at(const map_generator& map, double x) const
    {
        constexpr double widest = 0.7;       // of the largest picture
        constexpr double far_from_ways = 3;  // cells
        constexpr double shrinks_over = 0.05;
        const double along = x - left;
        const point place{x, y_at(x)};
        const double uneven = 0.6 - 0.4 * std::sin(along / 11 + bend) * std::sin(along / 17 - bend);
        const double room = std::min(distance_from_ways(map, place) / far_from_ways, room_before_salt(place, shrinks_over));
        return widest * std::sin(along / length * std::numbers::pi) * uneven * std::clamp(room, 0.0, 1.0);
    }
};

fault fault_around(point middle, random_source& looks)
{
    const double length = looks.real(220, 400), slope = looks.real(0.2, 0.55), bend = looks.real(0, 6);
    return {std::round(middle.x - length / 2), length, middle.y, slope, bend};
}

// Do a pool, a lake or their terraces lie there?
bool is_by_water(const map_generator& map, point place, const pool_test& is_soaked)
{
    constexpr double terraces = 36;
    return std::ranges::any_of(std::array{-terraces, 0.0, terraces}, [&](double down) {
        const point at = place + point{0, down};
        return map.is_water(cell_at(at)) || depth_of_crystal_pool(at, is_soaked) > 0;
    });
}

bool runs_through_water(const map_generator& map, const fault& one, const pool_test& is_soaked)
{
    constexpr double between_tests = 16;  // px
    for (double x = one.left; x < one.left + one.length; x += between_tests)
        if (is_by_water(map, {x, one.y_at(x)}, is_soaked))
            return true;
    return false;
}

void add_fault(const map_generator& map, const fault& one, sweeps_in_view& seen)
{
    constexpr double between_shines = 44;  // px
    constexpr double shines_from = 0.25;
    const auto shape = [&](double x) {
        const bool is_in_view = seen.area.left <= x && x <= seen.area.right;
        return is_in_view ? section{one.size_at(map, x), one.y_at(x)} : section{0, one.middle_y};
    };
    add_strips({"s_floor_fault", 1}, one.left, one.left + one.length, shape, seen.strips);
    for (double x = one.left; x < one.left + one.length; x += between_shines)
        if (const auto [size, y] = shape(x); size > shines_from)
            seen.shines.push_back({x, std::round(y)});
}

void add_faults(const map_generator& map, const cell_area& view, const pool_test& is_soaked, sweeps_in_view& seen)
{
    constexpr box_of_places faults{34, 22, 50};
    constexpr int salt = 702;
    each_large_place(view, faults, salt, [&](cell c, random_source& looks) {
        const fault one = fault_around(c.middle(), looks);
        if (seen.area.overlaps(one.area()) && !runs_through_water(map, one, is_soaked))
            add_fault(map, one, seen);
    });
}

sweeps_in_view sweeps_in(const map_generator& map, const pool_test& is_soaked)
{
    constexpr double glow = 64;  // px
    const cell_area view = cells_in_view(map, 0);
    const rectangle shown = pixels_of(view);
    sweeps_in_view seen{pixels_of(view, glow), {}, {}};
    add_dunes(map, shown, seen.strips);
    add_faults(map, view, is_soaked, seen);
    std::erase_if(seen.strips, [&](const strip& one) {
        const double height = sprite_info(one.picture).height;
        return one.at.x + one.width < shown.left || one.at.x > shown.right || one.at.y + height < shown.top
            || one.at.y > shown.bottom;
    });
    std::erase_if(seen.shines, [&](point at) { return !seen.area.contains(at); });
    return seen;
}

// Squeezes what is above the origin down to it.
void draw_strip(const strip& one)
{
    const sprite_facts& picture = sprite_info(one.picture);
    const double foot = picture.origin.y;
    const auto draw_rows = [&](double top, double height, double squeezed_by) {
        draw_sprite_part(one.picture, one.frame, one.left, top, one.width, height, one.at + point{0, top + squeezed_by}, 1,
            (height - squeezed_by) / height, white, one.opacity);
    };
    draw_rows(0, foot, std::round(foot * (1 - one.tall)));
    draw_rows(foot, picture.height - foot, 0);
}

}

void draw_ash_sweeps(const map_generator& map, const pool_test& is_soaked)
{
    constexpr double reach = 32;  // px
    const sweeps_in_view seen = sweeps_in(map, is_soaked);
    std::ranges::for_each(seen.strips, draw_strip);
    for (const point at : seen.shines) {
        draw_light_in_steps(at, reach, rgb(48, 18, 75));
        shining_faults->add(at);
    }
}

std::vector<point> shining_faults_in(const rectangle& area) { return shining_faults->around(area); }
