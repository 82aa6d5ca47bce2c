// The long forms of the power plant's ground. A picture shows the section of one, from small to large, and goes on without a seam
// from its right side to its left.

#include "album.h"
#include "weathering.h"

namespace {

constexpr rgba pale_ash = mix(mix(linen[3], violet[4], 0.22), stone[4], 0.25), lee = mix(violet[0], wool[1], 0.4),
               shaded_ash = mix(wool[2], violet[1], 0.2);
constexpr rgba crest = mix(linen[5], violet[5], 0.3);

// Wind has driven the ash up a long slope, which the light falls on. Behind the crest it slides down softly, in a cool half shade
// that peters out. Ripples run through both, so that everybody sees that one walks over it.
void draw_dune(canvas& c, int frame)
{
    const double size = (frame + 1) / 10.0, foot = 52, slope = 2 + 48 * size, drop = 2 + 17 * size;
    const int width = c.width();
    c.each(0, 0, width, c.height(), [&](int x, int y) {
        const double up = foot - y, ragged = clouds(x, y * 2, 16, 811, width) + 0.3 * (speck(x / 3, y / 2, 812) - 0.5);
        if (up >= 0 && up < 1 + (size > 0.3))
            return with_alpha(crest, up < 1 ? 255 : 190);
        if (up > 0) {
            const double light = 1 - up / slope + 0.5 * (ragged - 0.5);
            const double ripple = std::fmod(up + 3 * hills(x, 0, 16, 813, width / 16) + 40, 7);
            const int share = light > 0.72 ? 190 : light > 0.45 ? 130 : light > 0.2 ? 74 : light > 0 ? 30 : 0;
            return share == 0 ? clear : with_alpha(ripple < 1 && light > 0.2 ? mix(pale_ash, lee, 0.35) : pale_ash, share);
        }
        const double deep = -up / drop + 0.5 * (ragged - 0.5);
        if (deep > 0.2 && deep < 1.1 && std::fmod(3 * hills(x, 0, 16, 813, width / 16) - up + 2, 5) < 1)
            return with_alpha(pale_ash, deep < 0.8 ? 80 : 45);
        return up > -3 * size ? with_alpha(lee, 150)
            : deep < 0.3      ? with_alpha(shaded_ash, 165)
            : deep < 0.6      ? with_alpha(shaded_ash, 115)
            : deep < 0.85     ? with_alpha(shaded_ash, 70)
            : deep < 1.1      ? with_alpha(shaded_ash, 30)
                              : clear;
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
            c.box(x, middle - above - 1, 1, 1, mix(pale_ash, violet[4], 0.6));
        if (size > 0.3)
            c.box(x, middle - above / 2, 1, std::max(1, above / 2), amethyst[2]);
        if (size > 0.2)
            c.box(x, middle, 1, 1 + (size > 0.6 && has_lip), amethyst[has_lip ? 4 : 3]);
    }
}

}

void ash_sweeps(album& art)
{
    art.draw("s_floor_dune", draw_dune);
    art.draw("s_floor_fault", draw_fault);
}
