/*
 * Collects the characters of a text once each, from the space up to the East Asian range, and asks
 * FreeType whether the font has a glyph for them.
 */
#include "font_letters.h"

#include "core/text.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <set>

std::string characters_without_letters(const std::string& font, const std::string& text)
{
    constexpr char32_t first_of_east_asia = 0x2e80;
    std::set<char32_t> used;
    for (std::size_t position = 0; position < text.size();)
        if (const char32_t character = next_character(text, position); character >= U' ' && character < first_of_east_asia)
            used.insert(character);

    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Init_FreeType(&library);
    const bool open = FT_New_Face(library, font.c_str(), 0, &face) == 0;
    std::string lacking;
    // A font that can't be opened lacks all of them; glyph index 0 means that the font doesn't map
    // the character.
    for (const char32_t character : used)
        if (!open || FT_Get_Char_Index(face, character) == 0)
            append_character(lacking, character);
    FT_Done_FreeType(library);  // with its faces
    return lacking;
}
