/*
 * Puts laid-out text on the target, one quad for each letter. draw_text() takes a layout from
 * lay_out_text(), fills unset options from drawing() and walks the letters through each_letter(),
 * which adds the alignment; text_placer then turns and scales each position. The outline goes
 * first, so that the letters cover it. While draw calls are recorded, one entry for the whole text
 * is written as well.
 */
#include "engine/graphics/draw.h"
#include "engine/graphics/recording.h"
#include "engine/text/glyphs.h"
#include "engine/text/text_layout.h"

#include <algorithm>
#include <cmath>

namespace {

// Diagonal steps aren't shortened to length 1, so an outline of one pixel lands on whole pixels at
// the corners too.
constexpr point around[] = {{1, 0}, {-1, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}, {0, 1}, {0, -1}};

// Turns positions in a layout into positions in the target.
class text_placer {
public:
    // The angle and the scales are worked out once for a text, not for each letter: right_ and
    // down_ are the steps for one layout pixel.
    text_placer(point at, const text_options& options)
        : at_(at), right_(step_towards(options.angle, options.x_scale)), down_(step_towards(options.angle - 90, options.y_scale))
    {
    }

    void draw(const glyph& letter, double x, double y, colour tint, double alpha) const
    {
        const double left = x + letter.left, top = y + letter.top;
        const point corner = at(left, top);
        const point across = right_ * letter.width, below = down_ * letter.height;
        draw_quad(letter.page, {corner, corner + across, corner + across + below, corner + below}, letter.part, tint, alpha);
    }

    // `by` is added in the target, after turning and scaling, so an outline keeps its distance at
    // any scale.
    text_placer moved(point by) const
    {
        text_placer other = *this;
        other.at_ = at_ + by;
        return other;
    }
    point at(double x, double y) const { return at_ + right_ * x + down_ * y; }

private:
    point at_, right_, down_;
};

double line_start(const text_line& line)
{
    switch (drawing().align_x) {
    case horizontal::left: return 0;
    case horizontal::centre: return -std::floor(line.width / 2);
    case horizontal::right: return -line.width;
    }
    return 0;
}

double block_top(const text_layout& layout)
{
    switch (drawing().align_y) {
    case vertical::top: return 0;
    case vertical::middle: return -std::floor(layout.height / 2);
    case vertical::bottom: return -layout.height;
    }
    return 0;
}

template <typename Visit> void each_letter(const text_layout& layout, Visit visit)
{
    const double top = block_top(layout);
    for (const text_line& line : layout.lines) {
        const double left = line_start(line);
        for (std::size_t i = line.first_glyph; i < line.last_glyph; ++i)
            visit(*layout.glyphs[i].picture, left + layout.glyphs[i].x, top + layout.glyphs[i].y);
    }
}

// Draws eight copies below the text. When they are opaque, upright and one pixel of the letter away from it, one picture looks
// the same.
void draw_outline(const text_layout& layout, point at, const text_options& options, double alpha)
{
    letters& font = letters_of(options.font.value_or(drawing().font));
    const double distance = options.outline;
    const text_placer middle(at, options);
    // See-through copies add up where they overlap, which a single picture can't show.
    const bool solid = alpha >= 1 && options.angle == 0 && options.x_scale == options.y_scale;
    each_letter(layout, [&](const glyph& letter, double left, double top) {
        // With a letter.pixel of 2 and a scale of 1, only an outline of 2 takes this short way. It
        // is tested for each letter, since the letters of one text can come from sources with
        // different factors.
        if (solid && distance == letter.pixel * options.x_scale)
            return middle.draw(rim_of(font, letter), left, top, options.outline_colour, alpha);
        for (const point& direction : around)
            middle.moved(direction * distance).draw(letter, left, top, options.outline_colour, alpha);
    });
}

void record_text(
    point at, std::string_view text, const text_layout& layout, const text_options& options, colour tint, double alpha)
{
    const text_placer placer(at, options);
    double left = 0;
    // Centred and right-aligned lines start at different places. The widest starts furthest left
    // and sets the left edge of the area.
    for (const text_line& line : layout.lines)
        left = std::min(left, line_start(line));
    const point corner = placer.at(left, block_top(layout));
    record_draw({.kind = drawn::what::text,
        .name = std::string(text),
        .position = at,
        .area = {corner.x, corner.y, corner.x + layout.width * options.x_scale, corner.y + layout.height * options.y_scale},
        .tint = tint,
        .alpha = alpha,
        .shader = {},
        .target = {}});
}

}

void draw_text(point at, std::string_view text, const text_options& options)
{
    const text_layout& layout = lay_out_text(text, options);
    const colour tint = options.tint.value_or(drawing().colour);
    const double alpha = options.alpha.value_or(drawing().alpha);
    if (recording())
        record_text(at, text, layout, options, tint, alpha);
    if (options.outline > 0)
        draw_outline(layout, at, options, alpha);
    const text_placer placer(at, options);
    each_letter(layout, [&](const glyph& letter, double left, double top) { placer.draw(letter, left, top, tint, alpha); });
}
