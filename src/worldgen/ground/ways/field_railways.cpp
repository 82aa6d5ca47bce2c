/*
 * Lays narrow-gauge rails and their sleepers across the part of the map in view, in lines that run
 * from left to right and sway a little. The lines to lay are picked by height, then each is tested
 * cell by cell for ground on which it shows, and pictures are added to the caller's list. Nothing
 * is kept between calls: place and looks follow from the line's number and x.
 */
#include "worldgen/ground/ways/field_railways.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constexpr double lines_apart = 430, swing = 36;

double height_of(int line, double x)
{
    // Each line reads another stretch of the meander, or all would sway alike.
    const double shift = 31.0 * line;
    return std::round((line + 0.5) * lines_apart + swing * meander({x * 0.12 + shift, shift}));
}

// Rails end in the shade of thickets, and before yards, ways and large figures on the ground.
bool shows_at(const map_generator& map, int line, point at)
{
    constexpr double closed_over = 0.5, shady = 0.02;
    const cell c = cell_at(at);
    return meander({at.x * 0.3, line * 57.0}) < closed_over && openness_at(at) > thicket_below - shady && is_natural_soil(map, c)
        && ground_shown_on(map, c).is_wild && map.is_walkable(c) && !lies_in_a_centrepiece(map, c);
}

// A line lies cell by cell. Short pieces are left out, since they would look like ladders.
constexpr int shortest = 11;  // cells

// Where a line shows, from the column `first` on.
std::vector<bool> cells_of(const map_generator& map, int line, int first, int count)
{
    std::vector<bool> shown;
    for (int column = first; column < first + count; ++column) {
        const double x = (column + 0.5) * tile_size;
        shown.push_back(shows_at(map, line, {x, height_of(line, x)}));
    }
    for (auto from = shown.begin(); from != shown.end();) {
        // Runs of hidden cells are walked through as well; filling those changes nothing.
        const auto to = std::find(from, shown.end(), !*from);
        if (to - from < shortest)
            std::fill(from, to, false);
        from = to;
    }
    return shown;
}

void lay_line(const map_generator& map, const cell_area& view, int line, std::vector<laid_picture>& laid)
{
    static const sprite_id rails("s_floor_field_rails");
    constexpr int sleepers = 6, piece = 4, sleepers_apart = 8;  // frames, then px
    constexpr double rotten = 12;                               // percent
    // The margin lets a run that crosses the edge of the view be measured far enough. For columns
    // 20 to 39, cells 9 to 50 are tested: a run from 5 to 20 still counts 12 and stays.
    const int first = view.left - shortest, count = view.right - view.left + 1 + 2 * shortest;
    const std::vector<bool> shown = cells_of(map, line, first, count);
    // Sleepers first, so that the rails follow them in the list.
    for (const bool are_rails : {false, true})
        for (int x = view.left * tile_size; x < (view.right + 1) * tile_size; x += are_rails ? piece : sleepers_apart) {
            if (!shown[std::size_t(x / tile_size - first)])
                continue;
            random_source looks = looks_of({x, line});
            const double frame = double(are_rails ? sleepers + looks.whole(0, 1) : looks.whole(0, sleepers - 1));
            if (are_rails || !looks.chance(rotten))
                laid.push_back({rails, frame, {double(x), height_of(line, x)}});
        }
}

}

void add_field_railways(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    // Columns stop at 0, as lay_line divides x by the tile size, which would round towards zero
    // below it.
    const cell_area seen{
        std::max(0, view.left - 1), view.top - 1, std::min(view.right + 1, map.grid_tile_w - 1), view.bottom + 1};
    const double top = seen.top * tile_size, bottom = (seen.bottom + 1) * tile_size;
    for (int line = 0; line * lines_apart < bottom + swing; ++line)
        if ((line + 1) * lines_apart > top - swing)
            lay_line(map, seen, line, laid);
}
