#pragma once
// Every text that the player sees is asked for by its key, or by its English wording, and comes back in the chosen language.
//
// A language is a record of the game data: {csv, font, font_sizes, font_offset, display_name}. Its string table is a CSV with
// the columns Number, Descriptor and Text. English fills the gaps of the others; the alias map leads from wordings to keys.

#include "core/geometry.h"
#include "core/value.h"
#include "engine/text/fonts.h"

#include <string>
#include <string_view>

constexpr int language_font_slots = 6;  // for the design sizes 8, 12, 16, 24, 32 and 64

void language_start_up();

// The game data of usage "languages": its member "languages" leads from ids to records. Mods add to it.
void language_set_data(ref<record> data);
bool language_load_data(const std::string& file = "ZU_vuvudad/gamedata/languages.json");
ref<record> language_get_records();
void language_add(key id, const ref<record>& language);  // for mods; "csv" and "font" are full paths that were checked before

void gamedata_build_languages();  // loads what the setting "language" names, or English when that can't be used
bool language_set_new_language(const std::string& id);  // when it can't be used: a message, false, and no change
const std::string& language_current();

// A text that no table holds comes back as it is.
std::string language_get_string(std::string_view text);
std::string language_get_string_iterative(std::string_view text);  // a key, or word by word
std::string language_get_string_multiline(std::string_view text);  // a key, or line by line

// A design font such as "font_munro_12px" stands for one of the language's six fonts.
font_id language_resolve_font(std::string_view design_font);
font_id language_resolve_font(font_id design_font);
font_id language_get_font(int slot = 1);

// The font that stands for a design font, with the language's adjustments of it: `offset` is added to the position of drawn
// text, and `line_height` is the distance between lines, or -1 for the font's own.
struct language_font {
    font_id font;
    point offset;
    double line_height = -1;
};
language_font language_font_of(std::string_view design_font);
void draw_set_font_language(font_id font);  // sets the font for drawing, and its offset
void language_set_font(int slot = 1);
point language_font_offset();  // of the font set last; to be added to the position of drawn text
double language_string_width(std::string_view text, int slot = 1);

// For translators: writes the texts that were asked for and found nowhere into "Missing_Translations.txt".
void language_dump_missing();
