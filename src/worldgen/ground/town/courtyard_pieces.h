#pragma once
// The frames of `s_floor_courtyard`. Those with variants are named by their first one.

namespace courtyard_pieces {

constexpr int slabs = 4, men = 3, vegetables = 4, bushes_of_a_colour = 2, colours = 4, soils = 3;  // variants

enum piece {
    pale_slab,
    dark_slab = pale_slab + slabs,
    pale_man = dark_slab + slabs,
    dark_man = pale_man + men,
    vegetable = dark_man + men,  // two green cabbages, a red one and a pumpkin
    rose = vegetable + vegetables,
    soil = rose + colours * bushes_of_a_colour,
    painted_line = soil + soils,
    painted_line_upright,
    dab_of_paint,
    ball
};

}
