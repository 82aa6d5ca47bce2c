/*
 * Keeps the fonts and finds a glyph for each character asked of them. glyph_of() and rim_of() look
 * in the font's own maps first; on a miss make_glyph() finds a source with source_of(), gets the
 * picture from picture_of() and scales its measures for the font. Pictures are kept with the open
 * file and on the glyph pages, so fonts made of the same file share them. All this hangs on one
 * font_state, which the first use creates through start_up_fonts(); calling that again drops the
 * fonts and begins anew.
 */
#include "engine/text/fonts.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/text/font_files.h"
#include "engine/text/glyph_pages.h"
#include "engine/text/glyphs.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>
#include <unordered_map>

namespace {

constexpr const char* own_face = "fonts/morvast.otb";
constexpr int default_size = 8;
constexpr int largest_size = 256;

}

// `letters` is declared in a header, so what it consists of can't lie in an unnamed namespace: GCC would warn.

// Debian's packages xfonts-wqy, xfonts-efont-unicode (for Korean at 12 pixels) and fonts-unifont. Each is sharp at one size
// and its multiples.
struct system_font {
    const char* file;
    int pixels;
};
// clang-format off
constexpr system_font system_fonts[] = {
    {"/usr/share/fonts/X11/misc/wenquanyi_12pt.pcf", 16},
    {"/usr/share/fonts/X11/misc/wenquanyi_9pt.pcf", 12},
    {"/usr/share/fonts/X11/misc/b12.pcf.gz", 12},
    {"/usr/share/fonts/opentype/unifont/unifont.otf", 16},
};
// clang-format on

struct stored_picture {
    letter_picture letter;  // without its pixels: they are on the page
    glyph_pages::place place;
};

// An open file, shared by all fonts made of it, with the pictures that were drawn from it so far.
struct font_face {
    std::unique_ptr<font_file> file;  // null when it could not be read
    std::unordered_map<std::uint64_t, stored_picture> pictures;
};

struct font_source {
    // Points into font_state::faces, a std::map whose entries keep their addresses while others
    // are added.
    font_face* from;
    font_file::cut cut;
};

class letters {
public:
    std::string name;
    int size = 0;
    int ascent = 0, line_height = 0;
    std::vector<font_source> sources;            // the font's own file, the game's face, then the system's fonts as needed
    std::vector<system_font> still_closed;       // best first
    std::array<const glyph*, 0x500> quick = {};  // Latin, Greek and Cyrillic
    // `quick` points into `glyphs`, which works because an unordered_map doesn't move its entries
    // when it grows.
    std::unordered_map<char32_t, glyph> glyphs, rims;
};

