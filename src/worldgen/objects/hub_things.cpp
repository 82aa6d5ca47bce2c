/*
 * Sets the frames of the sign and the door by hand, from the distance between the nearest player
 * and the middle of the sprite's width.
 */
#include "worldgen/objects/hub_things.h"

#include "engine/graphics/sprites.h"
#include "world/families.h"

#include <algorithm>

namespace {

bool somebody_below(const instance& thing, double reach, double above_its_foot = 0)
{
    const point foot{thing.x() + sprite_info(thing.sprite()).width / 2.0, thing.y() - above_its_foot};
    const instance* who = nearest(family::player, foot);
    return who && distance(who->position(), foot) < reach;
}

double last_frame(const instance& thing) { return sprite_info(thing.sprite()).frames - 1; }

}

void hub_exit_sign::on_step() { frame = somebody_below(*this, 48) ? std::min(frame + 0.75, last_frame(*this)) : 0; }

void hub_main_door::on_step()
{
    depth = -5000;
    // Unlike the sign, which drops to frame 0 at once, the door runs back a frame at a time, so a
    // player who returns halfway reverses it from there.
    frame = std::clamp(frame + (somebody_below(*this, 64, 16) ? 1 : -1), 0.0, last_frame(*this));
}
