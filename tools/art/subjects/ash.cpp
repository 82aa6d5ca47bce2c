// The ash of the power plant, the grass that it has smothered, and the poppies that live on it.

#include "ground_pattern.h"

namespace ash {

namespace {

// The whole land has one family of colours, from soot in the hollows to dry bone-grey on the heights. They leave violet to the
// crystal, and are cooler than people.
constexpr rgba soil = mix(mix(khaki[4], stone[4], 0.73), blue[4], 0.06), soot = mix(stone[2], lamp[2], 0.3),
               wet_soil = mix(soil, soot, 0.6);
constexpr rgba glint = mix(linen[4], khaki[5], 0.3);
constexpr std::array land{mix(soil, soot, 0.34), mix(soil, soot, 0.28), mix(soil, soot, 0.22), mix(soil, soot, 0.16),
    mix(soil, soot, 0.1), mix(soil, soot, 0.05), soil};

// Each tone goes over into the next in a fringe of level clusters, which grow denser from one to the other.
rgba tone_of_land(int x, int y, double height)
{
    constexpr double fringe = 0.62;
    const double step = std::clamp(height, 0.0, 0.999) * (land.size() - 1), in = step - std::floor(step);
    const double cluster = 0.62 * pattern_clouds(x, y * 2, 8, 338) + 0.38 * speck(x / 3, y / 2, 339);
    const bool is_next = in > 1 - fringe + fringe * (0.1 + 0.8 * cluster);
    return land[std::size_t(step) + is_next];
}

// How high the ash lies, from 0 to 1. Rain gathers where it is low.
double height_of_ash(int x, int y)
{
    const double height = 0.74 * pattern_clouds(x, y, 256, 331) + 0.26 * pattern_clouds(x, y, 64, 332);
    return (height - 0.27) / 0.42;
}

// The bed of a lake that has dried in large plates. Their cracks gape in the deepest places and close further up.
rgba plates(int x, int y, rgba tone)
{
    const double bent = x + 12 * pattern_clouds(x, y, 32, 355), bowed = y + 9 * pattern_clouds(x, y, 32, 356);
    const facet plate = facet_at(bent, bowed, 32, pattern_size / 24.0, 357, pattern_size);
    const double open = pattern_clouds(x, y, 128, 365) - 0.46, gap = std::min(0.36 * open, 0.08);
    const rgba own = mix(tone, plate.tone > 0.5 ? glint : land[0], plate.tone > 0.5 ? 0.05 : 0.22);
    if (plate.edge < gap)
        return mix(own, soot, 0.75);
    const double rim = gap + 0.05;
    if (open > 0 && plate.edge < rim)
        return plate.dy < 0 ? mix(own, glint, 0.2) : mix(own, soot, 0.3);
    return own;
}

// The wet lies in level lines where the land is low, and flakes of dry ash on top of it where it is high.
rgba earth_and_ash(int x, int y)
{
    const double height = height_of_ash(x, y);
    const rgba tone = tone_of_land(x, y, height);
    if (height < 0.34 && pattern_clouds(x, y, 32, 361) > 0.62 && y % 4 == 1 && speck(x / 5, y, 362) < 0.3)
        return mix(tone, glint, height < 0.2 ? 0.3 : 0.2);
    return plates(x, y, tone);
}

// Young crystals and the violet moss that grows around them.
void sprouts(canvas& part)
{
    const double middle = part.width() / 2.0, foot = part.height() - 3;
    for (int i = 0; i < 9; ++i) {
        const double aside = part.random(-1, 1);
        part.box(int(middle + aside * (middle - 3)), int(foot - part.random(-1, 4)), part.random_whole(2, 3), 1,
            mix(soil, i % 3 ? violet[2] : violet[3], 0.65));
    }
    for (int i = -1; i < 2; ++i) {
        const int x = int(middle + i * part.random(2.5, 4)), tall = part.random_whole(2, 4) + (i == 0);
        part.box(x, int(foot) - tall, 1, tall, violet[4]);
        part.box(x + 1, int(foot) - tall + 1, 1, tall - 1, violet[2]);
    }
}

// Rain stands in it: dark below the far bank, light along the near one, and the sky in broken lines.
void rain_hole(canvas& part)
{
    const double middle_x = part.width() / 2.0, middle_y = part.height() / 2.0;
    const auto depth = [&](int x, int y) {
        const double out = std::hypot((x - middle_x) / middle_x, (y - middle_y) / middle_y);
        return 0.6 - out + 0.8 * (hills(x, y * 1.5, 7, part.seed()) - 0.5);
    };
    part.each(0, 0, part.width(), part.height(), [&](int x, int y) {
        if (depth(x, y) < 0)
            return depth(x, y + 1) >= 0 ? mix(wet_soil, ink, 0.35) : depth(x, y - 1) >= 0 ? mix(soil, glint, 0.4) : clear;
        const bool mirrors_the_sky = y % 3 == 1 && speck(x / 5, y, part.seed()) < 0.45;
        const rgba sky = wool[3];
        return mirrors_the_sky ? mix(sky, glint, 0.55) : mix(wet_soil, sky, depth(x, y) > 0.3 ? 0.75 : 0.35);
    });
}

// Grass that has died and lies flat, in one of three tones.
void lying_grass(canvas& part)
{
    constexpr std::array tones{mix(khaki[4], soil, 0.35), mix(wool[4], soil, 0.4), mix(rust[3], soil, 0.5)};
    const rgba tone = tones[std::size_t(part.random_whole(0, 2))];
    const double middle = part.width() / 2.0, foot = part.height() - 2;
    for (int i = 0; i < 13; ++i) {
        const double aside = part.random(-1, 1), x = middle + aside * middle * 0.5, y = foot - part.random(0, 4);
        const double tall = part.random(3, 7) * (1.1 - std::abs(aside) * 0.5);
        part.line(x + 1, y + 1, x + 1 + aside * 4, y + 1 - tall * 0.7, mix(wet_soil, ink, 0.25));
        part.line(x, y, x + aside * 4, y - tall, i % 3 ? mix(tone, wet_soil, 0.3) : tone);
    }
}

// A root of a tree that has gone. It comes up and dives again.
void root(canvas& part)
{
    double x = part.random(2, 10), y = part.random(0.3, 0.7) * part.height(), way = part.random(-0.5, 0.5);
    for (int step = 0; x < part.width() - 2 && step < part.width(); ++step) {
        way = std::clamp(way + part.random(-0.35, 0.35), -0.9, 0.9);
        x += std::cos(way);
        y += std::sin(way) * 0.8;
        if (hills(step, 0, 9, part.seed()) < 0.3)
            continue;
        part.set(int(x), int(y) - 1, mix(soil, snow[3], step % 7 < 3 ? 0.3 : 0.12));
        part.box(int(x), int(y), 1, 2, mix(bark[1], violet[1], 0.3));
    }
}

// Somebody has walked there: left, right, left, right.
void footprints(canvas& pattern, double x, double y, double angle, int steps)
{
    for (int step = 0; step < steps; ++step) {
        angle += 0.3 * (speck(step / 3, steps, 336) - 0.5);
        x += 7 * std::cos(angle);
        y += 6 * std::sin(angle);
        const double aside = step % 2 ? 2.2 : -2.2;
        paint_part(pattern, int(x - aside * std::sin(angle)), int(y + aside * std::cos(angle)), 3, 3, [](canvas& part) {
            for (const int i : {0, 1}) {
                part.tint(i, 0, stone[1], 0.26);
                part.tint(i, 1, stone[1], 0.18);
                part.tint(i + 1, 2, snow[3], 0.14);
            }
        });
    }
}

// The tracks of a lorry's twin tyres.
void wheel_tracks(canvas& pattern, double x, double y, double angle, int length)
{
    constexpr double half_an_axle = 8;
    for (int i = 0; i < length; ++i) {
        angle += 0.012 * std::sin(i / 40.0);
        x += std::cos(angle);
        y += std::sin(angle);
        for (const double wheel : {-half_an_axle, half_an_axle})
            paint_part(pattern, int(x - wheel * std::sin(angle)), int(y + wheel * std::cos(angle)), 1, 3, [&](canvas& part) {
                part.tint(0, 0, stone[1], i % 4 < 2 ? 0.2 : 0.1);
                part.tint(0, 1, stone[1], i % 4 < 2 ? 0.1 : 0.2);
                part.tint(0, 2, snow[3], 0.1);
            });
    }
}

// Lays the same kind of thing all over the land, without rows.
void scatter(canvas& pattern, int count, int width, int height, std::uint32_t seed, void (*draw)(canvas& part))
{
    for (int i = 0; i < count; ++i) {
        const double size = 0.7 + 0.6 * speck(i, 2, seed);
        paint_part(pattern, int(speck(i, 0, seed) * pattern_size), int(speck(i, 1, seed) * pattern_size), int(width * size),
            int(height * size), draw);
    }
}

canvas ash_land()
{
    canvas pattern = ground_pattern(earth_and_ash);
    wheel_tracks(pattern, 40, 330, -0.15, 400);
    footprints(pattern, 100, 60, 0.9, 34);
    footprints(pattern, 400, 200, 2.5, 26);
    scatter(pattern, 7, 60, 24, 341, root);
    scatter(pattern, 16, 34, 14, 342, rain_hole);
    scatter(pattern, 30, 18, 11, 343, lying_grass);
    scatter(pattern, 9, 18, 11, 344, sprouts);
    return pattern;
}

// What the ash has half buried; most cells have nothing. The game turns these pictures over, so that nothing in them may have an
// upper side.
constexpr rgba bone = mix(linen[3], soil, 0.35), old_bone = mix(bone, wet_soil, 0.5), iron = mix(steel[2], violet[1], 0.3);
constexpr std::string_view half_buried[] = {
    // ribs and a spine
    R"(
..b...b..b...b......
..ob..ob.ob..ob.....
...b...b..b...b..bb.
bbobbbobbobbbobbbbbb
...b...b..b...b..bb.
..ob..ob.ob..o......
..o...o.............
)",
    // a tyre
    R"(
....iiiiii....
..iissssssii..
.iis......sii.
.is........si.
iis........sii
iis.........ii
.i..........i.
)",
    // a skull with horns
    R"(
b.........b
bb.......bb
.bb.bbb.bb.
..bbbbbbb..
...bkbkb...
...bbbbb...
....bbb....
....obo....
)",
    // a ladder
    R"(
