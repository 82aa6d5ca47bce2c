/*
 * Paints terraces of sinter from the points where pools run over. Each point raises a cone of land
 * on a net of nodes, scenery and ways press it down, and every plate then takes its level from the
 * height under its middle. Drawing finds the nearest plate for each pixel and picks a tone from
 * its level, its edges and the pixels above and to the left. The constructor does all the
 * measuring, in an order that matters, and `draw` only reads the result.
 */
#include "worldgen/ground/power_plant/sinter.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/power_plant/open_land.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <utility>

using namespace worldgen;

namespace {

// The land falls by one a pixel from the shore, and its height is known at the corners of small squares.
constexpr int mesh = 8;
// A height of -99 means that no overflow has reached the node. The sulphur blends the violet tones
// into the golden ones.
struct lie {
    double height = -99;
    double sulphur = 0;
};

// The crust has broken into flat plates, of which each lies on one of a few steps. The land is seen from the front: they are
// wider than deep.
constexpr int width = 21, height = 12;
// Distances down count 1.6 times when the nearest plate is sought. A level is 11 high, and a plate
// strays up to 9 from the land: at a height of 20 it gets between 11 and 29, so level 1 or 2.
constexpr double flat = 1.6, step = 11, uneven = 9;
// Levels run from -1 to the number of kinds of step. Below 1, only the ground shows.
struct plate {
    point middle;
    int level = -1;
    double chance = 0;  // decides on its looks
};

// An alpha of 0 draws nothing. Equal tones side by side are drawn as one run.
struct tone {
    colour tint = white;
    double alpha = 0;

    bool operator==(const tone&) const = default;
};

// What shows of a step. The light comes from the upper left, and only the edges towards it shine. The lowest plates have half
// sunk into the ground.
struct tones {
    colour wall, crack, worn, top, shine, water;
};
struct kind_of_step {
    tones violet, golden;
    double alpha;
};
constexpr colour damp = rgb(30, 22, 42);
// Level 1 is the first row. `plate_at` takes its highest level from the size of this table, so
// another row adds a level.
constexpr kind_of_step steps_from_below[] = {
    {{rgb(46, 36, 62), rgb(52, 42, 70), rgb(78, 66, 96), rgb(86, 74, 106), rgb(112, 98, 134), rgb(66, 52, 100)},
        {rgb(60, 38, 42), rgb(72, 46, 44), rgb(108, 72, 56), rgb(120, 82, 62), rgb(158, 114, 78), rgb(74, 88, 84)}, 0.62},
    {{rgb(44, 32, 62), rgb(62, 50, 84), rgb(96, 82, 120), rgb(106, 92, 132), rgb(152, 138, 178), rgb(74, 56, 122)},
        {rgb(66, 38, 38), rgb(92, 58, 46), rgb(140, 96, 64), rgb(154, 108, 70), rgb(208, 162, 106), rgb(66, 106, 100)}, 1},
    {{rgb(46, 32, 70), rgb(74, 60, 100), rgb(116, 102, 144), rgb(128, 114, 156), rgb(196, 182, 218), rgb(78, 58, 138)},
        {rgb(78, 44, 38), rgb(112, 72, 50), rgb(168, 122, 78), rgb(184, 138, 88), rgb(240, 208, 150), rgb(58, 124, 116)}, 1},
};

class terraces {
public:
    terraces(const map_generator& map, const cell_area& view, const std::vector<overflow>& shore)
        : area_(pixels_of(view)), first_node_(cell_at({area_.left, area_.top}, mesh) + cell{-margin, -margin}),
          nodes_(int(area_.right - area_.left) / mesh + 2 * margin + 1, int(area_.bottom - area_.top) / mesh + 2 * margin + 1, {},
              {}),
          first_plate_{cell_of(area_.left, width) - 2, cell_of(area_.top, height) - 2},
          plates_(int(area_.right - area_.left) / width + 6, int(area_.bottom - area_.top) / height + 6, {}, {})
    {
        // The order counts: `keep_dry` only lowers nodes, so a later overflow could raise them
        // again, and the plates read the finished heights.
        for (const overflow& one : shore)
            spread(one);
        each_cell(whole(nodes_), [&](cell c) { keep_dry(map, c); });
        each_cell(whole(plates_), [&](cell c) { plates_.set(c.column, c.row, plate_at(first_plate_ + c)); });
    }

