#pragma once
// A picture to judge letters by: the same texts at every size.

#include "glyphs.h"

#include <vector>

void draw_specimen(const std::vector<letter_cut>& cuts, const std::string& path);
