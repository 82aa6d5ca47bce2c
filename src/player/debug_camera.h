#pragma once

#include "engine/world/instance.h"

// For developers: a view of the whole map that the movement keys move and the wheel zooms. The game's camera rests meanwhile.
class camera_test : public instance {
public:
    void on_create() override;
    void on_step() override;
    void on_draw() const override {}
    void on_destroy() override;

private:
    double width_ = 3840;
};
