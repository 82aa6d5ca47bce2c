#pragma once
// Shows the player through a roof or a tank that would hide them: as a dark figure with an edge in the colour of the scarf.
// The crowns of trees thin out by themselves.

#include "engine/graphics/surfaces.h"
#include "engine/world/instance.h"
#include "engine/world/scenery.h"

#include <vector>

class player;

class player_ghost : public instance {
public:
    void on_create() override;
    void on_end_step() override;
    void on_draw() const override;

private:
    bool is_covered(const player& who);
    void paint(const player& who, const rectangle& area) const;

    std::vector<scenery_piece> covers_;            // what hides the player, or did so last
    mutable owned_surface figure_, bare_, ghost_;  // the player, where nothing covers him, and what is shown
};
