#include "worldgen/ground/power_plant/wastelands.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/power_plant/salt_pans.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>

using namespace worldgen;

namespace {

// How far a place lies within each of the regions and of what lies on salt, more or less in pixels.
struct lie {
    double salt = 0, grass = 0, river = 0, drift = 0, brine = 0;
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
    step{wasteland::salt, &lie::salt, 0, 1, rgb(112, 110, 128)},
    step{wasteland::salt, &lie::salt, 15, 2, rgb(130, 127, 144)},
    step{wasteland::salt, &lie::salt, 40, 3, rgb(146, 141, 154)},
    step{wasteland::salt, &lie::drift, 0, 4, rgb(172, 142, 154)},
    step{wasteland::salt, &lie::drift, 9, 5, rgb(188, 164, 170)},
    step{wasteland::salt, &lie::drift, 22, 6, rgb(196, 182, 184)},
    step{wasteland::salt, &lie::brine, -5, 3, rgb(200, 188, 192)},
    step{wasteland::salt, &lie::brine, 0, 2, rgb(136, 112, 166)},
    step{wasteland::salt, &lie::brine, 4, 2, rgb(104, 100, 170)},
    step{wasteland::salt, &lie::brine, 14, 2, rgb(84, 112, 172)},
    step{wasteland::salt, &lie::brine, 27, 2, rgb(84, 136, 178)},
    step{wasteland::salt, &lie::brine, 44, 2, rgb(100, 160, 182)},
    step{wasteland::red_grass, &lie::grass, 0, 0, rgb(190, 170, 190), 0.5},
    step{wasteland::red_grass, &lie::grass, 9, 1, rgb(200, 190, 200)},
    step{wasteland::red_grass, &lie::grass, 34, 1, rgb(232, 226, 226)},
    step{wasteland::river_bed, &lie::river, 0, -1, rgb(190, 184, 196)},
    step{wasteland::river_bed, &lie::river, 12, -2, rgb(232, 226, 222)},
};
constexpr colour lip = rgb(186, 181, 186), shade = rgb(74, 68, 100), shade_on_salt = rgb(112, 98, 126);

lie lie_of(point place)
{
    constexpr double half_a_river = 0.05, slope = 0.001;
    constexpr double far = 60;
    const double region = waste_at(place), salt = (region - salt_from) / slope, grass = (red_grass_below - region) / slope;
    if (salt > 0)
        return {salt, grass, -far, std::min(salt_drift_at(place), salt - far), std::min(brine_at(place), salt - far)};
    if (grass > far)  // where no river shows
        return {salt, grass, -far, -far, -far};
    return {salt, grass, (half_a_river - std::abs(river_at(place) - 0.5)) / slope, -far, -far};
}

std::size_t step_at(const lie& here)
{
    const wasteland land = here.salt > 0 ? wasteland::salt
        : here.grass > 0                 ? wasteland::red_grass
        : here.river > 0                 ? wasteland::river_bed
                                         : wasteland::ash;
    std::size_t found = 0;
    for (std::size_t i = 0; i < steps.size(); ++i)
        if (steps[i].land == land && here.*steps[i].inside >= steps[i].from)
            found = i;
    return found;
}

// Grass thins out in round tufts, some of which stand before its edge.
constexpr double scattered = 20;
double tuft_at(int x, int y)
{
    constexpr int width = 11, height = 8;
    const int column = cell_of(x, width), row = cell_of(y, height);
    const double across = double(x) / width - column, down = double(y) / height - row;
    const auto knot = [&](int right, int below) { return looks_of({column + right + 700, row + below}).unit(); };
    return scattered
        * (2 * std::lerp(std::lerp(knot(0, 0), knot(1, 0), across), std::lerp(knot(0, 1), knot(1, 1), across), down) - 1);
}

// The steps of a cell's pixels and of two around it. Between the points of a lattice, the land is even.
class steps_of_cell {
public:
    explicit steps_of_cell(cell c)
    {
        constexpr int mesh = 8, points = side / mesh + 2, tallest_blade = 4;
        std::array<lie, std::size_t(points * points)> lattice;
        const point first = c.corner() - point{rim, rim};
        for (int i = 0; i < points * points; ++i)
            lattice[std::size_t(i)] = lie_of(first + point{double(i % points * mesh), double(i / points * mesh)});
        found_.fill(std::uint8_t(step_at(lattice[0])));
        is_even_ = std::ranges::all_of(lattice, [&](const lie& here) {
            return step_at(here) == found_[0] && std::abs(here.grass) > scattered;
        });
        if (is_even_)
            return;
        const auto between = [&](double lie::*what, int x, int y) {
            const lie* const near = &lattice[std::size_t(y / mesh * points + x / mesh)];
            const double across = x % mesh / double(mesh), down = y % mesh / double(mesh);
            return std::lerp(std::lerp(near[0].*what, near[1].*what, across),
                std::lerp(near[points].*what, near[points + 1].*what, across), down);
        };
        for (int x = 0; x < side; ++x) {
            const int blade = int(looks_of({int(first.x) + x, c.row}).whole(0, tallest_blade));
            for (int y = 0; y < side; ++y)
{
                const double grass = between(&lie::grass, x, y + blade);
                const double tuft = std::abs(grass) < scattered ? tuft_at(int(first.x) + x, int(first.y) + y + blade) : 0;
                found_[std::size_t(y * side + x)] = std::uint8_t(step_at({between(&lie::salt, x, y), grass + tuft,
                    between(&lie::river, x, y), between(&lie::drift, x, y), between(&lie::brine, x, y)}));
            }
        }
    }

    std::size_t at(int x, int y) const { return found_[std::size_t((y + rim) * side + x + rim)]; }
    bool is_even() const { return is_even_; }

private:
    static constexpr int rim = 2, side = tile_size + 2 * rim;
    std::array<std::uint8_t, std::size_t(side* side)> found_{};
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
            return {own.land == wasteland::ash ? other.land : own.land, own.height > 1 ? shade_on_salt : shade};
    for (const auto& [across, down] : {std::pair{0, -1}, {-1, 0}})
        if (const step& other = steps[cell.at(x + across, y + down)]; other.height < own.height)
            return {own.land == wasteland::ash ? other.land : own.land, lip};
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

void draw_wastelands(const cell_area& view)
{
    each_cell(view, [](cell c) {
        const steps_of_cell pixels(c);
        if (pixels.is_even()) {
            const step& own = steps[pixels.at(0, 0)];
            return draw_part({own.land, own.tint, own.thickness}, c.corner(), tile_size, tile_size);
        }
        for (int y = 0; y < tile_size; ++y)
            for (int x = 0, next; x < tile_size; x = next) {
                const tone own = tone_at(pixels, x, y);
                for (next = x + 1; next < tile_size && tone_at(pixels, next, y) == own;)
                    ++next;
                draw_part(own, c.corner() + point{double(x), double(y)}, next - x, 1);
            }
    });
    draw_salt_pans(view);
}
