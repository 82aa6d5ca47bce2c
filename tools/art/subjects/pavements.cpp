// The pavement of the plant, and what lies on any paving.

#include "ground_pattern.h"
#include "paving_wear.h"
#include "tiles.h"

namespace pavements {

namespace {

constexpr rgba sand = khaki[5], gap = stone[1];

// Where nobody walks, plants come up between the stones.
double overgrown(int x, int y) { return pattern_clouds(x, y, 32, 301) + 0.16 * (speck(x / 3, y / 2, 302) - 0.5); }

// Sand lies where people walk, damp where nobody does. Both end in grains, since soft edges would look like clouds.
rgba weathered(int x, int y, rgba tone, rgba dust = sand)
{
    const double grain = 0.16 * (speck(x / 2, y, 303) - 0.5);
    const double walked = pattern_clouds(x, y, 128, 304) + grain, damp = pattern_clouds(x, y, 32, 305) + grain;
    if (walked > 0.56)
        tone = mix(tone, dust, walked > 0.66 ? 0.15 : 0.08);
    return damp > 0.66 ? mix(tone, stone[1], damp > 0.76 ? 0.16 : 0.08) : tone;
}

rgba joint(int x, int y, rgba tone, double depth)
{
    const double up = overgrown(x, y);
    return up > 0.68 ? mix(tone, moss[up > 0.76 ? 4 : 3], 0.6) : mix(tone, stone[1], depth);
}

// Slabs that were poured in one summer have one tone, in groups that are half as wide as a view.
canvas slabs(rgba light, rgba dark)
{
    canvas pattern(pattern_size, pattern_size);
    for (const auto& [x, y, width, height] : poured_slabs(100, 30)) {
        const int middle_x = (x + width / 2) % pattern_size, middle_y = (y + height / 2) % pattern_size;
        const double summer = 0.5 + 2.2 * (pattern_clouds(middle_x, middle_y, 128, 318) - 0.5) + 0.4 * (speck(x, y, 313) - 0.5);
        pattern.box(x, y, width, height, mix(dark, light, std::clamp(summer, 0.0, 1.0)));
        pattern.box(x, y, width, 1, gap);
        pattern.box(x, y, 1, height, gap);
    }
    return pattern;
}

// The joints of `clean` are drawn in `gap`. Dirt gathers along them, and the edge below one is worn round.
canvas weathered_slabs(const canvas& clean, rgba dust, rgba seam = stone[3])
{
    const auto is_joint = [&](int x, int y) { return clean.get(x % pattern_size, y % pattern_size) == gap; };
    return ground_pattern([&](int x, int y) {
        if (is_joint(x, y))
            return joint(x, y, weathered(x, y, seam, dust), 0.3);
        rgba tone = weathered(x, y, clean.get(x, y), dust);
        if (is_joint(x, y + pattern_size - 1) || is_joint(x + pattern_size - 1, y))
            return mix(tone, stone[5], 0.12);
        const int reach = int(9 * pattern_clouds(x, y, 16, 317)) - 2;
        for (int i = 1; i <= reach; ++i)
            if (is_joint(x, y + i) || is_joint(x + i, y) || is_joint(x, y + pattern_size - i)
                || is_joint(x + pattern_size - i, y))
                return mix(tone, earth[2], 0.14);
        const double pit = speck(x / 2, y, 312);
        return pit < 0.01 ? mix(tone, stone[5], 0.2) : pit > 0.988 ? mix(tone, stone[2], 0.3) : tone;
    });
}

// Lorries have driven along here for years and dripped. Their tyres have left two dark strips, with dust between them.
void lane(canvas& pattern, int at, bool lies)
{
    constexpr int wide = 62, wheel = 17;
    for (int along = 0; along < pattern_size; ++along)
        for (int across = 0; across < wide; ++across) {
            const int x = lies ? along : at + across, y = lies ? at + across : along;
            const double bend = 9 * (pattern_clouds(along, 0, 128, 340) - 0.5),
                         from_middle = std::abs(across + bend - wide / 2.0);
            const double oily = 1 - std::abs(from_middle - wheel) / 9 + 1.2 * (pattern_clouds(x, y, 32, 341) - 0.5);
            if (oily > 0.35)
                pattern.tint(x % pattern_size, y % pattern_size, stone[1], oily > 0.75 ? 0.32 : 0.18);
            else if (from_middle < 7 && pattern_clouds(x, y, 16, 342) > 0.45)
                pattern.tint(x % pattern_size, y % pattern_size, sand, 0.16);
        }
}

// What happened to a slab since the plant was left.
enum class fate { lies_flat, has_tilted, has_sunk };
fate fate_of(const slab& one)
{
    constexpr int smallest = 34;
    const double lot = speck(one.x, one.y, 351);
    if (std::min(one.width, one.height) < smallest)
        return fate::lies_flat;
    return lot < 0.22 ? fate::has_tilted : lot < 0.42 ? fate::has_sunk : fate::lies_flat;
}

constexpr rgba lit_edge = mix(stone[6], linen[5], 0.4), wet_gap = mix(violet[1], blue[1], 0.5);

// One corner has risen into the light, and the slab throws a shade over the joint below it.
void tilt(canvas& part)
{
    const int w = part.width(), h = part.height();
    part.each(1, 1, w - 1, h - 1, [&](int x, int y) {
        const double up = 1 - 0.5 * (double(x) / w + double(y) / h) + 0.12 * (hills(x, y * 2, 11, part.seed()) - 0.5);
        const rgba tone = part.get(x, y);
        return x < 3 || y < 3        ? mix(tone, lit_edge, 0.42)
            : y > h - 3 || x > w - 2 ? mix(tone, stone[1], 0.5)
            : up > 0.66              ? mix(tone, lit_edge, 0.2)
            : up > 0.44              ? mix(tone, lit_edge, 0.1)
                                     : mix(tone, stone[2], 0.08);
    });
}

// Its neighbours throw a shade onto it, and the far joint catches the light.
void sink(canvas& part)
{
    const int w = part.width(), h = part.height();
    part.each(1, 1, w - 1, h - 1, [&](int x, int y) {
        const rgba tone = part.get(x, y);
        return y < 4 || x < 3 ? mix(tone, stone[1], 0.55) : y > h - 3 ? mix(tone, lit_edge, 0.4) : mix(tone, wool[2], 0.3);
    });
}

void move_slabs(canvas& pattern)
{
    for (const slab& one : poured_slabs(100, 30))
        if (const fate what = fate_of(one); what != fate::lies_flat)
            paint_part(pattern, one.x, one.y, one.width + 1, one.height + 1, what == fate::has_tilted ? tilt : sink);
}

// The ground has torn from the upper left to the lower right. Slabs have burst along the fault, and crystal glows between their
// pieces where it is widest.
canvas torn(const canvas& whole, int top)
{
    constexpr double swing = 170, broad = 110, closed_below = 0.34, gape = 0.2;
    return ground_pattern([&](int x, int y) {
        const rgba tone = whole.get(x, y);
        const double bend = swing * (pattern_clouds(x, y, 128, 352) - 0.5);
        const double off = std::remainder(y - top - x - bend, double(pattern_size)) * 0.7,
                     half = broad * (pattern_clouds(x, y, 64, 354) - closed_below);
        const double in = half > 0 ? 1 - std::abs(off) / half : -1;
        if (in < 0)
            return tone;
        const facet piece = facet_at(x, y, 32, pattern_size / 32.0, 355, pattern_size);
        const double gap = gape * in;
        if (piece.edge < gap)
            return in > 0.6 && piece.edge < 0.5 * gap ? amethyst[2] : wet_gap;
        if (piece.edge < gap + 0.1)
            return piece.dy + piece.dx < 0 ? mix(tone, lit_edge, 0.5) : mix(tone, stone[1], 0.4);
        return mix(tone, piece.tone > 0.5 ? lit_edge : stone[2], 0.16);
    });
}

// Oil has gathered in a low spot and lies still. It is dark, with a thin rim of all colours.
void slick(canvas& pattern, int x, int y, int width, int height)
{
    struct band {
        double to;
        rgba tint;
        double share;
    };
    constexpr std::array rim{band{1.4, stone[1], 0.3}, band{3.2, brass[4], 0.5}, band{5, crimson[4], 0.5},
        band{7.2, violet[4], 0.5}, band{9.5, lamp[3], 0.5}};
    constexpr rgba still = mix(blue[2], violet[1], 0.45), sky = mix(blue[3], violet[3], 0.5), dawn = mix(lamp[4], violet[4], 0.5);
    paint_part(pattern, x, y, width, height, [&](canvas& part) {
        const double middle_x = width / 2.0, middle_y = height / 2.0;
        part.each(0, 0, width, height, [&](int i, int j) {
            const double across = (i + 0.5 - middle_x) / middle_x, down = (j + 0.5 - middle_y) / middle_y;
            const double bays = hills(i, j * 1.4, 36, part.seed()) - 0.5 + 0.25 * (hills(i, j * 1.4, 13, part.seed() + 1) - 0.5);
            const double in = (0.7 - std::hypot(across, down) + 0.7 * bays) * std::min(middle_x, 1.6 * middle_y);
            const rgba tone = part.get(i, j);
            if (in < 0 || std::max(std::abs(across), std::abs(down)) > 0.98)
                return tone;
            for (const band& one : rim)
                if (in < one.to)
                    return mix(tone, one.tint, one.share);
            const double sheen = hills(i, j * 4, 34, part.seed() + 2);
            return sheen > 0.7 ? mix(tone, dawn, 0.5) : mix(tone, sheen > 0.5 ? sky : still, 0.5);
        });
    });
}

// A gutter runs through the plant's yards, and what has seeped into it shines between the bars. In places it is still covered.
void gutter(canvas& pattern, int at, bool lies)
{
    constexpr std::array section{
        stone[1], stone[4], stone[0], amethyst[1], amethyst[2], amethyst[1], stone[0], stone[3], stone[1]};
    constexpr int bars = 6, cover = 32;
    for (int along = 0; along < pattern_size; ++along)
        for (int across = 0; across < int(section.size()); ++across) {
            const int x = lies ? along : at + across, y = lies ? at + across : along;
            const bool is_inside = across > 1 && across < 7;
            const bool is_open = speck(along / cover, at, 345) > 0.4;
            const rgba lid = mix(stone[3], steel[3], 0.5);
            const rgba metal = is_open ? steel[2] : along % cover == 0 ? stone[1] : lid;
            pattern.set(x, y, is_inside && (!is_open || along % bars < 2) ? metal : mix(section[std::size_t(across)], lid, 0.2));
        }
}

// Yellow lines show where lorries may drive, and stripes where they must stop. Whole stretches are left, and others have gone.
void markings(canvas& pattern, int at, bool lies)
{
    constexpr int wide = 66, line = 3, stop_from = 200, stop_to = 216;
    for (int along = 0; along < pattern_size; ++along)
        for (int across = 0; across < wide; ++across) {
            const int x = lies ? along : at + across, y = lies ? at + across : along;
            const bool stops = along >= stop_from && along < stop_to && (along + across) % 16 < 8;
            const bool is_line = across < line || across >= wide - line;
            const double left = pattern_clouds(along, across < line ? 0 : 256, 128, 346) + 0.1 * (speck(x / 3, y / 3, 347) - 0.5);
            if (stops ? pattern_clouds(x, y, 16, 346) < 0.56 : is_line && left < 0.54)
                pattern.tint(x % pattern_size, y % pattern_size, brass[4], stops ? 0.6 : 0.72);
        }
}

// The plant's plates are pale and cool. Some have moved, and oil stands where they are low.
canvas graphite()
{
    constexpr int level_lane = 91, upright_lane = 371;  // their middles
    constexpr rgba grey = mix(stone[4], wool[4], 0.5);
    const canvas clean = slabs(mix(grey, mix(linen[4], khaki[5], 0.5), 0.42), mix(grey, mix(wool[3], lamp[3], 0.2), 0.5));
    canvas yard = weathered_slabs(clean, linen[3], mix(grey, stone[1], 0.5));
    lane(yard, level_lane - 31, true);
    lane(yard, upright_lane - 31, false);
    move_slabs(yard);
    yard = torn(yard, 118);
    markings(yard, level_lane - 33, true);
    markings(yard, upright_lane - 33, false);
    fissures(yard, 8, 316, stone[1], mix(violet[2], stone[2], 0.5));
    slick(yard, 130, 225, 170, 100);
    slick(yard, 10, 330, 120, 96);
    slick(yard, 110, 436, 150, 72);
    slick(yard, 396, 250, 64, 120);
    slick(yard, 60, 10, 100, 48);
    gutter(yard, 186, true);
    gutter(yard, 460, false);
    return yard;
}

void moss_cushions(canvas& c, int)
{
    for (int cushion = 0; cushion < 4; ++cushion) {
        const double x = 12 + c.random(-6, 6), y = 12 + c.random(-5, 5), size = c.random(1.5, 3.4);
        c.disk(x, y + 0.8, size + 0.5, size * 0.7, mix(moss[2], stone[2], 0.3));
        c.disk(x, y, size, size * 0.65, mix(moss[3], stone[3], 0.2));
        c.disk(x - size / 3, y - size / 4, size * 0.5, size * 0.3, moss[4]);
    }
}

void gully(canvas& c, int)
{
    c.box(6, 9, 12, 7, mix(stone[3], stone[4], 0.5));
    c.box(7, 10, 10, 5, stone[0]);
    for (int x = 8; x < 17; x += 2)
        c.box(x, 10, 1, 5, mix(steel[3], rust[3], 0.3));
    c.each(4, 14, 16, 5, [&](int x, int y) { return hills(x, y, 3, c.seed()) > 0.62 ? with_alpha(earth[2], 130) : clear; });
}

// A place on the cell, mostly near its middle: the wind sweeps things together.
spot swept(canvas& c)
{
    const spot way{c.random(-9, 9), c.random(-6, 6)};
    const double far = c.random() * c.random();
    return {11 + way.x * far, 12 + way.y * far};
}

void fallen_leaves(canvas& c, int frame)
{
    const ramp& colours = frame % 2 ? rust : earth;
    for (int leaf = 0; leaf < 16; ++leaf) {
        const spot at = swept(c);
        const int x = int(at.x), y = int(at.y);
        c.box(x, y, 2, 1, mix(colours[3 + leaf % 2], stone[3], 0.25));
        c.box(x, y + 1, 1, 1, mix(colours[2], stone[2], 0.4));
    }
}

// Sodden newspapers, too dull to be worth a look.
void newspapers(canvas& c, int)
{
    for (int sheet = 0; sheet < 2; ++sheet) {
        const int x = c.random_whole(4, 12), y = c.random_whole(5, 14);
        const rgba paper = mix(linen[3], stone[4], 0.5);
        c.polygon({{double(x), y + 1.0}, {x + 6.0, double(y)}, {x + 7.0, y + 4.0}, {x + 1.0, y + 5.0}}, paper);
        for (const int line : {1, 3})
            c.line(x + 2, y + line, x + 5, y + line, mix(paper, stone[2], 0.45));
    }
}

void crumbs(canvas& c, int)
{
    for (int i = 0; i < 5; ++i) {
        const spot at = swept(c);
        const int x = int(at.x), y = int(at.y), width = 2 + i % 2;
        c.box(x, y + 1, width + 1, 1, with_alpha(stone[0], 110));
        c.box(x, y, width, 1 + i % 2, mix(stone[4 + i % 2], khaki[4], 0.35));
    }
}

// A blow has burst the paving, like a star.
void burst(canvas& c, int)
{
    for (int ray = 0; ray < 5; ++ray) {
        double x = 12, y = 12;
        const double angle = ray * 1.26 + c.random();
        for (int i = 0; i < 5 + ray % 3 * 2; ++i) {
            c.set(int(x), int(y), with_alpha(stone[0], 120 - i * 8));
            x += std::cos(angle + 0.8 * (c.random() - 0.5));
            y += 0.85 * std::sin(angle + 0.8 * (c.random() - 0.5));
        }
    }
    c.disk(12, 12, 2, 1.6, with_alpha(stone[0], 110));
}

void drops_of_oil(canvas& c, int)
{
    for (int drop = 0; drop < 6; ++drop) {
        const double size = c.random(0.8, 3);
        c.disk(4 + drop * 3, 12 + c.random(-4, 4), size * 1.3, size, with_alpha(stone[1], 80));
    }
}

void twigs(canvas& c, int)
{
    for (int twig = 0; twig < 3; ++twig) {
        const int x = c.random_whole(4, 12), y = c.random_whole(6, 17), rise = c.random_whole(-3, 3);
        c.line(x, y, x + 7, y + rise, mix(bark[3], stone[3], 0.5));
        c.line(x + 4, y + rise / 2, x + 6, y + rise / 2 - 3, mix(bark[2], stone[3], 0.5));
    }
}

// The wind has driven them against a kerb or a wall, where they rot.
void drift_of_leaves(canvas& c, int)
{
    c.each(1, 5, 22, 14, [&](int x, int y) {
        const double in = 1 - std::hypot((x - 11.5) / 10, (y - 11.5) / 7) + 1.2 * (hills(x, y, 5, c.seed()) - 0.5);
        const bool is_loose = in < 0.45 && speck(x / 2, y / 2, c.seed()) < 0.55;
        return in < 0.12 || is_loose ? clear : rotten_leaves(x, y, mix(stone[3], earth[3], 0.5), c.seed());
    });
}

void tuft(canvas& c, double x, double foot, int blades, const ramp& colours)
{
    for (int blade = 0; blade < blades; ++blade) {
        const double root = x + c.random(-2.5, 2.5);
        c.line(root, foot, root + c.random(-2, 2), foot - c.random(2, 5), colours[3 + blade % 2]);
    }
}

void grown_crack(canvas& c, int frame)
{
    burst(c, frame);
    tuft(c, 12, 13, 5, moss);
}

// Grass and moss have found the gap between the slabs and what stands beside them.
void weeds_in_a_gap(canvas& c, int frame)
{
    moss_cushions(c, frame);
    for (int i = 0; i < 3; ++i)
        tuft(c, 5 + 6 * i + c.random(-2, 2), 13 + c.random(-2, 3), 4, i % 2 ? olive : moss);
}

// A piece of a slab, tilted, with the face of its break towards us.
void chunk(canvas& c, double x, double y, double width)
{
    const double height = width * c.random(0.45, 0.7), lean = c.random(-0.4, 0.4) * width;
    const std::vector<spot> top{{x - width, y + lean * 0.3}, {x - width * 0.4 + lean, y - height},
        {x + width * 0.8, y - height * 0.7}, {x + width, y + height * 0.2}, {x - width * 0.1, y + height * 0.8}};
    for (const int down : {2, 1}) {
        std::vector<spot> face = top;
        for (spot& corner : face)
            corner.y += down;
        c.polygon(face, mix(stone[down == 2 ? 1 : 2], earth[1], 0.4));
    }
    c.polygon(top, mix(stone[4], khaki[4], 0.3));
    c.line(top[1].x, top[1].y, top[2].x, top[2].y, mix(stone[5], khaki[4], 0.4));
}

// Bars that held the slab together stick out of the break.
void bent_bars(canvas& c)
{
    for (int bar = 0; bar < 3; ++bar) {
        const double x = 6 + bar * 4 + c.random(0, 2), foot = 13 + c.random(-2, 2), bend = c.random(-4, 4);
        c.line(x, foot + 1, x + bend * 0.4, foot - 3, rust[2]);
        c.line(x + bend * 0.4, foot - 3, x + bend, foot - 5 + std::abs(bend) * 0.6, rust[3]);
    }
}

// Pieces of the slabs lie before the break, and grass spills over it.
void rubble_of_slabs(canvas& c, int frame)
{
    const ramp& blades = frame % 2 ? olive : moss;
    if (frame % 4 == 1)
        bent_bars(c);
    if (frame % 4 != 3)
        for (int i = 0; i < 3 + frame % 3; ++i) {
            const spot at = swept(c);
            chunk(c, at.x, at.y, i ? c.random(1.5, 2.8) : c.random(3.5, 5.5));
        }
    for (int clump = frame % 4 == 3 ? 5 : frame % 3; clump > 0; --clump)
        tuft(c, 3 + c.random(0, 17), 12 + c.random(-3, 6), 6, blades);
}

// What lies on any paving: a third of it in the open, a third along kerbs and walls, and a third on the soil before broken slabs.
// Nothing in it is whole, bright or has an edge, so that nobody tries to take it.
void draw_litter(canvas& c, int frame)
{
    constexpr int third = 12;
    constexpr void (*things[])(canvas&, int) = {crumbs, burst, gully, fallen_leaves, drops_of_oil, grown_crack, newspapers, burst,
        twigs, crumbs, drops_of_oil, fallen_leaves, drift_of_leaves, weeds_in_a_gap, drift_of_leaves, moss_cushions,
        drift_of_leaves, weeds_in_a_gap, drift_of_leaves, crumbs, weeds_in_a_gap, drift_of_leaves, twigs, weeds_in_a_gap};
    if (std::size_t(frame) >= std::size(things))
        return rubble_of_slabs(c, frame % third);
    things[frame](c, frame % third);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {  // dust lies on it
        return c.filled(x, y) ? with_alpha(mix(stone[2], khaki[3], 0.35), frame < third ? 120 : 60) : clear;
    });
}

}

void draw(album& art)
{
    art.draw("s_floor_graphite", graphite());
    art.draw("s_floor_concrete4", draw_litter);
}

}
