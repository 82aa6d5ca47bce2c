/*
 * Draws a half-transparent black shadow a little below a walker's position, with an animated ring
 * over it in shallow water; both fade with the walker's alpha.
 */
#include "environment/light/walkers_shadow.h"

#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "worldgen/ground/shallow_water.h"

void draw_walkers_shadow(const instance& who)
{
    static const sprite_id shadow("s_shadow"), ring("s_wading_ring");
    constexpr double feet = 8;
    constexpr int frames_a_ring = 12;
    if (who.alpha <= 0)
        return;
    const point at = who.position() + point{0, feet};
    draw_sprite(shadow, 0, at, 1, 1, 0, black, 0.5 * who.alpha);
    // If the ring had 4 pictures, frame 60 would give 60 / 12 = 5, so picture 1.
    if (is_shallow_water(at))  // so that one sees that it is
        draw_sprite(ring, int(frame_number() / frames_a_ring) % sprite_info(ring).frames, at, 1, 1, 0, white, who.alpha);
}
