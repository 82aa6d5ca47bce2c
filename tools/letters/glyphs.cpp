/*
 * Reads letters drawn as text into small pictures and makes further ones from them. A sheet is
 * gathered line by line; at each empty line the row collected so far is cut into pictures at the
 * columns where the names stand. Accented letters are then put together from a letter and a mark
 * of the same cut, and a whole cut can be enlarged with thicker strokes. Heights are measured from
 * the baseline throughout, so pictures of different sizes can be combined without aligning their
 * grids first.
 */
#include "glyphs.h"

#include "core/text.h"

#include <fstream>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <vector>

namespace {

// `column` counts characters, not bytes, so it can be compared with columns in the decoded
// pictures.
struct named_column {
    std::size_t column;
    std::u32string characters;
};

// next_character has to move `position` forward, as the loop has no other step.
std::u32string decode(std::string_view text)
{
    std::u32string out;
    for (std::size_t position = 0; position < text.size();)
        out += next_character(text, position);
    return out;
}

std::vector<named_column> read_names(const std::u32string& line)
{
    std::vector<named_column> names;
    for (std::size_t i = 0; i < line.size(); ++i) {
        if (line[i] == U' ')
            continue;
        // find gives npos for the last name in a line, which becomes the line's length.
        const std::size_t end = std::min(line.find(U' ', i), line.size());
        std::u32string name = line.substr(i, end - i);
        // "U+0301" becomes the single character 0x301. A bare "U+" is too short and stays two
        // characters that share a picture. Digits that aren't hexadecimal make stoul throw, which
        // read_letter_sheet reports with the line.
        if (name.size() > 2 && name.starts_with(U"U+"))
            name = std::u32string(1, std::stoul(std::string(name.begin() + 2, name.end()), nullptr, 16));
        names.push_back({i, name});
        // `end` is the space behind the name, or the end of the line; the loop's step passes it.
        i = end;
    }
    return names;
}

// One letter out of a row of them: the columns from `left` up to the next letter.
glyph_picture cut_out(const std::vector<std::u32string>& lines, std::size_t baseline, std::size_t left, std::size_t right)
{
    // `first` starts too high and `last` too low, so the first dot or ink sets both. Dots count
    // like ink here, so a sheet can use them to give a letter blank rows or columns at its edges.
    std::size_t first = lines.size(), last = 0, width = 0;
    for (std::size_t row = 0; row < lines.size(); ++row)
        for (std::size_t column = left; column < std::min(right, lines[row].size()); ++column) {
            if (lines[row][column] == U' ')
                continue;
            if (lines[row][column] != U'.' && lines[row][column] != U'#')
                throw std::runtime_error("a picture holds something else than . and #");
            first = std::min(first, row);
            last = row;
            width = std::max(width, column - left + 1);
        }
    if (width == 0)
        throw std::runtime_error("a letter without a picture");

    // The baseline row itself lies above the baseline, hence the + 1. With the baseline in row 7
    // and the picture in rows 1 to 8, top is 8 - 1 = 7 and bottom() is 7 - 8 = -1: one row hangs
    // below.
    glyph_picture glyph{grid<char>(int(width), int(last - first + 1), 0, 0), int(baseline + 1) - int(first)};
    for (std::size_t row = first; row <= last; ++row)
        for (std::size_t column = left; column < std::min(left + width, lines[row].size()); ++column)
            glyph.cells.set(int(column - left), int(row - first), lines[row][column] == U'#');
    return glyph;
}

// The sign for the baseline is blanked in a copy, because cut_out would refuse it as neither "."
// nor "#". `lines` holds no empty line, so looking at the first character is allowed.
void read_row_of_letters(letter_cut& cut, int gap, const std::u32string& head, const std::vector<std::u32string>& lines)
{
    std::size_t baseline = lines.size();
    std::vector<std::u32string> pictures = lines;
    for (std::size_t row = 0; row < lines.size(); ++row)
        if (lines[row][0] == U'_') {
            baseline = row;
            pictures[row][0] = U' ';
        }
    if (baseline == lines.size())
        throw std::runtime_error("a row of letters without a baseline");

    const std::vector<named_column> names = read_names(head);
    for (std::size_t i = 0; i < names.size(); ++i) {
        // The last letter has no right neighbour and may reach to the end of each line.
        const std::size_t right = i + 1 < names.size() ? names[i + 1].column : std::size_t(-1);
        glyph_picture glyph = cut_out(pictures, baseline, names[i].column, right);
        glyph.gap = gap;
        // Each character of the name gets its own copy of the picture. emplace refuses one that
        // exists, even from an earlier row of the sheet.
        for (const char32_t character : names[i].characters)
            if (!cut.glyphs.emplace(character, glyph).second)
                throw std::runtime_error("a letter drawn twice: U+" + std::to_string(std::uint32_t(character)) + " (decimal)");
    }
}

// Characters in `made` are the letters of `from` at the same place, with the mark.
struct marked_letters {
    // Both must have the same length, since they are read with one index. Accented forms of i
    // start from the dotless ı, so that no dot stands where the mark goes.
    std::u32string_view made, from;
    char32_t mark;
};

// The combining characters. A sheet has to draw a mark under this code before letters can be made
// with it.
constexpr char32_t grave = 0x300, acute = 0x301, circumflex = 0x302, tilde = 0x303, macron = 0x304, breve = 0x306, dot = 0x307,
                   diaeresis = 0x308, ring = 0x30a, double_acute = 0x30b, caron = 0x30c, comma_below = 0x326, cedilla = 0x327,
                   ogonek = 0x328;

// clang-format off
constexpr marked_letters marked[] = {
    {U"ÀÈÌÒÙǸàèìòùǹЀЍѐѝ", U"AEIOUNaeıounЕИеи", grave},
    {U"ÁÉÍÓÚÝĆĹŃŔŚŹáéíóúýćńŕśźЃЌѓќ", U"AEIOUYCLNRSZaeıouycnrszГКгк", acute},
    {U"ÂÊÎÔÛĈĜŴŶâêîôûĉĝŵŷ", U"AEIOUCGWYaeıoucgwy", circumflex},
    {U"ÃÑÕĨŨãñõĩũ", U"ANOIUanoıu", tilde},
    {U"ĀĒĪŌŪāēīōū", U"AEIOUaeıou", macron},
    {U"ĂĞĬŎŬăğĭŏŭЙйЎў", U"AGIOUagıouИиУу", breve},
    {U"İĖĠŻĊėġżċ", U"IEGZCegzc", dot},
    {U"ÄËÏÖÜŸäëïöüÿЁёЇї", U"AEIOUYaeıouyЕеІı", diaeresis},
    {U"ÅŮåů", U"AUau", ring},
    {U"ŐŰőű", U"OUou", double_acute},
    {U"ČĚŇŘŠŽĎŤčěňřšž", U"CENRSZDTcenrsz", caron},
    {U"ÇŞçş", U"CScs", cedilla},
    {U"ȘȚșț", U"STst", comma_below},
    {U"ĄĘĮŲąęįų", U"AEIUaeıu", ogonek},
};
// clang-format on

// One blank row between letter and mark; below, the mark touches the letter.
glyph_picture with_mark(const glyph_picture& letter, const glyph_picture& mark, char32_t which)
{
    // Relies on the codes of comma below, cedilla and ogonek, 0x326 to 0x328, lying next to each
    // other.
    const bool below = which >= comma_below && which <= ogonek;
    const int room = letter.cells.columns() - mark.cells.columns();
    // Centres the mark and rounds down, also when it is wider than the letter: room 3 gives 1,
    // room -3 gives -2, where plain division would give -1. An ogonek goes to the right edge, and
    // the acutes take the right one of two middle places, so room 3 gives 2.
    int left = room >= 0 ? room / 2 : (room - 1) / 2;
    if (which == ogonek)
        left = room;
    else if ((which == acute || which == double_acute) && room % 2 != 0)
        left = left + 1;

    // A mark that sticks out on the left moves the letter instead. A letter 1 wide under a mark 3
    // wide has left = -1, so shift is 1, the letter stands in column 1 and the mark fills 0 to 2.
    const int shift = std::max(0, -left);
    const int columns = std::max(letter.cells.columns(), left + mark.cells.columns()) + shift;
    // For a letter with top 7 and a mark of 2 rows this is 10: the mark takes the two highest
    // rows, the third stays blank, and the letter begins below it. The mark's own top is ignored.
    const int mark_top = below ? letter.bottom() : letter.top + 1 + mark.cells.rows();
    const int top = std::max(letter.top, mark_top);
    const int bottom = std::min(letter.bottom(), mark_top - mark.cells.rows());

    glyph_picture out{grid<char>(columns, top - bottom, 0, 0), top, letter.gap};
    // Grid rows count downwards while tops count upwards, so a part begins top - part_top rows
    // down. Copying ink alone keeps one part from wiping out the other.
    const auto put = [&](const glyph_picture& part, int x, int part_top) {
        for (int row = 0; row < part.cells.rows(); ++row)
            for (int column = 0; column < part.cells.columns(); ++column)
                if (part.cells.get(column, row))
                    out.cells.set(column + x, row + top - part_top, 1);
    };
    put(letter, shift, letter.top);
    put(mark, left + shift, mark_top);
    return out;
}

}

