#include "npc/actors/gait.h"

#include "engine/world/instance.h"

bool walks_backwards(const instance& who)
{
    constexpr double clearly = 0.2;  // px to the side; somebody who walks up or down may face either side
    return (who.x() - who.previous_position().x) * who.x_scale() < -clearly;
}

bool is_lowered(const instance& who, sprite_id idle) { return who.frame >= (who.sprite() == idle ? 2 : 3); }
