#pragma once
// Which trees are thin, so that one sees who is behind them: those before the player and his aim, before people and beasts that
// he sees, and before bodies, so that one finds them again.

#include "engine/world/instance.h"

#include <functional>
#include <vector>

struct scenery_piece;

class tree_thinning {
public:
    enum class behind { people, people_and_aim };

    void follow();  // in every step, those who are behind trees

    // How thin a tree has to be, from 0 to 1, because somebody is behind its crown.
    double thinness(const scenery_piece& tree, behind who = behind::people) const;

    // Draws trees, first the whole ones and then those that are thin. `draw` is told which, and gives a thin one the opacity
    // below.
    void draw_trees(const std::function<void(bool are_thin)>& draw) const;
    static double opacity(double thinness)
    {
        constexpr double most_taken = 0.45;  // or one wouldn't see which tree it is
        return 1 - most_taken * thinness;
    }

private:
    // Trees turn thin before somebody who comes into the player's sight, and full again when he leaves it.
    struct hidden_one {
        handle<> who;
        point place;
        double share = 0;  // how far the trees have got, from 0 to 1
        double half_width = 0;
    };

    void find_those_in_view();
    void tell_shader() const;

    std::vector<hidden_one> hidden_;  // the living first, then the bodies nearest to the player
    double players_share_ = 0;

    struct one_in_view {
        point place;
        double share;
        double reach;  // how far beside a crown it still thins the tree
        bool is_aim;
    };
    std::vector<one_in_view> in_view_;
};
