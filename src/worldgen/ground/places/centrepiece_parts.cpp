/*
 * Turns a site into pictures, which are added to the caller's `parts` and not drawn here. Figures
 * are cut into cells, while both kinds of planting filter the places that `each_plant` offers. All
 * of them ask `is_bedding` about each cell or plant, so nothing is laid where the ground differs
 * from the site's.
 */
#include "worldgen/ground/places/centrepiece_parts.h"

#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"

#include <cmath>
#include <numbers>

using namespace worldgen;
using namespace centrepiece_sites;

// The right half mirrors the left one. Each cell shows its own part, so that the figure ends at kerbs.
void lay_figure(const map_generator& map, const site& where, sprite_id quarters, int figure, std::vector<laid_part>& parts)
{
    each_cell_around(where.middle, [&](cell c) {
        if (!is_bedding(map, c, where.below))
            return;
        const int across = c.column - where.middle.column, down = c.row - where.middle.row;
        const bool is_near = down >= 0, is_right = across >= 0;
        // Columns count inwards from either side: -6 and 5 both take the outermost strip, -1 and 0
        // the innermost. Rows start again at 0 in the near quarter, which is the odd frame of the
        // figure's two. A mirrored part extends to the left of its origin, hence the extra tile in
        // its position.
        const double left = (is_right ? half_width - 1 - across : across + half_width) * tile_size,
                     top = (is_near ? down : down + half_height) * tile_size;
        parts.push_back({quarters, double(2 * figure + is_near), left, top, tile_size, tile_size,
            c.corner() + where.shift + point{is_right ? double(tile_size) : 0, 0}, is_right ? -1.0 : 1.0});
    });
}

void lay_field(
    const map_generator& map, const site& where, const plants_of_a_field& plants, std::vector<laid_part>& parts, double size)
{
    constexpr point whole_field{92, 70};
    constexpr double heart = 0.6, edge = 0.86, ragged = 0.35;
    constexpr double half_a_path = 0.15;              // people have trodden one through the fields of the forest
    constexpr int in_the_heart = 96, around_it = 78;  // percent
    random_source looks = looks_of(where.middle);
    each_plant(plants, where.middle.corner(), whole_field * size, looks, [&](point place, point aside, int frame) {
        const double out = std::hypot(aside.x, aside.y) + ragged * meander(place * 2.2);
        const bool is_trodden =
            map.area == area_id::forest && std::abs(aside.y + 0.35 * aside.x + 0.12 * std::sin(5 * aside.x)) < half_a_path;
        // Drawn for every place, even one that is then dropped, so that a path or a kerb does not
        // change the luck of the plants after it.
        const bool stands = looks.chance(out < heart ? in_the_heart : around_it);
        if (out < edge && stands && !is_trodden && is_bedding(map, cell_at(place), where.below))
            parts.push_back(whole_picture(plants.picture, frame, place, plants.tint));
    });
}

void let_plants_in(
    const map_generator& map, const site& where, const plants_of_a_field& plants, std::vector<laid_part>& parts, double border)
{
    constexpr point reach{104, 86};
    constexpr double ragged = 0.5;
    random_source looks = looks_of(where.middle + cell{0, 1});
    const double side = looks.real(0, 2 * std::numbers::pi);
    each_plant(plants, where.middle.corner(), reach, looks, [&](point place, point aside, int frame) {
        // How far the plant lies towards the chosen side, as a share of `reach`. With `side` at 0
        // and no meander, a border of 0.16 lets plants begin 0.16 * 104, about 17 px, right of the
        // middle.
        const double to_the_side = aside.x * std::cos(side) + aside.y * std::sin(side) + ragged * meander(place * 1.6);
        if (to_the_side > border && std::hypot(aside.x, aside.y) < 1 && is_bedding(map, cell_at(place), where.below))
            parts.push_back(whole_picture(plants.picture, frame, place, plants.tint));
    });
}
