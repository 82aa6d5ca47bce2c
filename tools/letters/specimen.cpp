/*
 * Draws sample texts with every cut, one block below the other, and saves them as a PNG. The same
 * loop runs twice: the first pass adds up the height and then allocates the canvas, the second
 * draws into it. Letters are placed by their baseline and copied pixel by pixel at a whole-number
 * scale.
 */
#include "specimen.h"

#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

#include <cstdint>

namespace {

// clang-format off
constexpr std::u32string_view samples[] = {
    U"THE ZONE NEVER SLEEPS. Keep your Geiger close & your gun closer!",
    U"The quick brown fox jumps over the lazy dog; 0123456789 (5.45x39 AP) 37% +12 −3 $250 €8",
    U"Voix ambiguë d’un cœur qui préfère les jattes de kiwis — ça, où? «Île» Œuvre Âge Éclair",
    U"Zwölf Boxkämpfer jagen Viktor quer über den großen Sylter Deich. ÄÖÜ ẞ „Falsch“",
    U"Zażółć gęślą jaźń ŻÓŁĆ ĘĄ · ¿El pingüino? ¡Ñandú! · Ação não é pão · Şişli'de İğde ıssız ğ",
    U"Съешь же ещё этих мягких французских булок, да выпей чаю. ЩУКА ФЛОТ ЖЮРИ Цикл Ъ Ы Э",
    U"Чуєш їх, доцю, га? Кумедна ж ти, прощайся без ґольфів! Є Ї І Ґ",
    U"[Space] Continue → Raid… “Extraction” 12 × 3 ← ↑ ↓ ↔ ▲▼◀▶ ★☆ ♥ ✓✗ ☠ ☢ №7 5° @home #1 a_b {x} <y> ~ ^ ` | \\ / *",
    U"Illegal 1lI O0 rn m cl d vv w; AVATAR Tokyo; makarov, bandage, canned food, tushonka",
};
// clang-format on

struct canvas {
    // `pixels` holds width * height values row by row, which draw_line relies on for its index.
    int width, height;
    std::vector<std::uint32_t> pixels;
};

// Returns where the next letter would start. What lies outside the canvas is left out, so a line
// that is too long is cut off at the edge.
int draw_line(canvas& into, const letter_cut& cut, std::u32string_view text, int x, int baseline, int scale)
{
    for (const char32_t character : text) {
        const auto found = cut.glyphs.find(character);
        // A character the cut lacks shows as U+FFFD, which must therefore be in every cut; at()
        // throws otherwise.
        const glyph_picture& glyph = found != cut.glyphs.end() ? found->second : cut.glyphs.at(0xfffd);
        for (int row = 0; row < glyph.cells.rows() * scale; ++row)
            for (int column = 0; column < glyph.cells.columns() * scale; ++column) {
                // With the baseline at 40, a top of 7 and scale 2, the letter's first row lands at
                // 40 - 14 = 26.
                const int px = x + column, py = baseline - glyph.top * scale + row;
                if (glyph.cells.get(column / scale, row / scale) && px >= 0 && px < into.width && py >= 0 && py < into.height)
                    into.pixels[std::size_t(py) * into.width + px] = 0xffb8d8d8;
            }
        // A negative gap moves the next letter back over this one.
        x += (glyph.cells.columns() + glyph.gap) * scale;
    }
    return x;
}

}

void draw_specimen(const std::vector<letter_cut>& cuts, const std::string& path)
{
    // Small sizes are shown enlarged, as the game does with its world and HUD.
    canvas out{1920, 0, {}};
    int y = 20;
    // Both passes must move y by the same steps, or the texts no longer fit the measured height.
    for (int pass = 0; pass < 2; ++pass)
        for (const letter_cut& cut : cuts) {
            // Size 8 is drawn 24 pixels high and size 16 becomes 32, while 24 and more stay as
            // they are.
            const int scale = cut.size <= 8 ? 3 : cut.size <= 16 ? 2 : 1;
            for (const std::u32string_view text : samples) {
                if (pass == 1)
                    draw_line(out, cut, text, 20, y + cut.ascent * scale, scale);
                y += (cut.ascent + cut.descent) * scale;
            }
            y += 30;
            // Comparing addresses finds the last cut, which works because the loop goes by
            // reference. Here the height is known, and y returns to its start for drawing.
            if (pass == 0 && &cut == &cuts.back()) {
                out.height = y;
                out.pixels.assign(std::size_t(out.width) * y, 0xff1c2018);
                y = 20;
            }
        }
    // The last argument is the length of a row in bytes. The writer takes bytes as red, green,
    // blue, alpha, so on a little-endian machine the colour constants read alpha, blue, green,
    // red.
    stbi_write_png(path.c_str(), out.width, out.height, 4, out.pixels.data(), out.width * 4);
}
