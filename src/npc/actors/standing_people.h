#pragma once

#include "npc/actors/npc.h"

// People at their places, in the clothes that their record names.
class standing_person : public npc {
public:
    void on_create() override;
    void on_draw() const override;
};
