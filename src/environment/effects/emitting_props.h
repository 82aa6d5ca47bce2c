/*
 * Adds effects to plain scenery by overriding the events of decor. Classes with a lasting sound
 * derive from sounding_decor and call loop_sound once they are created; the others need just their
 * own events.
 */
#pragma once
// Scenery that burns, smokes, buzzes or shines.

#include "engine/audio/audio.h"
#include "engine/effects/particles.h"
#include "worldgen/objects/decor.h"

// Scenery with a sound that goes on for as long as it stands.
class sounding_decor : public decor {
public:
    void on_timer(int number) override;

protected:
    void loop_sound(const char* sound, point place, falloff reach, int in_frames);

private:
    // Derived classes share this range of timers, so one of their own must have another number.
    static constexpr int timer_sound = first_free_timer;
    asset_id sound_;
    // A member, as play_sound is given its address.
    sound_emitter emitter_;
};

class burning_barrel : public sounding_decor {
public:
    void on_create() override;
    void on_step() override;
    void on_destroy() override;

private:
    // Kept so that on_destroy can end the light.
    instance_id fire_light_;
};

class wrecked_helicopter : public decor {
public:
    void on_step() override;
};

class fly_swarm : public sounding_decor {
public:
    void on_create() override;
    void on_step() override;

private:
    particle_type fly_;
    particle_system flies_{-15910};
};

class wall_lamp : public decor {
public:
    void on_create() override;
};

class street_lamp : public decor {
public:
    void on_create() override;
};
