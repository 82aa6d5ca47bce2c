#include "worldgen/ground/power_plant/sinter.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/power_plant/open_land.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>

using namespace worldgen;

namespace {

// The land falls by one a pixel from the shore, and its height is known at the corners of small squares. Where it is above 0 and
// has risen by another step, the next terrace begins.
constexpr int mesh = 8;
constexpr double step = 11;
struct lie {
    double height = -99;
    double sulphur = 0;
};

// Each terrace bulges out around the middles of its basins, so that its rim has many lobes. The land is seen from the front: they
// are wider than deep.
constexpr int width = 24, height = 14;
constexpr double flat = 1.5, size_of_a_basin = 18, bulge = 4;

struct tone {
    colour tint = white;
    double alpha = 0;

    bool operator==(const tone&) const = default;
};

// What shows of a terrace, from before its rim inwards. The lowest one is nothing but damp ground.
struct tones {
    colour wall, foot, lip, rim, shallow, deep;
};
struct kind_of_terrace {
    tones violet, golden;
};
constexpr colour damp = rgb(34, 26, 46);
constexpr kind_of_terrace terraces_from_below[] = {
    {{rgb(74, 58, 94), rgb(48, 36, 68), rgb(158, 140, 176), rgb(112, 94, 136), rgb(84, 68, 120), rgb(70, 54, 108)},
        {rgb(132, 82, 50), rgb(84, 54, 48), rgb(220, 180, 122), rgb(176, 130, 82), rgb(112, 132, 108), rgb(76, 116, 108)}},
    {{rgb(82, 62, 108), rgb(52, 38, 76), rgb(184, 164, 202), rgb(126, 104, 154), rgb(84, 64, 134), rgb(66, 46, 118)},
        {rgb(150, 94, 54), rgb(96, 60, 46), rgb(236, 204, 146), rgb(200, 152, 92), rgb(84, 144, 126), rgb(48, 118, 116)}},
    {{rgb(94, 70, 122), rgb(58, 42, 84), rgb(208, 188, 224), rgb(142, 118, 172), rgb(86, 62, 146), rgb(64, 42, 126)},
        {rgb(170, 108, 58), rgb(108, 66, 46), rgb(246, 222, 168), rgb(214, 166, 100), rgb(70, 148, 134), rgb(34, 114, 120)}},
};

class terraces {
public:
    terraces(const cell_area& view, const std::vector<overflow>& shore)
        : area_(pixels_of(view)), first_node_(cell_at({area_.left, area_.top}, mesh) + cell{-1, -1}),
          nodes_(int(area_.right - area_.left) / mesh + 4, int(area_.bottom - area_.top) / mesh + 4, {}, {}),
          first_basin_{cell_of(area_.left, width) - 1, cell_of(area_.top, height) - 2},
          basins_(int(area_.right - area_.left) / width + 4, int(area_.bottom - area_.top) / height + 5, {}, {})
    {
        for (const overflow& one : shore)
            spread(one);
        each_cell(whole(nodes_), [&](cell c) { keep_dry(c); });
        each_cell(whole(basins_), [&](cell c) { basins_.set(c.column, c.row, middle_of_basin(first_basin_ + c)); });
    }

    void draw() const
    {
        const draw_scope scope;
        each_cell(cells_under({area_.left, area_.top, area_.right - 1, area_.bottom - 1}, mesh), [&](cell square) {
            double highest = lie{}.height;
            each_cell(area_of(square + cell{0, -1}, 2, 3), [&](cell c) { highest = std::max(highest, lie_at(c).height); });
            if (highest + bulge > 0)
                draw_square(square);
        });
    }

private:
    static constexpr int before_a_rim = 3;  // pixels of its wall and foot
    using heights = std::array<std::array<double, mesh>, mesh + before_a_rim>;

    lie lie_at(cell node) const { return nodes_.get(node.column - first_node_.column, node.row - first_node_.row); }

    void spread(const overflow& from)
    {
        constexpr double into_the_water = 20;  // that far, the land would lie no lower
        const int far = int(from.reach + into_the_water) / mesh + 1;
        each_cell(area_of(cell_at(from.at, mesh)).grown(far), [&](cell node) {
            const point way = node.as_point() * mesh - from.at;
            const double onto_land = way.x * from.to_the_land.x + way.y * from.to_the_land.y,
                         along_the_shore = way.x * from.to_the_land.y - way.y * from.to_the_land.x;
            const double away = onto_land > 0 ? onto_land : std::min(0.0, onto_land + into_the_water);
            const double height = from.reach - std::hypot(away, along_the_shore);
            if (height > lie_at(node).height)
                nodes_.set(node.column - first_node_.column, node.row - first_node_.row, {height, from.sulphur});
        });
    }

