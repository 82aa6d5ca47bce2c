/*
 * Checks how text is measured, broken into lines, drawn and outlined, and how fonts are added,
 * freed and replaced. The cases rest on a small bitmap font written by small_font and added by
 * with_font, whose round widths let results be worked out by hand. Pixel cases also use the
 * off-screen sheet and compare what was drawn with what was measured. The current font and
 * alignment are part of the shared drawing state, which with_font resets before and after.
 */
#include "engine/off_screen.h"

#include "engine/text/glyphs.h"
#include "engine/text/text_layout.h"

#include <vector>

namespace {

// A bitmap font of 6 pixels whose letters fill their whole width: what is drawn can be compared with what was measured.
// Letters are 4 wide, "W" 8, the blank 3, Chinese characters and their full stop 6.
std::string small_font()
{
    struct row {
        char32_t character;
        int width;
        bool ink;
    };
    // Six rows here and 26 letters below: the header's count of 32 comes from the list, so both
    // stay in step.
    std::vector<row> rows{
        {' ', 3, false}, {'W', 8, true}, {U'中', 6, true}, {U'文', 6, true}, {U'。', 6, true}, {U'「', 6, true}};
    for (char32_t c = 'a'; c <= 'z'; ++c)
        rows.push_back({c, 4, true});
    std::string font =
        "STARTFONT 2.1\nFONT -test-test-medium-r-normal--6-60-75-75-p-40-iso10646-1\nSIZE 6 75 75\nFONTBOUNDINGBOX 8 6 0 -1\n"
        "STARTPROPERTIES 4\nFONT_ASCENT 5\nFONT_DESCENT 2\nCHARSET_REGISTRY \"ISO10646\"\nCHARSET_ENCODING \"1\"\nENDPROPERTIES\nCHARS "
        + std::to_string(rows.size()) + "\n";
    for (const row& r : rows) {
        const std::string code = std::to_string(std::uint32_t(r.character)), width = std::to_string(r.width);
        font += "STARTCHAR u" + code + "\nENCODING " + code + "\nSWIDTH 500 0\nDWIDTH " + width + " 0\nBBX " + width
            + " 6 0 -1\nBITMAP\n";
        // One byte of bits per row covers 8 pixels, enough for the widest letter; narrower ones
        // use only its first bits.
        for (int y = 0; y < 6; ++y)
            font += r.ink ? "FF\n" : "00\n";
        font += "ENDCHAR\n";
    }
    return font + "ENDFONT\n";
}

// Gives each test a font file in a folder of its own and makes it the current font at its natural
// size of 6.
struct with_font {
    with_font()
    {
        write_file(file, small_font());
        start_up_fonts();
        drawing() = {};
        drawing().font = add_font(file, 6);
    }
    ~with_font()
    {
        // The drawing state outlives the fixture and would go on naming its font.
        drawing() = {};
        std::filesystem::remove_all(folder);
    }

    const std::string folder = new_test_folder(), file = folder + "/small.bdf";
};

// Joins the laid-out lines with bars, so that a whole layout compares as one string. An empty line
// between others shows as two bars.
std::string lines_of(std::string_view text, double wrap_width)
{
    std::string lines;
    // First and last are offsets into the given text, the last one exclusive.
    for (const text_line& line : lay_out_text(text, {.wrap_width = wrap_width}).lines)
        lines += (lines.empty() ? "" : "|") + std::string(text.substr(line.first, line.last - line.first));
    return lines;
}

// Keeps log lines for a test and silences the echo while it lives.
struct listen_to_log {
    listen_to_log()
    {
        set_log_echo(false);
        set_log_listener([this](const std::string& line) { lines.push_back(line); });
    }
    ~listen_to_log()
    {
        set_log_listener({});
        set_log_echo(true);
    }
    std::vector<std::string> lines;
};

}

