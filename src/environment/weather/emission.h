#pragma once
// The blowout that may strike once in a raid: crows, flashes, a purple storm with shock waves, and radioactive rain afterwards.

#include "engine/world/instance.h"

// It goes through the states 1 to 22; these are the ones that others ask for.
constexpr int emission_state_crows = 1, emission_state_first_flash = 8, emission_state_calm = 16, emission_state_streaks = 18,
              emission_state_storm = 19, emission_state_waves = 20, emission_state_last = 22;

struct emission_tint {
    double brightness = 0, contrast = 0, red = 1, green = 1, blue = 1;
};

struct emission_state {
    int state_emission_now = 0;  // 0: none runs
    bool is_emission_now = false;
    int emission_timer_now = 0;                                        // frames since the state began
    bool emission_make_npc_die = false;                                // once the emission is over, every NPC outdoors dies
    int emission_hitbox_timer_now = 0, emission_hitbox_timer_max = 0;  // towards the next shock wave
};
emission_state& emission();

void emission_arm_roll();  // called when the raid begins: 14, 18 or 20 minutes later, chance decides if there is an emission
bool emission_start();     // false outside a raid, and while one runs

int emission_timer(int state);  // the length of that state in frames
double emission_progress();     // of the present state, 0 to 1
bool emission_has_shader();
emission_tint emission_tint_now();

// The timers of the `meteo_controller`.
void emission_roll();
void emission_next_state();

constexpr double emission_wave_height = 390;  // 60 px more than the view, above and below

// A shock wave, running across the view from the left.
class emission_hitbox : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
    void on_step() override;

    double hspd = 0;
    bool player_hitted = false;
};
