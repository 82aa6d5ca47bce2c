#include "worldgen/ground/power_plant/salt_pans.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/power_plant/ashland.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;

namespace {

struct fleck {
    rectangle area;
    colour tint;
    double alpha = 1;
};
using flecks = std::vector<fleck>;

void draw_all(const flecks& all)
{
    const draw_scope scope;
    for (const auto& [area, tint, alpha] : all) {
        drawing().colour = tint;
        drawing().alpha = alpha;
        draw_rectangle(area.left, area.top, area.right - 1, area.bottom - 1);
    }
}

// How far a place lies within a pan, more or less in pixels.
double inside_a_pan(point place) { return (waste_at(place) - salt_from) * 1000; }

// Cracks run between the points of a net of hexagons, which is bent and has lost some of its threads.
constexpr double thread = 25, across = 0.866 * thread, down = 1.5 * thread, turn = 0.2;

point knot_at(cell c)
{
    constexpr double loose = 0.3 * thread;
    const bool leads_down = (c.column + c.row) % 2 == 0;
    const point even{c.column * across, c.row * down + (leads_down ? 0.25 : -0.25) * thread};
    random_source looks = looks_of(c + cell{1200, 1200});
    const double right = looks.real(-loose, loose), below = looks.real(-loose, loose);
    const point turned{even.x + turn * even.y, even.y - turn * even.x};
    return turned + bend_of_cracks(turned) + point{right, below};
}

struct cracks {
    flecks lips, gaps;
};

constexpr colour shaded = rgb(66, 58, 92), white_salt = rgb(214, 206, 208), glowing = rgb(150, 84, 206),
                 drowned = rgb(58, 70, 128);

// Draws a gap as level and upright runs, each with a lit edge on its lower right.
void add_run(point from, point to, double width, colour tint, double alpha, cracks& found)
{
    const double far = std::max(std::abs(to.x - from.x), std::abs(to.y - from.y));
    const bool is_level = std::abs(to.x - from.x) >= std::abs(to.y - from.y);
    const int length = std::max(1, int(std::round(far)));
    const auto at = [&](int i) { return nearest_pixel(from + (to - from) * (double(i) / length)); };
    for (int i = 0, next; i < length; i = next) {
        const point first = at(i);
        for (next = i + 1; next < length && (is_level ? at(next).y == first.y : at(next).x == first.x);)
            ++next;
        const point last = at(next - 1);
        const rectangle area{std::min(first.x, last.x), std::min(first.y, last.y),
            std::max(first.x, last.x) + (is_level ? 1 : width), std::max(first.y, last.y) + (is_level ? width : 1)};
        found.gaps.push_back({area, tint, alpha});
        found.lips.push_back({{area.left + 1, area.top + 1, area.right + 1, area.bottom + 1}, white_salt, 0.5 * alpha});
    }
}

// A crack is wide where it meets others, and thin between.
void add_bent_crack(point from, point middle, point to, double crust, colour tint, double alpha, cracks& found)
{
    constexpr double young = 0.5;   // on a thinner crust, cracks end halfway
    constexpr double narrow = 0.3;  // on a thinner crust, they are a pixel narrower
    constexpr std::array widths{3, 2, 1, 1, 2, 3};
    constexpr int pieces = widths.size();
    const auto along = [&](double share) {
        return (from * (1 - share) + middle * share) * (1 - share) + (middle * (1 - share) + to * share) * share;
    };
    const int last = crust < young ? pieces / 2 : pieces;
    for (int i = 0; i < last; ++i)
        add_run(
            along(double(i) / pieces), along((i + 1.0) / pieces), widths[std::size_t(i)] - (crust < narrow), tint, alpha, found);
}

// Adds the crack between two knots, unless the net has lost it, or the salt is too young or too wet there.
void add_crack(cell from, cell to, point a, point b, cracks& found)
{
    constexpr double lost = 13;         // percent
    constexpr double margin = 44;       // px from the edge of a pan
    constexpr double shore = 34;        // px before brine, where some cracks glow
    constexpr double unseen_from = 26;  // px into the brine
    random_source looks = looks_of({from.column + to.column + 2500, from.row + to.row + 2500});
    if (looks.chance(lost))
        return;
    const double bend = looks.real(-0.3, 0.3), worn = looks.unit();
    const point middle = (a + b) * 0.5;
    const double crust = crust_at(middle);
    if (crust <= 0.2 * worn || inside_a_pan(middle) < margin)
        return;
    const double brine = brine_at(middle);
    if (brine > unseen_from)
        return;
    const bool glows = brine > -shore && worn < 0.16;
    const colour tint = brine > 0 ? drowned : glows ? glowing : shaded;
    const double alpha = brine > 0 ? 0.4 : std::clamp(0.4 + crust, 0.0, 1.0);
    add_bent_crack(a, middle + point{a.y - b.y, b.x - a.x} * bend, b, crust, tint, alpha, found);
}

// The knots whose threads may reach into a view. The net is turned, so all corners of the view count.
cell_area knots_around(const rectangle& view)
{
    constexpr double reach = 92, stretched = 1 + turn * turn;
    constexpr int far = 1 << 20;
    cell_area found{far, far, -far, -far};
    for (const double x : {view.left - reach, view.right + reach})
        for (const double y : {view.top - reach, view.bottom + reach}) {
            const int column = int(std::floor((x - turn * y) / stretched / across)),
                      row = int(std::floor((y + turn * x) / stretched / down));
            found = {std::min(found.left, column), std::min(found.top, row), std::max(found.right, column + 1),
                std::max(found.bottom, row + 1)};
        }
    return found;
}

void draw_cracks(const rectangle& view)
{
    constexpr double longest = 44;  // px
    const cell_area net = knots_around(view);
    const seen_cells<point> knots(net, knot_at);
    cracks found;
    each_cell(net, [&](cell c) {
        for (const cell way : {cell{1, 0}, cell{0, 1}}) {
            const bool has_thread = way.column || (c.column + c.row) % 2 == 0;
            const point from = knots.at(c), to = knots.at(c + way);
            if (has_thread && view.grown(longest).contains((from + to) * 0.5))
                add_crack(c, c + way, from, to, found);
        }
    });
    draw_all(found.lips);
    draw_all(found.gaps);
}

// Brine mirrors the sky in level streaks, and the crystals' violet among them.
void draw_glints(const rectangle& view)
{
    constexpr int width = 22, height = 5, longest = 18;
    constexpr std::array tints{
        rgb(132, 170, 196), rgb(132, 170, 196), rgb(150, 112, 206), rgb(110, 140, 190), rgb(206, 176, 132)};
    flecks found;
    each_cell({cell_of(view.left - longest, width), cell_of(view.top, height), cell_of(view.right, width),
                  cell_of(view.bottom, height)},
        [&](cell c) {
            random_source looks = looks_of(c + cell{4000, 4000});
            if (!looks.chance(34))
                return;
            const point at{c.column * width + std::floor(looks.real(width)), c.row * height + std::floor(looks.real(height))};
            const double length = std::floor(looks.real(4, longest));
            const colour tint = tints[std::size_t(looks.whole(0, tints.size() - 1))];
            if (inside_a_pan(at) > 66 && brine_at(at) > 5 && brine_at(at + point{length, 0}) > 5)
                found.push_back({{at.x, at.y, at.x + length, at.y + 1}, tint, 0.75});
        });
    draw_all(found);
}

// Somebody has crossed the pans on foot, and somebody in a car. Their tracks bend alike, so that they never meet.
constexpr double between_tracks = 330;    // px down
constexpr double slope_of_tracks = 0.32;  // px down for each to the right

double track_at(int line, double x)
{
    const double shift = map_seed() % 32 + line * 1.3;
    return line * between_tracks + slope_of_tracks * x + 40 * std::sin(x / 140 + shift) + 9 * std::sin(x / 47 - shift);
}

// Calls `visit(place, step)` for each step of a track in view.
template <typename Visit> void each_step(int line, int stride, const rectangle& view, Visit visit)
{
    constexpr double beside = 4, above = 20;  // px around the view
    for (int step = cell_of(view.left - beside, stride); step <= cell_of(view.right + beside, stride); ++step) {
        const double x = step * stride, y = std::round(track_at(line, x));
        if (y >= view.top - above && y <= view.bottom + above)
            visit(point{x, y}, step);
    }
}

bool is_dry_salt(point place)
{
    constexpr double margin = 60, shore = 4;  // px
    return inside_a_pan(place) > margin && brine_at(place) < -shore;
}

void press(point at, double width, double depth, flecks& found)
{
    found.push_back({{at.x, at.y + 2, at.x + width, at.y + 3}, white_salt, depth});
    found.push_back({{at.x, at.y, at.x + width, at.y + 2}, shaded, depth});
}

void print_foot(point at, int step, flecks& found)
{
    constexpr double width = 3, between_feet = 4;  // px
    constexpr double depth = 0.8;
    if (is_dry_salt(at))
        press(nearest_pixel(at) + point{0, step % 2 ? between_feet : 0}, width, depth, found);
}

void add_wheel_tracks(int line, const rectangle& view, flecks& found)
{
    constexpr int stride = 4;     // px
    constexpr double gauge = 12;  // px
    constexpr double hard_crust = 0.75;
    each_step(line, stride, view, [&](point at, int step) {
        if (is_dry_salt(at) && crust_at(at) < hard_crust)
            for (const double aside : {0.0, gauge})
                press(at + point{0, aside}, stride, step % 2 ? 0.4 : 0.5, found);
    });
}

// Now and then, the walker has gone round in a ring and on.
void add_rings_of_steps(int line, const rectangle& view, flecks& found)
{
    constexpr double apart = 620, width = 54, height = 34;  // px
    constexpr int steps = 44;
    for (int ring = cell_of(view.left - width, apart); ring <= cell_of(view.right + width, apart); ++ring) {
        const double x = (ring + 0.5) * apart;
        const point middle{x, track_at(line, x) - height};
        for (int step = 0; step < steps; ++step) {
            const double angle = 2 * std::numbers::pi * step / steps;
            print_foot(middle + point{width * std::sin(angle), height * std::cos(angle)}, step, found);
        }
    }
}

void draw_tracks(const rectangle& view)
{
    constexpr int stride_on_foot = 7;  // px
    constexpr double reach = 140;      // px that tracks and their rings take up above and below their line
    flecks found;
    const int first = int(std::floor((view.top - slope_of_tracks * view.right - reach) / between_tracks)),
              last = int(std::ceil((view.bottom - slope_of_tracks * view.left + reach) / between_tracks));
    for (int line = first; line <= last; ++line) {
        if (line % 2 == 0) {
            add_wheel_tracks(line, view, found);
            continue;
        }
        each_step(line, stride_on_foot, view, [&](point at, int step) { print_foot(at, step, found); });
        add_rings_of_steps(line, view, found);
    }
    draw_all(found);
}

bool has_a_pan(const rectangle& view)
{
    constexpr double mesh = 64;
    for (double y = view.top; y <= view.bottom; y += mesh)
        for (double x = view.left; x <= view.right; x += mesh)
            if (inside_a_pan({x, y}) > -mesh)
                return true;
    return false;
}

}

void draw_salt_pans(const cell_area& view)
{
    const rectangle area = pixels_of(view);
    if (!has_a_pan(area))
        return;
    draw_tracks(area);
    draw_cracks(area);
    draw_glints(area);
}
