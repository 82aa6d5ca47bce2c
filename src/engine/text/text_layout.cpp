/*
 * Turns texts into lines of placed glyphs and keeps the results. lay_out_text() settles the font
 * and the separation and asks the cache, which calls make_layout() for what it doesn't hold. That
 * runs a line_breaker once over the text and then sets the height of each glyph. The breaker puts
 * letters on the current line until one goes past the wrap width, then ends the line at the last
 * remembered break and moves what follows it to the next line. Layouts point to glyphs of the
 * font, so the cache is emptied when font_revision() changes.
 */
#include "engine/text/text_layout.h"

#include "core/text.h"
#include "engine/graphics/draw.h"
#include "engine/text/glyphs.h"

#include <algorithm>
#include <string>
#include <unordered_map>

namespace {

// For each generation, so at most twice as many are held.
constexpr std::size_t layouts_kept = 2000;
constexpr int blanks_in_a_tab = 4;

bool is_blank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }

// Control characters, soft hyphens, joiners, direction and variation marks: they take no room.
bool is_invisible(char32_t c)
{
    return (c < ' ' && c != '\t') || (c >= 0x7f && c < 0xa0) || c == 0xad || (c >= 0x200b && c <= 0x200f) || c == 0xfeff
        || (c >= 0xfe00 && c <= 0xfe0f);
}

// Chinese characters, kana and their punctuation: texts made of them have no blanks.
bool is_wide(char32_t c)
{
    return (c >= 0x3001 && c <= 0x30ff) || (c >= 0x3400 && c <= 0x9fff) || (c >= 0xf900 && c <= 0xfaff)
        || (c >= 0xff01 && c <= 0xff60) || (c >= 0x20000 && c <= 0x3ffff);
}

// Both characters have to be wide, so a Latin word stays attached to the kana beside it. Opening
// brackets never end a line here, and closing marks or small kana never begin one.
bool may_break_between(char32_t before, char32_t after)
{
    constexpr std::u32string_view never_last = U"「『（【《〈〔［｛";
    constexpr std::u32string_view never_first = U"、。，．・：；？！ー」』）】》〉〕］｝々〜～％"
                                                U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
    return is_wide(before) && is_wide(after) && never_last.find(before) == std::u32string_view::npos
        && never_first.find(after) == std::u32string_view::npos;
}

class line_breaker {
public:
    line_breaker(std::string_view text, letters& font, double wrap_width, text_layout& out)
        : text_(text), font_(font), wrap_width_(wrap_width), out_(out)
    {
    }

    void run()
    {
        char32_t before = 0;
        for (std::size_t position = 0; position < text_.size();) {
            const std::size_t start = position;
            const char32_t c = next_character(text_, position);
            // Blanks before a line feed still count in the line's width. Only those at a wrap are
            // left out.
            if (c == '\n')
                end_line({start, position, out_.glyphs.size(), pen_, pen_});
            else if (is_blank(c))
                add_blank(c, start, position, is_blank(before));
            else if (!is_invisible(c))
                add_letter(c, start, before);
            before = c;
        }
        // What remains is a line too: an empty text gives one line, and a line feed at the end
        // gives an empty last line.
        end_line({text_.size(), text_.size(), out_.glyphs.size(), pen_, pen_});
    }

private:
    // Where a line can end: its last byte, the next line's first byte and glyph, its width, and the pen where the next one
    // begins.
    struct place {
        std::size_t end, next, next_glyph;
        double width, pen;
    };

    void add_blank(char32_t c, std::size_t start, std::size_t next, bool goes_on)
    {
        // A tab is always four blanks wide and doesn't align to columns.
        const double width = glyph_of(font_, c == '\t' ? ' ' : c).advance * (c == '\t' ? blanks_in_a_tab : 1);
        // A run of blanks keeps the start of its first one, so the line ends before the whole run
        // and the next begins after it. With 10 px per character, "ab  cd" gets a break with end
        // 2, next 4, width 20 and pen 40.
        if (!goes_on) {
            blank_start_ = start;
            blank_pen_ = pen_;
        }
        pen_ += width;
        // Blanks at the start of a line offer no break, since it would leave an empty line. They
        // stay as an indent.
        if (blank_start_ > line_start_) {
            break_ = {blank_start_, next, out_.glyphs.size(), blank_pen_, pen_};
            can_break_ = true;
        }
    }

    void add_letter(char32_t c, std::size_t start, char32_t before)
    {
        const glyph& letter = glyph_of(font_, c);
        if (start > line_start_ && may_break_between(before, c)) {
            break_ = {start, start, out_.glyphs.size(), pen_, pen_};
            can_break_ = true;
        }
        // With 10 px per character and a wrap width of 45, "ab cde" breaks at the d: 40 + 10 is
        // too wide. The line ends after "ab" with width 20, c moves from 30 to 0, and the pen goes
        // from 40 to 10, where d is placed. Without a remembered break the letter stays, so a long
        // word sticks out.
        if (wrap_width_ >= 0 && can_break_ && pen_ + letter.advance > wrap_width_)
            end_line(break_);
        if (letter.width > 0)
            out_.glyphs.push_back({&letter, float(pen_), 0});
        pen_ += letter.advance;
    }

