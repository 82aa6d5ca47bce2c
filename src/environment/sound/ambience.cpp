#include "environment/sound/ambience.h"

#include "core/log.h"
#include "core/random.h"
#include "core/text.h"
#include "engine/audio/audio.h"
#include "world/location.h"

void sound_controller::on_create()
{
    if (!is_in_hub())
        NOT_BUILT("rain, wind and beasts that are heard");
}

void sound_controller::on_step()
{
    constexpr double behind_all_else = 2, in_front = 10, drips_in_percent = 0.5;
    if (game_is_paused())
        return;
    const asset_id hum = sound_by_name("snd_bunker_loop1");
    if (!is_inside_bunker())
        return stop_sound(hum);
    if (!is_playing(hum))
        play_sound(hum, behind_all_else);
    if (cosmetic_random().chance(drips_in_percent))
        play_sound(sound_by_name("snd_drip" + to_text(cosmetic_random().whole(1, 5))), in_front);
}