rrrrrrrrrrrr..rrrrr.
..r...r...r....r....
..s...s...s....s....
..r...r...r....r....
.rrrrrrr..rrrrrrrrr.
)",
    // a cable
    R"(
...iiiii........
..i.....i.......
.i..iii..i...ii.
.i.i...i.i..i..i
.i..i..i.i.i....
..ii..i..ii.....
....ii..........
)",
    // boards
    R"(
wwwwwwwww.......
kkkkkkkkk..www..
....wwwwwwwwkk..
....kkkkkkkk....
..wwwww.........
..kkkkk.........
)",
    // loose bones
    R"(
bb......bb
.bbbbbbbb.
oo......oo
...........
.....bb...
...bbb....
..ob......
)",
    // a helmet
    R"(
...ssss....
..sgggii...
.sggggiii..
.ggggiiik..
.giiiiikk..
iiiiiiikkk.
..kkkkkk...
)",
    // a fence that has gone under
    R"(
s.....s........s....
i.....i........i....
issssssssss...ssssi.
i.....i.......ii....
i..iiiii.iiiii.i.ii.
k.....k........k....
)"};

void remains(canvas& c, int frame)
{
    const legend things{{"b", bone}, {"o", old_bone}, {"i", iron}, {"s", mix(steel[3], soil, 0.4)},
        {"g", mix(olive[4], soil, 0.35)}, {"r", mix(rust[3], soil, 0.25)}, {"w", mix(bark[4], stone[4], 0.4)},
        {"k", mix(bark[1], violet[0], 0.3)}};
    if (std::size_t(frame) >= std::size(half_buried))
        return;
    const canvas thing = picture(things, half_buried[frame]);
    const int left = 16 - thing.width() / 2, top = 16 - thing.height() / 2;
    c.disk(16, 16, thing.width() / 2.0 + 2, thing.height() / 2.0 + 1.5, with_alpha(wet_soil, 110));
    c.draw(thing, left, top);
    for (int x = 0; x < thing.width(); ++x)  // ash has blown over it
        for (int y = 0; y < thing.height(); ++y)
            if (hills(x, y, 5, c.seed()) > 0.68)
                c.tint(left + x, top + y, soil, 0.8);
}

