#pragma once

#include "engine/instance.h"

// A piece of scenery. Which of its pictures it shows, and to which side, is drawn by lot when it has its place.
class decor : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;

private:
    bool has_looks_ = false;
};