    void draw() const
    {
        const draw_scope scope;
        each_cell(cells_under({area_.left, area_.top, area_.right - 1, area_.bottom - 1}, mesh), [&](cell square) {
            double highest = lie{}.height;
            // Plates reach beyond the square, so nodes around it count too. Land at -9 or lower
            // raises no plate: even with 9 more it comes to 0, and level 1 starts at 11.
            each_cell(area_of(square).grown(2), [&](cell c) { highest = std::max(highest, lie_at(c).height); });
            if (highest > -uneven)
                draw_square(square);
        });
    }

private:
    // What one pixel shows: a plate, and how far it is to the next one.
    struct place {
        // Between plates that have grown together, the distance stays at 99, so no crack appears.
        int level = -1;
        double chance = 0, to_the_edge = 99;
    };
    static constexpr int wall_height = 2;
    static constexpr int margin = 5;  // in nodes, for plates that reach into the area
    using places = std::array<std::array<place, mesh + 1>, mesh + wall_height>;

    lie lie_at(cell node) const
    {
        const cell c{node.column - first_node_.column, node.row - first_node_.row};
        return nodes_.inside(c.column, c.row) ? nodes_.get(c.column, c.row) : lie{};
    }

    void spread(const overflow& from)
    {
        constexpr double into_the_water = 20;  // that far, the land would lie no lower
        const int far = int(from.reach + into_the_water) / mesh + 1;
        each_cell(area_of(cell_at(from.at, mesh)).grown(far), [&](cell node) {
            const point way = node.as_point() * mesh - from.at;
            const double onto_land = way.x * from.to_the_land.x + way.y * from.to_the_land.y,
                         along_the_shore = way.x * from.to_the_land.y - way.y * from.to_the_land.x;
            // Up to 20 pixels into the water, the land stays as high as at the shore. With a reach
            // of 40, a node 30 pixels inland gets a height of 10, one 15 pixels out gets 40, and
            // one 30 pixels out gets 30.
            const double away = onto_land > 0 ? onto_land : std::min(0.0, onto_land + into_the_water);
            const double height = from.reach - std::hypot(away, along_the_shore);
            // Where cones overlap, the highest wins and brings its own sulphur.
            if (height > lie_at(node).height)
                nodes_.set(node.column - first_node_.column, node.row - first_node_.row, {height, from.sulphur});
        });
    }

    // Whatever stops people stands before the plates, and they end before ways.
    void keep_dry(const map_generator& map, cell node)
    {
        constexpr double across = 13, down = 11, dry = -uneven, rise_from_ways = 16;
        const lie here = nodes_.get(node.column, node.row);
        if (here.height <= dry)
            return;
        const point at = (first_node_ + node).as_point() * mesh;
        const bool is_taken = has_scenery({at.x - across, at.y - down, at.x + across, at.y + down});
        // Scenery presses a node to -9, the bound below which `draw` skips squares. Near ways the
        // limit rises with the distance: 0 at a distance of 1, and 16 at 2.
        const double highest = is_taken ? dry : rise_from_ways * (distance_from_ways(map, at) - 1);
        nodes_.set(node.column, node.row, {std::min(here.height, highest), here.sulphur});
    }

    double height_at(double x, double y) const
    {
        const cell node{cell_of(x, mesh), cell_of(y, mesh)};
        const double across = x / mesh - node.column, down = y / mesh - node.row;
        const auto high = [&](int right, int below) { return lie_at(node + cell{right, below}).height; };
        // Blends the four corners of the square, so that heights change without jumps from one
        // square to the next.
        return std::lerp(std::lerp(high(0, 0), high(1, 0), across), std::lerp(high(0, 1), high(1, 1), across), down);
    }

    plate plate_at(cell c) const
    {
        constexpr double loose = 0.42;
        constexpr int highest = int(std::size(steps_from_below));
        // The looks hang on the plate's own cell and not on the view, so neighbouring views agree
        // about a plate. Changing the order of the draws would change all plates.
        random_source looks = looks_of(c + cell{2200, 2200});
        const double right = looks.real(-loose, loose), below = looks.real(-loose, loose), raised = looks.real(-uneven, uneven);
        // The middle stays between 0.08 and 0.92 of its cell, which is why `place_at` looks only
        // one cell around.
        const point middle{(c.column + 0.5 + right) * width, (c.row + 0.5 + below) * height};
        const double own = height_at(middle.x, middle.y) + raised;
        return {middle, std::clamp(int(std::floor(own / step)), -1, highest), looks.real(0, 1)};
    }