// The first half of the frames are blades that fan out from a dark foot, which the game lets stand in clumps. The others are the
// stubble between them, of which hardly anything shows.
void draw_smothered_grass(canvas& c, int frame, const ramp& colours)
{
    constexpr int living = 6;
    constexpr std::array tones{mix(khaki[5], linen[4], 0.4), mix(brass[4], khaki[4], 0.45), mix(rust[4], khaki[3], 0.5)};
    const int w = c.width(), h = c.height();
    if (frame >= living) {
        c.box(w / 2 - 1, h - 1, 2, 1, with_alpha(ink, 40));
        return;
    }
    const double middle = w / 2.0 - 0.5;
    c.box(0, h - 1, w, 1, with_alpha(ink, 110));
    for (const double aside : {0.9, -0.9, 0.1}) {
        const int tall = std::max(3, int(h * (1 - 0.3 * std::abs(aside)) * c.random(0.8, 1.05)));
        for (int up = 1; up < tall; ++up) {
            const double along = double(up) / (tall - 1),
                         light = (along > 0.7          ? 0.75
                                         : along > 0.4 ? 0.5
                                                       : 0.15)
                - 0.2 * (aside > 0.5);
            c.set(int(std::lround(middle + aside * middle * along)), h - 1 - up,
                mix(colours[1], tones[std::size_t(frame % 3)], std::max(0.0, light)));
        }
    }
}

