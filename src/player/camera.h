#pragma once

#include "engine/world/instance.h"

// Keeps the view on the player, inside the room.
class player_camera : public instance {
public:
    void on_create() override;
    void on_end_step() override;

private:
    point wanted() const;  // the view's corner
};