TEST_CASE_FIXTURE(with_font, "lines break where they may, and are measured without the blanks at which they broke")
{
    // The width is that of the widest line. "ab cd" is 4 + 4 + 3 + 4 + 4 = 19, so it fits 19 and
    // breaks at 18 into two lines of 8. A wrap width of -1 never wraps, while 0 breaks wherever a
    // break is allowed. A carriage return stays in its line but has no width. "ab文" stays whole at
    // 14 although only 13 are allowed: no break is taken between the Latin letter and the Chinese
    // one.
    struct {
        const char* text;
        double wrap_width;
        const char* lines;
        double width;
    } const cases[] = {
        {"", 20, "", 0},
        {"ab cd", -1, "ab cd", 19},
        {"ab cd", 19, "ab cd", 19},
        {"ab cd", 18, "ab|cd", 8},
        {"ab   cd ", 9, "ab|cd ", 11},  // a blank at the very end is part of its line
        {" ab cd", 11, " ab|cd", 11},
        {"abcdefgh ij", 10, "abcdefgh|ij", 32},  // words are never cut
        {"a abcdefgh", 10, "a|abcdefgh", 32},
        {"ab\ncd\n\nef", -1, "ab|cd||ef", 8},
        {"ab\r\ncd", -1, "ab\r|cd", 8},
        {"中文中文", 13, "中文|中文", 12},
        {"中文。中", 13, "中|文。|中", 12},  // a full stop doesn't begin a line
        {"中「文中", 13, "中|「文|中", 12},  // an opening bracket doesn't end one
        {"中 ab文", 13, "中|ab文", 14},
        {"ab cd", 0, "ab|cd", 8},
    };
    for (const auto& c : cases) {
        CAPTURE(c.text);
        CHECK(lines_of(c.text, c.wrap_width) == c.lines);
        CHECK(text_width(c.text, {.wrap_width = c.wrap_width}) == c.width);
    }
    CHECK(text_height("a") == 7);
    CHECK(text_height("a\nb\nc") == 21);
    // The separation replaces the line height between lines, but the last line keeps its own: 10 +
    // 10 + 7.
    CHECK(text_height("a\nb\nc", {.separation = 10}) == 27);
}

TEST_CASE_FIXTURE(off_screen, "text covers exactly what was measured, whatever its alignment and scale")
{
    const with_font font;
    // Finds the smallest box around all pixels that aren't fully transparent.
    const auto covered = [&] {
        // Starts inside out, so the first pixel found sets all four edges.
        rectangle area{99, 99, 0, 0};
        const auto pixels = read_surface(sheet);
        for (int y = 0; y < 32; ++y)
            for (int x = 0; x < 32; ++x)
                if (pixels[std::size_t(y * 32 + x) * 4 + 3])
                    area = {std::min<double>(area.left, x), std::min<double>(area.top, y), std::max<double>(area.right, x + 1),
                        std::max<double>(area.bottom, y + 1)};
        return area;
    };
    for (const double scale : {1, 2})
        for (const horizontal across : {horizontal::left, horizontal::centre, horizontal::right})
            for (const vertical down : {vertical::top, vertical::middle, vertical::bottom}) {
                // Cleared to zero opacity, as covered looks at opacity alone.
                clear_target(0, 0);
                drawing().align_x = across;
                drawing().align_y = down;
                const point size = text_size("ab\nabc") * scale;
                // Moves the anchor so that the text lies around 16, 16 for every alignment. At
                // scale 1 the text is 12 wide: left-aligned it starts at 16 - 6 = 10,
                // right-aligned it ends at 22. At scale 2 it is 24 x 28 and still fits the sheet
                // of 32.
                const double x = 16 + (int(across) - 1) * size.x / 2, y = 16 + (int(down) - 1) * size.y / 2;
                draw_text({x, y}, "ab\nabc", {.x_scale = scale, .y_scale = scale});
                const rectangle area = covered();
                CHECK(area.width() == size.x);
                CHECK(area.height() == size.y - scale);  // the last row lies between two lines
                CHECK(std::abs(area.centre().x - 16) <= scale / 2);
                CHECK(std::abs(area.centre().y - 16) <= scale);
            }
}

