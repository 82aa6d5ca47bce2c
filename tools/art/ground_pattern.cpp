/*
 * Builds a ground picture of 512 x 512 px whose opposite edges join, and cuts it into one image
 * per cell. The picture is first painted by a function of place, may then get larger things
 * painted over it, and is cut up last. Places outside it are wrapped, so what leaves on one side
 * comes in on the other. Each row and each frame has a canvas of its own, so parallel work writes
 * to nothing shared.
 */
#include "ground_pattern.h"

#include "tiles.h"

namespace {

constexpr int hang = 4;  // px that a floor image of paving reaches into its neighbours' cells

// The remainder of a negative number is negative or zero, hence the second step: -4 becomes 508,
// and 512 becomes 0.
int wrapped(int place) { return (place % pattern_size + pattern_size) % pattern_size; }

// How far a pixel of a floor image reaches beyond its cell.
int beyond(int x, int y) { return std::max({hang - x, x - (hang + cell - 1), hang - y, y - (hang + cell - 1)}); }

// Cuts a slab across its longer side, again and again, until it is short enough. `largest` must
// not be below `measure`: a slab one `measure` long would otherwise be split into itself and an
// empty rest, without end.
void pour(std::vector<slab>& slabs, const slab& place, int largest, int longer, int measure)
{
    const auto& [x, y, width, height] = place;
    const double chance = speck(x, y, 313), where = 0.36 + 0.28 * speck(y, x, 313);
    if (std::max(width, height) <= largest + longer * chance) {
        slabs.push_back(place);
        return;
    }
    // Rounds the cut to the grid of joints: 100 px at 0.4 with a `measure` of 8 gives 40.
    const auto part = [&](int whole) { return std::max(measure, int(whole * where / measure + 0.5) * measure); };
    const bool is_wide = width > height;
    const int left = is_wide ? part(width) : 0, top = is_wide ? 0 : part(height);
    pour(slabs, {x, y, is_wide ? left : width, is_wide ? height : top}, largest, longer, measure);
    pour(slabs, {x + left, y + top, width - left, height - top}, largest, longer, measure);
}

// What floor images show beyond their cell, so that the edge of a place isn't cut with a knife. `x` and `y` are places in the
// image, `i` and `j` the same places in the pattern.
rgba crumbled(int x, int y, int, int, rgba tone, std::uint32_t seed)
{
    return beyond(x, y) > 3 * hills(x, y, 4, seed) ? clear : tone;
}

// One stone a cell on each side. Some have been knocked out.
rgba kerbed(int x, int y, int i, int j, rgba tone, std::uint32_t)
{
    constexpr int width = 3;
    const int out = beyond(x, y);
    // True along the upper and lower edges, where stones run sideways. At a corner with equal
    // distances this wins too.
    const bool lies = std::max(hang - y, y - (hang + cell - 1)) == out;
    const int along = lies ? i : j, across = lies ? j : i;
    // All pixels of a stone ask for the same cell of the pattern, so it is there or gone as a
    // whole.
    if (out > width || speck(along / cell, across / cell, 332) < 0.07)
        return clear;
    const rgba top = mix(mix(stone[5], khaki[5], 0.3), stone[4], speck(along / cell, across / cell, 333) * 0.5);
    return along % cell == 0 ? mix(top, stone[2], 0.5) : out == 1 ? mix(tone, stone[1], 0.3) : top;
}

}

canvas ground_pattern(const std::function<rgba(int x, int y)>& colour)
{
    std::vector<canvas> rows(pattern_side, canvas(pattern_size, cell));
    in_parallel(rows.size(), [&](std::size_t row) {
        // `colour` may run for several rows at once, so it must not change anything shared.
        rows[row].each(0, 0, pattern_size, cell, [&](int x, int y) { return colour(x, int(row) * cell + y); });
    });
    canvas pattern(pattern_size, pattern_size);
    for (int row = 0; row < pattern_side; ++row)
        pattern.draw(rows[std::size_t(row)], 0, row * cell);
    return pattern;
}

std::vector<slab> poured_slabs(int largest, int longer, int measure)
{
    std::vector<slab> slabs;
    pour(slabs, {0, 0, pattern_size, pattern_size}, largest, longer, measure);
    return slabs;
}

void paint_part(canvas& pattern, int x, int y, int width, int height, const std::function<void(canvas& part)>& draw)
{
    // The seed comes from the place, so parts at different places get different random marks.
    canvas part(width, height, scramble(std::uint32_t(x * pattern_size + y)));
    part.each(0, 0, width, height, [&](int i, int j) { return pattern.get(wrapped(x + i), wrapped(y + j)); });
    draw(part);
    for (int j = 0; j < height; ++j)
        for (int i = 0; i < width; ++i)
            pattern.set(wrapped(x + i), wrapped(y + j), part.get(i, j));
}

void lay(album& art, std::string_view name, const canvas& pattern, brink end)
{
    // Indexed by `brink`, so the order must be that of the enum.
    constexpr rgba (*brinks[])(int x, int y, int i, int j, rgba tone, std::uint32_t seed) = {crumbled, kerbed};
    std::vector<canvas> frames(pattern_side * pattern_side, canvas(cell + 2 * hang, cell + 2 * hang));
    in_parallel(frames.size(), [&](std::size_t frame) {
        // Frames count row by row: frame 33 is the second cell of the second row, and its image
        // starts `hang` px before that cell.
        const int left = int(frame) % pattern_side * cell - hang, top = int(frame) / pattern_side * cell - hang;
        canvas& c = frames[frame];
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            const int i = wrapped(left + x), j = wrapped(top + y);
            const rgba tone = pattern.get(i, j);
            return beyond(x, y) <= 0 ? tone : brinks[std::size_t(end)](x, y, i, j, tone, std::uint32_t(frame));
        });
    });
    art.draw(name, std::move(frames));
}