    // Whatever stops people stands before the terraces.
    void keep_dry(cell node)
    {
        constexpr double across = 13, down = 11, dry = -bulge;
        const lie here = nodes_.get(node.column, node.row);
        const point at = (first_node_ + node).as_point() * mesh;
        if (here.height > dry && has_scenery({at.x - across, at.y - down, at.x + across, at.y + down}))
            nodes_.set(node.column, node.row, {dry, here.sulphur});
    }

    static point middle_of_basin(cell c)
    {
        constexpr double loose = 0.32;
        random_source looks = looks_of(c + cell{2200, 2200});
        const double right = looks.real(-loose, loose), below = looks.real(-loose, loose);
        return {(c.column + 0.5 + right) * width, (c.row + 0.5 + below) * height};
    }

    double height_at(int x, int y) const
    {
        const cell node{cell_of(x, mesh), cell_of(y, mesh)};
        const double across = double(x) / mesh - node.column, down = double(y) / mesh - node.row;
        const auto high = [&](int right, int below) { return lie_at(node + cell{right, below}).height; };
        const double own = std::lerp(std::lerp(high(0, 0), high(1, 0), across), std::lerp(high(0, 1), high(1, 1), across), down);
        if (own + bulge <= 0)
            return own;
        double nearest = size_of_a_basin * size_of_a_basin;
        const cell basin{cell_of(x, width) - first_basin_.column, cell_of(y, height) - first_basin_.row};
        each_cell(area_of(basin).grown(1), [&](cell c) {
            const point middle = basins_.get(c.column, c.row);
            const double right = x - middle.x, below = (y - middle.y) * flat;
            nearest = std::min(nearest, right * right + below * below);
        });
        return own + bulge * (1 - 2 * nearest / (size_of_a_basin * size_of_a_basin));
    }

    void draw_square(cell square) const
    {
        const int left = square.column * mesh, top = square.row * mesh;
        heights known;
        for (int y = 0; y < mesh + before_a_rim; ++y)
            for (int x = 0; x < mesh; ++x)
                known[std::size_t(y)][std::size_t(x)] = height_at(left + x, top + y - before_a_rim);
        const double sulphur = lie_at(square).sulphur;
        for (int y = 0; y < mesh; ++y)
            for (int x = 0, next; x < mesh; x = next) {
                const tone own = tone_at(known, x, y, square, sulphur);
                for (next = x + 1; next < mesh && tone_at(known, next, y, square, sulphur) == own;)
                    ++next;
                if (own.alpha == 0)
                    continue;
                drawing().colour = own.tint;
                drawing().alpha = own.alpha;
                draw_rectangle(left + x, top + y, left + next - 1, top + y);
            }
    }

    static tone tone_at(const heights& known, int x, int y, cell square, double sulphur)
    {
        constexpr int highest = int(std::size(terraces_from_below));
        const auto height_above = [&](int up) { return known[std::size_t(y + before_a_rim - up)][std::size_t(x)]; };
        const auto level_above = [&](int up) { return std::clamp(int(std::floor(height_above(up) / step)), -1, highest); };
        const auto mixed = [&](int level, colour tones::*what) {
            const kind_of_terrace& own = terraces_from_below[level - 1];
            return tone{mix_colours(own.violet.*what, own.golden.*what, sulphur), 1};
        };
        const int level = level_above(0);
        for (int up = 1; up <= before_a_rim; ++up)
            if (const int above = level_above(up); above > std::max(level, 0))
                return mixed(above, up < before_a_rim ? &tones::wall : &tones::foot);
        if (level < 0)
            return {};
        const double inside = height_above(0) - level * step;
        if (level == 0)
            return {damp, inside < 3 ? 0.12 : inside < 6 ? 0.22 : 0.34};
        const int row = square.row * mesh + y, column = square.column * mesh + x;
        const bool mirrors_the_sky = inside > 5 && row % 4 == 1 && height_of(cell_of(column, 5), row, 2201) < 0.13;
        return mixed(level,
            inside < 1.5 || mirrors_the_sky ? &tones::lip
                : inside < 3                ? &tones::rim
                : inside < 7                ? &tones::shallow
                                            : &tones::deep);
    }

    rectangle area_;
    cell first_node_;
    grid<lie> nodes_;
    cell first_basin_;
    grid<point> basins_;
};

}

void draw_sinter(const cell_area& view, const std::vector<overflow>& shore)
{
    if (!shore.empty())
        terraces(view, shore).draw();
}
