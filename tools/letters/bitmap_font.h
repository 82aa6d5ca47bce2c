#pragma once
// Font files that hold pictures only, one set of them for each size.

#include "glyphs.h"

#include <vector>

// All cuts must have the same characters; U+FFFD is what stands for a missing one.
std::string write_bitmap_font(const std::string& family, const std::vector<letter_cut>& cuts);