letter_cut read_letter_sheet(const std::string& path)
{
    std::ifstream file(path);
    letter_cut cut;
    int gap = 0, line_number = 0;
    std::u32string head;
    std::vector<std::u32string> lines;
    // Does nothing without a head, so several empty lines in a row are allowed.
    const auto finish_row = [&] {
        if (!head.empty())
            read_row_of_letters(cut, gap, head, lines);
        head.clear();
        lines.clear();
    };

    try {
        for (std::string line; std::getline(file, line);) {
            ++line_number;
            if (line.empty())
                finish_row();
            else if (line[0] == ';')
                continue;
            else if (cut.size == 0) {
                std::string word;
                // `word` swallows the labels unchecked; it is their order that counts.
                std::istringstream(line) >> word >> cut.size >> word >> cut.ascent >> word >> cut.descent >> word >> gap;
            } else if (head.empty())
                head = decode(line);
            else
                lines.push_back(decode(line));
        }
        // The last row may end with the file instead of an empty line.
        finish_row();
        if (cut.glyphs.empty())
            throw std::runtime_error("no letters");
    } catch (const std::exception& e) {
        // Faults in a row show up when it is finished, so the number is that of the line ending
        // the row, not of the letter.
        throw std::runtime_error(path + ":" + std::to_string(line_number) + ": " + e.what());
    }
    return cut;
}

