// The parts of a cart track, which the game lays over each other step by step (src/worldgen/ground/wild/track_pictures.cpp).

#include "album.h"
#include "growth.h"
#include "weathering.h"

namespace {

constexpr int variants = 8;
constexpr rgba trodden = mix(mix(earth[3], bark[4], 0.25), khaki[5], 0.06), damp = mix(trodden, earth[2], 0.42),
               shaded = mix(trodden, earth[1], 0.72), sunny = mix(trodden, khaki[5], 0.3);

// Ruts and their lips run together out of round stamps, the narrowest first.
void stamp(canvas& c, int size, rgba colour)
{
    const int across = 1 + size / 2, down = 1 + (size + 1) / 3;
    c.box(16 - across, 12 - down + 1, 2 * across, 2 * down - 2, colour);
    c.box(16 - across + 1, 12 - down, 2 * across - 2, 2 * down, colour);
}

// Wheels have thinned out the grass beside a rut.
void worn_grass(canvas& c, int)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x + 0.5 - 16) / 9, (y + 0.5 - 12) / 7);
        return hills(x, y * 1.4, 3, c.seed()) > 0.42 + 0.5 * out ? trodden : clear;
    });
}

void crown(canvas& c, const ramp& grass)
{
    for (int i = 0; i < 9; ++i) {
        const int x = int(16 + c.random(-4.5, 4)), y = int(13 + c.random(-3, 3)), tall = c.random_whole(1, 3);
        c.box(x, y, 2, 1, grass[2]);
        c.box(x, y - tall, 1, tall, grass[3]);
        if (i % 2)
            c.set(x + 1, y - tall, grass[4]);
    }
}

// Water that stands in a rut shows the sky in level dashes.
void puddle(canvas& c, int frame)
{
    const double long_side = 6 + frame % 4 * 1.5, short_side = 3 + frame / 4;
    constexpr rgba deep = mix(mix(water[4], stone[3], 0.5), olive[3], 0.3), sky = mix(mix(stone[4], paint[4], 0.3), deep, 0.3);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out =
            std::hypot((x + 0.5 - 16) / long_side, (y + 0.5 - 12) / short_side) + 0.5 * (hills(x, y, 4, c.seed()) - 0.5);
        if (out > 1.25)
            return clear;
        if (out > 1)
            return y > 12 ? sunny : shaded;
        return hills(x / 2.5, y, 2, c.seed() + 1) > 0.62 ? sky : deep;
    });
}

}

void cart_tracks(album& art)
{
    art.draw("s_floor_cart_track", [](canvas& c, int frame) {
        const int variant = frame % variants;
        switch (frame / variants) {
        case 0: return worn_grass(c, variant);
        case 1: return stamp(c, variant, shaded);
        case 2: return stamp(c, variant, sunny);
        case 3: return stamp(c, variant, damp);
        case 4: return crown(c, meadow);
        case 5: return crown(c, withered_meadow);
        default: return puddle(c, variant);
        }
    });
}
