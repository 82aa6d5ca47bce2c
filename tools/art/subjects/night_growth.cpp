// What opens and glows on the ground at night. The game shows it only then, and its lights lend it their colour.

#include "album.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>
#include <vector>

namespace {

struct stalk {
    int x, foot, size;  // from 0 to 2
};

// A tight clump with the largest in its middle and a few small ones around it. The far ones come first.
std::vector<stalk> clump(canvas& c, int count, double wide)
{
    const double across = c.width() / 2.0, down = c.height() / 2.0 + 4;
    std::vector<stalk> found;
    for (int i = 0; i < count; ++i) {
        const double turn = i * 2.4 + c.random(0, 0.7), out = std::sqrt((i + 0.2) / count);  // as the seeds of a sunflower lie
        const int size = out < 0.4 ? 2 : out < 0.75 ? 1 : 0;
        found.push_back({int(across + wide * out * std::cos(turn)), int(down + wide * 0.5 * out * std::sin(turn)), size});
    }
    std::ranges::sort(found, {}, &stalk::foot);
    return found;
}

void bed(canvas& c, const ramp& leaves, double wide)
{
    for (int i = 0; i < 7; ++i)
        c.disk(c.width() / 2.0 + c.random(-wide, wide) * 0.7, c.height() / 2.0 + 4 + c.random(-0.3, 0.3) * wide, c.random(2, 5),
            c.random(1, 2), with_alpha(leaves[2 + i % 2], 160));
}

// Caps that glow along their lit side and out of their gills, from small to large. Digits are steps of the ramp.
constexpr std::array<std::array<std::string_view, 11>, 3> drawn_caps{{
    {" 011 ", "15640", "05431", " 06  ", " 05  "},
    {"  0110  ", " 156640 ", "15655430", "05554431", " 036630 ", "  0550  ", "   54   ", "   54   "},
    {"   01110   ", "  1566651  ", " 156665441 ", "15665554431", "05555444430", "04444443330", " 036666630 ", "  0065500  ",
        "    554    ", "    554    ", "   05541   "},
}};

void cap(canvas& c, const stalk& own)
{
    const auto& rows = drawn_caps[std::size_t(own.size)];
    const int width = int(rows[0].size()),
              height = int(std::ranges::count_if(rows, [](std::string_view row) { return !row.empty(); }));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (const char step = rows[std::size_t(y)][std::size_t(x)]; step != ' ')
                c.set(own.x - width / 2 + x, own.foot - height + y, lamp[step - '0']);
}

// An open blossom, seen from above, with a shaded petal below.
void blossom(canvas& c, const stalk& own)
{
    const int y = own.foot - 2;
    if (own.size == 0) {
        c.box(own.x, y, 2, 1, snow[5]);
        return c.box(own.x, y + 1, 2, 1, snow[3]);
    }
    const int half = own.size;
    c.box(own.x - half, y, 2 * half + 1, 1, snow[5]);
    c.box(own.x, y - half, 1, half, snow[6]);
    c.box(own.x, y + 1, 1, half, snow[3]);
    if (half == 2)
        c.box(own.x - 1, y - 1, 3, 3, snow[5]);
    c.set(own.x, y, brass[5]);
}

constexpr int forms = 4;  // of each kind

void growth(canvas& c, int frame)
{
    enum kind_of_growth { caps, moon_flowers, caps_on_ash };
    const int kind = frame / forms, form = frame % forms;
    const int count = form == 0 ? 8 : 6 - form;
    const double wide = form == 0 ? 21 : 12;
    bed(c, kind == caps_on_ash ? wool : moss, wide);
    for (const stalk& own : clump(c, kind == moon_flowers ? 2 * count + 2 : count, wide))
        (kind == moon_flowers ? blossom : cap)(c, own);
}

}

void night_growth(album& art) { art.draw("s_floor_night_growth", growth); }
