#pragma once

#include "engine/world/instance.h"

// The object behind player/input/gamepad.h. There is one from the boot screen on, awake in every room and while the game is
// paused.
class gamepad : public instance {
public:
    void on_create() override;
    void on_begin_step() override;
    void on_end_step() override;
    void on_timer(int) override;
};
