#pragma once
// Texts that have to fit somewhere, measured as they are drawn: in the font that is set, unless another is named.

#include "ui/host.h"

// The text itself when it fits the box, wrapped at its width; else the longest beginning that does, followed by "...".
// The font stays set.
std::string string_clip(double width, double height, std::string_view text, const ui_font& font);

// What a text covers that is drawn at this point with the alignment that is set.
rectangle text_find_draw_area(double x, double y, std::string_view text);

// The text with line feeds where it has to wrap; a broken line keeps its blank. A single word that is wider than the width stays
// whole, or is cut by a hard break.
std::string text_split(std::string_view text, double width, bool hard_break = false);

// Up to C: 400 is CCCC. 0 is "0", and what lies below it nothing.
std::string number_to_roman(int number);

// Design fonts, which screens name or give as they are. "default" is the engine's own, whatever the language.
ui_font ui_font_of(std::string_view name);
std::string ui_font_name(const value& font);
