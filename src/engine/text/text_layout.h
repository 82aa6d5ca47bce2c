#pragma once
// Text as it is measured and drawn: both use the same layout, so they agree to the pixel, also without a window.
// Lines break at line feeds; with a wrap width also at blanks and between Chinese or Japanese characters, so that no line is
// wider unless a single word is. Layouts are kept by text, font, width and separation: asking again costs next to nothing.

#include "core/geometry.h"
#include "engine/text/fonts.h"

#include <optional>
#include <string_view>
#include <vector>

// draw_text(place, text, {.wrap_width = 200, .outline = 1})
struct text_options {
    double separation = -1;            // px from line to line; below 0 the font's line height
    double wrap_width = -1;            // px; below 0 only line feeds break
    std::optional<font_id> font = {};  // else the one set for drawing

    // The rest is for drawing alone and leaves the measures as they are.
    double x_scale = 1, y_scale = 1;
    double angle = 0;                  // turns the block about the point
    std::optional<colour> tint = {};   // else the one set for drawing
    std::optional<double> alpha = {};  // else the one set for drawing
    double outline = 0;                // copies in its colour lie under the text, moved this far in eight directions
    colour outline_colour = rgb(0, 0, 0);
};

// The alignment set for drawing says which part of the block lies on the point.
void draw_text(point at, std::string_view text, const text_options& options = {});

// x is the width of the widest line, y the height: (lines - 1) x separation + one line.
point text_size(std::string_view text, const text_options& options = {});
inline double text_width(std::string_view text, const text_options& options = {}) { return text_size(text, options).x; }
inline double text_height(std::string_view text, const text_options& options = {}) { return text_size(text, options).y; }

// The layout that text_size and draw_text work with, for callers that need the lines themselves.
struct glyph;
struct placed_glyph {
    const glyph* picture;
    float x, y;  // of the pen: from the line's left end, and the top of the block
};
struct text_line {
    std::size_t first, last;  // its bytes in the text, without the blanks at which it was broken
    std::size_t first_glyph, last_glyph;
    double width;
};
struct text_layout {
    std::vector<text_line> lines;      // at least one
    std::vector<placed_glyph> glyphs;  // only those that show something
    double width = 0, height = 0;
};

// Valid until the next call.
const text_layout& lay_out_text(std::string_view text, const text_options& options = {});
