#pragma once
// Fonts: one file at one size, drawn pixel by pixel without smoothing. Letters are made when they are first needed, also
// without a window. What a font lacks comes from the game's own face, then from the system's Chinese, Japanese and Korean
// fonts; what none of them has shows as a box.

#include "engine/assets.h"

#include <string>

// Forgets all fonts and loads font 0, the game's own face: what is drawn with when no other font is set.
void start_up_fonts();

// `size` is the height in pixels. Bitmap fonts are never blurred: they take the nearest of their own sizes, or a whole multiple
// of one. A missing or damaged file gives one log line and a font that borrows all its letters. Fonts with a name can be found
// again by it.
asset_id add_font(const std::string& file, int size, const std::string& name = {});
bool font_exists(asset_id font);
void free_font(asset_id font);                       // font 0 stays

asset_id font_by_name(std::string_view name);        // no asset when there is none
std::string font_name(asset_id font);
int font_size(asset_id font);                        // as asked for; 0 when it does not exist
int font_line_height(asset_id font);                 // from one line to the next
