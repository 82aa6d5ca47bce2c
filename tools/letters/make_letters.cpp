// make_letters SHEETS FONT [PICTURE]
// Builds the game's own font from the sheets cut_8.txt, cut_12.txt and cut_16.txt. PICTURE shows sample texts at all sizes.

#include "bitmap_font.h"
#include "core/files.h"
#include "specimen.h"

#include <filesystem>
#include <iomanip>
#include <iostream>
#include <sstream>
#include <stdexcept>

namespace {

// The larger sizes come from the drawn ones, with a heavier pen.
std::vector<letter_cut> all_cuts(const std::string& sheets)
{
    // The order matters: the enlargements below pick their source by index, and write_bitmap_font
    // takes the last cut as the largest.
    std::vector<letter_cut> cuts;
    // Marked letters are added before anything is enlarged, so the larger sizes inherit them.
    for (const char* name : {"cut_8.txt", "cut_12.txt", "cut_16.txt"})
        add_marked_letters(cuts.emplace_back(read_letter_sheet(sheets + "/" + name)));
    // The enlarged cut is finished before push_back can move the vector's contents, so reading
    // from cuts[1] meanwhile is sound.
    cuts.push_back(enlarged(cuts[1], 2, 1));
    cuts.push_back(enlarged(cuts[2], 2, 1));
    cuts.push_back(enlarged(cuts[2], 4, 3));
    return cuts;
}

std::string code_name(char32_t character)
{
    std::ostringstream out;
    // setw holds for the next output alone, so it stands behind "U+". 0x41 becomes U+0041, and
    // longer codes aren't cut.
    out << "U+" << std::uppercase << std::hex << std::setw(4) << std::setfill('0') << std::uint32_t(character);
    return out.str();
}

// Compares in both directions and collects what is lacking, so that one run names it all.
void require_same_characters(const std::vector<letter_cut>& cuts)
{
    std::string missing;
    for (const letter_cut& cut : cuts)
        for (const letter_cut& other : cuts)
            for (const auto& [character, glyph] : other.glyphs)
                if (!cut.glyphs.contains(character))
                    missing += "\n  size " + std::to_string(cut.size) + " lacks " + code_name(character);
    if (!missing.empty())
        throw std::runtime_error("letters that other sizes have:" + missing);
}

}

int main(int count, char** words)
{
    if (count < 3) {
        std::cerr << "make_letters SHEETS FONT [PICTURE]\n";
        return 2;
    }
    try {
        const std::vector<letter_cut> cuts = all_cuts(words[1]);
        // Has to come before the font is written, as write_bitmap_font takes its characters from
        // the first cut and looks them up in the others.
        require_same_characters(cuts);
        create_folder(std::filesystem::path(words[2]).parent_path());
        if (!write_file(words[2], write_bitmap_font("Morvast", cuts)))
            throw std::runtime_error(std::string("cannot write ") + words[2]);
        // Comes last, so the font is already written if drawing the picture throws.
        if (count > 3)
            draw_specimen(cuts, words[3]);
    } catch (const std::exception& e) {
        std::cerr << "make_letters: " << e.what() << '\n';
        return 1;
    }
}
