// What the puddles of the city mirror: the evening sky, and upside down before it whatever stands behind them.

#include "album.h"
#include "weathering.h"

namespace {

constexpr rgba zenith = mix(mix(wool[2], blue[3], 0.55), paint[3], 0.2),
               high = mix(mix(mix(wool[3], blue[4], 0.45), paint[4], 0.2), wool[3], 0.25), low = mix(high, linen[4], 0.22),
               cloud = mix(mix(flesh[4], linen[4], 0.7), high, 0.7),
               roof = mix(mix(mix(wool[1], blue[1], 0.5), wool[2], 0.4), high, 0.38), window = mix(brass[4], rust[4], 0.3);

// The far end of a puddle shows the lowest part of the sky. A cloud lies before it, unless houses do.
void sky(canvas& c, bool is_clear)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double height = y / 24.0 + 0.3 * (hills(x, y * 3, 40, c.seed()) - 0.5);
        const double drawn_out = hills(x, y * 4, 44, c.seed() + 1);
        return !is_clear && drawn_out > 0.86 ? cloud : height < 0.22 ? low : height < 0.55 ? high : zenith;
    });
}

// A house hangs from the shore, with its aerial.
void house(canvas& c, int x, int width, int height)
{
    c.box(x, 0, width, height, roof);
    c.box(x + width / 4, height, width / 3, 2, roof);
    c.box(x + width - 5, height, 1, 5, roof);
    c.box(x + width - 7, height + 3, 5, 1, roof);
    for (int row = 2; row < height - 2; row += 4)
        for (int column = x + 3; column < x + width - 3; column += 5)
            if (speck(column, row, c.seed() + 3) < 0.16)
                c.box(column, row, 2, 2, window);
}

void houses(canvas& c)
{
    house(c, 8, 26, 9);
    house(c, 34, 17, 5);
    house(c, 74, 30, 12);
    house(c, 104, 20, 7);
}

// Somewhere, there are still birds. They keep together.
void birds(canvas& c)
{
    for (const spot bird : {spot{58, 11}, {65, 8}, {73, 10}}) {
        c.box(int(bird.x), int(bird.y), 2, 1, roof);
        c.box(int(bird.x) + 2, int(bird.y) + 1, 1, 1, roof);
        c.box(int(bird.x) + 3, int(bird.y), 2, 1, roof);
    }
}

// The sun has just gone down behind clouds.
void last_light(canvas& c)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double band = hills(x, y * 5, 30, c.seed() + 4) - 0.012 * y;
        return band > 0.62 ? mix(cloud, flesh[5], 0.5) : band > 0.5 ? mix(high, flesh[4], 0.4) : clear;
    });
}

}

void mirrored_sky(album& art)
{
    art.draw("s_floor_mirrored_sky", [](canvas& c, int frame) {
        sky(c, frame == 0);
        constexpr void (*before_it[])(canvas&) = {houses, birds, last_light};
        before_it[frame](c);
    });
}
