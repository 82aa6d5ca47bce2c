/*
 * Plays a sound more quietly the farther away it is; without a local player it returns an empty
 * voice.
 */
#include "environment/sound/positional_sound.h"

#include "player/player.h"

voice sound_at_position(asset_id sound, point place, bool loop, double maximum, double minimum)
{
    constexpr double priority = 15;
    const player* listener = local_player();
    if (!listener)
        return {};
    // With minimum 100 and maximum 500, 50 px count as 100: volume 0.8.
    const double far = std::min(std::max(distance(place, listener->position()), minimum), maximum);
    return play_sound(sound, priority, loop, 1 - far / maximum);
}