namespace {

struct font_state {
    std::vector<std::unique_ptr<letters>> fonts;  // by number; numbers are never used again
    std::map<std::string, font_face> faces;
    font_face boxes;  // the boxes that stand for missing letters
    glyph_pages pages;
    // Goes up when glyphs die, through free_font() or a new start, so that whoever keeps pointers
    // to them can tell. Adding a font leaves it alone.
    unsigned revision = 0;
};

// Never destroyed: at the end of the program the textures may be gone before it.
font_state*& state_pointer()
{
    static font_state* state = nullptr;
    return state;
}

font_state& state()
{
    if (!state_pointer())
        start_up_fonts();
    return *state_pointer();
}

// A changed file counts as another one.
font_face& open_face(font_state& s, const std::string& path)
{
    // A file without a known time gets 0, as in `a.otf@0`. A file that failed keeps its entry with
    // a null `file`, so it isn't read again until its time changes.
    const auto [entry, is_new] = s.faces.try_emplace(path + '@' + std::to_string(file_modified(path).value_or(0)));
    if (is_new)
        entry->second.file = font_file::open(path);
    return entry->second;
}

bool add_source(letters& font, font_face& from, int crisp_at = 0)
{
    if (!from.file)
        return false;
    font.sources.push_back({&from, from.file->cut_for(font.size, crisp_at)});
    return true;
}

std::vector<system_font> nearest_system_fonts(int size)
{
    std::vector<system_font> fonts(std::begin(system_fonts), std::end(system_fonts));
    const auto distance = [&](const system_font& f) {
        // Rounds to the nearest multiple, at least 1: size 24 is exactly 2 times 12, while 16
        // becomes 32 and is 8 off, so the 12 pixel fonts come first.
        const int factor = std::max(1, (size + f.pixels / 2) / f.pixels);
        return std::abs(f.pixels * factor - size);
    };
    // Stable, so that the table's order decides between equals: at size 20, one times 16 and two
    // times 12 are both 4 off, and the first entry stays first.
    std::stable_sort(fonts.begin(), fonts.end(), [&](auto& a, auto& b) { return distance(a) < distance(b); });
    return fonts;
}

std::unique_ptr<letters> make_font(font_state& s, const std::string& file, int size, const std::string& name)
{
    auto font = std::make_unique<letters>();
    font->name = name;
    // The lower limit matters to cut_for(), which may divide by the size.
    font->size = std::clamp(size, 1, largest_size);
    // When its file fails, the font is made all the same and lives on the sources that follow.
    if (!add_source(*font, open_face(s, file)) && first_time("font " + file))
        trace("Missing or damaged font: ", file);
    const std::string own = file_root_path(file_root::working) + own_face;
    if (file != own)
        add_source(*font, open_face(s, own));
    font->still_closed = nearest_system_fonts(font->size);
    // The measures come from the first source alone, so line spacing stays the same when a later
    // source supplies a letter. With no source, size 8 gives a line height of 10.
    font->ascent = font->sources.empty() ? font->size : font->sources[0].cut.ascent;
    font->line_height = font->sources.empty() ? font->size * 5 / 4 : font->sources[0].cut.line_height;
    return font;
}

// The result points into font.sources, so it holds only until a later call adds a source there.
// Null when no font has the letter.
const font_source* source_of(font_state& s, letters& font, char32_t character)
{
    const auto has_it = [&](const font_source& from) { return from.from->file->has(character); };
    const auto found = std::find_if(font.sources.begin(), font.sources.end(), has_it);
    if (found != font.sources.end())
        return &*found;
    while (!font.still_closed.empty()) {
        const system_font next = font.still_closed.front();
        font.still_closed.erase(font.still_closed.begin());
        // An opened font stays among the sources even if it lacks this letter, as it may have the
        // next one. One that can't be opened is dropped, so this font tries each system font only
        // once.
        if (add_source(font, open_face(s, next.file), next.pixels) && has_it(font.sources.back()))
            return &font.sources.back();
    }
    return nullptr;
}

// A frame as high as a capital letter.
letter_picture box(int size)
{
    // Size 16 gives a frame 8 wide, 12 high and 1 thick, with an advance of 10. The lower limits
    // leave a hole in the middle even at size 1.
    letter_picture picture;
    picture.height = std::max(3, size * 3 / 4);
    picture.width = std::max(3, size / 2);
    picture.rise = picture.height;
    picture.advance = picture.width + std::max(1, size / 8);
    const int line = std::max(1, size / 16);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            picture.pixels.push_back(std::min({x, y, picture.width - 1 - x, picture.height - 1 - y}) < line);
    return picture;
}

// Returns the letter with a rim of one pixel: all pixels that touch the letter, and the letter itself.
letter_picture widened(const letter_picture& letter)
{
    // The picture grows by one pixel on each side, so `left` and `rise` move by one to keep the
    // letter in its place. The advance stays, or outlined text would be spaced differently.
    letter_picture rim{letter.width + 2, letter.height + 2, letter.left - 1, letter.rise + 1, letter.advance, {}};
    rim.pixels.resize(std::size_t(rim.width) * rim.height);
    // Each set pixel stamps a 3 by 3 square. The letter's pixel (x, y) lies at (x + 1, y + 1) in
    // the rim, so the square starts at (x, y) and stays inside the picture.
    for (int y = 0; y < letter.height; ++y)
        for (int x = 0; x < letter.width; ++x)
            if (letter.pixels[std::size_t(y) * letter.width + x])
                for (int down = 0; down < 3; ++down)
                    std::fill_n(rim.pixels.begin() + std::size_t(y + down) * rim.width + x, 3, 1);
    return rim;
}

const stored_picture& picture_of(font_state& s, const letters& font, const font_source* from, char32_t character, bool rim)
{
    font_face& owner = from ? *from->from : s.boxes;
    const int pixels = from ? from->cut.pixels : font.size;
    // An outline font has strike -1, which would fill all upper bits of the key; adding 1 makes it
    // 0.
    const int strike = from ? from->cut.strike + 1 : 0;
    const std::uint64_t letter_part = from ? character : 0;  // all missing letters share one box
    // Unicode ends at 0x10FFFF, below bit 24, so character and rim don't overlap. The factor is
    // left out because pictures are stored unscaled: a 16 pixel font shown at 16 and at 32 uses
    // the same one.
    const std::uint64_t cut_part = std::uint64_t(rim) << 24 | std::uint64_t(strike) << 25 | std::uint64_t(pixels) << 48;
    const auto [entry, is_new] = owner.pictures.try_emplace(letter_part | cut_part);
    if (is_new) {
        letter_picture letter;
        // A damaged letter gets a box in the source's own pixels, which make_glyph() enlarges by
        // the factor like any other picture.
        if (!from || !from->from->file->draw(from->cut, character, letter))
            letter = box(pixels);
        if (rim)
            letter = widened(letter);
        // A letter without pixels, such as a space, takes no room on a page; only its advance
        // counts.
        if (letter.width && letter.height)
            entry->second.place = s.pages.add(letter.width, letter.height, letter.pixels);
        letter.pixels = {};
        entry->second.letter = letter;
    }
    return entry->second;
}

glyph make_glyph(letters& font, char32_t character, bool rim)
{
    font_state& s = state();
    const font_source* from = source_of(s, font, character);
    if (!from && first_time("letter that no font has")) {
        std::string missing;
        append_character(missing, character);
        trace("No font has the letter ", missing, ": it shows as a box, and so will others");
    }
    const stored_picture& picture = picture_of(s, font, from, character, rim);
    const letter_picture& letter = picture.letter;
    const float factor = from ? from->cut.factor : 1;
    // The top is measured from the font's ascent, not the source's, so letters from different
    // files share a baseline: ascent 14, rise 5 and factor 2 give a top of 4.
    return {character, letter.advance * factor, letter.left * factor, font.ascent - letter.rise * factor, letter.width * factor,
        letter.height * factor, factor, picture.place.page, picture.place.part};
}

letters* find_font(font_id font)
{
    font_state& s = state();
    // Freed fonts leave a null in their slot, so they count as unknown just like numbers out of
    // range.
    return font.index >= 0 && font.index < int(s.fonts.size()) ? s.fonts[font.index].get() : nullptr;
}

}

