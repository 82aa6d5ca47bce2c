#pragma once

#include "engine/world/instance.h"

// Made with every hub. While the slot's prologue is still to be played, it hides the hub and leaves for the prologue's map.
class jump_to_prologue : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_gui_end() const override;
};
