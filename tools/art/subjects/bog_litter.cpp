// What lies on the swamp's soil: water in every dent, moss, and a few flowers and fungi that seem to glow.

#include "album.h"
#include "weathering.h"

namespace {

constexpr ramp cushion = faded(moss, pine, 0.35), dry_reed = faded(khaki, wool, 0.45);
constexpr rgba soaked = mix(mix(earth[0], wool[1], 0.5), water[1], 0.4), still = mix(mix(water[2], wool[2], 0.3), blue[2], 0.12);
constexpr rgba sky = mix(mix(snow[1], water[5], 0.4), snow[2], 0.15);

// Water as flat as a plate. The peat around it is soaked and dark, without an edge, and the sky lies on it in level streaks.
void stand_water(canvas& c, double rx, double ry)
{
    const double across = c.width() / 2.0 - 0.5, down = c.height() / 2.0 - 0.5;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - across) / rx, (y - down) / ry) + 1.5 * (clouds(x, y * 1.8, rx * 0.7, c.seed()) - 0.5);
        if (out > 0.9)
            return out > 1.25 ? clear : with_alpha(soaked, out > 1.12 ? 32 : out > 1 ? 70 : 125);
        const double to_viewer = (y - down) / ry;  // the far side mirrors the land, the near one the sky
        const double streak = clouds(x * 0.4, y / 2 * 3.1, 7, c.seed() + 1) - 0.3 * out * out + 0.16 * to_viewer - 0.06;
        if (streak > 0.42 && y % 2 && speck(x / 3, y, c.seed()) < 0.05)
            return mix(sky, snow[4], 0.5);
        return mix(still, out > 0.72 ? soaked : sky,
            out > 0.72          ? 0.5
                : streak > 0.42 ? 0.75
                : streak > 0.32 ? 0.4
                : streak > 0.22 ? 0.15
                                : 0);
    });
}

void wet_dent(canvas& c)
{
    const double rx = c.random(7, 13);
    stand_water(c, rx, rx * 0.42);
}

void moss_cushions(canvas& c)
{
    for (int i = c.random_whole(3, 6); i > 0; --i) {
        const double x = 16 + c.random(-8, 8), y = 16 + c.random(-5, 5), size = c.random(1.8, 4.5);
        c.disk(x, y, size + 1, size * 0.7 + 0.6, with_alpha(soaked, 110));
        c.disk(x, y, size, size * 0.65, cushion[2]);
        c.disk(x - size * 0.2, y - size * 0.15, size * 0.6, size * 0.35, cushion[3]);
    }
}

// Flattened stems, all in about the same direction.
void fallen_reeds(canvas& c)
{
    const double way = c.random(-0.6, 0.6);
    for (int i = c.random_whole(3, 6); i > 0; --i) {
        const double x = 16 + c.random(-6, 6), y = 16 + c.random(-5, 5), angle = way + c.random(-0.25, 0.25),
                     half = c.random(3, 7);
        const double across = half * std::cos(angle), down = half * std::sin(angle);
        c.line(x - across, y - down, x + across, y + down, dry_reed[2 + i % 2]);
    }
}

// They come up out of the mud and go down again.
void roots(canvas& c)
{
    for (int i = 0; i < 3; ++i) {
        double x = 15 + c.random(-2, 2), y = 15 + c.random(-2, 2), angle = i * 2.1 + c.random(-0.4, 0.4);
        for (int step = c.random_whole(8, 13); step > 0; --step) {
            angle += c.random(-0.45, 0.45);
            c.box(int(x), int(y), 2, 2, bark[step % 6 == 0 ? 1 : 2]);
            c.set(int(x), int(y), bark[step % 6 == 0 ? 2 : 3]);
            x += std::cos(angle);
            y += std::sin(angle) * 0.8;
        }
    }
}

// A few points of colour over a bed of moss, with a breath of their light around them.
void points_of_colour(canvas& c, rgba colour, rgba heart, int most)
{
    for (const double size : {1.0, 0.7, 0.45})
        c.disk(16, 16, 13 * size, 9 * size, with_alpha(colour, 13));
    for (int i = c.random_whole(4, most); i > 0; --i) {
        const int x = 16 + int(c.random(-9, 9) * c.random()), y = 16 + int(c.random(-6, 6) * c.random());
        c.box(x - 1, y, 5, 2, cushion[2]);
        c.box(x, y, 2 + i % 2, 1, colour);
        c.set(x, y, heart);
    }
}

