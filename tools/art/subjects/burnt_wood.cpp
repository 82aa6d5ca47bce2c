// What fires have left beside them: beds of grey ash, each with another piece of charred wood.

#include "album.h"
#include "weathering.h"

namespace burnt_wood {

namespace {

constexpr rgba soot = mix(ink, earth[1], 0.45), coal = mix(earth[2], stone[2], 0.5), burnt_edge = mix(stone[4], earth[3], 0.5),
               ash = mix(stone[2], earth[3], 0.5), pale_ash = mix(stone[3], earth[3], 0.5), glowing = mix(fire[3], rust[3], 0.3);

// Ash lies in drifts of three greys, the palest in the middle.
void bed_of_ash(canvas& c, double long_side, double short_side)
{
    // The bed is sheared, not turned: at 0.3, a place 30 px from the middle is shifted by 9 px up
    // or down.
    const double lean = c.random(-0.3, 0.3);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double aside = x + 0.5 - c.width() / 2.0, down = y + 0.5 - c.height() / 2.0 - lean * aside;
        // Distance from the middle, where 1 is the rim, so both sides are half axes. Noise frays
        // the rim: a cloud value of 0.7 adds 0.18, and a bed with a long side of 31 ends there
        // after about 25 px.
        const double out = std::hypot(aside / long_side, down / short_side) + 0.9 * (clouds(x, y * 1.4, 16, c.seed()) - 0.5);
        if (out > 1)
            return clear;
        // Towards the rim the drift loses up to 0.12, so a value of 0.6 is pale in the middle but
        // only plain ash at the edge.
        const double drift = clouds(x + y, y * 2, 12, c.seed() + 1) - 0.3 * std::max(0.0, out - 0.6);
        return drift > 0.56 ? pale_ash : drift > 0.4 ? ash : mix(ash, soot, 0.5);
    });
}

// A lying log whose bark has burst into squares of coal. In some cracks it still glows.
void log(canvas& c, double x0, double y0, double x1, double y1, double thick)
{
    // The two ends must differ, since the length is a divisor. Give the left end first: across is
    // then negative on the upper side, which is the one that gets the light edge below.
    const double length = std::hypot(x1 - x0, y1 - y0), along_x = (x1 - x0) / length, along_y = (y1 - y0) / length;
    c.layer(ink, [&](canvas& on) {
        on.each(0, 0, on.width(), on.height(), [&](int x, int y) {
            const double u = x + 0.5 - x0, v = y + 0.5 - y0, along = u * along_x + v * along_y,
                         across = v * along_x - u * along_y;
            // The log tapers to 65 per cent at its far end, so one 7 px thick ends up about 4.5 px
            // thick.
            const double half = thick / 2 * (1 - 0.35 * along / length) + 0.8 * (hills(along, 0, 4, c.seed()) - 0.5);
            if (along < 0 || along > length - 3 * speck(int(across), 3, c.seed()) || std::abs(across) > half)
                return clear;
            // A crack every five px, bent by the noise. The glow is chosen by along / 5, so that
            // neighbouring pixels of a crack mostly agree, and it stays off the topmost part.
            const bool is_crack = int(along + 1.5 * hills(along, across, 3, c.seed())) % 5 == 0;
            if (is_crack)
                return speck(int(along) / 5, 4, c.seed()) < 0.35 && across > -half / 2 ? glowing : soot;
            return across < -half * 0.45 ? burnt_edge : across < half * 0.3 ? coal : soot;
        });
    });
}

void stump(canvas& c, double x, double y, double size)
{
    // Roots come first, so that the stump covers where they start. The factor 0.6 flattens them as
    // ground seen from above.
    for (const double angle : {0.4, 1.7, 2.8, 4.0, 5.4}) {
        const double reach = size * c.random(1.7, 2.4);
        c.line(x, y, x + reach * std::cos(angle), y + 0.6 * reach * std::sin(angle), soot, 2);
    }
    c.layer(ink, [&](canvas& on) {
        on.box(int(x - size), int(y - 5), int(2 * size), 6, coal);
        on.box(int(x - size), int(y - 5), 2, 6, burnt_edge);
        on.disk(x, y + 1, size, size * 0.5, soot);
        on.disk(x, y - 5, size, size * 0.6, ash);
        on.disk(x, y - 5, size * 0.55, size * 0.3, glowing);
    });
}

// Thin stems, which the fire has left standing.
void stems(canvas& c, double x, double y, int count)
{
    // Every third stem, beginning with the first, has a glowing tip: two of four, or four of
    // twelve.
    for (int i = 0; i < count; ++i) {
        const double foot_x = x + c.random(-13, 13), foot_y = y + c.random(-6, 6), tall = c.random(4, 10), lean = c.random(-3, 3);
        c.line(foot_x, foot_y, foot_x + lean, foot_y - tall, ink);
        c.set(int(foot_x + lean), int(foot_y - tall), i % 3 ? burnt_edge : glowing);
    }
}

void burnt_wood_beside_a_fire(canvas& c, int frame)
{
    // The bed always comes first, as whatever is drawn after it lies on the ash. Frames from 7 on
    // share the last case.
    switch (frame) {
    case 0:
        bed_of_ash(c, 31, 15);
        log(c, 16, 31, 54, 19, 7);
        log(c, 26, 15, 49, 34, 5);
        break;
    case 1:
        bed_of_ash(c, 20, 19);
        stump(c, 35, 26, 6);
        break;
    case 2:
        bed_of_ash(c, 33, 12);
        log(c, 7, 22, 63, 27, 8);
        stems(c, 34, 18, 4);
        break;
    case 3:
        bed_of_ash(c, 24, 20);
        stems(c, 36, 27, 12);
        break;
    case 4:
        bed_of_ash(c, 17, 11);
        log(c, 24, 33, 41, 13, 6);
        break;
    case 5: bed_of_ash(c, 34, 21); break;
    case 6:
        bed_of_ash(c, 26, 14);
        stump(c, 24, 24, 4);
        log(c, 33, 24, 58, 33, 5);
        break;
    default:
        bed_of_ash(c, 22, 17);
        // Three short logs side by side. Their ends are at least ten rows apart whatever is drawn,
        // so log never gets a length of zero.
        for (const double x : {24.0, 33.0, 42.0})
            log(c, x, 17 + c.random(0, 3), x + 6, 34 - c.random(0, 4), 4);
        break;
    }
}

}

void draw(album& art) { art.draw("s_burnt_wood", burnt_wood_beside_a_fire); }

}
