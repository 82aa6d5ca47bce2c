#pragma once
// Texts that have to fit somewhere, measured as they are drawn: in the font that is set, unless another is named.

#include "ui/host.h"

// The text itself when it fits the box, wrapped at its width; else the longest beginning that does, followed by "...".
// Leaves `font` set for drawing.
std::string string_clip(double width, double height, std::string_view text, const ui_font& font);

// The rectangle that the text covers when it is drawn at this point with the present alignment.
rectangle text_find_draw_area(double x, double y, std::string_view text);

// The text with line feeds where it has to wrap; a broken line keeps its blank. A single word that is wider than the width stays
// whole, or is cut by a hard break.
std::string text_split(std::string_view text, double width, bool hard_break = false);

// Roman numerals up to C, so that 400 is CCCC. 0 gives "0", a negative number an empty text.
std::string number_to_roman(int number);

// Screens ask for design fonts, such as "font_munro_24". ui_font_of() returns the font that stands for one in the player's
// language; "default" is the engine's own font in every language. ui_font_name() returns the name of a design font, which a
// screen may also give as the font itself.
ui_font ui_font_of(std::string_view name);
std::string ui_font_name(const value& font);
