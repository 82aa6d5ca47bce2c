#include "worldgen/ground/power_plant/steps_of_cell.h"

#include "worldgen/ground/land/cell_looks.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

// How far the wind and tufts of grass move the edges of land, and how high grass rises above its own, in px.
constexpr double combed = 3, scattered = 13;
constexpr int tallest_blade = 4;

// The wind combs the edges of drifts.
double comb_at(int x, int y)
{
    constexpr int width = 24;
    return combed * (2 * looks_of({cell_of(x + y * 7, width) + 800, y}).unit() - 1);
}

// Grass thins out in round tufts, some of which stand before its edge.
double tuft_at(int x, int y)
{
    constexpr int width = 11, height = 8;
    const int column = cell_of(x, width), row = cell_of(y, height);
    const double across = double(x) / width - column, down = double(y) / height - row;
    const auto knot = [&](int right, int below) { return looks_of({column + right + 700, row + below}).unit(); };
    return scattered
        * (2 * std::lerp(std::lerp(knot(0, 0), knot(1, 0), across), std::lerp(knot(0, 1), knot(1, 1), across), down) - 1);
}

// The step of a place around which neither tufts nor the wind change it.
std::uint8_t certain_step_at(lie_of_wasteland here)
{
    constexpr double moved = scattered + 4 * tallest_blade;
    here.grass -= moved;
    here.hollow -= moved;
    here.drift -= combed;
    const std::size_t lowest = step_at(here);
    here.grass += 2 * moved;
    here.hollow += 2 * moved;
    here.drift += 2 * combed;
    return lowest == step_at(here) ? std::uint8_t(lowest) : measured_land::uncertain;
}

// Each column of pixels in a row of cells has a blade of its own, which shows the grass from further down.
int blade_at(int x, int row_of_cells) { return int(looks_of({x, row_of_cells}).whole(0, tallest_blade)); }

lie_of_wasteland lie_of_pixel(const measured_land& land, int x, int y, int blade)
{
    lie_of_wasteland here{.salt = land.at(&lie_of_wasteland::salt, x, y)};
    if (here.salt > 0) {
        here.brine = land.at(&lie_of_wasteland::brine, x, y);
        here.drift = land.at(&lie_of_wasteland::drift, x, y);
        if (here.drift > -combed)
            here.drift += comb_at(x, y);
        return here;
    }
    here.river = land.at(&lie_of_wasteland::river, x, y);
    here.grass = land.at(&lie_of_wasteland::grass, x, y + blade);
    here.hollow = land.at(&lie_of_wasteland::hollow, x, y + blade);
    if (std::abs(here.grass) < scattered)
        here.grass += tuft_at(x, y + blade);
    return here;
}

}

measured_land::measured_land(const cell_area& view)
    : left_(view.left * tile_size - steps_of_cell::rim), top_(view.top * tile_size - steps_of_cell::rim),
      columns_((view.right - view.left + 1) * tile_size / mesh + 2)
{
    const int rows = (view.bottom - view.top + 1) * tile_size / mesh + 2;
    each_cell(area_of({}, columns_, rows), [&](cell c) {
        lies_.push_back(lie_in_wastelands({double(left_ + c.column * mesh), double(top_ + c.row * mesh)}));
        certain_steps_.push_back(certain_step_at(lies_.back()));
    });
}

std::uint8_t measured_land::step_of_square(int left, int top) const
{
    const std::uint8_t *const above = &certain_steps_[place_near(left, top)], *const below = above + columns_;
    return above[1] == above[0] && below[0] == above[0] && below[1] == above[0] ? above[0] : uncertain;
}

// Where a square of the lattice belongs to one step, its pixels needn't be looked at.
steps_of_cell::steps_of_cell(const measured_land& land, cell c)
{
    constexpr int mesh = measured_land::mesh, squares = (side + mesh - 1) / mesh;
    const int left = c.column * tile_size - rim, top = c.row * tile_size - rim;
    std::array<int, side> blades;
    for (int x = 0; x < side; ++x)
        blades[std::size_t(x)] = blade_at(left + x, c.row);
    const auto step_of_pixel = [&](int x, int y) {
        return std::uint8_t(step_at(lie_of_pixel(land, left + x, top + y, blades[std::size_t(x)])));
    };
    each_cell(area_of({}, squares, squares), [&](cell square) {
        const int first_x = square.column * mesh, first_y = square.row * mesh;
        const std::uint8_t known = land.step_of_square(left + first_x, top + first_y);
        for (int y = first_y; y < std::min(first_y + mesh, side); ++y)
            for (int x = first_x; x < std::min(first_x + mesh, side); ++x)
                steps_[std::size_t(y * side + x)] = known != measured_land::uncertain ? known : step_of_pixel(x, y);
    });
    is_even_ = std::ranges::all_of(steps_, [&](std::uint8_t step) { return step == steps_[0]; });
}
