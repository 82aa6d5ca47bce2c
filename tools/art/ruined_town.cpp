/*
 * Paints a ruined town in the distance: rows of tower blocks in fog, a crane and a mall. Colours
 * are mixed between the haze and the dark of the `mood`, with more dark for what is nearer.
 * ruined_towers works from the back to the front and calls flats for each block, which paints the
 * walls and then has windows read them back to see where there is still wall. Chance comes from
 * speck and hills with fixed numbers, so the same arguments give the same town.
 */
#include "ruined_town.h"

namespace {

// `high` is measured before anything breaks off, and windows counts its floors from that height.
struct tower {
    int x, wide, high;
    bool burnt = false;
};

constexpr int storey = 7, bay = 6;

struct masonry {
    rgba wall, edge, pane, glint, lamp;
};

void windows(canvas& c, const tower& t, int foot, const masonry& m, int calm)
{
    const int first = foot - t.high + 5;
    for (int y = first, floor = 0; y < foot - 5; y += storey, ++floor)
        for (int x = t.x + 4, column = 0; x + 4 < t.x + t.wide; x += bay, ++column) {
            // Looks for plain wall above both sides of the window, so none hangs in a torn corner
            // or on the shaded strip. At width 28 the columns begin at 4, 10, 16 and 22, and the
            // last fails, because 22 + 3 lies in the strip that begins at 24.
            if (c.get(x, y - 2) != m.wall || c.get(x + 3, y - 2) != m.wall)
                continue;
            const double fate = speck(x, y, 61);
            const bool gutted = t.burnt && floor > 1 && floor < 7;
            // Lamps stay away from `calm` and from the middle of the picture.
            const bool seen = std::abs(x - calm) > 34 && std::abs(x - wide / 2) > 106;
            c.box(x, y, 3, 4, gutted ? ink : fate < 0.05 && seen ? m.lamp : m.pane);
            // The lamps use the low end of `fate` and the glints the high end, so no window gets
            // both.
            if (!gutted && fate > 0.72)
                c.box(x, y, 1, 2, m.glint);
            if (gutted && fate > 0.3)
                c.box(x - 1, y - 2 - int(fate * 3), 5, 2 + int(fate * 3), with_alpha(ink, 170));  // soot above the window
            if (column % 3 == 1 && !gutted) {
                c.box(x - 1, y + 3, 5, 2, mix(m.wall, m.edge, 0.35));
                c.box(x - 1, y + 5, 5, 1, m.pane);
            }
        }
}

void flats(canvas& c, const tower& t, int foot, const masonry& m, int calm)
{
    const bool broken = t.burnt || speck(t.x, 1, 62) < 0.35;
    for (int i = 0; i < t.wide; ++i) {
        const double torn = broken ? std::max(0.0, (i - t.wide * 0.45) * 0.9) + 5 * hills(i, t.x, 4, 63) : 0;
        // The break slopes down to the right from 45 percent of the width, in steps of 3 px. At
        // width 40, column 38 has 20 * 0.9 = 18 without the noise, which makes 5 steps or 15 px.
        const int top = foot - t.high + int(torn / 3.5) * 3;
        c.box(t.x + i, top, 1, foot - top, i < t.wide - 4 ? m.wall : mix(m.wall, m.pane, 0.5));
        c.set(t.x + i, top, m.edge);
        if (broken && i % 5 == 2)
            c.box(t.x + i, top - 3, 1, 3, m.pane);  // iron that stuck in the concrete
    }
    c.box(t.x, foot - t.high, 1, t.high, m.edge);
    if (!broken) {
        c.box(t.x + t.wide / 3, foot - t.high - 5, 9, 5, m.wall);
        c.box(t.x + t.wide / 3, foot - t.high - 5, 9, 1, m.edge);
        c.box(t.x + t.wide - 7, foot - t.high - 11, 1, 11, m.wall);
        c.box(t.x + t.wide - 9, foot - t.high - 9, 5, 1, m.wall);
    }
    // Has to follow the walls, whose colours it reads from the canvas.
    windows(c, t, foot, m, calm);
}

void birch_on_roof(canvas& c, const mood& m, int x, int foot, int height)
{
    const rgba bark = mix(linen[4], m.dark, 0.3), leaves = mix(mix(m.dark, m.haze, 0.45), birch[3], 0.25);
    for (int i = 0; i < 34; ++i) {
        // The sine shapes the crown: widest about half way up, and at the tip, where sin(3) is
        // 0.14, almost closed.
        const double up = 0.38 + 0.62 * speck(i, x, 64), reach = height * 0.3 * std::sin(up * 3) * (speck(i, x, 65) * 2 - 1);
        const int y = foot - int(up * height), length = 2 + int(speck(i, x, 66) * 4);
        c.box(x + int(reach), y, 2, length, leaves);
        c.set(x + int(reach), y, mix(leaves, m.rim, 0.28));
    }
    for (int up = 0; up < height - 3; ++up)
        if (up < height * 0.45 || speck(up, x, 67) < 0.5)
            c.set(x + up / 9, foot - up, speck(up, x, 68) < 0.25 ? m.dark : bark);
}

}