    // Plates have ragged edges, and some have grown together.
    place place_at(int x, int y) const
    {
        constexpr double ragged = 5, grown_together = 0.28;
        const double i = x + ragged * (hills({double(x), double(y)}, 9, 37) - 0.5),
                     j = y + ragged * (hills({double(x), double(y)}, 7, 38) - 0.5);
        const plate *nearest = nullptr, *next = nullptr;
        double far = 1e9, farther = 1e9;
        each_cell(area_of(cell{cell_of(x, width), cell_of(y, height)}).grown(1), [&](cell c) {
            const plate& one =
                plates_.cells()[std::size_t((c.row - first_plate_.row) * plates_.columns() + c.column - first_plate_.column)];
            const double right = i - one.middle.x, below = (j - one.middle.y) * flat, away = right * right + below * below;
            if (away < far) {
                // The former nearest plate becomes the second one, together with its distance.
                next = std::exchange(nearest, &one);
                farther = std::exchange(far, away);
            } else if (away < farther) {
                next = &one;
                farther = away;
            }
        });
        // A sum is the same from both sides, so both plates agree on whether they have grown
        // together. Chances of 0.7 and 0.5 leave 0.2, which is under 0.28.
        const bool is_one = nearest->level == next->level && std::fmod(nearest->chance + next->chance, 1) < grown_together;
        return {nearest->level, nearest->chance, is_one ? 99 : std::sqrt(farther) - std::sqrt(far)};
    }

    void draw_square(cell square) const
    {
        const int left = square.column * mesh, top = square.row * mesh;
        places known;
        // One column to the left and two rows above are known as well, because `tone_at` looks
        // there.
        for (int y = 0; y < mesh + wall_height; ++y)
            for (int x = 0; x < mesh + 1; ++x)
                known[std::size_t(y)][std::size_t(x)] = place_at(left + x - 1, top + y - wall_height);
        // One value serves the whole square, which lets equal pixels join into runs.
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

    // The ground around the plates is damp, and dries in specks.
    tone damp_at(int x, int y) const
    {
        constexpr double speckled = 12;
        // At a height of 0 and a middling speck of 0.5, this gives 5 and the faintest damp. Few
        // fixed alphas keep the runs long.
        const double wet = height_at(x, y) + speckled * (height_of(cell_of(x, 2), y, 2202) - 0.5) + 5;
        return {damp, wet < 0 ? 0 : wet < 6 ? 0.14 : wet < 12 ? 0.26 : 0.38};
    }

    tone tone_at(const places& known, int x, int y, cell square, double sulphur) const
    {
        const auto seen = [&](int left, int up) -> const place& {
            return known[std::size_t(y + wall_height - up)][std::size_t(x + 1 - left)];
        };
        const auto mixed = [&](int level, colour tones::*what) {
            // Level 0 would read before the table, so callers ask only for levels from 1 up.
            const kind_of_step& own = steps_from_below[level - 1];
            return tone{mix_colours(own.violet.*what, own.golden.*what, sulphur), own.alpha};
        };
        const place& own = seen(0, 0);
        // The wall comes before all else: a higher plate one or two pixels above covers whatever
        // lies here, ground included.
        for (int up = 1; up <= wall_height; ++up)
            if (const int above = seen(0, up).level; above > std::max(own.level, 0))
                return mixed(above, &tones::wall);
        const int column = square.column * mesh + x, row = square.row * mesh + y;
        if (own.level < 1)
            return damp_at(column, row);
        // Lit edges are tested before cracks, which would otherwise swallow them.
        const bool faces_the_light = seen(0, 1).level < own.level || seen(1, 0).level < own.level;
        if (faces_the_light)
            return mixed(own.level, hills({double(column), double(row)}, 8, 39) > 0.42 ? &tones::shine : &tones::top);
        if (own.to_the_edge < 1.3)
            return mixed(own.level, &tones::crack);
        // Plates with a low chance hold water, away from their rim. Short glints appear in one row
        // of four.
        if (own.chance < 0.2 && own.to_the_edge > 5)
            return mixed(
                own.level, row % 4 == 1 && height_of(cell_of(column, 5), row, 2201) < 0.2 ? &tones::shine : &tones::water);
        return mixed(own.level, hills({column * 0.5, double(row)}, 4, 40) > 0.55 ? &tones::worn : &tones::top);
    }

    // The members below are set up from the area, in the order they stand in, so it must stay
    // first.
    rectangle area_;
    cell first_node_;
    grid<lie> nodes_;
    cell first_plate_;
    grid<plate> plates_;
};

}

void draw_sinter(const map_generator& map, const cell_area& view, const std::vector<overflow>& shore)
{
    if (!shore.empty())
        terraces(map, view, shore).draw();
}