void marigolds(canvas& c) { points_of_colour(c, brass[4], brass[5], 8); }

// They grow in bunches, the far ones first, and from afar a drift of them is a haze in their colour.
void flowers(canvas& c, int frame)
{
    constexpr int sizes = 6;
    struct kind {
        rgba head, heart;
        int tall;
        bool is_wool;  // which hangs to one side
    };
    constexpr kind kinds[] = {{mix(linen[3], linen[4], 0.6), linen[5], 7, true}, {brass[4], brass[5], 4, false},
        {mix(blue[4], violet[4], 0.35), snow[3], 6, false}};
    const auto& [head, heart, tall, is_wool] = kinds[frame / sizes];
    const int size = frame % sizes, bunches = 1 + size / 2;
    for (const double share : {1.0, 0.7})
        c.disk(16, 15, (9 + size) * share, (6 + size) * share, with_alpha(head, 10));
    for (int i = 0; i < bunches; ++i) {
        const int x = c.random_whole(6, c.width() - 8), foot = 9 + 18 * (i + 1) / (bunches + 1),
                  stalks = c.random_whole(2, 3 + size / 2);
        c.disk(x + 0.5, foot + 0.5, 3.5, 1.5, with_alpha(cushion[1], 130));
        for (int stalk = 0; stalk < stalks; ++stalk) {
            const int aside = (stalk * 3 + 1) % 7 - 3, high = tall - std::abs(aside) / 2 - c.random_whole(0, 2);
            c.line(x, foot, x + aside, foot - high, cushion[stalk % 2 ? 2 : 3]);
            c.box(x + aside, foot - high, is_wool ? 3 : 2, 2, mix(head, cushion[3], 0.25));
            c.box(x + aside, foot - high, 2, 1, head);
            c.set(x + aside, foot - high, heart);
        }
    }
}

constexpr void (*finds[])(canvas&) = {moss_cushions, fallen_reeds, moss_cushions, roots, moss_cushions, moss_cushions, wet_dent,
    fallen_reeds, moss_cushions, marigolds, moss_cushions};

// Pale blue caps on thin stalks, the far ones first, over a bed of moss that they light.
void foxfire(canvas& c, int)
{
    const double across = c.width() / 2.0, down = c.height() / 2.0 + 2;
    for (const double size : {1.0, 0.75, 0.5})
        c.disk(across, down, 19 * size, 11 * size, with_alpha(blue[4], 20));
    for (int i = 0; i < 5; ++i)
        c.disk(across + c.random(-8, 8), down + c.random(-3, 4), c.random(2, 4), c.random(1.2, 2), cushion[2 + i % 2]);
    const int caps = c.random_whole(5, 8);
    for (int i = 0; i < caps; ++i) {
        const int x = int(across + c.random(-10, 10)), foot = int(down - 4 + 9.0 * i / caps), tall = c.random_whole(2, 4);
        const bool is_wide = i % 3 != 0;
        c.box(x + is_wide, foot - tall, 1, tall, mix(linen[3], blue[4], 0.5));
        c.box(x, foot - tall, is_wide ? 3 : 2, 1, blue[4]);
        c.box(x + is_wide, foot - tall - 1, 1, 1, blue[6]);
        c.box(x, foot - tall - (is_wide ? 0 : 1), 1, 1, blue[5]);
    }
}

}

void bog_litter(album& art)
{
    // The game turns these pictures over, so that nothing in them may have an upper side. Most cells have nothing.
    art.draw("s_floor_bog_litter", [](canvas& c, int frame) {
        if (std::size_t(frame) < std::size(finds))
            finds[frame](c);
    });
    art.draw("s_floor_bog_hole", [](canvas& c, int size) { stand_water(c, 16 + size * 2, 8 + size * 0.9); });
    art.draw("s_floor_foxfire", foxfire);
    art.draw("s_floor_bog_flowers", flowers);
    art.draw("s_floor_bog_film", [](canvas& c, int size) { stand_water(c, 28 + size * 2, 10 + size * 0.7); });
}
