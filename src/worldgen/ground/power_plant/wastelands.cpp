#include "worldgen/ground/power_plant/wastelands.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/power_plant/ashland.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/power_plant/salt_pans.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>
#include <vector>

using namespace worldgen;

namespace {

// How far a place lies within each of the regions and of what lies on salt, more or less in pixels.
struct lie {
    double salt = 0, grass = 0, river = 0, drift = 0, brine = 0, hollow = 0;
};

// Land lies in steps, as high as their `height` says. Each has a lip in the light and throws a shade onto the lower one.
struct step {
    wasteland land;
    double lie::*inside;
    double from;
    int height;
    colour tint;
    double thickness = 1;
};
constexpr std::array steps{
    step{wasteland::ash, &lie::salt, -1000, 0, white},
    step{wasteland::salt, &lie::salt, 0, 5, rgb(172, 164, 174)},
    step{wasteland::salt, &lie::brine, -84, 4, rgb(148, 141, 160)},
    step{wasteland::salt, &lie::brine, -42, 3, rgb(124, 120, 147)},
    step{wasteland::salt, &lie::drift, 0, 5, rgb(186, 152, 158)},
    step{wasteland::salt, &lie::drift, 9, 5, rgb(192, 166, 166)},
    step{wasteland::salt, &lie::drift, 22, 5, rgb(194, 180, 178)},
    step{wasteland::salt, &lie::brine, -3, 3, rgb(222, 208, 202)},
    step{wasteland::salt, &lie::brine, 0, 2, rgb(136, 112, 166)},
    step{wasteland::salt, &lie::brine, 4, 2, rgb(104, 100, 170)},
    step{wasteland::salt, &lie::brine, 14, 2, rgb(84, 112, 172)},
    step{wasteland::salt, &lie::brine, 27, 2, rgb(84, 136, 178)},
    step{wasteland::salt, &lie::brine, 44, 2, rgb(90, 148, 172)},
    step{wasteland::red_grass, &lie::grass, 0, 0, rgb(190, 170, 190), 0.5},
    step{wasteland::red_grass, &lie::grass, 9, 1, rgb(200, 190, 200)},
    step{wasteland::red_grass, &lie::grass, 34, 1, rgb(232, 226, 226)},
    step{wasteland::red_grass, &lie::hollow, 0, 1, rgb(198, 188, 206)},
    step{wasteland::red_grass, &lie::hollow, 16, 1, rgb(168, 156, 188)},
    step{wasteland::river_bed, &lie::river, 0, -1, rgb(190, 184, 196)},
    step{wasteland::river_bed, &lie::river, 12, -2, rgb(232, 226, 222)},
};
constexpr std::array first_steps = [] {  // of each land
    std::array<std::size_t, 4> first{};
    for (std::size_t i = steps.size(); i-- > 0;)
        first[std::size_t(steps[i].land)] = i;
    return first;
}();
constexpr colour lip = rgb(214, 202, 200), shade = rgb(74, 68, 100), shade_on_salt = rgb(100, 88, 118),
                 lip_on_salt = rgb(194, 184, 190);

// It has a shore of its own before paving and ways.
double brine_between_ways(point place)
{
    constexpr double from_ways = 1.5, swing = 0.8, dry = -10;
    const double brine = brine_at(place);
    if (brine < dry)
        return brine;
    const double cells = distance_from_ways(*raid_map(), place) - from_ways - swing * meander(place * 0.8 + point{45, 5});
    return std::min(brine, tile_size * cells);
}

lie lie_of(point place)
{
    constexpr double half_a_river = 0.05, slope = 0.001;
    constexpr double far = 60;
    const double region = waste_at(place), salt = (region - salt_from) / slope, grass = (red_grass_below - region) / slope;
    if (salt > 0)
        return {
            salt, grass, -far, std::min(salt_drift_at(place), salt - far), std::min(brine_between_ways(place), salt - far), -far};
    const double hollow = grass > 0 ? std::min(hollow_at(place), grass - far) : -far;
    if (grass > far)  // where no river shows
        return {salt, grass, -far, -far, -far, hollow};
    return {salt, grass, (half_a_river - std::abs(river_at(place) - 0.5)) / slope, -far, -far, hollow};
}

std::size_t step_at(const lie& here)
{
    const wasteland land = here.salt > 0 ? wasteland::salt
        : here.grass > 0                 ? wasteland::red_grass
        : here.river > 0                 ? wasteland::river_bed
                                         : wasteland::ash;
    std::size_t found = first_steps[std::size_t(land)];
    for (std::size_t i = found + 1; i < steps.size() && steps[i].land == land; ++i)
        if (here.*steps[i].inside >= steps[i].from)
            found = i;
    return found;
}

// The wind combs the edges of drifts.
constexpr double combed = 3;
double comb_at(int x, int y)
{
    constexpr int width = 24;
    return combed * (2 * looks_of({cell_of(x + y * 7, width) + 800, y}).unit() - 1);
}

// Grass thins out in round tufts, some of which stand before its edge.
constexpr double scattered = 13;
double tuft_at(int x, int y)
{
    constexpr int width = 11, height = 8;
    const int column = cell_of(x, width), row = cell_of(y, height);
    const double across = double(x) / width - column, down = double(y) / height - row;
    const auto knot = [&](int right, int below) { return looks_of({column + right + 700, row + below}).unit(); };
    return scattered
        * (2 * std::lerp(std::lerp(knot(0, 0), knot(1, 0), across), std::lerp(knot(0, 1), knot(1, 1), across), down) - 1);
}

constexpr int rim = 2, side = tile_size + 2 * rim;  // of a cell's pixels and those around it
constexpr int mesh = 8, cells_of_mesh = tile_size / mesh, tallest_blade = 4;
constexpr std::uint8_t uncertain = 255;

// The step of a place around which neither tufts nor the wind change it.
std::uint8_t certain_step_at(lie here)
{
    constexpr double moved = scattered + 4 * tallest_blade;
    here.grass -= moved;
    here.hollow -= moved;
    here.drift -= combed;
    const std::size_t lowest = step_at(here);
    here.grass += 2 * moved;
    here.hollow += 2 * moved;
    here.drift += 2 * combed;
    return lowest == step_at(here) ? std::uint8_t(lowest) : uncertain;
}

// A lattice of places. Between them, the land is even.
class measured_land {
public:
    explicit measured_land(const cell_area& view)
        : first_{view.left, view.top}, columns_((view.right - view.left + 1) * cells_of_mesh + 2),
          rows_((view.bottom - view.top + 1) * cells_of_mesh + 2)
    {
        const point corner = first_.corner() - point{rim, rim};
        lies_.reserve(std::size_t(columns_ * rows_));
        certain_.reserve(lies_.capacity());
        for (int row = 0; row < rows_; ++row)
            for (int column = 0; column < columns_; ++column) {
                lies_.push_back(lie_of(corner + point{double(column * mesh), double(row * mesh)}));
                certain_.push_back(certain_step_at(lies_.back()));
            }
    }

