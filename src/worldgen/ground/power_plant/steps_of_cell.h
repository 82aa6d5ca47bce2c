#pragma once
// To which step of the open land each pixel belongs.

#include "worldgen/ground/power_plant/land_steps.h"
#include "worldgen/steps/cells.h"

#include <array>
#include <cstdint>
#include <vector>

// The lie of the land, worked out for a lattice of places. Between them it changes evenly.
class measured_land {
public:
    explicit measured_land(const worldgen::cell_area& view);  // which may be asked about its pixels and a few around them

    // How far a pixel lies within one of the regions.
    double at(double lie_of_wasteland::*what, int x, int y) const
    {
        const lie_of_wasteland *const above = &lies_[place_near(x, y)], *const below = above + columns_;
        const double across = (x - left_) % mesh / double(mesh), down = (y - top_) % mesh / double(mesh);
        return mix(mix(above[0].*what, below[0].*what, down), mix(above[1].*what, below[1].*what, down), across);
    }

    // The number of the step to which all pixels of a square of the lattice belong, or `uncertain`.
    std::uint8_t step_of_square(int left, int top) const;

    static constexpr int mesh = 8;  // px
    static constexpr std::uint8_t uncertain = 255;

private:
    std::size_t place_near(int x, int y) const { return std::size_t((y - top_) / mesh * columns_ + (x - left_) / mesh); }

    int left_, top_, columns_;
    std::vector<lie_of_wasteland> lies_;
    std::vector<std::uint8_t> certain_steps_;
};

class steps_of_cell {
public:
    steps_of_cell(const measured_land& land, worldgen::cell c);

    // Pixels count from the corner of the cell; those up to `rim` around it are known, too.
    const land_step& at(int x, int y) const { return land_steps[*find(x, y)]; }
    bool is_even() const { return is_even_; }  // all pixels belong to one step

    // True when a pixel has the same steps above and to the left of it as the one on its left.
    bool goes_on_at(int x, int y) const
    {
        const std::uint8_t* const here = find(x, y);
        return here[0] == here[-1] && here[-1] == here[-2] && here[-side] == here[-side - 1]
            && here[-2 * side] == here[-2 * side - 1];
    }

    static constexpr int rim = 2, side = worldgen::tile_size + 2 * rim;  // px

private:
    const std::uint8_t* find(int x, int y) const { return &steps_[std::size_t((y + rim) * side + x + rim)]; }

    std::array<std::uint8_t, std::size_t(side* side)> steps_;
    bool is_even_;
};
