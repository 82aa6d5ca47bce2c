// What opens and glows on the ground at night. The game shows it only then, and its lights lend it their colour.

#include "album.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>
#include <vector>

namespace night_growth {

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

// Caps glow along their lit side and out of their gills. Blossoms are open wide, with their lower petals in the shade. Both come
// from small to large. Digits are steps of a ramp, and an o is the eye of a blossom.
using rows = std::array<std::string_view, 11>;
constexpr std::array<rows, 3> caps{{
    {" 011 ", "15640", "05431", " 06  ", " 05  "},
    {"  0110  ", " 156640 ", "15655430", "05554431", " 036630 ", "  0550  ", "   54   ", "   54   "},
    {"   01110   ", "  1566651  ", " 156665441 ", "15665554431", "05555444430", "04444443330", " 036666630 ", "  0065500  ",
        "    554    ", "    554    ", "   05541   "},
}};
constexpr std::array<rows, 3> blossoms{{
    {" 5 ", "434", " 2 "},
    {"  5  5", " 44 43", "54oo3 ", " 4oo43", "43 32 ", "   1  "},
    {"   65   ", " 5 54 5 ", "54435443", " 43oo32 ", "544oo343", " 33 32 2", " 2 43 1 ", "   21   "},
}};

void draw_plant(canvas& c, const stalk& own, const rows& picture, const ramp& colours)
{
    const int width = int(picture[0].size()), height = int(std::ranges::find(picture, "") - picture.begin());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (const char step = picture[std::size_t(y)][std::size_t(x)]; step != ' ')
                c.set(own.x - width / 2 + x, own.foot - height + y, step == 'o' ? brass[5] : colours[step - '0']);
}

void leaves_below(canvas& c, double wide)
{
    for (int i = 0; i < 9; ++i) {
        const double x = c.width() / 2.0 + c.random(-wide, wide) * 0.9, y = c.height() / 2.0 + 3 + c.random(-0.4, 0.4) * wide;
        c.disk(x, y, c.random(2, 4), c.random(1, 2), pine[2 + i % 3]);
        c.set(int(x) - 1, int(y) - 1, pine[5]);
    }
}

void growth(canvas& c, int frame)
{
    constexpr int forms = 4;  // of each kind, the large one first
    constexpr ramp petals = faded(snow, lamp, 0.3);
    const int form = frame % forms;
    const bool is_in_blossom = frame >= forms;
    const double wide = form == 0 ? 21 : 12;
    if (is_in_blossom)
        leaves_below(c, wide);
    for (const stalk& own : clump(c, (form == 0 ? 8 : 6 - form) + (is_in_blossom ? 4 : 0), wide))
        draw_plant(c, own, (is_in_blossom ? blossoms : caps)[std::size_t(own.size)], is_in_blossom ? petals : lamp);
}

}

void draw(album& art) { art.draw("s_floor_night_growth", growth); }

}
