#include "clutter.h"

namespace {

constexpr rgba distant_ground = mix(moss[2], earth[3], 0.5);  // as one sees it from afar

// Blades that fan out from one root, the middle one highest.
void grow_tuft(canvas& c, int x, int height)
{
    const int foot = c.height() - 1;
    for (const int aside : {-2, 2, -1, 1, 0}) {
        const int up = height * (4 - std::abs(aside)) / 4 - int(2 * speck(x + aside, 1, c.seed()));
        if (up < 1)
            continue;
        const int lean = aside * up / 5;
        c.line(x + aside, foot, x + aside + lean, foot - up, moss[aside < 0 ? 3 : 2]);
        if (aside <= 0 && up > 2)
            c.set(x + aside + lean, foot - up, moss[4]);
    }
}

}

void recede(canvas& c, double share)
{
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            const rgba there = c.get(x, y);
            const double light = (0.3 * there.r + 0.59 * there.g + 0.11 * there.b) / 255;
            c.tint(x, y, distant_ground, share * (0.8 + 0.8 * light));
        }
}

void soft_edge(canvas& c, double dark)
{
    constexpr std::array<std::array<int, 2>, 4> beside{{{0, 1}, {1, 0}, {-1, 0}, {0, -1}}};
    const canvas bare = c;
    const auto thick = [&](int x, int y) {
        for (const int i : {-1, 1})
            for (const int j : {-1, 1})
                if (bare.filled(x + i, y) && bare.filled(x, y + j) && bare.filled(x + i, y + j))
                    return bare.filled(x, y);
        return false;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!bare.filled(x, y))
            for (const auto& [i, j] : beside)
                if (const rgba there = bare.get(x + i, y + j); there.r + there.g + there.b > 150 && thick(x + i, y + j))
                    return mix(there, earth[0], dark);
        return clear;
    });
}

void lie_flat(canvas& c)
{
    const canvas bare = c;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        return !bare.filled(x, y) && bare.filled(x, y - 1) ? mix(bare.get(x, y - 1), earth[0], 0.6) : clear;
    });
}

void sink_in(canvas& c, int grass, double dark)
{
    soft_edge(c, dark);
    const int foot = c.height() - 1;
    int left = c.width(), right = 0;
    for (int x = 0; x < c.width(); ++x) {
        if (c.filled(x, foot - 6)) {
            left = std::min(left, x);
            right = x;
        }
        if (!c.filled(x, foot) && !c.filled(x, foot - 1))
            continue;
        const int splashed = 1 + int(3 * hills(x, 0, 4, c.seed() + 31));
        for (int up = 0; up < splashed; ++up)
            c.tint(x, foot - up, earth[up ? 2 : 1], up ? 0.45 : 0.8);
    }
    const bool left_is_high = speck(0, 5, c.seed()) < 0.5;
    if (right - left < 6 || grass < 1)
        return;
    grow_tuft(c, left + int(3 * speck(1, 5, c.seed())), left_is_high ? grass : grass / 2);
    grow_tuft(c, right - int(3 * speck(2, 5, c.seed())), left_is_high ? grass / 2 : grass);
}

frame_drawing dulled(frame_drawing draw, double share, int snow_depth)
{
    return [=](canvas& c, int frame) {
        draw(c, frame);
        recede(c, share);
        c.snow_cover(snow_depth);
        soft_edge(c);
    };
}
