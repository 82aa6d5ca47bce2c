#pragma once

#include "engine/world/instance.h"

// Shows the warnings about saves, settings and mods, one after the other, at the top of the screen and over everything else. The
// box survives a change of room and also runs in the pause, because the game saves just before these.
class warning_box : public instance {
public:
    static constexpr int frames_to_read = 360;

    void on_step() override;
    void on_gui_end() const override;

private:
    std::string shown_;
    int frames_shown_ = 0;
};
