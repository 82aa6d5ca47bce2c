/*
 * Splits cells into small pieces, sorts these into steps of light, and later paints one step at a
 * time in one colour. The constructor spreads the light of a cell's four corners over its pieces,
 * adds the pattern of leaves and joins equal pieces into strips, which draw_step fills. The
 * pattern is worked out at first use and shared with leaves_over.
 */
#include "worldgen/ground/wild/light_through_leaves.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/landscape.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

using namespace worldgen;

namespace {

// The leaves take long to work out, so their pattern repeats. Near its ends it goes over into what lies beyond the others.
constexpr int piece_size = 2, pieces = tile_size / piece_size, pattern_size = 128, seam = 24;
double woven_leaves(int column, int row)
{
    const auto leaves = [](int across, int down) { return sun_through_leaves(point{double(across), double(down)} * piece_size); };
    const auto in_row = [&](int down) {
        // Column 0 is wholly column 128, which follows on 127; column 12 is half and half, and
        // from 24 on a column has its own leaves. So the pattern meets itself without a break.
        return column < seam ? std::lerp(leaves(column + pattern_size, down), leaves(column, down), double(column) / seam)
                             : leaves(column, down);
    };
    return row < seam ? std::lerp(in_row(row + pattern_size), in_row(row), double(row) / seam) : in_row(row);
}

room_state<std::vector<float>> known_leaves;
double leaves_at(int column, int row)
{
    if (known_leaves->empty())
        for (int down = 0; down < pattern_size; ++down)
            for (int across = 0; across < pattern_size; ++across)
                known_leaves->push_back(float(woven_leaves(across, down)));
    // The second remainder is for places left of the map or above it: -1 becomes 127.
    const auto repeated = [](int at) { return (at % pattern_size + pattern_size) % pattern_size; };
    return (*known_leaves)[std::size_t(repeated(row) * pattern_size + repeated(column))];
}

// Blades of grass stand along an edge: how far each reaches up, in pieces.
constexpr std::array<int, pieces> tips{0, 2, 1, 0, 3, 1, 0, 1};

// The steps of a cell, piece by piece and row by row.
using lit_cell = std::array<std::uint8_t, pieces * pieces>;

// Pieces of the same light that lie side by side, and the same ones below them.
void add_strips(const lit_cell& lit, point corner, std::vector<std::vector<rectangle>>& strips)
{
    const auto row_of = [&](int row) { return std::span(lit).subspan(std::size_t(row * pieces), pieces); };
    for (int row = 0, next_row; row < pieces; row = next_row) {
        const auto own_row = row_of(row);
        for (next_row = row + 1; next_row < pieces && std::ranges::equal(own_row, row_of(next_row));)
            ++next_row;
        for (int column = 0, next; column < pieces; column = next) {
            const std::uint8_t own = own_row[std::size_t(column)];
            for (next = column + 1; next < pieces && own_row[std::size_t(next)] == own;)
                ++next;
            // Each piece ends up in just one strip. Columns 2 to 4, if alike in rows 0 and 1 only,
            // give one from (4, 0) to (10, 4) px off the corner.
            const point from = corner + point{double(column), double(row)} * piece_size,
                        to = corner + point{double(next), double(next_row)} * piece_size;
            strips[own].push_back({from.x, from.y, to.x, to.y});
        }
    }
}

}

light_through_leaves::light_through_leaves(
    const cell_area& cells, std::span<const double> ends, const std::function<light(cell)>& on_corner)
    : strips_(ends.size() + 1)
{
    each_cell(cells, [&](cell c) {
        // Neighbouring cells ask for a shared corner again, so on_corner must answer the same each
        // time, or the light would break at their border.
        const std::array corners{on_corner(c), on_corner(c + cell{1, 0}), on_corner(c + cell{0, 1}), on_corner(c + cell{1, 1})};
        lit_cell lit;
        for (int row = 0; row < pieces; ++row)
            for (int column = 0; column < pieces; ++column) {
                const double across = double(column) / pieces, down = double(row) / pieces;
                const auto between = [&](double light::*part) {
                    return std::lerp(std::lerp(corners[0].*part, corners[1].*part, across),
                        std::lerp(corners[2].*part, corners[3].*part, across), down);
                };
                const int across_map = c.column * pieces + column, down_map = c.row * pieces + row;
                // Takes the leaves from further down, so that they show higher up: in column 4 by
                // 3 pieces, which are 6 px.
                const double leaves = leaves_at(across_map, down_map + tips[std::size_t(column)]);
                const double sun = between(&light::sun) + between(&light::leaves) * leaves;
                // Counts the ends that the sun has reached, so they must be in rising order: with
                // -0.55, -0.2 and 0.45, a sun of 0.3 is in step 2.
                lit[std::size_t(row * pieces + column)] = std::uint8_t(std::ranges::upper_bound(ends, sun) - ends.begin());
            }
        add_strips(lit, c.corner(), strips_);
    });
}

double light_through_leaves::leaves_over(point place)
{
    // Leaves out the tips of the blades, so its edges can differ a little from the drawn ones.
    return leaves_at(cell_of(place.x, piece_size), cell_of(place.y, piece_size));
}

void light_through_leaves::draw_step(std::size_t step, blending how, colour tint) const
{
    if (tint == black)
        return;
    const draw_scope scope;
    drawing().blending = how;
    drawing().colour = tint;
    // A strip's right and bottom are where the next one starts. Taking off 1 keeps neighbours from
    // sharing pixels, which would be blended twice.
    for (const rectangle& strip : strips_[step])
        draw_rectangle(strip.left, strip.top, strip.right - 1, strip.bottom - 1);
}
