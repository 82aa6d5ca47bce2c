#pragma once
// What lies and grows on paving: leaves and rubble, puddles and flowers, and the earth and grass that have come over its edges.

#include <array>

struct paved_view;

inline constexpr std::array puddles_among_marks{1, 5};  // the frames of s_floor_yard_marks that show rain

void draw_paving_litter(const paved_view& seen);
