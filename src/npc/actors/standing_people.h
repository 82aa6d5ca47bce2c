#pragma once

#include "engine/world/instance.h"

// People at their places, in the clothes that their record names.
class standing_person : public instance {
public:
    void on_create() override;
    void on_draw() const override;
};
