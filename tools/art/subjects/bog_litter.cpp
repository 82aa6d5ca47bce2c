// What lies on the swamp's soil; most cells have nothing. The game turns these pictures over, so that nothing in them may have an
// upper side.

#include "album.h"
#include "weathering.h"

namespace {

constexpr ramp cushion = faded(moss, olive, 0.4), dry_reed = faded(khaki, olive, 0.4);

// Water stands in a dent as flat as a plate and shows some sky.
void wet_dent(canvas& c)
{
    const double rx = c.random(7, 14), ry = rx * 0.45;
    c.each(0, 0, 32, 32, [&](int x, int y) {
        const double out = std::hypot((x - 15.5) / rx, (y - 15.5) / ry) + 0.9 * (clouds(x, y * 1.6, 8, c.seed()) - 0.5);
        const double sky = clouds(x, y * 3, 11, c.seed() + 1);
        return out > 1.15 ? clear
            : out > 0.95  ? mix(earth[1], olive[1], 0.5)
            : sky > 0.55  ? mix(water[3], snow[1], 0.3)
                          : mix(water[2], earth[2], 0.35);
    });
}

void moss_cushions(canvas& c)
{
    for (int i = c.random_whole(2, 5); i > 0; --i) {
        const double x = 16 + c.random(-8, 8), y = 16 + c.random(-6, 6), size = c.random(1.8, 4);
        c.disk(x, y, size + 1, size * 0.75 + 0.8, cushion[1]);
        c.disk(x, y, size, size * 0.75, cushion[3]);
        c.disk(x, y, size * 0.5, size * 0.35, cushion[4]);
    }
}

// Flattened stems, all in about the same direction.
void fallen_reeds(canvas& c)
{
    const double way = c.random(-0.6, 0.6);
    for (int i = c.random_whole(4, 8); i > 0; --i) {
        const double x = 16 + c.random(-6, 6), y = 16 + c.random(-5, 5), angle = way + c.random(-0.25, 0.25),
                     half = c.random(3, 7);
        const double across = half * std::cos(angle), down = half * std::sin(angle);
        c.line(x - across, y - down, x + across, y + down, dry_reed[2 + i % 3]);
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

// White tufts, thick in the middle of a group.
void cotton_grass(canvas& c)
{
    for (int i = c.random_whole(5, 9); i > 0; --i) {
        const int x = 16 + int(c.random(-8, 8) * c.random()), y = 16 + int(c.random(-7, 7) * c.random());
        c.box(x - 1, y, 3, 2, cushion[2]);
        c.box(x, y, 2, 1, mix(linen[4], olive[4], 0.2));
    }
}

void toadstools(canvas& c)
{
    for (int i = c.random_whole(3, 5); i > 0; --i) {
        const double x = 16 + c.random(-5, 5), y = 16 + c.random(-4, 4), size = c.random(1, 2.2);
        c.disk(x, y, size + 0.8, size + 0.6, earth[1]);
        c.disk(x, y, size, size * 0.9, mix(rust[3], khaki[3], 0.5));
        c.box(int(x), int(y), 1, 1, khaki[4]);
    }
}

constexpr void (*finds[])(canvas&) = {
    wet_dent, moss_cushions, fallen_reeds, cotton_grass, roots, moss_cushions, wet_dent, fallen_reeds, cotton_grass, toadstools};

}

void bog_litter(album& art)
{
    art.draw("s_floor_bog_litter", [](canvas& c, int frame) {
        constexpr int with_a_find = 22;
        if (frame < with_a_find)
            finds[std::size_t(frame) % std::size(finds)](c);
    });
}
