#pragma once
// Where the crowns of trees are thin, so that one sees who is behind them: around the player and his aim, over people and beasts
// that he sees, and over bodies, so that one finds them again.

#include "engine/world/instance.h"

#include <functional>
#include <vector>

class crown_gaps {
public:
    void open_and_close();  // in every step

    // Draws trees, first without what the gaps take from them, and then that as a thin veil. `draw` gets a null pointer the first
    // time; the second time it may leave out what lies outside of `around`.
    void draw_trees(double radius, bool open_at_the_crosshair, const std::function<void(const crown_gaps*)>& draw) const;
    // The smallest area with all gaps that a picture of this depth has. It is empty if there are none.
    rectangle around(const rectangle& picture, double depth) const;

private:
    // It opens and closes as somebody comes into the player's sight and leaves it.
    struct gap {
        handle<> who;
        point place;
        double open = 0;
    };

    void find_shown(double radius, bool open_at_the_crosshair) const;
    void tell_shader(double radius) const;

    std::vector<gap> gaps_;  // those over the living first, then the nearest to the player
    double players_gap_ = 0;

    struct shown_gap {
        point place;
        double open;
        rectangle area;
    };
    mutable std::vector<shown_gap> shown_;
};
