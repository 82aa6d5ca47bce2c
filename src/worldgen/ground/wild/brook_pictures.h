#pragma once
// Which frame of `s_floor_valley_brook` shows which piece of a brook.

namespace brook_pictures {

// Its bed lies in layers, from the wet meadow to the deep water. The others lie on it and beside it.
enum piece { wet_meadow, bank, shoal, shallows, deep, glint, stepping_stone, herbs };
constexpr int variants = 2;  // of each

constexpr int frame_of(piece part, int variant) { return part * variants + variant; }

}
