#pragma once
// Which frame of `s_floor_bog_flowers` shows what.

namespace bog_flower_pictures {

// A row each. Two more rows have low mats and spires, first of asphodel and then of heather.
enum kind { cotton_grass, asphodel, heather, pale_grass, other_forms };
constexpr int sizes = 6, forms = 3;  // in a row: from a few to many, or of mats and then of spires

constexpr int frame_of(int kind, int size) { return kind * sizes + size; }

}