void start_up_fonts()
{
    const unsigned revision = state_pointer() ? state_pointer()->revision + 1 : 0;
    delete state_pointer();
    // Must be set before add_font(), which calls state(): with a null pointer that would start the
    // fonts again without end.
    state_pointer() = new font_state;
    state_pointer()->revision = revision;
    // Becomes number 0, since the list is still empty.
    add_font(file_root_path(file_root::working) + own_face, default_size);
}

font_id add_font(const std::string& file, int size, const std::string& name)
{
    font_state& s = state();
    s.fonts.push_back(make_font(s, file, size, name));
    return font_id(int(s.fonts.size()) - 1);
}

bool font_exists(font_id font) { return find_font(font) != nullptr; }

void free_font(font_id font)
{
    // Font 0 has to stay, because letters_of() falls back on it.
    if (font.index == 0 || !find_font(font))
        return;
    // Only the slot is emptied, so the other fonts keep their numbers. The open file and its
    // pictures stay for the next font made of it.
    state().fonts[font.index].reset();
    ++state().revision;
}

font_id font_by_name(std::string_view name)
{
    const auto& fonts = state().fonts;
    // An empty name finds nothing, or it would match fonts without a name. Of several fonts with
    // one name, the lowest number wins.
    const auto is_named = [&](const auto& font) { return font && !name.empty() && font->name == name; };
    const auto found = std::find_if(fonts.begin(), fonts.end(), is_named);
    return found == fonts.end() ? no_font : font_id(int(found - fonts.begin()));
}

std::string font_name(font_id font)
{
    const letters* found = find_font(font);
    return found ? found->name : std::string();
}
int font_size(font_id font)
{
    const letters* found = find_font(font);
    return found ? found->size : 0;
}
unsigned font_revision() { return state().revision; }

letters& letters_of(font_id font)
{
    letters* found = find_font(font);
    return found ? *found : *state().fonts[0];
}

int line_height_of(const letters& font) { return font.line_height; }

const glyph& glyph_of(letters& font, char32_t character)
{
    const bool quick = character < font.quick.size();
    if (quick && font.quick[character])
        return *font.quick[character];
    const auto found = font.glyphs.find(character);
    const glyph& made = found != font.glyphs.end()
        ? found->second
        : font.glyphs.emplace(character, make_glyph(font, character, false)).first->second;
    if (quick)
        font.quick[character] = &made;
    return made;
}

// Only the character of `letter` is used; the rim is made from the font's sources, not from the
// glyph passed in.
const glyph& rim_of(letters& font, const glyph& letter)
{
    const auto found = font.rims.find(letter.character);
    return found != font.rims.end() ? found->second
                                    : font.rims.emplace(letter.character, make_glyph(font, letter.character, true)).first->second;
}
