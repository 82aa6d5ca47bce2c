// What stands high above the land: watchtowers, masts, tanks and the lighthouse.

#include "album.h"
#include "ironwork.h"
#include "masonry.h"
#include "sandbags.h"
#include "weathering.h"

namespace towers {

namespace {

// Paints tall structures with a few builders: tank for round vessels, lattice for strutted masts,
// and a painter each for the watchtower and the lighthouse, which draw ties to sprite names. A
// picture grows from back to front, with the shape first, then wear and shade, then what stands
// before it. The outline comes last, since it has to go round everything painted by then. Parts
// that need a border against the rest, such as the sandbags, are outlined on a canvas of their own
// and then laid over.
void edge(canvas& c) { c.outline(stone[0]); }

// As tall as the wall, left of the ladder, by somebody who wanted to see some in winter, too.
void painted_sunflowers(canvas& c)
{
    struct sunflower {
        double x, y, radius;
    };
    // These are fixed pixels and do not scale with the tank, so the canvas has to be at least 62
    // wide and 86 high to show them whole.
    constexpr std::array<sunflower, 3> flowers{{{34, 56, 14}, {12, 66, 8.5}, {54, 72, 8}}};
    for (const auto& [x, y, radius] : flowers) {
        // The stem starts at the centre of the flower, and the head painted later hides its upper
        // end.
        for (int down = int(y); down < 86; ++down)
            c.box(int(x + 1.5 * std::sin(down / 7.0)), down, radius > 10 ? 3 : 2, 1, moss[4]);
        for (const double side : {-1.0, 1.0}) {
            // The two leaves sit 6 rows apart; for the first flower, at 72 and 78.
            const double low = y + radius + 5 + 3 * side;
            c.polygon({{x, low + 3}, {x + side * radius * 0.7, low - 3}, {x + side * radius * 0.9, low + 2}}, moss[5]);
        }
        c.each(int(x - radius) - 1, int(y - radius) - 1, int(2 * radius) + 3, int(2 * radius) + 3, [&](int i, int j) {
            // Distance is measured in radii from the centre. The cosine moves the rim between 0.68
            // and 1 eleven times on the way round, which makes the petals.
            const double u = i + 0.5 - x, v = j + 0.5 - y, out = std::hypot(u, v) / radius;
            const double petals = 0.84 + 0.16 * std::cos(11 * std::atan2(v, u));
            if (out > petals)
                return clear;
            if (out < 0.46)
                return (i + j) % 3 ? wood[out < 0.25 ? 1 : 2] : wood[3];
            return brass[out < 0.58 ? 4 : u + v < 0 ? 6 : 5];
        });
    }
}

void tank(canvas& c, const ramp& colours, bool ladder = true, bool has_flowers = false)
{
    const int w = c.width(), h = c.height();
    const double top = w * 0.2;
    c.tube(1, int(top), w - 2, h - int(top) - 6, colours, 1, 5);
    c.disk(w / 2.0, h - 6, w / 2.0 - 1, top * 0.45, colours[2]);
    // Painting the wall again hides the upper half of the bottom ellipse, so that only its lower
    // curve shows.
    c.tube(1, int(top), w - 2, h - int(top) - 6, colours, 1, 5);
    // The lid's height follows from the width, and the inner disk takes 4 off it, so a tank has to
    // be wider than 20.
    c.disk(w / 2.0, top, w / 2.0 - 1, top - 2, colours[5]);
    c.disk(w / 2.0, top + 1, w / 2.0 - 4, top - 4, colours[4]);
    c.disk(w / 2.0, top, 4, 2.5, colours[2]);
    for (int y = int(top) + 10; y < h - 12; y += 14)
        c.tube(1, y, w - 2, 1, colours, 0, 3);
    // The flowers go on before the rust so that they weather with the wall, and both kinds of wear
    // are weaker then to keep them readable.
    if (has_flowers)
        painted_sunflowers(c);
    corrode(c, 0, 0, w, h, has_flowers ? 0.15 : 0.4);
    streaks(c, 1, int(top * 1.8), w - 2, h / 2, ink, has_flowers ? 0.15 : 0.35, c.seed());
    // Rust has run down from the rim in a few broad tongues, and the lower right lies in the shade.
    for (const double from : {0.14, 0.44, 0.8})
        streaks(c, int(w * from), int(top * 1.7), w / 9, h * 2 / 3, rust[3], 0.5, c.seed() + std::uint32_t(100 * from));
    // Shade grows to the right and downwards. Leaving out the small noise, the middle of the foot
    // has 0.55 + 0.6 = 1.15 and gets the weak veil, the lower right corner 1.7 and the strong one.
    // Empty pixels are skipped, or the veil would show beside the tank.
    c.each(0, int(top * 1.6), w, h, [&](int x, int y) {
        const double shade = 1.1 * x / w + 0.6 * (y - top) / (h - top) + 0.1 * (hills(x, y, 9, c.seed() + 5) - 0.5);
        return !c.filled(x, y) ? clear : shade > 1.3 ? with_alpha(wool[1], 120) : shade > 1 ? with_alpha(wool[1], 64) : clear;
    });
    // The lid has caved in at its far edge, and a vent stands askew.
    c.each(w / 2, 0, w / 2, int(top * 1.3), [&](int x, int y) {
        const double torn =
            std::hypot((x - w * 0.72) / (w * 0.2), (y - top * 0.4) / (top * 0.7)) + 0.5 * hills(x, y, 3, c.seed());
        // Only the far part of the hole opens to the sky. It is cleared before the test for filled
        // pixels below, which would otherwise let the ink of the inside be painted there.
        if (torn < 1.1 && y < top * 0.55)
            c.set(x, y, clear);
        return !c.filled(x, y) || torn > 1.3 ? clear : torn > 1.1 ? rust[3] : ink;
    });
    c.line(w * 0.24, top, w * 0.17, 2, steel[2], 3);
    c.line(w * 0.24 - 1, top, w * 0.17 - 1, 2, steel[4]);
    // The ladder comes after rust and shade, so neither covers it.
    if (ladder) {
        const int x = w * 2 / 3;
        c.box(x, int(top), 1, h - int(top) - 4, steel[5]);
        c.box(x + 5, int(top), 1, h - int(top) - 4, steel[5]);
        for (int y = int(top) + 2; y < h - 5; y += 4)
            c.box(x + 1, y, 4, 1, steel[4]);
    }
    edge(c);
}

// A mast of struts, narrower at the top.
void lattice(canvas& c, const ramp& colours, double foot_width, double top_width, bool lit)
{
    const int w = c.width(), h = c.height();
    // Half the width of the mast at a height, going evenly from top_width / 2 at the top to
    // foot_width / 2 at the bottom.
    const auto half = [&](double y) { return (top_width + (foot_width - top_width) * y / h) / 2; };
    for (int y = 6; y < h - 8; y += 12) {
        c.line(w / 2.0 - half(y), y, w / 2.0 + half(y + 12), y + 12, colours[2]);
        c.line(w / 2.0 + half(y), y, w / 2.0 - half(y + 12), y + 12, colours[3]);
        c.line(w / 2.0 - half(y), y, w / 2.0 + half(y), y, colours[4]);
    }
    // The legs come after the struts to cover their ends, the left one light and the right one
    // dark.
    c.line(w / 2.0 - half(4), 4, w / 2.0 - half(h), h - 2, colours[5], 2);
    c.line(w / 2.0 + half(4), 4, w / 2.0 + half(h) - 1, h - 2, colours[2], 2);
    if (lit)
        c.box(w / 2 - 1, 1, 3, 3, crimson[5]);
}

void watchtower(canvas& c, int)
{
    const int w = c.width();
    lattice(c, wood, w - 12, w - 18, false);
    c.box(4, 20, w - 8, 16, wood[2]);
    c.each(4, 22, w - 8, 14, [wall = planks(olive, 26)](int x, int y) { return wall(x, y); });
    c.box(6, 12, w - 12, 10, ink);
    c.box(6, 12, 2, 10, wood[4]);
    c.box(w - 8, 12, 2, 10, wood[2]);
    // A hipped roof that has lost a sheet, an aerial, and a camouflage net that hangs over the rail.
    c.polygon({{1.0, 16}, {4.0, 5}, {w - 4.0, 5}, {w - 1.0, 16}}, steel[3]);
    // The front slope is set in from the darker shape behind it, which stays visible as the hips
    // at both sides.
    c.polygon({{1.0, 16}, {14.0, 8}, {w - 14.0, 8}, {w - 1.0, 16}}, steel[4]);
    c.box(14, 7, w - 28, 1, steel[5]);
    c.box(1, 15, w - 2, 2, steel[2]);
    corrode(c, 0, 0, w, 36, 0.45);
    // The gap moves 2 to the right every two rows, from w - 13 to w - 9, and takes away all that
    // lies beyond it. The roof has to be painted by then.
    for (int y = 5; y < 11; ++y)
        c.erase(w - 13 + (y - 5) / 2 * 2, y, w, 1);
    c.line(9, 9, 7, 0, steel[5]);
    c.each(1, 23, 17, 28,
        [&](int x, int y) { return y < 52 - x - 12 * hills(x, 0, 2, 27) ? moss[2 + int(3 * hills(x, y, 2, 28))] : clear; });
    c.disk(w - 14, 20, 3, 3, lamp[6]);
    edge(c);
}

void lighthouse(canvas& c, int)
{
    constexpr int x = 48, gallery = 48, foot = 186;
    const auto half_at = [](int y) { return 13 + (y - gallery) / 12; };
    c.disk(x, foot - 1, 27, 6, stone[1]);
    c.disk(x, foot - 3, 27, 6, stone[4]);
    // The tower is drawn row by row because it widens by 1 on each side every 12 rows, from 13 to
    // 24. The colour changes every 27 rows: crimson from 48 to 74, linen from 75.
    for (int y = gallery; y < foot - 2; ++y) {
        const int half = half_at(y);
        const ramp& colours = (y - gallery) / 27 % 2 ? linen : crimson;
        c.tube(x - half, y, half * 2, 1, colours, 1, 5);
        // Two columns at each edge are left out, so the outline of the tower keeps its paint.
        for (int i = x - half + 2; i < x + half - 2; ++i)  // where paint has come off, bricks show
            if (clouds(i, y * 0.8, 11, 5) > 0.64)
                c.set(i, y, brick[(i > x + half / 2 ? 2 : 4) - (y % 3 == 0)]);
    }
    // These start at the height of the gallery and are drawn before it, so its floor hides their
    // upper ends.
    for (const int side : {-1, 1})  // rust has run down from the gallery
        streaks(c, x + side * 8 - 4, gallery, 9, 34, rust[2], 0.5, std::uint32_t(side + 3));

    c.box(x - 18, gallery - 4, 36, 3, steel[5]);
    c.box(x - 18, gallery - 1, 36, 3, steel[2]);
    c.box(x - 9, gallery - 24, 18, 20, lamp[1]);
    c.disk(x, gallery - 13, 7, 8, lamp[3]);
    c.disk(x, gallery - 13, 4.5, 5.5, lamp[5]);
    c.disk(x - 0.5, gallery - 14, 2, 3, lamp[6]);
    for (const int bar : {-9, -4, 3, 8})
        c.box(x + bar, gallery - 24, 1, 20, steel[bar < 0 ? 5 : 3]);
    c.box(x - 18, gallery - 11, 36, 1, steel[5]);  // the rail
    for (int post = -18; post < 18; post += 5)
        c.box(x + post, gallery - 11, 1, 8, steel[4]);
    // This canvas ends where the lantern begins, and the ball is centred on that edge, so its
    // lower half is cut off and a dome remains.
    canvas dome(c.width(), gallery - 24);
    dome.ball(x, gallery - 24, 12, 9, crimson, 0.2, 0.9);
    c.draw(dome, 0, 0);
    c.box(x - 12, gallery - 25, 24, 3, steel[4]);
    c.box(x - 12, gallery - 25, 24, 1, steel[6]);
    c.box(x - 1, gallery - 38, 2, 6, steel[5]);

    for (const int y : {76, 106, 136})
        window(c, x - 4, y, 8, 11, steel, pane::broken);
    door(c, x - 7, foot, wood, false, 14, 24);
    c.box(x - 9, foot, 18, 2, stone[5]);
    ivy(c, x - 28, 118, 54, 70, pine, 0.6);
    edge(c);
}

}

void draw(album& art)
{
    art.draw("s_mil_tower_no_solid", watchtower);
    art.draw("s_mil_tower", [](canvas& c, int frame) {
        watchtower(c, frame);
        // The wall gets its own canvas so that its outline also separates it from the tower
        // behind.
        canvas wall(c.width(), c.height(), c.seed());
        sandbags(wall, 1, c.width() - 1, 3);
        edge(wall);
        c.draw(wall, 0, 0);
    });
    art.draw("s_faro", lighthouse);
    art.draw("s_ind_tank1", [](canvas& c, int frame) { tank(c, cream, true, frame == 1); });
    art.draw("s_cisterna", [](canvas& c, int) { tank(c, steel); });
    art.draw("s_sawmill_torre_acqua", [](canvas& c, int) {
        // A tank takes its measures from its canvas, so a smaller canvas makes a smaller tank. It
        // is laid over last to hide the upper ends of the legs.
        canvas top(56, 52, c.seed());
        tank(top, wood, false);
        for (const int x : {8, 24, 44})
            c.line(x, 48, x + (x > 28 ? 4 : -4), 94, wood[x > 28 ? 2 : 4], 3);
        c.line(6, 90, 46, 56, wood[3], 2);
        c.line(48, 90, 8, 56, wood[2], 2);
        c.draw(top, 0, 0);
        edge(c);
    });
    art.draw("s_tower_radio_1", [](canvas& c, int) {
        lattice(c, crimson, 52, 10, true);
        c.disk(22, 40, 7, 8, linen[5]);
        c.disk(20, 40, 4, 5, linen[3]);
        edge(c);
    });
}

}
