#include "npc/actors/solid_movement.h"

#include "engine/space/collision.h"
#include "engine/world/rooms.h"
#include "world/families.h"

namespace {

constexpr point across{1, 0}, down{0, 1};

// When a step of `reach` along the axis would end in a wall, walks up to the wall in whole pixels and stops there.
void approach(instance& mover, point axis, double& speed, double reach, const kind_filter& walls)
{
    if (speed == 0 || !overlap_at(mover, mover.position() + axis * reach, walls))
        return;
    const point pixel = axis * (speed > 0 ? 1 : -1);
    for (double left = std::abs(speed); left > 0 && !overlap_at(mover, mover.position() + pixel, walls); --left)
        mover.move_by(pixel);
    speed = 0;
}

}

void collision(instance& mover, double& hspd, double& vspd)
{
    // Both families are searched at once, which is quicker for a mover in the open.
    const kind_filter walls{family::solid, family::solid_can_see};
    const auto is_free = [&](point step) { return step == point{} || !overlap_at(mover, mover.position() + step, walls); };
    bool free_across = is_free(across * hspd);
    if (!free_across || !is_free(down * vspd)) {
        approach(mover, across, hspd, hspd, walls);
        approach(mover, down, vspd, vspd, walls);
        free_across = is_free(across * hspd);
    }
    if (free_across)
        mover.move_by(across * hspd);
    if (is_free(down * vspd))
        mover.move_by(down * vspd);
    if (mover.x() < 0 || mover.x() > room_width() || mover.y() < 0 || mover.y() > room_height())
        mover.set_position(mover.previous_position());
}

void collision_guy_hub(instance& mover, double& hspd, double& vspd)
{
    approach(mover, across, hspd, std::ceil(hspd), family::solid);
    mover.move_by(across * hspd);
    approach(mover, down, vspd, std::ceil(vspd), family::solid);
    mover.move_by(down * vspd);
}

bool instance_line_of_sight(point from, const instance& target)
{
    return target.is_active() && !blocked(from, target.position(), family::solid);
}

bool instance_line_of_sight(point from, instance_id target)
{
    const instance* const found = find_instance(target);
    return found && instance_line_of_sight(from, *found);
}