    void end_line(const place& at)
    {
        // At a line feed `next_glyph` is the number of glyphs, so nothing is moved and the pen
        // returns to 0.
        out_.lines.push_back({line_start_, at.end, line_glyph_, at.next_glyph, at.width});
        for (std::size_t i = at.next_glyph; i < out_.glyphs.size(); ++i)
            out_.glyphs[i].x -= float(at.pen);
        pen_ -= at.pen;
        line_start_ = at.next;
        line_glyph_ = at.next_glyph;
        can_break_ = false;
    }

    std::string_view text_;
    letters& font_;
    double wrap_width_;
    text_layout& out_;

    double pen_ = 0;
    std::size_t line_start_ = 0, line_glyph_ = 0;
    std::size_t blank_start_ = 0;
    double blank_pen_ = 0;
    place break_{};  // the last one of this line
    bool can_break_ = false;
};

text_layout make_layout(std::string_view text, letters& font, double wrap_width, double separation)
{
    text_layout layout;
    line_breaker(text, font, wrap_width, layout).run();
    for (std::size_t i = 0; i < layout.lines.size(); ++i) {
        const text_line& line = layout.lines[i];
        layout.width = std::max(layout.width, line.width);
        // Set only now, because a wrap can still move a glyph to the next line while the text is
        // being read.
        for (std::size_t g = line.first_glyph; g < line.last_glyph; ++g)
            layout.glyphs[g].y = float(i * separation);
    }
    // There is at least one line, so the subtraction can't wrap around. Three lines with a
    // separation of 20 and a line height of 16 give 2 * 20 + 16 = 56.
    layout.height = (layout.lines.size() - 1) * separation + line_height_of(font);
    return layout;
}

// Borrows the text, so a lookup copies nothing. Only a layout_key that is stored owns its text.
struct layout_question {
    std::string_view text;
    int font;
    double wrap_width, separation;
    friend bool operator==(const layout_question&, const layout_question&) = default;
};
struct layout_key {
    std::string text;
    int font;
    double wrap_width, separation;
    operator layout_question() const { return {text, font, wrap_width, separation}; }
};
// Both this and layout_equal need `is_transparent`, else find() would have to build a key with its
// own string.
struct layout_hash {
    using is_transparent = void;
    std::size_t operator()(const layout_question& q) const
    {
        const std::hash<double> number;
        return std::hash<std::string_view>()(q.text)
            ^ (number(q.wrap_width) * 31 + number(q.separation) * 17 + std::size_t(q.font) * 7);
    }
};
struct layout_equal {
    using is_transparent = void;
    bool operator()(const layout_question& a, const layout_question& b) const { return a == b; }
};

// Keeps layouts in two generations. When the young one is full it becomes the old one, and the layouts that nobody has asked
// for since the last time are dropped.
class layout_cache {
public:
    const text_layout& find(const layout_question& question, letters& font)
    {
        if (revision_ != font_revision()) {
            young_.clear();
            old_.clear();
            revision_ = font_revision();
        }
        if (const auto found = young_.find(question); found != young_.end())
            return found->second;
        // Done before the search in `old_`, so a layout that only the dropped generation had is
        // made again.
        if (young_.size() >= layouts_kept)
            old_ = std::exchange(young_, {});
        // Moves the map's node without copying the layout.
        if (const auto found = old_.find(question); found != old_.end())
            return young_.insert(old_.extract(found)).position->second;
        const layout_key key{std::string(question.text), question.font, question.wrap_width, question.separation};
        return young_.emplace(key, make_layout(question.text, font, question.wrap_width, question.separation)).first->second;
    }

private:
    using generation = std::unordered_map<layout_key, text_layout, layout_hash, layout_equal>;
    generation young_, old_;
    unsigned revision_ = 0;
};

}

const text_layout& lay_out_text(std::string_view text, const text_options& options)
{
    static layout_cache cache;
    const font_id asked = options.font.value_or(drawing().font);
    const font_id font = font_exists(asked) ? asked : font_id(0);
    letters& face = letters_of(font);
    // Defaults are resolved before the lookup, so a text with the default separation shares its
    // layout with one that names the same number. Likewise all negative wrap widths become -1.
    const double separation = options.separation < 0 ? line_height_of(face) : options.separation;
    return cache.find({text, font.index, options.wrap_width < 0 ? -1 : options.wrap_width, separation}, face);
}

point text_size(std::string_view text, const text_options& options)
{
    const text_layout& layout = lay_out_text(text, options);
    return {layout.width, layout.height};
}
