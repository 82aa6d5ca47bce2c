#pragma once
// Which trees are thin, so that one sees who is behind them: those before the player and his aim, before people and beasts that
// he sees, and before bodies, so that one finds them again.

#include "engine/world/instance.h"

#include <functional>
#include <vector>

struct scenery_piece;

class crown_gaps {
public:
    enum class behind { people, people_and_aim };

    void open_and_close();  // in every step

    // How thin a tree has to be, from 0 to 1, because somebody is behind its crown.
    double thinness(const scenery_piece& tree, behind who = behind::people) const;

    // Draws trees, first the whole ones and then those that are thin. `draw` is told which, and gives a thin one the opacity
    // below.
    void draw_trees(const std::function<void(bool are_thin)>& draw) const;
    static double opacity(double thinness) { return 1 - 0.45 * thinness; }

private:
    // It opens and closes as somebody comes into the player's sight and leaves it.
    struct gap {
        handle<> who;
        point place;
        double open = 0;
        double half_width = 0;
    };

    void find_shown();
    void tell_shader() const;

    std::vector<gap> gaps_;  // those over the living first, then the nearest to the player
    double players_gap_ = 0;

    struct shown_gap {
        point place;
        double open;
        double reach;  // how far beside a crown it still thins the tree
        bool is_aim;
    };
    std::vector<shown_gap> shown_;
};
