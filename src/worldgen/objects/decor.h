#pragma once

#include "engine/world/instance.h"

// A piece of scenery. Its frame and whether it is mirrored are drawn at random once it has its place.
class decor : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;

private:
    bool has_looks_ = false;
};
