#pragma once
// Letters as small pictures, and the sheets they are drawn on.

#include "core/grid.h"

#include <map>
#include <string>

struct glyph_picture {
    grid<char> cells;  // 1 where there is ink
    int top = 0;       // rows of it above the baseline
    int gap = 1;       // blank columns behind it

    int bottom() const { return top - cells.rows(); }  // below 0 under the baseline
};

// All letters at one size.
struct letter_cut {
    int size = 0, ascent = 0, descent = 0;
    std::map<char32_t, glyph_picture> glyphs;
};

// A sheet begins with "size 8  ascent 7  descent 2  gap 1". Then come rows of letters side by side: a line that names them, each
// right above the left edge of its picture, and the picture in "." and "#". Several characters in one name share the picture;
// "U+0301" names what cannot be typed. "_" at the start marks the line that stands on the baseline, ";" a remark. An empty line
// ends the row. Throws std::runtime_error with the line's number.
letter_cut read_letter_sheet(const std::string& path);

// Adds what is put together from a letter and a mark, unless the sheet has drawn it itself.
void add_marked_letters(letter_cut& cut);

// The same letters `scale` times as large; `pen` widens every stroke to the right by so many pixels.
letter_cut enlarged(const letter_cut& cut, int scale, int pen);