void add_marked_letters(letter_cut& cut)
{
    for (const marked_letters& row : marked)
        for (std::size_t i = 0; i < row.made.size(); ++i) {
            const auto letter = cut.glyphs.find(row.from[i]), mark = cut.glyphs.find(row.mark);
            // Pairs whose letter or mark isn't in the cut are skipped. emplace keeps a letter that
            // is already there, which gives drawn ones precedence.
            if (letter != cut.glyphs.end() && mark != cut.glyphs.end())
                cut.glyphs.emplace(row.made[i], with_mark(letter->second, mark->second, row.mark));
        }
}

letter_cut enlarged(const letter_cut& cut, int scale, int pen)
{
    letter_cut out{cut.size * scale, cut.ascent * scale, cut.descent * scale, {}};
    for (const auto& [character, glyph] : cut.glyphs) {
        // The pen adds its width on the right and takes it from the gap, which keeps at least
        // `scale` columns. At scale 2 with pen 1, a gap of 2 becomes 3, and a gap of 1 stays at 2
        // rather than 1.
        glyph_picture big{grid<char>(glyph.cells.columns() * scale + pen, glyph.cells.rows() * scale, 0, 0), glyph.top * scale,
            std::max(scale, glyph.gap * scale - pen)};
        // A pixel gets ink if the plain enlargement has some there or up to `pen` columns to its
        // left. At scale 2 with pen 1, ink in column 0 covers columns 0 to 2. The added columns
        // ask get beyond the letter's edge, where it must answer 0.
        for (int row = 0; row < big.cells.rows(); ++row)
            for (int column = 0; column < big.cells.columns(); ++column)
                for (int stroke = 0; stroke <= pen; ++stroke)
                    if (column >= stroke && glyph.cells.get((column - stroke) / scale, row / scale))
                        big.cells.set(column, row, 1);
        out.glyphs.emplace(character, std::move(big));
    }
    return out;
}
