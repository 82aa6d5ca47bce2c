#include "worldgen/ground/power_plant/sinter.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/power_plant/open_land.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constexpr int mesh = 8;                   // pixels between the places where the height of the land is known
constexpr double from_step_to_step = 10;  // pixels
constexpr int highest = 3;

struct lie {
    double height = -99;  // falls by one a pixel
    double sulphur = 0;
};

// Basins are round and flow into those beside them, so that a terrace has a rim of many lobes. The land is seen from the front:
// they are wider than deep.
constexpr int width = 22, height = 12;
constexpr double flat = 1.55;
struct basin {
    point middle;
    double reach = 1;
    int level = 0;  // 0 where no water has come
    double sulphur = 0;
};

struct tone {
    colour tint = white;
    double alpha = 0;

    bool operator==(const tone&) const = default;
};

// What shows of a terrace, from before its rim inwards.
struct tones {
    colour wall, foot, lip, rim, shallow, deep;
};
struct kind_of_terrace {
    tones violet, golden;
};
constexpr colour damp = rgb(34, 26, 46);  // the ground before the lowest terrace
constexpr kind_of_terrace terraces_by_level[highest + 1] = {
    {},
    {},
    {{rgb(82, 62, 108), rgb(56, 42, 78), rgb(186, 164, 206), rgb(134, 112, 162), rgb(108, 86, 152), rgb(90, 68, 138)},
        {rgb(146, 90, 52), rgb(96, 60, 48), rgb(232, 194, 132), rgb(186, 138, 84), rgb(104, 138, 116), rgb(66, 118, 114)}},
    {{rgb(94, 70, 126), rgb(60, 42, 88), rgb(220, 198, 234), rgb(156, 130, 190), rgb(106, 80, 166), rgb(80, 54, 144)},
        {rgb(170, 108, 58), rgb(108, 66, 46), rgb(246, 222, 168), rgb(214, 166, 100), rgb(70, 148, 134), rgb(34, 114, 120)}},
};

class terraces {
public:
    terraces(const cell_area& view, const std::vector<overflow>& shore)
        : area_(pixels_of(view)), first_node_(cell_at({area_.left, area_.top}, mesh) + cell{-margin, -margin}),
          nodes_(int(area_.right - area_.left) / mesh + 2 * margin, int(area_.bottom - area_.top) / mesh + 2 * margin, {}, {}),
          first_basin_{cell_of(area_.left, width) - 1, cell_of(area_.top, height) - 1},
          basins_(int(area_.right - area_.left) / width + 4, int(area_.bottom - area_.top) / height + 4, {}, {})
    {
        for (const overflow& one : shore)
            spread(one);
        each_cell(whole(basins_), [&](cell c) { basins_.set(c.column, c.row, basin_at(first_basin_ + c)); });
    }

    void draw() const
    {
        const draw_scope scope;
        each_cell(cells_under({area_.left, area_.top, area_.right - 1, area_.bottom - 1}, mesh), [&](cell square) {
            if (height_around(square) > -from_step_to_step)
                draw_square(square);
        });
    }

private:
    static constexpr int margin = 7;  // nodes around the view, in which the middles of its basins may lie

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

    double height_around(cell node) const
    {
        double most = lie{}.height;
        each_cell(area_of(node, 2, 2), [&](cell corner) { most = std::max(most, lie_at(corner).height); });
        return most;
    }

    basin basin_at(cell c) const
    {
        constexpr double loose = 0.26, uneven = 0.25, smallest = 18, largest = 22, dry = 14;
        random_source looks = looks_of(c + cell{2200, 2200});
        const double right = looks.real(-loose, loose), below = looks.real(-loose, loose);
        const point middle{(c.column + 0.5 + right) * width, (c.row + 0.5 + below) * height};
        const cell node = cell_at(middle, mesh);
        const double x = middle.x / mesh - node.column, y = middle.y / mesh - node.row;
        const auto high = [&](int across, int down) { return lie_at(node + cell{across, down}).height; };
        const double own = std::lerp(std::lerp(high(0, 0), high(1, 0), x), std::lerp(high(0, 1), high(1, 1), x), y);
        const int level = int(std::ceil(own / from_step_to_step + looks.real(-uneven, uneven)));
        const bool is_dry = level <= 0 || has_scenery({middle.x - dry, middle.y - dry, middle.x + dry, middle.y + dry});
        return {middle, looks.real(smallest, largest), is_dry ? 0 : std::min(level, highest), lie_at(node).sulphur};
    }

    void draw_square(cell square) const
    {
        const int left = square.column * mesh, top = square.row * mesh;
        for (int y = top; y < top + mesh; ++y)
            for (int x = left, next; x < left + mesh; x = next) {
                const tone own = tone_at(x, y);
                for (next = x + 1; next < left + mesh && tone_at(next, y) == own;)
                    ++next;
                if (own.alpha == 0)
                    continue;
                drawing().colour = own.tint;
                drawing().alpha = own.alpha;
                draw_rectangle(x, y, next - 1, y);
            }
    }

    // How much of each terrace there is at a place, together with those above it. It ends where there is less than `least`.
    struct shares {
        double of[highest + 1] = {}, behind[highest + 1] = {}, sulphur = 0;
    };
    shares shares_at(int x, int y) const
    {
        shares found;
        double all = 0;
        const cell own{cell_of(x, width) - first_basin_.column, cell_of(y, height) - first_basin_.row};
        each_cell(area_of(own).grown(1), [&](cell c) {
            const basin* const one = basins_.find(c.column, c.row);
            if (!one || one->level == 0)
                return;
            const double across = (x - one->middle.x) / one->reach, down = (y - one->middle.y) * flat / one->reach;
            const double in = 1 - across * across - down * down;
            if (in <= 0)
                return;
            all += in;
            found.sulphur += in * one->sulphur;
            for (int level = 1; level <= one->level; ++level) {
                found.of[level] += in * in;
                found.behind[level] += in * in * down;
            }
        });
        found.sulphur /= std::max(all, 0.001);
        return found;
    }

    tone tone_at(int x, int y) const
    {
        constexpr double least = 0.31, a_pixel = 0.08;
        const shares here = shares_at(x, y);
        int level = highest;
        while (level > 0 && here.of[level] < least)
            --level;
        const double inside = (here.of[level] - least) / a_pixel;
        const auto mixed = [&](int of, colour tones::*what) {
            return tone{mix_colours(terraces_by_level[of].violet.*what, terraces_by_level[of].golden.*what, here.sulphur), 1};
        };
        if (level > 0 && level < highest && here.behind[level + 1] > 0)
            if (const double before = (least - here.of[level + 1]) / a_pixel; before < 3)
                return mixed(level + 1, before < 1.6 ? &tones::wall : &tones::foot);
        if (level == 0)
            return {};
        if (level == 1)
            return {damp, inside < 2 ? 0.14 : inside < 5 ? 0.26 : 0.38};
        const bool mirrors_the_sky = inside > 4 && y % 4 == 1 && height_of(cell_of(x, 5), y, 2201) < 0.13;
        return mixed(level,
            inside < 1.2 || mirrors_the_sky ? &tones::lip
                : inside < 2.4              ? &tones::rim
                : inside < 6                ? &tones::shallow
                                            : &tones::deep);
    }

    rectangle area_;
    cell first_node_;
    grid<lie> nodes_;
    cell first_basin_;
    grid<basin> basins_;
};

}

void draw_sinter(const cell_area& view, const std::vector<overflow>& shore)
{
    if (!shore.empty())
        terraces(view, shore).draw();
}
