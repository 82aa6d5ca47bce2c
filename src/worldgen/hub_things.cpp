/*
 * Moves the door's picture one frame a step towards open while a player is within 64 pixels of its
 * threshold, and towards shut otherwise.
 */
#include "worldgen/hub_things.h"

#include "engine/sprites.h"

#include <algorithm>

void hub_main_door::on_step()
{
    static constinit kind_ref player{"player"};
    constexpr double near = 64;
    const sprite_facts& picture = sprite_info(sprite());
    const point threshold{x() + picture.width / 2.0, y()};
    const instance* who = nearest(player, threshold);
    const bool open = who && distance(who->position(), threshold) < near;
    frame = std::clamp(frame + (open ? 1 : -1), 0.0, picture.frames - 1.0);
}
