// The parts of a cart track, which the game lays over each other step by step (src/worldgen/ground/ways/track_pictures.cpp).

#include "album.h"
#include "growth.h"
#include "weathering.h"

namespace cart_tracks {

namespace {

constexpr int variants = 8;
// Hollows are only a little darker than the soil beside them, or they would look like beams.
constexpr rgba trodden = mix(mix(earth[3], bark[4], 0.25), khaki[5], 0.06), damp = mix(trodden, earth[2], 0.24),
               shaded = mix(trodden, earth[1], 0.42), sunny = mix(trodden, khaki[5], 0.22);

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

// Rain stands in a rut: a dark bank towards the light, then the sky, and a few blades. Where it ends it is a narrow tongue.
void puddle(canvas& c, int frame)
{
    const double half_length = 8 + frame % 4 * 1.5, half_width = 2.2 + 0.4 * (frame / 4);
    constexpr rgba water_there = mix(mix(water[4], stone[3], 0.5), paint[3], 0.4), sky = mix(stone[5], paint[5], 0.5),
                   bank = mix(earth[1], olive[1], 0.4);
    const auto depth = [&](int x, int y) {
        const double along = (x + 0.5 - 16) / half_length, bend = 1.6 * std::sin(x / 4.5 + frame);
        return half_width * (1 - along * along) * (0.6 + 0.8 * hills(x, 0, 5, c.seed())) - std::abs(y + 0.5 - 12 - bend);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (std::abs(x + 0.5 - 16) > half_length)
            return clear;
        if (depth(x, y) < 0)
            return depth(x, y + 1) >= 0 ? bank : clear;
        return depth(x, y + 1) < 0 && hills(x, 0, 4, c.seed() + 1) > 0.45 ? sky : water_there;
    });
    for (int blade = 0; blade < 3; ++blade) {
        const int x = 12 + 4 * blade + frame % 3;
        c.box(x, 9 + blade % 2, 1, 4, meadow[4]);
    }
}

}

void draw(album& art)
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

}
