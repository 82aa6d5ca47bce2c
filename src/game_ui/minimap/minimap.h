#pragma once
// The picture of a raid's map for the PDA, with one pixel for each cell. A cover darkens the unexplored cells.

#include "core/grid.h"
#include "engine/graphics/surfaces.h"
#include "engine/world/instance.h"

class minimap : public instance {
public:
    enum timer : int {
        timer_start_drawing = 0,  // set when the map is complete
        timer_explore = 1,        // starts when the raid is playable, and repeats by itself
    };

    void on_timer(int number) override;
    void on_step() override;

    point size() const;  // of the picture; 0 until the map is complete, and outside a raid
    bool is_explored(int column, int row) const { return explored_.get(column, row); }

    void draw_surface_cover() { cover_.free(); }  // the cover is drawn anew from `explored_` when it is needed
    void draw_picture(point corner, double scale) const;

private:
    void explore();

    grid<bool> explored_;  // empty until the map is complete
    mutable owned_surface picture_, cover_;
};

minimap* the_minimap();  // null in the menu
