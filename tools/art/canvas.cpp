/*
 * Draws into an array of colours with alpha. Boxes, disks, polygons, balls and tubes give each() a
 * function that returns a colour for a pixel; each() clips to the canvas and hands whatever is not
 * clear to blend(), which mixes by alpha. Outline, rim and snow cover look at neighbours, so they
 * read from a copy taken before they draw. Whole canvases are combined by draw(), which also
 * blends, so clear pixels leave what lies below. Text becomes pixels in two ways: as 3 x 5
 * letters, or as rows of letters that a legend turns into colours.
 */
#include "canvas.h"

#include <cctype>
#include <stdexcept>
#include <string>

namespace {

// A little below full, opacity says where snow may lie (winter.h).
bool is_opaque(rgba c) { return c.a > 245; }
// Two opaque colours match even if one carries the snow mark: alpha 250 equals 255 when red, green
// and blue agree. Translucent colours must match in alpha too.
bool is_same(rgba a, rgba b) { return a == b || (is_opaque(a) && is_opaque(b) && with_alpha(a, 255) == with_alpha(b, 255)); }

}

void canvas::blend(int x, int y, rgba c)
{
    if (!inside(x, y) || c.a == 0)
        return;
    rgba& below = pixels_[std::size_t(y) * width_ + x];
    // An opaque colour replaces the pixel together with its alpha, so the snow mark comes along.
    // An empty pixel takes the colour as it is, which also keeps `all` below from being zero.
    if (is_opaque(c) || below.a == 0) {
        below = c;
        return;
    }
    // Colours are not premultiplied, hence the division by `all`. Alpha 51 over a full pixel gives
    // over = 0.2 and under = 0.8, so red 200 over 100 becomes 120. An opaque pixel keeps its own
    // alpha, so paint on top does not wipe out its snow mark.
    const double over = c.a / 255.0, under = below.a / 255.0 * (1 - over), all = over + under;
    const auto part = [&](int above, int beneath) { return std::uint8_t((above * over + beneath * under) / all + 0.5); };
    below = {
        part(c.r, below.r), part(c.g, below.g), part(c.b, below.b), is_opaque(below) ? below.a : std::uint8_t(all * 255 + 0.5)};
}

// The pixel keeps its alpha, so a tint never changes the shape of what is drawn.
void canvas::tint(int x, int y, rgba c, double share)
{
    if (const rgba below = get(x, y); below.a)
        set(x, y, with_alpha(mix(below, c, share), below.a));
}

void canvas::box(int x, int y, int width, int height, rgba c)
{
    each(x, y, width, height, [c](int, int) { return c; });
}

void canvas::erase(int x, int y, int width, int height)
{
    // This needs set(), as blend() ignores clear.
    for (int j = y; j < y + height; ++j)
        for (int i = x; i < x + width; ++i)
            set(i, j, clear);
}

void canvas::frame(int x, int y, int width, int height, rgba c)
{
    box(x, y, width, 1, c);
    box(x, y + height - 1, width, 1, c);
    // The sides leave out the rows drawn above, or a translucent colour would be blended twice at
    // the corners.
    box(x, y + 1, 1, height - 2, c);
    box(x + width - 1, y + 1, 1, height - 2, c);
}

void canvas::line(double x0, double y0, double x1, double y1, rgba c, int thickness)
{
    // One step for each pixel of the longer direction leaves no gaps. From (0, 0) to (4, 2) there
    // are 4 steps and 5 dots, with y = 0, 1, 1, 2, 2. A line without length has 0 steps and draws
    // one dot.
    const int steps = int(std::max(std::abs(x1 - x0), std::abs(y1 - y0)) + 0.5);
    // An odd thickness is centred on the line; an even one reaches one pixel further to the right
    // and down.
    const int back = (thickness - 1) / 2;
    for (int i = 0; i <= steps; ++i) {
        const double t = steps ? double(i) / steps : 0;
        box(int(std::floor(x0 + (x1 - x0) * t + 0.5)) - back, int(std::floor(y0 + (y1 - y0) * t + 0.5)) - back, thickness,
            thickness, c);
    }
}

