#include "engine/graphics/draw.h"
#include "engine/graphics/recording.h"
#include "engine/text/glyphs.h"
#include "engine/text/text_layout.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr point around[] = {{1, 0}, {-1, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}, {0, 1}, {0, -1}};

// Turns positions in a layout into positions in the target.
class text_placer {
public:
    text_placer(double x, double y, const text_options& options)
        : x_(x), y_(y), right_(step_towards(options.angle, options.x_scale)),
          down_(step_towards(options.angle - 90, options.y_scale))
    {
    }

    void draw(const glyph& letter, double x, double y, colour tint, double alpha) const
    {
        const double left = x + letter.left, top = y + letter.top;
        const point corner = at(left, top);
        const point across = right_ * letter.width, below = down_ * letter.height;
        draw_quad(letter.page, {corner, corner + across, corner + across + below, corner + below}, letter.part, tint, alpha);
    }

    text_placer moved(point by) const
    {
        text_placer other = *this;
        other.x_ += by.x;
        other.y_ += by.y;
        return other;
    }
    point at(double x, double y) const { return point{x_, y_} + right_ * x + down_ * y; }

private:
    double x_, y_;
    point right_, down_;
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
void draw_outline(const text_layout& layout, double x, double y, const text_options& options, double alpha)
{
    letters& font = letters_of(options.font.value_or(drawing().font));
    const double distance = options.outline;
    const text_placer middle(x, y, options);
    const bool solid = alpha >= 1 && options.angle == 0 && options.x_scale == options.y_scale;
    each_letter(layout, [&](const glyph& letter, double left, double top) {
        if (solid && distance == letter.pixel * options.x_scale)
            return middle.draw(rim_of(font, letter), left, top, options.outline_colour, alpha);
        for (const point& direction : around)
            middle.moved(direction * distance).draw(letter, left, top, options.outline_colour, alpha);
    });
}

void record_text(
    double x, double y, std::string_view text, const text_layout& layout, const text_options& options, colour tint, double alpha)
{
    const text_placer placer(x, y, options);
    double left = 0;
    for (const text_line& line : layout.lines)
        left = std::min(left, line_start(line));
    const point corner = placer.at(left, block_top(layout));
    record_draw({.kind = drawn::what::text,
        .name = std::string(text),
        .position = {x, y},
        .area = {corner.x, corner.y, corner.x + layout.width * options.x_scale, corner.y + layout.height * options.y_scale},
        .tint = tint,
        .alpha = alpha,
        .shader = {},
        .target = {}});
}

}

void draw_text(double x, double y, std::string_view text, const text_options& options)
{
    const text_layout& layout = lay_out_text(text, options);
    const colour tint = options.tint.value_or(drawing().colour);
    const double alpha = options.alpha.value_or(drawing().alpha);
    if (recording())
        record_text(x, y, text, layout, options, tint, alpha);
    if (options.outline > 0)
        draw_outline(layout, x, y, options, alpha);
    const text_placer placer(x, y, options);
    each_letter(layout, [&](const glyph& letter, double left, double top) { placer.draw(letter, left, top, tint, alpha); });
}
