#pragma once
// Glyph bitmaps on texture pages, made when they are first asked for.

#include "core/geometry.h"
#include "engine/graphics/textures.h"
#include "engine/text/fonts.h"

struct glyph {
    char32_t character = 0;
    float advance = 0;            // px to the next letter
    float left = 0, top = 0;      // of the bitmap, from the pen and the top of the line
    float width = 0, height = 0;  // 0 when there is nothing to see
    float pixel = 1;              // side of one pixel of the bitmap
    texture_id page;
    rectangle part;  // on the page, from 0 to 1
};

// The letters of one font. They and their glyphs are valid until `font_revision` changes.
class letters;
letters& letters_of(font_id font);  // of font 0 when there is none
const glyph& glyph_of(letters& font, char32_t character);
// Returns the pixels around a letter and those under it: what eight copies in eight directions would cover.
const glyph& rim_of(letters& font, const glyph& letter);
int line_height_of(const letters& font);

// Grows when a font is freed, also when start_up_fonts() forgets them all.
unsigned font_revision();
