#pragma once
// Which frame of `s_floor_flower_field` shows which flowers.

namespace flower_field {

enum bloom { daisies, poppies, willowherb, lupins, tansy, yarrow, cornflowers };
constexpr int sizes = 3;  // of each, from a few flowers to a thick bed

constexpr int frame_of(bloom kind, int size = 0) { return kind * sizes + size; }

}
