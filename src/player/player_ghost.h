#pragma once
// Shows the player faintly through a roof or a tank that would hide them. The crowns of trees thin out by themselves.

#include "engine/world/instance.h"

#include <vector>

class player;

class player_ghost : public instance {
public:
    void on_create() override;
    void on_end_step() override;
    void on_draw() const override;

private:
    bool is_covered(const player& who);

    std::vector<int> pieces_;
};
