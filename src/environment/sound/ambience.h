#pragma once

#include "engine/world/instance.h"

// What is heard of the place itself.
class sound_controller : public instance {
public:
    void on_create() override;
    void on_step() override;
};