void canvas::disk(double x, double y, double rx, double ry, rgba c)
{
    // The extra 3 pixels make up for rounding down at the left and top. A pixel belongs to the
    // disk if its centre does, hence the 0.5.
    each(int(x - rx), int(y - ry), int(2 * rx) + 3, int(2 * ry) + 3, [&](int i, int j) {
        const double u = (i + 0.5 - x) / rx, v = (j + 0.5 - y) / ry;
        return u * u + v * v <= 1 ? c : clear;
    });
}

void canvas::polygon(const std::vector<spot>& corners, rgba c)
{
    // Even-odd rule: each edge that crosses the pixel's row to the right of its centre flips `in`.
    // Comparing with > on both ends counts a shared corner once and skips level edges, so the
    // division is never by zero. Without corners the loop does not run.
    each(0, 0, width_, height_, [&](int i, int j) {
        const double x = i + 0.5, y = j + 0.5;
        bool in = false;
        for (std::size_t k = 0, before = corners.size() - 1; k < corners.size(); before = k++) {
            const spot a = corners[k], b = corners[before];
            if ((a.y > y) != (b.y > y) && x < (b.x - a.x) * (y - a.y) / (b.y - a.y) + a.x)
                in = !in;
        }
        return in ? c : clear;
    });
}

void canvas::ball(double x, double y, double rx, double ry, const ramp& colours, double darkest, double lightest, double rough)
{
    each(int(x - rx) - 1, int(y - ry) - 1, int(2 * rx) + 4, int(2 * ry) + 4, [&](int i, int j) {
        const double u = (i + 0.5 - x) / rx, v = (j + 0.5 - y) / ry, d = u * u + v * v;
        if (d > 1)
            return clear;
        // The last term is the height of the ball's surface towards the viewer, and the factors
        // are the direction of the light. At the centre lit = 0.5 + 0.5 * 0.45 = 0.725, which the
        // default range turns into 0.1 + 0.8 * 0.725 = 0.68 of the ramp.
        const double lit = 0.5 + 0.5 * (-0.5 * u - 0.72 * v + 0.45 * std::sqrt(1 - d));
        return colours.at(darkest + (lightest - darkest) * lit + rough * (speck(i, j, seed_) - 0.5));
    });
}

void canvas::tube(int x, int y, int width, int height, const ramp& colours, int from, int to, bool standing)
{
    const int across = standing ? width : height;
    each(x, y, width, height, [&](int i, int j) {
        const double t = across > 1 ? double(standing ? i - x : j - y) / (across - 1) : 0;
        // Light starts at 0.6, peaks at 30 % of the way across and falls to 0 at the far side.
        // With steps 1 to 5 this gives 3 at the near edge, 5 at the peak and 1 at the far edge.
        const double lit = t < 0.3 ? 0.6 + t / 0.3 * 0.4 : 1 - (t - 0.3) / 0.7;
        return colours[int(from + (to - from) * lit + 0.5)];
    });
}

void canvas::draw(const canvas& other, int x, int y, bool mirrored)
{
    for (int j = 0; j < other.height_; ++j)
        for (int i = 0; i < other.width_; ++i)
            blend(x + (mirrored ? other.width_ - 1 - i : i), y + j, other.get(i, j));
}

canvas canvas::mirrored() const
{
    canvas result(width_, height_, seed_);
    result.draw(*this, 0, 0, true);
    return result;
}

canvas canvas::turned(int quarters) const
{
    canvas result = *this;
    // Negative turns are brought into 0 to 3 as well: -1 becomes 3. Each round moves the upper
    // right corner to the upper left and swaps width and height.
    for (quarters = (quarters % 4 + 4) % 4; quarters > 0; --quarters) {
        canvas next(result.height_, result.width_, seed_);
        for (int j = 0; j < result.height_; ++j)
            for (int i = 0; i < result.width_; ++i)
                next.set(j, result.width_ - 1 - i, result.get(i, j));
        result = std::move(next);
    }
    return result;
}

