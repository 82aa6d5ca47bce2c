// An sfnt file with the tables EBLC and EBDT and without outlines, so that no reader can scale it into a blur.

#include "bitmap_font.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <utility>

namespace {

// Each cut must have this character. Its picture is also written as glyph 0, which readers show
// for characters outside the map.
constexpr char32_t missing = 0xfffd;

// Fonts are big-endian.
class table {
public:
    // Keeps the low eight bits, so a negative number such as -2 is stored as 0xfe. Returning the
    // table lets fields be chained in file order.
    template <typename... Bytes> table& u8(Bytes... v)
    {
        (bytes_.push_back(char(v)), ...);
        return *this;
    }
    template <typename... Words> table& u16(Words... v)
    {
        (put(std::uint32_t(v), 2), ...);
        return *this;
    }
    template <typename... Words> table& u32(Words... v)
    {
        (put(std::uint32_t(v), 4), ...);
        return *this;
    }
    table& raw(const std::string& v)
    {
        bytes_ += v;
        return *this;
    }
    std::size_t size() const { return bytes_.size(); }
    const std::string& bytes() const { return bytes_; }

private:
    // Highest byte first: 0x1234 with a count of 2 is shifted by 8, then by 0, and gives 0x12,
    // 0x34.
    void put(std::uint32_t v, int count)
    {
        while (count-- > 0)
            bytes_.push_back(char(v >> (8 * count)));
    }
    std::string bytes_;
};

// Adds the bytes up as big-endian 32-bit words, wrapping on overflow. A last word that is too
// short counts as if filled up with zeros, so padding needn't be added first.
std::uint32_t checksum(const std::string& bytes)
{
    std::uint32_t sum = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i)
        sum += std::uint32_t(static_cast<unsigned char>(bytes[i])) << (8 * (3 - i % 4));
    return sum;
}

// A negative gap lets letters overlap, but the result is stored without a sign and so stops at 0.
int advance(const glyph_picture& glyph) { return std::max(0, glyph.cells.columns() + glyph.gap); }

// One glyph in image format 1: five bytes of metrics, then the rows, each starting on a new byte.
// Rows, columns, top and advance must each fit into a byte.
std::string picture(const glyph_picture& glyph)
{
    table out;
    out.u8(glyph.cells.rows(), glyph.cells.columns(), 0, glyph.top, advance(glyph));
    for (int row = 0; row < glyph.cells.rows(); ++row)
        for (int column = 0; column < glyph.cells.columns(); column += 8) {
            // The leftmost pixel becomes the highest bit. A width of 10 takes two bytes, the
            // second with two pixels and six zeros; for those, get is asked beyond the right edge
            // and has to answer 0.
            int byte = 0;
            for (int bit = 0; bit < 8; ++bit)
                byte = byte << 1 | (glyph.cells.get(column + bit, row) ? 1 : 0);
            out.u8(byte);
        }
    return out.bytes();
}

// `characters` in the order of the glyphs, from glyph 1.
std::string character_map(const std::vector<char32_t>& characters)
{
    table out;
    out.u16(0, 1, 3, 10).u32(12);  // one map: all of Unicode
    // Format 12: 16 bytes of header and 12 for each group, so two characters take 40. Every group
    // holds a single character. Readers expect ascending groups, which the order of the map of
    // glyphs provides.
    out.u16(12, 0).u32(16 + 12 * characters.size(), 0, characters.size());
    for (std::size_t i = 0; i < characters.size(); ++i)
        out.u32(characters[i], characters[i], i + 1);
    return out.bytes();
}

std::string names(const std::string& family)
{
    const std::array<std::pair<int, std::string>, 4> entries{{{1, family}, {2, "Regular"}, {4, family}, {6, family}}};
    table out, texts;
    // The texts follow the 6 bytes of header and the four records of 12 bytes, at offset 54.
    out.u16(0, entries.size(), 6 + 12 * entries.size());
    for (const auto& [id, text] : entries) {
        // Lengths and offsets count bytes of UTF-16, hence twice the number of characters. Each
        // char is widened by itself, so `family` has to be ASCII; it also serves as name 6, the
        // PostScript name, which allows no spaces.
        out.u16(3, 1, 0x409, id, 2 * text.size(), texts.size());
        for (const char c : text)
            texts.u16(c);
    }
    return out.raw(texts.bytes()).bytes();
}

// Become the tables EBLC and EBDT. They are built side by side because the first holds offsets
// into the second.
struct strikes {
    table places, pictures;
};

