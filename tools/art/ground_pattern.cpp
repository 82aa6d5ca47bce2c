#include "ground_pattern.h"

#include "tiles.h"

namespace {

constexpr int hang = 4;  // px that a floor image of paving reaches into its neighbours' cells

int wrapped(int place) { return (place % pattern_size + pattern_size) % pattern_size; }

// The part that hangs over crumbles, so that the edge of a paved place isn't cut with a knife.
bool crumbled(int x, int y, std::uint32_t seed)
{
    const int beyond = std::max({hang - x, x - (hang + cell - 1), hang - y, y - (hang + cell - 1)});
    return beyond > 0 && beyond > 3 * hills(x, y, 4, seed);
}

}

canvas ground_pattern(const std::function<rgba(int x, int y)>& colour)
{
    std::vector<canvas> rows(pattern_side, canvas(pattern_size, cell));
    in_parallel(rows.size(), [&](std::size_t row) {
        rows[row].each(0, 0, pattern_size, cell, [&](int x, int y) { return colour(x, int(row) * cell + y); });
    });
    canvas pattern(pattern_size, pattern_size);
    for (int row = 0; row < pattern_side; ++row)
        pattern.draw(rows[std::size_t(row)], 0, row * cell);
    return pattern;
}

void paint_part(canvas& pattern, int x, int y, int width, int height, const std::function<void(canvas& part)>& draw)
{
    canvas part(width, height, scramble(std::uint32_t(x * pattern_size + y)));
    part.each(0, 0, width, height, [&](int i, int j) { return pattern.get(wrapped(x + i), wrapped(y + j)); });
    draw(part);
    for (int j = 0; j < height; ++j)
        for (int i = 0; i < width; ++i)
            pattern.set(wrapped(x + i), wrapped(y + j), part.get(i, j));
}

void lay(album& art, std::string_view name, const canvas& pattern)
{
    std::vector<canvas> frames;
    for (int frame = 0; frame < pattern_side * pattern_side; ++frame) {
        const int left = frame % pattern_side * cell - hang, top = frame / pattern_side * cell - hang;
        canvas& c = frames.emplace_back(cell + 2 * hang, cell + 2 * hang);
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            return crumbled(x, y, std::uint32_t(frame)) ? clear : pattern.get(wrapped(left + x), wrapped(top + y));
        });
    }
    art.draw(name, std::move(frames));
}
