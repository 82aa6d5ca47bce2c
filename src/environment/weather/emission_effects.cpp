/*
 * Turns the state and progress of an emission into one frame of crows, streaks, thunder and shock
 * waves around the camera. emission_effects_step picks the effects by state number, and the
 * countdown to the next wave is kept in the shared emission_state. emission_effects_silence stops
 * the long sounds and leaves a mark in under_a_roof, by which the sweep sound is later picked up
 * in the middle.
 */
#include "environment/weather/emission_effects.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "engine/audio/audio.h"
#include "engine/audio/kept_sounds.h"
#include "engine/world/camera.h"
#include "environment/effects/particle_registry.h"
#include "environment/sound/sound_tables.h"

#include <utility>

namespace {

constinit kind_ref shock_wave{"emission_hitbox"};

constexpr double beyond_view = 60;
constexpr int emission_hitbox_timer_def_min = 720, emission_hitbox_timer_def_max = 1200;
constexpr int frames_between_thunders = 180;
constexpr const char* thunders[] = {"snd_thunder_5", "snd_thunder_6", "snd_thunder_7", "snd_thunder4", "snd_thunder_emission"};
constexpr double bird_priority = 14, thunder_priority = 18, rumble_priority = 19, blast_priority = 20, sweep_priority = 21;
room_state<bool> under_a_roof;

rectangle band_left_of_view()
{
    // A strip 60 px wide just outside the view, and 60 px taller at both ends, so that what is
    // created here drifts in unseen.
    const rectangle view = camera_view();
    return {view.left - beyond_view, view.top - beyond_view, view.left, view.bottom + beyond_view};
}

// The sweep sound must end as the wave comes, so it starts when as many frames are left as it lasts. Whoever steps out of a
// house later than that hears the rest of it.
void sweep_towards_wave(int frames_left)
{
    const asset_id sweep = sound_by_name("snd_sweep_long_1");
    const long frames = std::lround(sound_length(sweep) * frames_a_second);
    // Reading the mark also clears it, so the sound is resumed in one frame only and not started
    // anew in each.
    const bool steps_out = std::exchange(*under_a_roof, false);
    // With a sound of 300 frames and 120 left, it starts 180 frames in. When exactly 300 are left,
    // it starts at the beginning.
    if (frames_left == frames || (steps_out && frames_left < frames))
        set_voice_position(play_sound(sweep, sweep_priority), double(frames - frames_left) / frames_a_second);
}

void scare_crows(double progress)
{
    random_source& random = cosmetic_random();
    // Squaring makes the crows rare at first: at half the progress the chance is 25 percent,
    // halved again by the second roll.
    if (random.chance(progress * progress * 100) && random.chance(50))
        burst_particles(particle_slot::crows, band_left_of_view(), 1);
    if (!random.chance(progress * 9))
        return;
    const bool wings = random.chance(35) && random.chance(50);
    play_sound(any_sound_of(numbered_sounds(wings ? "snd_bird_fly" : "snd_crow", 5)), bird_priority);
}

void send_wave()
{
    constexpr double between_clouds = 35, wave_depth = -6000, wave_speed = 8;
    const rectangle band = band_left_of_view();
    play_sound(sound_by_name("snd_explosive_emp"), blast_priority);
    // Twelve clouds, at 0 to 385 px, cover the height of the wave's hitbox.
    for (double down = 0; down < emission_wave_height; down += between_clouds)
        create_particle(particle_slot::emission_front, {band.left, band.top + down});
    auto& wave = create_as<emission_hitbox>(shock_wave, {band.left, band.top});
    wave.depth = wave_depth;
    // The speed must be set here, as a new hitbox has 0 and would stand still outside the view.
    wave.hspd = wave_speed;
}

void count_towards_wave(emission_state& state)
{
    // The maximum is 0 in a new room, so the first frame of the waves sends one at once. That is
    // the wave for which the storm state has already played the sweep.
    if (++state.emission_hitbox_timer_now < state.emission_hitbox_timer_max)
        return sweep_towards_wave(state.emission_hitbox_timer_max - state.emission_hitbox_timer_now);
    state.emission_hitbox_timer_now = 0;
    // Drawn anew after each wave: 720 to 1200 frames, or 12 to 20 seconds at 60 a second.
    state.emission_hitbox_timer_max =
        static_cast<int>(game_random().whole(emission_hitbox_timer_def_min, emission_hitbox_timer_def_max));
    send_wave();
}

void storm(int frames_passed)
{
    burst_particles(particle_slot::emission_streaks, band_left_of_view(), 1);
    if (frames_passed % frames_between_thunders == 0)
        play_sound(sound_by_name(*cosmetic_random().pick(thunders)), thunder_priority);
}

}

void emission_effects_step()
{
    emission_state& state = emission();
    const int now = state.state_emission_now;
    // These two are asked for in every frame, so they come back by themselves after
    // emission_effects_silence has stopped them.
    if (now >= emission_state_first_flash)
        keep_sound_playing(sound_by_name("snd_rumble_long"), rumble_priority);
    if (now >= emission_state_waves)
        keep_sound_playing(sound_by_name("snd_wind_fast"), rumble_priority);
    switch (now) {
    case emission_state_crows: return scare_crows(emission_progress());
    case emission_state_streaks:
        // The chance grows from 0 to 100 percent, which leads smoothly into the storm with its
        // streaks in every frame.
        if (cosmetic_random().chance(emission_progress() * 100))
            burst_particles(particle_slot::emission_streaks, band_left_of_view(), 1);
        return;
    case emission_state_storm:
        storm(state.emission_timer_now);
        // The frames left of this state are the frames until the first wave.
        return sweep_towards_wave(emission_timer(now) - state.emission_timer_now);
    case emission_state_waves:
        storm(state.emission_timer_now);
        // Set again in each frame of the waves, and not cleared here when they end.
        state.emission_make_npc_die = true;
        return count_towards_wave(state);
    }
}

void emission_effects_silence()
{
    *under_a_roof = true;
    // The mark set above matters for the sweep only, which has to end together with a wave. The
    // other two may start again at any point.
    for (const char* sound : {"snd_rumble_long", "snd_wind_fast", "snd_sweep_long_1"})
        stop_sound(sound_by_name(sound));
}
