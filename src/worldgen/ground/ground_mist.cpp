#include "worldgen/ground/ground_mist.h"

#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "world/room_time.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"

#include <cmath>

using namespace worldgen;

namespace {

constexpr int rows_of_mist = 48;  // enough for the widest view
constexpr int wisps_apart = 150;

// From 0 to 1. Banks of mist are some views wide and wander slowly.
double thickness_at(point place, double seconds)
{
    const double banks =
        std::sin(place.x / 170 + std::sin(place.y / 130) * 1.7 + seconds / 23) + std::sin(place.y / 90 + place.x / 410);
    return std::clamp(0.6 + 0.3 * banks, 0.0, 1.0);
}

}

void create_ground_mist()
{
    for (int number = 0; number < rows_of_mist; ++number)
        create_as<ground_mist>(kind_by_name("ground_mist"), 0, 0).number = number;
}

void ground_mist::on_end_step()
{
    const int first_row = std::max(cell_of(camera_view().top, tile_size), 0);
    const int row = first_row + (number + rows_of_mist - first_row % rows_of_mist) % rows_of_mist;
    set_position({0, double(row * tile_size)});
    depth = -y();
    visible = settings_get(setting::fog_rain) && !is_indoors(position()) && y() < camera_view().bottom + 2 * tile_size;
}

void ground_mist::on_draw() const
{
    const sprite_id wisp("s_ground_mist");
    const int row = cell_of(y(), tile_size), variants = sprite_info(wisp).frames;
    const double seconds = unpaused_milliseconds() / 1000;
    const double drift = std::floor(row * 67 + seconds * (2 + row % 3));
    const rectangle view = camera_view();
    const int last = cell_of(view.right - drift, wisps_apart);
    for (int place = cell_of(view.left - sprite_info(wisp).width - drift, wisps_apart) + 1; place <= last; ++place) {
        const double left = place * wisps_apart + drift;
        draw_sprite(wisp, std::abs(place + row * 3) % variants, left, y(), 1, 1, 0, white, thickness_at({left, y()}, seconds));
    }
}