TEST_CASE_FIXTURE(off_screen, "an outline shows the same as eight copies")
{
    const with_font font;
    for (const double distance : {1.0, 2.0}) {
        clear_target(0, 0);
        draw_text({4, 4}, "ab", {.tint = test_red, .outline = distance, .outline_colour = test_blue});
        const auto outlined = read_surface(sheet);
        clear_target(0, 0);
        // The loops also make a ninth copy in the middle, which the red text then covers.
        for (const double x : {-distance, 0.0, distance})
            for (const double y : {-distance, 0.0, distance})
                draw_text({4 + x, 4 + y}, "ab", {.tint = test_blue});
        draw_text({4, 4}, "ab", {.tint = test_red});
        CHECK(outlined == read_surface(sheet));
    }
}

TEST_CASE_FIXTURE(with_font, "bitmap fonts grow by whole numbers")
{
    struct {
        int size;
        double width;
    } const cases[] = {{5, 4}, {6, 4}, {8, 4}, {12, 8}, {13, 8}, {64, 44}};
    // The factor is the size divided by 6, rounded to the nearest whole number: 8 / 6 stays at 1,
    // 64 / 6 = 10.67 becomes 11 and gives 11 x 4 = 44. Size 5 gives 1 as well.
    for (const auto& c : cases) {
        CAPTURE(c.size);
        CHECK(text_width("a", {.font = add_font(file, c.size)}) == c.width);
    }
}

TEST_CASE_FIXTURE(with_font, "what a font lacks comes from another, and what all lack is a box")
{
    letters& font = letters_of(drawing().font);
    const listen_to_log log;
    // A code from the private use area, so the box is what comes back. It is copied, to be
    // compared with every letter below.
    const glyph box = glyph_of(font, 0xe123);  // nobody's character
    CHECK(box.width > 0);
    for (const char32_t c : {U'Ж', U'ğ', U'ł', U'離', U'か', U'请', U'기'}) {
        CAPTURE(std::uint32_t(c));
        const glyph& letter = glyph_of(font, c);
        CHECK(letter.width > 0);
        // A width alone would not do, since the box has one too.
        CHECK_FALSE(letter.part == box.part);
    }
}

TEST_CASE_FIXTURE(with_font, "a missing or damaged file is said once and borrows its letters")
{
    const listen_to_log log;
    // The header promises far more letters than the file holds, and the file ends within the
    // first.
    write_file(folder + "/damaged.bdf", "STARTFONT 2.1\nCHARS 999999999\nSTARTCHAR");
    for (const std::string& broken : {folder + "/damaged.bdf", folder + "/missing.ttf"}) {
        const font_id font = add_font(broken, 12);
        add_font(broken, 24);
        CHECK(font_exists(font));
        CHECK(text_width("abc", {.font = font}) > 0);
    }
    // Four fonts were added from two files: the second size of a file must not repeat the message.
    CHECK(log.lines.size() == 2);
}

TEST_CASE_FIXTURE(with_font, "a font that is gone gives way to the first one")
{
    const font_id named = add_font(file, 12, "font_test");
    CHECK(font_by_name("font_test") == named);
    CHECK(text_width("a", {.font = named}) == 8);
    free_font(named);
    CHECK_FALSE(font_exists(named));
    CHECK(font_by_name("font_test") == no_font);
    // A freed number still measures, with the first font's widths.
    CHECK(text_width("a", {.font = named}) == text_width("a", {.font = font_id(0)}));
    // Unlike the numbers of sprites loaded from files, so an old number can't come to mean a new
    // font.
    CHECK(add_font(file, 12) != named);  // its number is not given out again
}
