/*
 * Railway lines run across the land from left to right, and their sleepers and rails are added as
 * small pictures to the list the caller passes in. Each line's height comes from its number and x
 * alone, so a line keeps its course whatever the view. Every piece is then tested at its own
 * point, which leaves gaps and ends in a line.
 */
#include "worldgen/ground/wild/field_railways.h"

#include "worldgen/ground/centrepieces.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"

#include <cmath>

using namespace worldgen;

namespace {

constexpr double lines_apart = 430, swing = 36;

double height_of(int line, double x)
{
    // Each line samples the noise elsewhere, or all would bend alike.
    const double shift = 31.0 * line;
    return std::round((line + 0.5) * lines_apart + swing * meander({x * 0.12 + shift, shift}));
}

// Rails end in the shade of thickets, and before yards, ways and large figures on the ground.
bool shows_at(const map_generator& map, int line, point at)
{
    constexpr double closed_over = 0.5, shady = 0.02;
    const cell c = cell_at(at);
    return meander({at.x * 0.3, line * 57.0}) < closed_over && openness_at(at) > thicket_below - shady && is_natural_soil(map, c)
        && ground_shown_on(map, c).is_wild && map.is_walkable(c.column, c.row) && !lies_in_a_centrepiece(map, c);
}

}

void add_field_railways(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    static const sprite_id rails("s_floor_field_rails");
    constexpr int sleepers = 6, piece = 4, sleepers_apart = 8;  // frames, then px
    constexpr double rotten = 12;                               // percent
    const int left = (view.left - 1) * tile_size, right = (view.right + 2) * tile_size, top = (view.top - 1) * tile_size,
              bottom = (view.bottom + 2) * tile_size;
    // Starts a line early, as bends shift lines up or down; surplus pieces are dropped below.
    // Sleepers go first, so that rails come later in the list.
    for (int line = cell_of(top - swing, int(lines_apart)) - 1; line * lines_apart < bottom + swing; ++line)
        for (const bool are_rails : {false, true})
            for (int x = left; x < right; x += are_rails ? piece : sleepers_apart) {
                const point at{double(x), height_of(line, x)};
                if (at.y < top || at.y > bottom || !shows_at(map, line, at))
                    continue;
                random_source looks = looks_of({x, line});
                // Sleepers have frames 0 to 5, rails 6 and 7.
                const double frame = double(are_rails ? sleepers + looks.whole(0, 1) : looks.whole(0, sleepers - 1));
                if (are_rails || !looks.chance(rotten))
                    laid.push_back({rails, frame, at});
            }
}