canvas canvas::scaled(double factor) const
{
    canvas result(std::max(1, int(width_ * factor + 0.5)), std::max(1, int(height_ * factor + 0.5)), seed_);
    // Each pixel takes the one under its centre, without mixing: at factor 2, pixel 3 reads
    // int(3.5 / 2) = 1, as pixel 2 does.
    for (int j = 0; j < result.height_; ++j)
        for (int i = 0; i < result.width_; ++i)
            result.set(i, j, get(int((i + 0.5) / factor), int((j + 0.5) / factor)));
    return result;
}

canvas canvas::part(int x, int y, int width, int height) const
{
    // The area may reach beyond this canvas; what lies outside stays clear.
    canvas result(width, height, seed_);
    result.draw(*this, -x, -y);
    return result;
}

void canvas::outline(rgba c, bool corners)
{
    // Without the copy, each new edge pixel would count as filled and the edge would spread on to
    // its neighbours.
    const canvas before = *this;
    for (int y = 0; y < height_; ++y)
        for (int x = 0; x < width_; ++x) {
            if (before.filled(x, y))
                continue;
            bool near = before.filled(x - 1, y) || before.filled(x + 1, y) || before.filled(x, y - 1) || before.filled(x, y + 1);
            if (corners && !near)
                near = before.filled(x - 1, y - 1) || before.filled(x + 1, y - 1) || before.filled(x - 1, y + 1)
                    || before.filled(x + 1, y + 1);
            if (near)
                set(x, y, c);
        }
}

void canvas::rim(rgba light, rgba dark, double share)
{
    const canvas before = *this;
    for (int y = 0; y < height_; ++y)
        for (int x = 0; x < width_; ++x) {
            if (!before.filled(x, y))
                continue;
            // Dark goes first, so a strip one pixel wide becomes dark. Outside the canvas nothing
            // is filled, so its border counts as an edge too.
            if (!before.filled(x + 1, y) || !before.filled(x, y + 1))
                tint(x, y, dark, share);
            else if (!before.filled(x - 1, y) || !before.filled(x, y - 1))
                tint(x, y, light, share);
        }
}

void canvas::recolour(const ramp& from, const ramp& to)
{
    for (rgba& pixel : pixels_)
        for (int step = 0; step < 7; ++step)
            if (is_same(pixel, from[step])) {
                // Only the colour of an opaque pixel changes, its snow mark stays. Stopping at the
                // first match keeps the new colour from being matched again by a later step, as
                // the two ramps may share colours.
                pixel = is_opaque(pixel) ? with_alpha(to[step], pixel.a) : to[step];
                break;
            }
}

void canvas::recolour(rgba from, rgba to)
{
    // The old alpha is kept only if both colours are opaque, so a recolouring to something
    // translucent or clear takes effect.
    for (rgba& pixel : pixels_)
        if (is_same(pixel, from))
            pixel = is_opaque(pixel) && is_opaque(to) ? with_alpha(to, pixel.a) : to;
}

void canvas::silhouette(rgba c)
{
    for (rgba& pixel : pixels_)
        if (pixel.a)
            pixel = with_alpha(c, pixel.a);
}

void canvas::snow_cover(int depth, double cover)
{
    const canvas before = *this;
    for (int x = 0; x < width_; ++x) {
        const int here = int(depth * (0.5 + hills(x, 0, 3, seed_ + 9)) + 0.5);
        // `below_edge` counts the filled pixels since the last gap, so ledges under an overhang
        // get snow too. It does not start at 0, as a shape cut off by the top of the canvas shows
        // no upper edge there.
        for (int y = 0, below_edge = depth + 1; y < height_; ++y) {
            if (!before.filled(x, y)) {
                below_edge = 0;
                continue;
            }
            // With here = 3 the steps are 6, 5 and 3 from the top down; a layer of one pixel takes
            // 3.
            if (below_edge < here && hills(x, y, 4, seed_ + 5) < cover)
                set(x, y, snow[below_edge == here - 1 ? 3 : below_edge ? 5 : 6]);
            ++below_edge;
        }
    }
}

