/*
 * The radio set syncs the speakers shortly after its creation and then checks every 15 frames
 * whether the track has ended. The speakers hold the audible voices and join the broadcast at the
 * position they are given.
 */
#include "environment/sound/radio_objects.h"

#include "environment/sound/radio.h"

namespace {

constexpr int frames_between_checks = 15;

}

void radio_hub::on_create()
{
    depth = -y();
    set_frame_speed(0);
    set_timer(timer_sync, 1);
    set_timer(timer_track_end, frames_between_checks);
}

void radio_hub::on_timer(int number)
{
    if (number == timer_sync)
        return radio_hub_sync();
    radio_check_track_end();
    set_timer(timer_track_end, frames_between_checks);
}

void radio_speaker_play_music::on_create()
{
    depth = -y();
    emitter_music.move(position());
}

void radio_speaker_play_music::join_broadcast(asset_id sound, double seconds)
{
    const radio_state& radio = radio_struct();
    // The volume is set before the early return, so switching or turning the knob reaches a
    // playing speaker without restarting it. Off means volume 0, not a stopped voice.
    emitter_music.set_gain(radio.on ? radio.volume : 0);
    if (is_playing(track_instance) && prev_track == sound)
        return set_voice_loop(track_instance, radio.loop_track);
    stop_sound(track_instance);
    prev_track = sound;
    if (!sound_exists(sound))
        return;
    track_instance = play_sound(sound, radio_priority, radio.loop_track, 1, 1, &emitter_music);
    if (seconds > 0)
        set_voice_position(track_instance, seconds);
}
