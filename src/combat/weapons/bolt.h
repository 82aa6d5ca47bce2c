#pragma once
// Bolts, thrown without limit to find anomalies.

#include "engine/world/instance.h"

bool player_action_throw_bolt();         // towards the local player's aim point
void player_action_throw_bolt_spawer();  // the same after a countdown, for gamepads

class bolt : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int) override;
    void on_step() override;
    void on_draw() const override;

    double dir = 0, spd = 0;
    double hspd = 0, vspd = 0;
    double frizione = 0.05;  // speed lost each frame

private:
    double spin_ = 0;  // of the sprite alone: the mask doesn't turn
};

// Shows where the stick points until the bolt is thrown.
class bolt_throw_on_gamepad : public instance {
public:
    void on_step() override;
    void on_draw() const override;

private:
    static constexpr int frames = 45;
    int frames_left_ = frames;
};
