#pragma once
// The particles and sounds of a detonation.

#include "engine/audio/audio.h"
#include "engine/world/instance.h"

struct detonation_look;

// All kinds whose names begin with "grenade_effect_".
class grenade_effect : public instance {
public:
    enum timer : int { timer_end, timer_puff };

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;

private:
    const detonation_look* look_ = nullptr;
    int age_ = 0;
    sound_emitter hiss_;  // of a smoke grenade; it ends with the cloud
};