namespace {

// Five rows of three pixels for each letter, top row first.
constexpr std::string_view letters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_-.:/?!+%";
// In the order of `letters`; character i is the pixel in column i % 3 and row i / 3.
constexpr std::string_view shapes[] = {"#### ## ## ####", "##  #  #  # ###", "###  #####  ###", "###  # ##  ####",
    "# ## ####  #  #", "####  ###  ####", "####  #### ####", "###  #  # #  # ", "#### ##### ####", "#### ####  ####",
    " # # ##### ## #", "## # ### # ### ", " ###  #  #   ##", "## # ## ## ### ", "####  ## #  ###", "####  ## #  #  ",
    " ###  # ## # ##", "# ## ##### ## #", "### #  #  # ###", "  #  #  ## # # ", "# ## ### # ## #", "#  #  #  #  ###",
    "# ######## ## #", "## # ## ## ## #", " # # ## ## # # ", "## # ### #  #  ", " # # ## ### # #", "## # ### # ## #",
    " ###   #   ### ", "### #  #  #  # ", "# ## ## ## ####", "# ## ## ## # # ", "# ## ######## #", "# ## # # # ## #",
    "# ## # #  #  # ", "###  # # #  ###", "            ###", "      ###      ", "             # ", "    #     #    ",
    "  #  # # #  #  ", "###  # #     # ", " #  #  #     # ", "    # ### #    ", "# #  # # #  # #"};
static_assert(std::size(shapes) == letters.size());

}

void canvas::text(int x, int y, std::string_view text, rgba c)
{
    for (const char letter : text) {
        // The cast is needed because toupper() must not get a negative value. Blanks and unknown
        // letters draw nothing but still move on by 4.
        const std::size_t which = letters.find(char(std::toupper(std::uint8_t(letter))));
        if (which != letters.npos)
            for (std::size_t i = 0; i < shapes[which].size(); ++i)
                if (shapes[which][i] == '#')
                    blend(x + int(i % 3), y + int(i / 3), c);
        x += 4;
    }
}

canvas with_edge(const canvas& picture, rgba edge)
{
    // outline() draws only inside the canvas, so there is one more pixel on every side.
    canvas result(picture.width() + 2, picture.height() + 2, picture.seed());
    result.draw(picture, 1, 1);
    result.outline(edge);
    return result;
}

legend::legend(std::initializer_list<entry> entries)
{
    colours_['#'] = ink;
    // The letters of an entry take the steps in turn, and any after the seventh take the last.
    // Later entries override earlier ones.
    for (const entry& e : entries)
        for (std::size_t i = 0; i < e.letters.size(); ++i)
            colours_[std::uint8_t(e.letters[i])] = e.colours[std::min<std::size_t>(i, 6)];
}

canvas picture(const legend& colours, std::string_view lines)
{
    std::vector<std::string_view> rows;
    // `<=` lets the last line through when no line break follows it. For "ab\nc" start runs 0, 3,
    // 5 and the loop ends after two rows.
    for (std::size_t start = 0; start <= lines.size();) {
        const std::size_t end = std::min(lines.find('\n', start), lines.size());
        rows.push_back(lines.substr(start, end - start));
        start = end + 1;
    }
    const auto empty = [](std::string_view row) { return row.find_first_not_of(' ') == row.npos; };
    // Only blank rows at both ends go. A row of full stops is not blank and keeps its place.
    while (!rows.empty() && empty(rows.front()))
        rows.erase(rows.begin());
    while (!rows.empty() && empty(rows.back()))
        rows.pop_back();

    std::size_t width = 0;
    for (const std::string_view row : rows)
        width = std::max(width, row.size());
    canvas result(int(width), int(rows.size()));
    for (std::size_t y = 0; y < rows.size(); ++y)
        for (std::size_t x = 0; x < rows[y].size(); ++x) {
            const char letter = rows[y][x];
            if (letter == ' ' || letter == '.')
                continue;
            // Letters without an entry are left at alpha 0, so a letter that was given a clear
            // colour is refused as well.
            if (colours[letter].a == 0)
                throw std::runtime_error(
                    std::string("a text picture uses the letter '") + letter + "', which its legend does not know");
            result.set(int(x), int(y), colours[letter]);
        }
    return result;
}
