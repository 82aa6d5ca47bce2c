#pragma once
// The picture of a raid's map for the PDA, one pixel a cell, and the veil over what the player has not seen yet.

#include "core/grid.h"
#include "engine/graphics/surfaces.h"
#include "engine/world/instance.h"

class minimap : public instance {
public:
    enum timer : int {
        timer_start_drawing = 0,  // the map stands
        timer_explore = 1,        // begins when the raid is playable, and repeats by itself
    };

    void on_timer(int number) override;
    void on_step() override;

    point size() const;  // of the picture; 0 until the map stands, and outside a raid
    bool is_explored(int column, int row) const { return explored_.get(column, row); }

    void draw_surface_cover() { cover_.free(); }  // the veil catches up with what was explored
    void draw_picture(point corner, double scale) const;

private:
    void explore();

    grid<bool> explored_;  // empty until the map stands
    mutable owned_surface picture_, cover_;
};

minimap* the_minimap();  // null in the menu
