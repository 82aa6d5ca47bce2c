/*
 * Opens font files through FreeType and turns single letters into pictures of zeros and ones.
 * open() reads a whole file into memory, unzips it when needed and hands it to FreeType. cut_for()
 * then picks the font's own size and a whole factor that come closest to a wanted size, and draw()
 * renders letters in such a cut. One face serves many cuts, so both go through select(), which
 * remembers the size that is set.
 */
#include "engine/text/font_files.h"

#include "core/files.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GZIP_H
#include FT_SYSTEM_H

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

namespace {

constexpr std::size_t largest_file = 64 << 20;
constexpr unsigned largest_picture = 512;

// Started at the first call and then kept. Null when FreeType could not start, which open()
// checks.
FT_Library library()
{
    // clang-format off
    static const FT_Library opened = [] {
        FT_Library made = nullptr;
        return FT_Init_FreeType(&made) ? nullptr : made;
    }();
    // clang-format on
    return opened;
}

// A gzip header takes 10 bytes and the trailer 8, so longer content also has the four bytes that
// unzip() reads at its end.
bool is_gzipped(const std::string& content) { return content.size() > 18 && content.starts_with("\x1f\x8b"); }

// FreeType can read gzipped fonts by itself. But for every letter that lies before the last one it would unzip the
// file from its start again.
bool unzip(std::string& content)
{
    // Gzip ends with the unpacked length, lowest byte first: 00 10 00 00 means 4096 bytes. It is
    // checked before memory is taken for it.
    const auto* tail = reinterpret_cast<const unsigned char*>(content.data() + content.size() - 4);
    const std::size_t size = tail[0] | tail[1] << 8 | tail[2] << 16 | std::size_t(tail[3]) << 24;
    if (size > largest_file)
        return false;
    FT_MemoryRec_ memory{nullptr, [](FT_Memory, long bytes) { return std::malloc(bytes); },
        [](FT_Memory, void* block) { std::free(block); },
        [](FT_Memory, long, long bytes, void* block) { return std::realloc(block, bytes); }};
    std::string out(size, '\0');
    // Goes in as the room in `out` and comes back as the bytes written. Any difference counts as
    // damage, and `content` then stays as it was.
    FT_ULong written = size;
    if (FT_Gzip_Uncompress(&memory, reinterpret_cast<FT_Byte*>(out.data()), &written,
            reinterpret_cast<const FT_Byte*>(content.data()), content.size())
        || written != size)
        return false;
    content = std::move(out);
    return true;
}

// How often a picture of `pixels` must be repeated to come closest to `size`.
int factor_for(int size, int pixels) { return std::max(1, int(std::lround(double(size) / pixels))); }

}

std::unique_ptr<font_file> font_file::open(const std::string& path)
{
    auto content = read_file(path);
    if (!content || !library() || (is_gzipped(*content) && !unzip(*content)))
        return nullptr;
    std::unique_ptr<font_file> font(new font_file);
    // The content must be in its final place before the face is opened, since FreeType keeps
    // pointers into these bytes.
    font->content_ = std::move(*content);
    const auto* bytes = reinterpret_cast<const FT_Byte*>(font->content_.data());
    if (FT_New_Memory_Face(library(), bytes, FT_Long(font->content_.size()), 0, &font->face_))
        return nullptr;
    // With neither outlines nor fixed sizes, cut_for() would have nothing to choose from.
    const bool drawable = FT_IS_SCALABLE(font->face_) || font->face_->num_fixed_sizes > 0;
    return drawable ? std::move(font) : nullptr;
}

font_file::~font_file()
{
    // Runs before content_ is destroyed, which the face still needs.
    if (face_)
        FT_Done_Face(face_);
}

// `size` must be at least 1: without `crisp_at` an outline font takes it as its own size, and
// factor_for() divides by that.
font_file::cut font_file::cut_for(int size, int crisp_at)
{
    cut best;
    if (FT_IS_SCALABLE(face_)) {
        // With a `crisp_at` of 16, size 30 becomes 16 pixels times 2, so 32. Without it, 30 pixels
        // times 1.
        best.pixels = crisp_at ? crisp_at : size;
        best.factor = factor_for(size, best.pixels);
    } else {
        for (int i = 0; i < face_->num_fixed_sizes; ++i) {
            // y_ppem counts 64ths of a pixel; adding 32 rounds to the nearest whole one.
            const int pixels = std::max(1, int(face_->available_sizes[i].y_ppem + 32) >> 6);
            const cut candidate{i, pixels, factor_for(size, pixels)};
            const int distance = std::abs(candidate.size() - size) - std::abs(best.size() - size);
            // On a tie the larger strike wins, as it needs less enlarging: for size 24, 12 times 2
            // beats 8 times 3.
            if (best.strike < 0 || distance < 0 || (distance == 0 && pixels > best.pixels))
                best = candidate;
        }
    }
    // The metrics below describe the selected size, so this has to come first.
    select(best);
    const FT_Size_Metrics& metrics = face_->size->metrics;
    best.ascent = int(metrics.ascender >> 6) * best.factor;
    best.line_height = std::max(1, int(metrics.height >> 6)) * best.factor;
    return best;
}

void font_file::select(const cut& how)
{
    if (how.strike == strike_ && how.pixels == pixels_)
        return;
    if (how.strike >= 0)
        FT_Select_Size(face_, how.strike);
    else
        FT_Set_Pixel_Sizes(face_, 0, how.pixels);
    strike_ = how.strike;
    pixels_ = how.pixels;
}

bool font_file::has(char32_t character) const { return FT_Get_Char_Index(face_, character) != 0; }

bool font_file::draw(const cut& how, char32_t character, letter_picture& picture)
{
    select(how);
    if (FT_Load_Char(face_, character, FT_LOAD_RENDER | FT_LOAD_TARGET_MONO))
        return false;
    const FT_GlyphSlot slot = face_->glyph;
    const FT_Bitmap& bitmap = slot->bitmap;
    const bool one_bit = bitmap.pixel_mode == FT_PIXEL_MODE_MONO;
    // Blank letters such as the space have no rows, so their pixel mode doesn't matter.
    if (bitmap.rows && !one_bit && bitmap.pixel_mode != FT_PIXEL_MODE_GRAY)
        return false;
    if (bitmap.rows > largest_picture || bitmap.width > largest_picture)
        return false;
    const int advance = int((slot->advance.x + 32) >> 6);
    // Filled only after the checks, so a false result leaves `picture` untouched.
    picture = {int(bitmap.width), int(bitmap.rows), slot->bitmap_left, slot->bitmap_top, advance, {}};
    picture.pixels.resize(std::size_t(picture.width) * picture.height);
    auto* out = picture.pixels.data();
    for (int y = 0; y < picture.height; ++y) {
        const unsigned char* row = bitmap.buffer + std::ptrdiff_t(y) * bitmap.pitch;
        // One-bit rows hold eight pixels a byte, the leftmost in the highest bit: x = 10 is bit 5
        // of byte 1. Grey pixels count from half brightness on.
        for (int x = 0; x < picture.width; ++x)
            *out++ = one_bit ? row[x / 8] >> (7 - x % 8) & 1 : row[x] >= 128;
    }
    return true;
}
