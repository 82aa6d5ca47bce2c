/*
 * A fixed set of instances shares out the map rows in view. At the end of a step an instance
 * settles which row it shows and, when that row is new to it, works out the thickness by column.
 * Drawing reads those values and cuts the row's strip out of the banks near it. The banks are
 * stored nowhere: corner, drift and variant follow from the box and the time alone, so that the
 * strips of different rows fit together.
 */
#include "worldgen/ground/swamp/ground_mist.h"

#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "world/room_time.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constexpr int rows_of_mist = 48;                  // enough for the widest view
constexpr int box_width = 300, box_height = 190;  // there is one bank in each box of this size
constexpr double knee = 10;                       // how high a strip reaches above the foot of its row

// Thick over water, thin on land, and in between near a shore.
double thickness_at(cell c)
{
    constexpr double on_land = 0.33;
    const cell_area around = area_of(c).grown(4);
    int wet = 0, all = 0;
    each_cell(around, [&](cell other) {
        wet += raid_map()->is_water(other);
        ++all;
    });
    // If a quarter of the cells around are water, this gives 0.33 + 0.67 * 0.25, about 0.5.
    return std::lerp(on_land, 1.0, double(wet) / all);
}

}

void create_ground_mist()
{
    for (int number = 0; number < rows_of_mist; ++number)
        create_as<ground_mist>(kind_by_name("ground_mist"), {}).number = number;
}

void ground_mist::on_end_step()
{
    const int first_row = std::max(cell_of(camera_view().top, tile_size), 0);
    // An instance keeps its row while that row stays within the 48 from first_row on. With
    // first_row 50, number 2 shows row 50 and number 1 shows row 97, since (1 + 48 - 2) % 48 is
    // 47.
    const int row = first_row + (number + rows_of_mist - first_row % rows_of_mist) % rows_of_mist;
    set_position({0, double(row * tile_size)});
    depth = -y();
    visible = settings_get(setting::fog_rain) && !is_indoors(position()) && y() < camera_view().bottom + 2 * tile_size;
    if (!visible || row == row_)
        return;
    row_ = row;
    thickness_.clear();
    for (int column = 0; column < raid_map()->grid_tile_w; ++column)
        thickness_.push_back(thickness_at({column, row}));
}

void ground_mist::on_draw() const
{
    const sprite_facts& bank = sprite_info("s_ground_mist");
    const double seconds = unpaused_milliseconds() / 1000;
    // A bank begins up to 90 pixels right of its box's edge and 60 below its top, so banks from
    // boxes to the left and above can reach into this row.
    const int right = cell_of(camera_view().right, box_width), lowest = cell_of(y(), box_height);
    each_cell({cell_of(camera_view().left, box_width) - 2, lowest - 1, right, lowest}, [&](cell box) {
        random_source looks = looks_of(box);
        const double aside = looks.real(90), below = looks.real(60), pace = looks.real(20, 35);
        const double drift = 26 * std::sin(seconds / pace + aside);
        draw_strip({std::floor(box.column * box_width + aside + drift), std::floor(box.row * box_height + below)},
            double(looks.whole(0, bank.frames - 1)));
    });
}

// In pieces so narrow that one doesn't see how their thickness changes.
void ground_mist::draw_strip(point corner, double variant) const
{
    constexpr double piece = 8;
    static const sprite_id picture("s_ground_mist");
    const sprite_facts& bank = sprite_info(picture);
    const rectangle view = camera_view();
    // Rows lie one tile_size apart, so where one strip ends the next begins, without gap or
    // overlap.
    const double top = std::max(y() - knee, corner.y), bottom = std::min(y() - knee + tile_size, corner.y + bank.height);
    if (top >= bottom || thickness_.empty())
        return;
    for (double left = 0; left < bank.width; left += piece) {
        // A column of 2.75 blends three quarters of the way from column 2 to column 3. The clamp
        // gives pieces beyond the map the thickness at its edge.
        const double x = corner.x + left, column = std::clamp(x / tile_size - 0.25, 0.0, double(thickness_.size()) - 1);
        const auto here = std::size_t(column), beside = std::min(here + 1, thickness_.size() - 1);
        if (x + piece > view.left && x < view.right)
            draw_sprite_part(picture, variant, left, top - corner.y, piece, bottom - top, {x, top}, 1, 1, white,
                std::lerp(thickness_[here], thickness_[beside], column - double(here)));
    }
}
