/*
 * Draws banks of mist that people can wade through. Each bank is cut into strips, one for each row
 * of cells, and each strip is an instance with the depth of its row. In on_end_step the strips
 * spread over the rows in view, and in on_draw each works out the same banks and draws only its
 * own slice.
 */
#include "worldgen/ground/ground_mist.h"

#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "world/room_time.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constexpr int rows_of_mist = 48;  // enough for the widest view
constexpr int box_width = 300, box_height = 190;  // there is one bank in each box of this size
constexpr double knee = 10;                              // how high a strip reaches above the foot of its row

// From 0 to 1: thick over water, thin on land.
double thickness_at(point corner, const sprite_facts& bank)
{
    // Looks at 5 by 3 points inside the bank. With none over water the result is 0.3, with 8 it is
    // 0.94, and from 9 on it is held at 1.
    constexpr int across = 6, down = 4;
    constexpr double on_land = 0.3;
    int wet = 0;
    for (int i = 1; i < across; ++i)
        for (int j = 1; j < down; ++j) {
            const cell under = cell_at(corner + point{double(bank.width * i / across), double(bank.height * j / down)});
            wet += raid_map()->is_water(under.column, under.row);
        }
    return std::min(1.0, on_land + 1.2 * wet / ((across - 1) * (down - 1)));
}

}

// The numbers run from 0 to 47 without gaps, as each strip finds its row by its number.
void create_ground_mist()
{
    for (int number = 0; number < rows_of_mist; ++number)
        create_as<ground_mist>(kind_by_name("ground_mist"), 0, 0).number = number;
}

void ground_mist::on_end_step()
{
    const int first_row = std::max(cell_of(camera_view().top, tile_size), 0);
    // A strip stays on its row while that is in reach, then jumps by 48 rows. With first_row 50,
    // number 2 takes row 50, number 3 row 51 and number 0 row 96.
    const int row = first_row + (number + rows_of_mist - first_row % rows_of_mist) % rows_of_mist;
    set_position({0, double(row * tile_size)});
    depth = -y();
    visible = settings_get(setting::fog_rain) && !is_indoors(position()) && y() < camera_view().bottom + 2 * tile_size;
}

void ground_mist::on_draw() const
{
    const sprite_id picture("s_ground_mist");
    const sprite_facts& bank = sprite_info(picture);
    const double seconds = unpaused_milliseconds() / 1000, strip_top = y() - knee;
    const rectangle view = camera_view();
    const auto draw_bank = [&](cell box) {
        random_source looks = looks_of(box);
        const double aside = looks.real(90), below = looks.real(60), pace = looks.real(20, 35);
        const double drift = 26 * std::sin(seconds / pace + aside);
        // Whole pixels, and the same random draws in the same order for each strip, make the
        // slices of a bank meet without seams.
        const point corner{std::floor(box.column * box_width + aside + drift), std::floor(box.row * box_height + below)};
        // If the bank begins at 205, a strip from 190 starts drawing at 205 with the top of the
        // picture, and one from 222 skips its first 17 lines.
        const double top = std::max(strip_top, corner.y), bottom = std::min(strip_top + tile_size, corner.y + bank.height);
        if (top < bottom && corner.x < view.right && corner.x + bank.width > view.left)
            draw_sprite_part(picture, double(looks.whole(0, bank.frames - 1)), 0, top - corner.y, bank.width, bottom - top, corner.x,
                top, 1, 1, white, thickness_at(corner, bank));
    };
    // Banks are shifted right and down from their boxes, so the search starts two boxes to the
    // left and one above.
    const int lowest = cell_of(strip_top + tile_size, box_height);
    each_cell({cell_of(view.left, box_width) - 2, lowest - 1, cell_of(view.right, box_width), lowest}, draw_bank);
}
