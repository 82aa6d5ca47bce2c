#pragma once
// Font files as FreeType reads them: bitmap fonts (BDF, PCF, OTB, also gzipped) and outline fonts, both without smoothing.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;

// One letter, a byte a pixel: 0 or 1. Distances are in the font's own pixels, before `cut::factor`.
struct letter_picture {
    int width = 0, height = 0;
    int left = 0;  // from the pen to the bitmap
    int rise = 0;  // from the baseline up to the bitmap's top edge
    int advance = 0;
    std::vector<std::uint8_t> pixels;
};

class font_file {
public:
    // Null when the file is missing or damaged.
    static std::unique_ptr<font_file> open(const std::string& path);
    ~font_file();

    // The way in which a font comes closest to a size without being blurred.
    struct cut {
        int strike = -1;                  // which of a bitmap font's sizes; -1 for an outline font
        int pixels = 0;                   // the font's own size
        int factor = 1;                   // each of its pixels becomes so many
        int ascent = 0, line_height = 0;  // in drawn pixels
        int size() const { return pixels * factor; }
    };
    // `crisp_at`: outline fonts traced from pixels are sharp only at this size and its multiples.
    cut cut_for(int size, int crisp_at = 0);

    bool has(char32_t character) const;
    // False when the letter is damaged.
    bool draw(const cut& how, char32_t character, letter_picture& picture);

private:
    font_file() = default;
    void select(const cut& how);

    std::string content_;  // FreeType reads from it as long as the face is open
    FT_FaceRec_* face_ = nullptr;
    int strike_ = -1, pixels_ = 0;  // selected now
};
