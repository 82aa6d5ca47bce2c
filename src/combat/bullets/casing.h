#pragma once
// Spent casings. They hop once, lie for ten seconds and then stay on the ground as decals.

#include "engine/world/instance.h"

class bullet_shell : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
    void on_step() override;
    void on_destroy() override;

    double stop_y = 0;       // where it meets the ground
    bool audio_can = false;  // only the player's are heard

private:
    bool has_bounced_ = false;
};

// Ends the bullets and casings outside the active area and sets off the grenades there, but not the mines, before that part of
// the raid is put to sleep. Otherwise bullets would hang in the air and fly on when the player returns, and grenades would wait
// with lit fuses.
void combat_before_cull(const rectangle& active_area);