strikes write_strikes(const std::vector<letter_cut>& cuts, const std::vector<char32_t>& characters)
{
    const std::size_t glyphs = characters.size() + 1;
    // What one cut takes in the index: 8 bytes for the entry of its range, 8 for the header of the
    // subtable, and 4 for each offset, of which there is one more than glyphs. Three glyphs make 8
    // + 8 + 16 = 32.
    const std::size_t index_size = 8 + 8 + 4 * (glyphs + 1);
    strikes out;
    out.places.u32(0x20000, cuts.size());
    out.pictures.u32(0x20000);

    table indices;
    for (std::size_t i = 0; i < cuts.size(); ++i) {
        const letter_cut& cut = cuts[i];
        int widest = 0;
        for (const auto& [character, glyph] : cut.glyphs)
            widest = std::max(widest, glyph.cells.columns());

        // The indices come after the 8 bytes of header and all records of 48 bytes. With two cuts
        // and an index size of 32 they start at 8 + 96 = 104 and at 136.
        out.places.u32(8 + 48 * cuts.size() + i * index_size, index_size, 1, 0);
        // The same line metrics, once for horizontal and once for vertical text. Descent is
        // positive in a cut but negative in the font.
        for (int direction = 0; direction < 2; ++direction)
            out.places.u8(cut.ascent, -cut.descent, widest, 1, 0, 0, 0, 0, cut.ascent, -cut.descent, 0, 0);
        out.places.u16(0, glyphs - 1).u8(cut.size, cut.size, 1, 1);

        // The base is counted from the start of the table of pictures, so it includes the version
        // of 4 bytes written first.
        indices.u16(0, glyphs - 1).u32(8).u16(1, 1).u32(out.pictures.size());
        const std::size_t start = out.pictures.size();
        // Glyph 0 comes first, then `characters` in the order that character_map numbers from 1.
        // The two orders must agree, or letters get each other's pictures.
        out.pictures.raw(picture(cut.glyphs.at(missing)));
        indices.u32(0);
        for (const char32_t character : characters) {
            indices.u32(out.pictures.size() - start);
            out.pictures.raw(picture(cut.glyphs.at(character)));
        }
        // The additional offset ends the last glyph: a reader gets a picture's length from the
        // difference between two neighbours.
        indices.u32(out.pictures.size() - start);
    }
    out.places.raw(indices.bytes());
    return out;
}

// Expects the tables sorted by tag, as readers may search the directory by halving.
std::string put_together(const std::vector<std::pair<std::string, std::string>>& tables)
{
    table head, body;
    // The search fields fit 8 to 15 tables: 128 is 8 * 16 and 3 is the logarithm of 8. For nine
    // tables the rest is 144 - 128 = 16.
    head.u32(0x10000).u16(tables.size(), 128, 3, tables.size() * 16 - 128);
    for (const auto& [tag, content] : tables) {
        head.raw(tag).u32(checksum(content), 12 + 16 * tables.size() + body.size(), content.size());
        // Fills up to a multiple of four: 10 bytes get 2 more, 8 get none. The directory keeps the
        // length without padding.
        body.raw(content).raw(std::string((4 - content.size() % 4) % 4, '\0'));
    }
    return head.raw(body.bytes()).bytes();
}

}

// Needs at least one cut, ordered from the smallest to the largest, since the first gives the
// smallest readable size and the last the design units. A character that a later cut lacks makes
// at() throw.
std::string write_bitmap_font(const std::string& family, const std::vector<letter_cut>& cuts)
{
    std::vector<char32_t> characters;
    for (const auto& [character, glyph] : cuts.front().glyphs)
        characters.push_back(character);
    const std::size_t glyphs = characters.size() + 1;

    // Design units: 64 to the pixel of the last cut's size, of which only readers of whole fonts take notice.
    const letter_cut& largest = cuts.back();
    const int em = largest.size * 64, ascent = largest.ascent * 64, descent = largest.descent * 64;
    const strikes bitmaps = write_strikes(cuts, characters);

    table widths;
    // One pair of advance and left bearing for each glyph, glyph 0 first, as many as hhea
    // announces in its last field.
    widths.u16(advance(largest.glyphs.at(missing)) * 64, 0);
    for (const char32_t character : characters)
        widths.u16(advance(largest.glyphs.at(character)) * 64, 0);

    // The tags stand in byte order, capitals before small letters; a new table has to go into its
    // sorted place.
    return put_together({
        {"EBDT", bitmaps.pictures.bytes()},
        {"EBLC", bitmaps.places.bytes()},
        {"cmap", character_map(characters)},
        {"head",
            table()
                .u32(0x10000, 0x10000, 0, 0x5f0f3cf5)
                .u16(0, em)
                .u32(0, 0, 0, 0)
                .u16(0, -descent, em, ascent, 0, cuts.front().size, 2, 0, 0)
                .bytes()},
        {"hhea", table().u32(0x10000).u16(ascent, -descent, 0, em, 0, 0, em, 1, 0, 0, 0, 0, 0, 0, 0, glyphs).bytes()},
        {"hmtx", widths.bytes()},
        {"maxp", table().u32(0x5000).u16(glyphs).bytes()},
        {"name", names(family)},
        {"post", table().u32(0x30000, 0, 0, 0, 0, 0, 0, 0).bytes()},
    });
}