    std::size_t place_of(cell c) const
    {
        return std::size_t((c.row - first_.row) * cells_of_mesh * columns_ + (c.column - first_.column) * cells_of_mesh);
    }
    std::size_t next_row() const { return std::size_t(columns_); }
    const lie& at(std::size_t place) const { return lies_[place]; }

    // Uncertain unless the four places around a square agree.
    std::uint8_t step_of_square(std::size_t place) const
    {
        const std::uint8_t own = certain_[place];
        const std::array others{certain_[place + 1], certain_[place + next_row()], certain_[place + next_row() + 1]};
        return std::ranges::all_of(others, [&](std::uint8_t other) { return other == own; }) ? own : uncertain;
    }

private:
    cell first_;
    int columns_, rows_;
    std::vector<lie> lies_;
    std::vector<std::uint8_t> certain_;
};

// The steps of a cell's pixels and of two around it.
class steps_of_cell {
public:
    steps_of_cell(const measured_land& land, cell c)
        : land_(land), corner_(land.place_of(c)), first_(c.corner() - point{rim, rim})
    {
        constexpr int squares = (side + mesh - 1) / mesh;
        std::array<std::uint8_t, std::size_t(squares * squares)> known;
        for (int i = 0; i < squares * squares; ++i)
            known[std::size_t(i)] =
                land.step_of_square(corner_ + std::size_t(i / squares) * land.next_row() + std::size_t(i % squares));
        is_even_ = known[0] != uncertain && std::ranges::all_of(known, [&](std::uint8_t other) { return other == known[0]; });
        if (is_even_) {
            found_.fill(known[0]);
            return;
        }
        std::array<int, side> blades;
        for (int x = 0; x < side; ++x)
            blades[std::size_t(x)] = int(looks_of({int(first_.x) + x, c.row}).whole(0, tallest_blade));
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                const std::uint8_t own = known[std::size_t(y / mesh * squares + x / mesh)];
                found_[std::size_t(y * side + x)] = own != uncertain ? own : step_between(x, y, blades[std::size_t(x)]);
            }
    }

    std::size_t at(int x, int y) const { return found_[std::size_t((y + rim) * side + x + rim)]; }
    bool is_even() const { return is_even_; }

