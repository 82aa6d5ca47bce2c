#pragma once

#include "engine/world/instance.h"

// Covers a raid until its map is built and the player goes on.
class loading_map : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
    void on_step() override;
    void on_draw() const override {}
    void on_gui_draw() const override;

private:
    void draw_progress(int state) const;
    void draw_tip() const;
    void draw_prompt() const;

    double alpha_screen_ = 1;  // of the black that fades at last
    bool enter_raid_event_performed_ = false;
    std::size_t tip_ = 0;
};