void ruined_towers(canvas& c, const mood& m, double tallest, int calm)
{
    constexpr int foot = 214;
    for (int layer = 0; layer < 2; ++layer) {
        const double near = 0.22 + layer * 0.36;
        const rgba wall = mix(m.haze, m.dark, near);
        const masonry look{wall, mix(wall, m.rim, 0.3), mix(wall, m.dark, 0.55), mix(wall, m.sky[4], 0.4), fire[5]};
        for (int i = 0, x = -12 - layer * 14; x < wide; ++i) {
            // Whole bays are added, so widths run from 28 to 52. The nearer row gets three
            // quarters of the random height and wider gaps, so that the far one can be seen behind
            // it.
            const int width = 28 + bay * int(speck(i, layer, 69) * 5),
                      high = 52 + int((1 - layer * 0.25) * speck(i, layer, 70) * tallest);
            flats(c, {x, width, high}, foot, look, calm);
            x += width + 3 + int(speck(i, layer, 71) * (8 + layer * 26));
        }
        // Fog lies over each row before the next is painted, so the far row gets it twice and
        // looks paler.
        fog(c, 150 + layer * 20, 222, m.haze, 35 + std::uint32_t(layer));
    }
    // In a low town the others stay below 112 px, and the nearest block, 128 high, would stand
    // out.
    if (tallest < 60)
        return;
    const rgba wall = mix(m.haze, m.dark, 0.68);
    const masonry nearest{wall, mix(wall, m.rim, 0.45), mix(wall, m.dark, 0.65), mix(wall, m.sky[4], 0.4), fire[5]};
    flats(c, {386, 40, 128, true}, foot, nearest, calm);
    flats(c, {440, 46, 92}, foot, nearest, calm);
}

void tower_crane(canvas& c, const mood& m, int x, int foot, int height)
{
    const rgba iron = mix(m.haze, m.dark, 0.75), light = mix(iron, m.rim, 0.55);
    const int top = foot - height;
    for (int y = top; y < foot; ++y) {
        c.set(x, y, light);
        c.set(x + 4, y, iron);
        // Zigzags between the posts: to the left for four rows, then back to the right for four.
        c.set(x + (y / 4 % 2 ? y % 4 : 3 - y % 4) + 1, y, iron);
    }
    for (int i = -18; i < 58; ++i) {  // the jib reaches to the left
        c.set(x - i, top, light);
        c.set(x - i, top + 4, iron);
        // The 20 keeps the remainder from being negative for i below 0, which would put the
        // lattice above the jib.
        c.set(x - i, top + 1 + (i + 20) % 3, iron);
    }
    c.line(x + 2, top - 12, x - 50, top, iron);
    c.line(x + 2, top - 12, x + 18, top, iron);
    c.box(x + 1, top - 12, 2, 12, iron);
    c.box(x + 13, top + 4, 6, 7, iron);
    c.box(x - 3, top + 5, 5, 6, iron);
    c.set(x - 3, top + 6, light);
    c.box(x - 40, top + 5, 1, 26, iron);
    c.box(x - 41, top + 31, 3, 3, iron);
    c.set(x + 2, top - 13, crimson[5]);
}

void ruined_mall(canvas& c, const mood& m, int x, int foot)
{
    const rgba wall = mix(m.dark, m.haze, 0.55), edge = mix(wall, m.rim, 0.6), dark = mix(m.dark, wall, 0.2);
    const int top = foot - 54, width = wide - x;
    // Painted before the wall, which then covers where they are rooted.
    for (const auto& [at, height] : {std::pair{10, 24}, {19, 17}, {88, 28}, {99, 19}, {115, 22}})
        birch_on_roof(c, m, x + at, top, height);
    c.box(x, top, width, 54, wall);
    c.box(x, top, width, 1, edge);
    c.box(x, top + 3, width, 1, mix(wall, m.dark, 0.4));
    for (int i = 12; i < width; i += 14)
        c.box(x + i, top + 4, 1, 50, mix(wall, m.dark, 0.3));
    // The sign has lost letters, and one hangs from its last screw.
    c.box(x + 26, top + 6, 70, 13, dark);
    c.frame(x + 26, top + 6, 70, 13, mix(wall, m.dark, 0.5));
    constexpr std::string_view letters = "M LL";
    const rgba red = mix(crimson[5], m.dark, 0.1), dead = mix(crimson[3], m.dark, 0.35);
    for (int i = 0; i < int(letters.size()); ++i) {
        canvas letter(3, 5);
        letter.text(0, 0, letters.substr(std::size_t(i), 1), i == 2 ? dead : red);
        // The blank in `letters` keeps the place of the second letter free. The last one hangs 4
        // px lower.
        c.draw(letter.scaled(2), x + 34 + i * 15, top + (i == 3 ? 12 : 8));
    }
    c.line(x + 50, top + 9, x + 54, top + 16, dead);  // of the A only a stroke is left
    fire_light(c, x + 46, top + 14, 26, crimson[4]);
    // Doors between panes, some of them boarded up.
    c.box(x + 18, top + 23, 88, 3, mix(wall, m.rim, 0.25));
    c.box(x + 18, top + 26, 88, 28, dark);
    // Eight panes, 11 px apart, end at x + 105, just inside the dark front. The two in the middle
    // are the doors.
    for (int i = 0; i < 8; ++i) {
        const int left = x + 19 + i * 11;
        const bool door = i == 3 || i == 4;
        c.box(left, top + 27, 9, 27, door ? ink : mix(dark, m.sky[3], 0.22));
        if (!door)
            c.line(left + 1, top + 36, left + 6, top + 28, mix(dark, m.sky[4], 0.4));
        if (i == 1 || i == 6)
            for (const int y : {31, 37, 44})
                c.line(left - 1, top + y, left + 9, top + y + (i == 1 ? 3 : -2), mix(wood[3], m.dark, 0.3), 2);
    }
    c.polygon({{x + 56.0, foot - 27.0}, {x + 60.0, foot - 25.0}, {x + 60.0, foot + 0.0}, {x + 56.0, foot - 1.0}}, wall);  // ajar
}
