// The long forms of the power plant's ground. A picture shows the section of one, from small to large, and goes on without a seam
// from its right side to its left.

#include "album.h"
#include "weathering.h"

#include <array>

namespace ash_sweeps {

namespace {

constexpr rgba pale_ash = mix(brass[4], khaki[4], 0.45), lee = mix(lamp[1], blue[1], 0.45);

// Wind has driven the ash up a long slope, which is brightest below its crest. Behind that, it drops into a cool shade with a
// clear edge. Both peter out in a few tones, which go over into each other in level clusters. Ripples show that one walks over
// it.
void draw_dune(canvas& c, int frame)
{
    constexpr std::array lit{0, 56, 112, 168, 216}, shaded{0, 34, 70, 112, 150};
    constexpr rgba sunlit = mix(brass[5], khaki[5], 0.25), glint = mix(brass[6], linen[6], 0.4);
    const double size = (frame + 1) / 10.0, foot = 96, slope = 8 + 88 * size, drop = 4 + 42 * size;
    const int width = c.width();
    c.each(0, 0, width, c.height(), [&](int x, int y) {
        const double up = foot - y, cluster = 0.6 * clouds(x, y * 2, 8, 811, width) + 0.4 * speck(x / 3, y / 2, 812);
        const double bent = up + 4 * hills(x, 0, 16, 813, width / 16),
                     band = (2 + 9 * size) * (0.5 + hills(x, 0, 8, 815, width / 8));
        if (up >= 0 && up < 2)
            return with_alpha(up < 1 ? sunlit : glint, 120 + int(135 * size));
        const double share = up > 0 ? 1 - up / slope : 1 + up / drop;
        const auto tone = std::size_t(std::clamp(share * 4 + 1.1 * (cluster - 0.35), 0.0, 4.0));
        if (up > 0) {
            const bool is_ripple = tone > 1 && std::fmod(bent, 9) < 1 && clouds(x, y, 16, 814, width) > 0.42;
            return with_alpha(up < band ? sunlit : is_ripple ? mix(pale_ash, lee, 0.3) : pale_ash, lit[tone]);
        }
        return with_alpha(lee, shaded[tone]);
    });
}

// The ground has torn open over the crystal. It glows in the gap, whose far side is lit from below, and stands up in splinters.
void draw_fault(canvas& c, int frame)
{
    const double size = (frame + 1) / 8.0;
    const int middle = 26, width = c.width();
    for (int x = 0; x < width; ++x) {
        const int above = 1 + int(6 * size * hills(x, 0, 8, 821, width / 8)),
                  below = 1 + int(4 * size * hills(x, 0, 8, 824, width / 8));
        const bool has_lip = hills(x, 0, 4, 825, width / 4) > 0.45;
        c.box(x, middle - above - 2, 1, above + below + 5, with_alpha(lee, 120));
        c.box(x, middle - above, 1, above + below, amethyst[1]);
        if (has_lip)
            c.box(x, middle - above - 1, 1, 1, mix(pale_ash, violet[5], 0.4));
        if (size > 0.3)
            c.box(x, middle - above / 2, 1, std::max(1, above / 2), amethyst[2]);
        if (size > 0.2)
            c.box(x, middle, 1, 1 + (size > 0.6 && has_lip), amethyst[has_lip ? 4 : 3]);
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_dune", draw_dune);
    art.draw("s_floor_fault", draw_fault);
}

}
