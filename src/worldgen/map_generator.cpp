#include "worldgen/map_generator.h"

#include "core/log.h"
#include "engine/graphics/presentation.h"
#include "engine/input/input.h"
#include "engine/world/rooms.h"
#include "foundation/save_database.h"
#include "player/local_player.h"
#include "world/location.h"
#include "world/room_services.h"

namespace {

constexpr double map_side = 300 * 16;
constexpr int frames_a_step = 3;

}

void map_generator::on_create()
{
    NOT_BUILT("maps: raids lead to an empty plain");
    area = area_id(db_read_ext("raid", "Map", "Map id", static_cast<int>(area_id::forest)).whole());
    set_map_now(area);
    set_room_size(map_side, map_side);
    set_background(rgb(46, 54, 40));
    create_draw_layers();
    create(kind_by_name("loading_map"), 0, 0, -9999);
    player_create({map_side / 2, map_side / 2});
    create_on("layer_draw_inv_hud", kind_by_name("controller"), 0, 0);
    create_on("layer_light", kind_by_name("light_controller"), 0, 0);
    create(kind_by_name("camera"), map_side / 2, map_side / 2);
    create_on("layer_mouse", kind_by_name("mouse"), 0, 0);
}

void map_generator::on_step()
{
    if (state < waiting_for_player) {
        if (++pause_ == frames_a_step) {
            pause_ = 0;
            ++state;
        }
    } else if (state == waiting_for_player && (area == area_id::prologue || any_input_released())) {
        state = playable;
        set_controller_timer(timer_raid_culling, 1);
    }
}

map_generator* raid_map() { return dynamic_cast<map_generator*>(first(kind_by_name("map_generator"), who::asleep_too)); }

bool raid_is_playable()
{
    const map_generator* raid = raid_map();
    return raid && raid->state == map_generator::playable;
}

bool check_position_free(double x, double y)
{
    return !raid_map() || this_room().grid_motion.get(cell_of(x, 16), cell_of(y, 16)) == 0;
}