// Ash that has buried the upright edge of paving, which lies in the middle of the picture. To the left it goes over into the
// land.
void bank(canvas& c, int)
{
    constexpr rgba shade = mix(land[0], ink, 0.3);
    const int height = c.height(), joint = 10;
    const double edge = c.width() / 2.0;
    const auto covers = [&](int x, int y) {
        const double room = std::min(1.0, double(std::min(y, height - 1 - y)) / joint);  // the next piece goes on there
        return x < edge + 4 + room * (30 * hills(x, y, 26, c.seed()) + 9 * hills(x, y * 1.5, 6, c.seed() + 1) - 12);
    };
    c.each(0, 0, c.width(), height, [&](int x, int y) {
        if (!covers(x, y))
            return covers(x, y - 1) || covers(x, y - 2) ? with_alpha(shade, 150) : clear;
        const double cluster = 0.65 * hills(x, y * 2, 8, c.seed() + 2) + 0.35 * speck(x / 3, y / 2, c.seed());
        if (x < edge - 3 && cluster > x / (edge - 3))
            return clear;
        return land[std::size_t(1 + 4 * hills(x, y * 2, 13, c.seed() + 4))];
    });
}

// Poppies that live on the poison: open blooms above dusty leaves. The game lays a picture on every cell of a drift.
void draw_poppies(canvas& c, int count, double smallest, double largest)
{
    constexpr rgba leaf = mix(mix(moss[2], stone[2], 0.35), ink, 0.15), tip = mix(moss[4], stone[4], 0.4),
                   petal = mix(crimson[4], fire[3], 0.4), inner = mix(crimson[3], rust[2], 0.4),
                   lit = mix(fire[4], crimson[5], 0.35);
    for (int i = 0; i < count; ++i) {
        const double size = c.random(smallest, largest), x = 16 + c.random(-9, 9), y = 9 + i * 14.0 / count + c.random(-2, 2);
        for (const int side : {-1, 0, 1}) {
            c.line(x, y + size + 2, x + side * (size + 1), y + size - 1, leaf);
            c.set(int(x + side * (size + 1)), int(y + size - 1), tip);
        }
        c.disk(x, y, size, size * 0.75, petal);
        c.disk(x - 0.4, y - 0.6, size * 0.75, size * 0.45, lit);
        c.box(int(x), int(y), size > 2 ? 2 : 1, 1, inner);
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_needle_fringe", [](canvas& c, int frame) { draw_poppies(c, 1 + frame % 2, 1, 1.6); });
    art.draw("s_floor_red_needles", [](canvas& c, int frame) { draw_poppies(c, 2 + frame % 3, 1.6, 3); });
    art.draw("s_floor_ash", std::vector{ash_land()});
    art.draw("s_floor_ash_remains", remains);
    art.draw("s_floor_ash_bank", bank);
    for (const auto& [name, colours] : {std::pair{"low", &khaki}, {"tall", &khaki}, {"forest", &olive}})
        art.draw(
            "s_grass_ash_" + std::string(name), [colours](canvas& c, int frame) { draw_smothered_grass(c, frame, *colours); });
}

}