    // True when a pixel has the same steps around it as the one on its left.
    bool goes_on_at(int x, int y) const
    {
        const std::uint8_t* const here = &found_[std::size_t((y + rim) * side + x + rim)];
        return here[0] == here[-1] && here[-1] == here[-2] && here[-side] == here[-side - 1]
            && here[-2 * side] == here[-2 * side - 1];
    }

private:
    std::uint8_t step_between(int x, int y, int blade) const
    {
        const auto between = [&](double lie::*what, int row) {
            const std::size_t near = corner_ + std::size_t(row / mesh) * land_.next_row() + std::size_t(x / mesh),
                              below = near + land_.next_row();
            const double across = x % mesh / double(mesh), down = row % mesh / double(mesh);
            const double upper = land_.at(near).*what, lower = land_.at(below).*what;
            const double left = upper + (lower - upper) * down;
            const double upper_right = land_.at(near + 1).*what, lower_right = land_.at(below + 1).*what;
            return left + (upper_right + (lower_right - upper_right) * down - left) * across;
        };
        const int column = int(first_.x) + x, row = int(first_.y) + y;
        lie here;
        here.salt = between(&lie::salt, y);
        if (here.salt > 0) {
            here.brine = between(&lie::brine, y);
            here.drift = between(&lie::drift, y);
            if (here.drift > -combed)
                here.drift += comb_at(column, row);
            return std::uint8_t(step_at(here));
        }
        here.grass = between(&lie::grass, y + blade);
        here.river = between(&lie::river, y);
        here.hollow = between(&lie::hollow, y + blade);
        if (std::abs(here.grass) < scattered)
            here.grass += tuft_at(column, row + blade);
        return std::uint8_t(step_at(here));
    }

    const measured_land& land_;
    std::size_t corner_;
    point first_;
    std::array<std::uint8_t, std::size_t(side* side)> found_;
    bool is_even_ = false;
};

struct tone {
    wasteland land = wasteland::ash;
    colour tint = white;
    double thickness = 1;

    bool operator==(const tone&) const = default;
};

tone tone_at(const steps_of_cell& cell, int x, int y)
{
    const step& own = steps[cell.at(x, y)];
    for (const auto& [across, down] : {std::pair{0, -1}, {-1, 0}, {0, -2}})
        if (const step& other = steps[cell.at(x + across, y + down)]; other.height > own.height)
            return {own.land == wasteland::ash ? other.land : own.land, own.land == wasteland::salt ? shade_on_salt : shade};
    for (const auto& [across, down] : {std::pair{0, -1}, {-1, 0}})
        if (const step& other = steps[cell.at(x + across, y + down)]; other.height < own.height)
            return {own.land == wasteland::ash ? other.land : own.land,
                other.land == own.land && own.land == wasteland::salt ? lip_on_salt : lip};
    return {own.land, own.tint, own.thickness};
}

void draw_part(const tone& what, point at, double width, double height)
{
    static const sprite_id picture("s_floor_wastelands");
    if (what.land != wasteland::ash)
        draw_part_of_pattern(picture, double(what.land) - 1, at, {width, height}, what.tint, what.thickness);
}

}

wasteland wasteland_at(point place) { return steps[step_at(lie_of(place))].land; }

std::vector<point> shining_brine_in(const rectangle& area)
{
    constexpr int apart = 48;
    constexpr double deep = 6, from_interiors = 128;  // which lie below the land
    std::vector<point> found;
    each_cell(cells_under(area, apart), [&](cell box) {
        const point at{double(box.column * apart), double(box.row * apart)};
        if (at.y > raid_map_height() - from_interiors)
            return;
        if (const lie here = lie_of(at); here.salt > 0 && here.brine > deep)
            found.push_back(at);
    });
    return found;
}

void draw_wastelands(const cell_area& view)
{
    const measured_land land(view);
    each_cell(view, [&](cell c) {
        const steps_of_cell pixels(land, c);
        if (pixels.is_even()) {
            const step& own = steps[pixels.at(0, 0)];
            return draw_part({own.land, own.tint, own.thickness}, c.corner(), tile_size, tile_size);
        }
        for (int y = 0; y < tile_size; ++y)
            for (int x = 0, next; x < tile_size; x = next) {
                const tone own = tone_at(pixels, x, y);
                for (next = x + 1; next < tile_size && (pixels.goes_on_at(next, y) || tone_at(pixels, next, y) == own);)
                    ++next;
                draw_part(own, c.corner() + point{double(x), double(y)}, next - x, 1);
            }
    });
    draw_salt_pans(view);
}

void draw_land_in_gaps(const cell_area& view, const std::vector<gaps_in_cell>& gaps)
{
    static const sprite_id ash("s_floor_ash");
    const measured_land land(view);
    for (const auto& [c, rows] : gaps) {
        const steps_of_cell pixels(land, c);
        for (int y = 0; y < tile_size; ++y)
            for (int x = 0, next; x < tile_size; x = next) {
                const auto is_open = [&](int at) { return at < tile_size && (rows[std::size_t(y)] >> at & 1) != 0; };
                next = x + 1;
                if (!is_open(x))
                    continue;
                const tone own = tone_at(pixels, x, y);
                while (is_open(next) && (pixels.goes_on_at(next, y) || tone_at(pixels, next, y) == own))
                    ++next;
                const point at = c.corner() + point{double(x), double(y)};
                draw_part_of_pattern(ash, 0, at, {double(next - x), 1});
                draw_part(own, at, next - x, 1);
            }
    }
}
