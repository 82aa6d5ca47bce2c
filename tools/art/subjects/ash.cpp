// The ash of the power plant, and the grass that it has smothered.

#include "ground_pattern.h"

namespace {

constexpr rgba soil = mix(mix(mix(earth[5], stone[5], 0.4), stone[3], 0.1), violet[2], 0.2),
               wet_soil = mix(soil, violet[0], 0.36);
constexpr rgba pale_ash = mix(mix(soil, snow[4], 0.4), khaki[5], 0.2),
               charcoal = mix(mix(wool[1], violet[1], 0.3), stone[2], 0.3);
constexpr rgba glint = mix(snow[4], violet[5], 0.35);

// Clods of earth that catch the sky above and are dark below. The higher they lie, the drier and lighter they are.
rgba clods(int x, int y, rgba tone)
{
    const double bent = x + 5 * pattern_clouds(x, y, 8, 333), bowed = y + 4 * pattern_clouds(x, y, 8, 334);
    const facet clod = facet_at(bent, bowed, 8, 5.12, 335, pattern_size);
    const bool is_loose = pattern_clouds(x, y, 16, 336) > 0.5;
    if (clod.edge < 0.16 && clod.dy > 0.1)
        return mix(tone, wet_soil, is_loose ? 0.75 : 0.35);
    if (is_loose && clod.tone > 0.4 && clod.dy < -0.2 && clod.dx < 0.25)
        return mix(tone, snow[3], clod.tone > 0.9 ? 0.4 : 0.15);
    return clod.tone < 0.2 ? mix(tone, wet_soil, 0.3) : clod.tone < 0.34 ? mix(tone, rust[3], 0.14) : tone;
}

// Wind has combed the ash into low waves, with a light crest and a dark lee.
rgba drift(int x, int y, double deep)
{
    const double bent =
        y + 9 * pattern_clouds(x, y, 64, 351) + 3 * pattern_clouds(x, y, 16, 352) + 0.25 * std::sin(x * 6.28319 / 128) * 16;
    const double wave = bent / 8 - std::floor(bent / 8);
    const bool is_whole = pattern_clouds(x, y * 2, 32, 353) > 0.4;
    const rgba tone = mix(soil, pale_ash, deep > 0.07 ? 1 : 0.55);
    if (!is_whole)
        return tone;
    return wave < 0.2 ? mix(tone, snow[3], 0.2) : wave > 0.72 && wave < 0.92 ? mix(tone, wet_soil, 0.3) : tone;
}

// Fire has been here: soot, and flakes of charcoal that shine in the rain.
rgba burnt(int x, int y, double deep)
{
    const rgba tone = mix(wet_soil, charcoal, deep > 0.06 ? 0.85 : 0.5);
    const double flake = speck(x / 3, y / 2, 354);
    return flake < 0.05 ? mix(tone, ink, 0.45) : flake > 0.975 && y % 2 == 0 ? mix(tone, snow[2], 0.3) : tone;
}

// Mud that has dried in plates, and has been wet again since.
rgba plates(int x, int y, rgba tone)
{
    const double bent = x + 4 * pattern_clouds(x, y, 16, 355), bowed = y + 4 * pattern_clouds(x, y, 16, 356);
    const facet plate = facet_at(bent, bowed, 16, 10.24, 357, pattern_size);
    if (plate.edge < 0.1)
        return mix(wet_soil, ink, 0.4);
    if (plate.edge < 0.2 && plate.dy < 0)
        return mix(tone, snow[3], 0.22);
    return mix(tone, plate.tone < 0.5 ? wet_soil : pale_ash, 0.25);
}

// The needles of a wood that has gone.
rgba needles(int x, int y, rgba tone, double deep)
{
    const double tuft = pattern_clouds(x, y * 2, 8, 358);
    if (tuft < (deep > 0.07 ? 0.36 : 0.5))
        return tone;
    const double needle = speck((x + y / 2) / 3, y, 359);
    return mix(tone, needle < 0.2 ? rust[4] : needle < 0.55 ? rust[3] : rust[2], 0.55);
}

// Each kind of ground lies in broad stretches with ragged edges, and earth in between.
rgba earth_and_ash(int x, int y)
{
    const double height = 0.62 * pattern_clouds(x, y, 128, 331) + 0.38 * pattern_clouds(x, y, 32, 332);
    const rgba tone = mix(wet_soil, soil, std::clamp((std::floor(height * 14) / 14 - 0.2) / 0.26, 0.0, 1.0));
    const auto stretch = [&](std::uint32_t seed, double from) {
        return 0.8 * pattern_clouds(x, y, 128, seed) + 0.2 * pattern_clouds(x, y, 16, seed + 1) - from;
    };
    if (const double deep = stretch(361, 0.55); deep > 0)
        return drift(x, y, deep);
    if (const double deep = stretch(363, 0.58); deep > 0)
        return burnt(x, y, deep);
    if (stretch(365, 0.58) > 0)
        return plates(x, y, tone);
    const double deep = stretch(367, 0.52);
    return deep > 0 ? needles(x, y, clods(x, y, tone), deep) : clods(x, y, tone);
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
            return depth(x, y + 1) >= 0 ? mix(wet_soil, violet[0], 0.5) : depth(x, y - 1) >= 0 ? mix(soil, glint, 0.4) : clear;
        const bool mirrors_the_sky = y % 3 == 1 && speck(x / 5, y, part.seed()) < 0.45;
        const rgba sky = mix(wool[3], violet[3], 0.4);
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
    scatter(pattern, 34, 34, 14, 342, rain_hole);
    scatter(pattern, 110, 18, 11, 343, lying_grass);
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
)"};

void remains(canvas& c, int frame)
{
    const legend things{{"b", bone}, {"o", old_bone}, {"i", iron}, {"s", mix(steel[3], soil, 0.4)},
        {"r", mix(rust[3], soil, 0.25)}, {"w", mix(bark[4], stone[4], 0.4)}, {"k", mix(bark[1], violet[0], 0.3)}};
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
    constexpr std::array tones{mix(khaki[5], linen[4], 0.4), mix(wool[4], violet[4], 0.2), mix(rust[4], khaki[3], 0.5)};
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

}

void ash(album& art)
{
    lay(art, "s_floor_ash", ash_land());
    art.draw("s_floor_ash_remains", remains);
    for (const auto& [name, colours] : {std::pair{"low", &khaki}, {"tall", &khaki}, {"forest", &olive}})
        art.draw(
            "s_grass_ash_" + std::string(name), [colours](canvas& c, int frame) { draw_smothered_grass(c, frame, *colours); });
}
