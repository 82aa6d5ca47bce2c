#include "player/camera.h"

#include "core/log.h"
#include "engine/world/camera.h"
#include "engine/world/rooms.h"
#include "player/local_player.h"
#include "world/location.h"

#include <algorithm>

namespace {

constexpr double width = 480, height = 270;
constexpr double bunker_bottom = 1114;  // the view shows the bunker or the yard before it, never both
constexpr rectangle yard{384, 1130, 976, 0};

}

point wanted_by(const instance& camera);
void player_camera::list_fields(field_table&) {}
void player_camera::on_timer(int) {}
player_camera* the_camera() { return first_as<player_camera>(kind_by_name("camera")); }
void camera_set_mode(camera_mode) {}
bool camera_mode_is(camera_mode mode) { return mode == camera_mode::player; }
void camera_jump_to_player() {}
void camera_shake(double, double) {}

void player_camera::on_create()
{
    NOT_BUILT("a camera that looks ahead");
    player_follow_local(*this);
    const point corner = wanted_by(*this);
    set_camera(corner.x, corner.y, width, height);
}

void player_camera::on_end_step()
{
    if (!player_exists_local())
        return;
    player_follow_local(*this);
    const point now{camera_view().left, camera_view().top}, way = wanted_by(*this) - now;
    const point next = std::hypot(way.x, way.y) > 400 ? wanted_by(*this) : now + way * 0.2;
    move_camera(next.x, next.y);
}

point wanted_by(const instance& camera)
{
    point corner{std::clamp(camera.x() - width / 2, 0.0, std::max(0.0, room_width() - width)),
        std::clamp(camera.y() - height / 2, 0.0, std::max(0.0, room_height() - height))};
    if (!is_in_hub())
        return corner;
    if (is_inside_bunker())
        corner.y = std::min(corner.y, bunker_bottom - height);
    else
        corner = {std::clamp(corner.x, yard.left, yard.right - width), std::max(corner.y, yard.top)};
    return corner;
}
