// What lies along the road through the valley where the game begins: a brook, which the game puts together out of ovals, with
// stepping stones; and a plough, a fallen road sign and a grave in the grass beside the wheel marks. All of it is flat.

#include "album.h"
#include "weathering.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace valley_road {

namespace {

// From the wet meadow to the deepest water. The far bank throws its shade onto the shoal.
struct oval {
    // Half the width and half the height in pixels, since the distance from the middle is divided
    // by them.
    double across, down;
    rgba tone;
};
// The order is that of the frames: oval i fills frames 2i and 2i + 1. Each oval is smaller than
// the one before, so that laid over each other they leave rings. One more entry here moves all the
// details two frames on.
constexpr std::array<oval, 5> ovals{{
    {18, 13, mix(moss[2], pine[2], 0.35)},
    {14.5, 10.5, mix(earth[2], moss[2], 0.3)},
    {13, 9, mix(khaki[3], moss[3], 0.35)},
    {10.5, 7, mix(paint[3], khaki[3], 0.3)},
    {8, 5, mix(paint[3], blue[3], 0.45)},
}};
constexpr int variants = 2;

// The variant is not passed in, so the two frames of an oval can differ only through their canvas,
// whose seed shapes the ragged rim.
void bed_of_the_brook(canvas& c, const oval& own)
{
    const double middle_x = c.width() / 2.0, middle_y = c.height() / 2.0;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // The half takes the middle of the pixel, which keeps the oval even on both sides: at a
        // width of 40, columns 19 and 20 lie at -0.5 and 0.5.
        const double u = (x + 0.5 - middle_x) / own.across, v = (y + 0.5 - middle_y) / own.down;
        // Where hills gives 0.6 the limit is 0.82 + 0.18 = 1, just the size in the table; lower
        // values cut into the oval and higher ones bulge out.
        return std::hypot(u, v) < 0.82 + 0.3 * hills(x, y, 5, c.seed()) ? own.tone : clear;
    });
}

void glint(canvas& c, int variant)
{
    constexpr rgba sky = mix(paint[4], blue[4], 0.5), bright = mix(paint[5], blue[5], 0.4);
    const int x = c.width() / 2 - 5, y = c.height() / 2;
    // The two streaks trade length: 7 and 6 pixels in variant 0, 8 and 5 in variant 1.
    c.box(x, y, 7 + variant, 1, sky);
    c.box(x + 3, y + 2, 6 - variant, 1, sky);
    c.box(x + 2, y, 3, 1, bright);
}

void stepping_stone(canvas& c, int variant)
{
    const double x = c.width() / 2.0, y = c.height() / 2.0, across = 6.5 - 0.7 * variant, down = 4.5 - 0.3 * variant;
    const rgba top = mix(stone[4], khaki[4], 0.4);
    // Painted from the bottom up, each disk leaving a rim of the last one in sight: shade on the
    // water, the stone's side, its top, the lit part, and moss.
    c.disk(x + 1, y + 3, across + 1, down, mix(paint[1], earth[1], 0.4));
    c.disk(x, y + 1.5, across, down, mix(stone[2], khaki[2], 0.4));
    c.disk(x, y, across, down, top);
    c.disk(x - 1, y - 1, across - 2.5, down - 2, mix(stone[5], khaki[5], 0.5));
    c.box(int(x) + 1, int(y) + 1, 4, 2, mix(moss[3], moss[4], 0.5));
}

// Sedges with yellow irises or forget-me-nots.
void herbs_of_the_bank(canvas& c, int variant)
{
    const int middle_x = c.width() / 2, foot = c.height() / 2 + 4;
    c.disk(middle_x, foot, 9, 3.5, mix(pine[1], moss[1], 0.5));
    for (int i = 0; i < 13; ++i) {
        const int x = middle_x - 8 + int(16 * speck(i, 1, c.seed())), tall = 4 + int(7 * speck(i, 2, c.seed()));
        c.line(x, foot, x + (i % 3 - 1), foot - tall, i % 2 ? moss[4] : birch[3]);
        // Variant 0 puts yellow flowers on stalks 0, 3, 6, 9 and 12, variant 1 blue ones on 1, 4,
        // 7 and 10.
        if (i % 3 == variant % 3) {
            const rgba petal = variant == 1 ? blue[4] : brass[4], lit = variant == 1 ? blue[5] : brass[5];
            // Three pixels wide, because the tip leans by -1, 0 or 1 and has to end inside the
            // flower.
            c.box(x - 1, foot - tall - 1, 3, 2, petal);
            c.box(x - 1, foot - tall - 1, 2, 1, lit);
        }
    }
}

void brook(canvas& c, int frame)
{
    // Two frames to a layer: frame 11 gives layer 5 and variant 1, the second glint. Five ovals
    // and three details make 16 frames, and a higher number would reach past the end of details.
    const std::size_t layer = std::size_t(frame / variants);
    constexpr std::array details{glint, stepping_stone, herbs_of_the_bank};
    if (layer < ovals.size())
        bed_of_the_brook(c, ovals[layer]);
    else
        details[layer - ovals.size()](c, frame % variants);
}

// A board or beam with a lit upper edge and a dark lower one.
void beam(canvas& c, spot from, spot to, int thick, const ramp& colours)
{
    c.line(from.x, from.y + 1, to.x, to.y + 1, colours[1], thick);
    c.line(from.x, from.y, to.x, to.y, colours[3], thick);
    // Half of 1 is 0 in whole numbers, hence the lower bound.
    c.line(from.x, from.y, to.x, to.y, colours[4], std::max(1, thick / 2));
}

void tuft(canvas& c, double x, double foot, rgba petal = clear)
{
    for (int i = -3; i <= 3; ++i) {
        const double tall = 3 + 5 * speck(int(x) + i, int(foot), c.seed());
        c.line(x + i, foot, x + i * 1.4, foot - tall, i % 2 ? moss[3] : birch[3]);
        // For negative odd i the remainder is -1, which also counts as true, so blades -3, -1, 1
        // and 3 flower. A clear petal has no alpha and leaves plain grass.
        if (petal.a && i % 2)
            c.box(int(x + i * 1.4) - 1, int(foot - tall) - 1, 2, 2, petal);
    }
}

// Eight furrows, which go on from the right edge to the left one. Grass and seedlings have come up on their ridges.
void furrows(canvas& c)
{
    constexpr rgba ridge = mix(mix(earth[4], khaki[4], 0.2), moss[3], 0.3),
                   soil = mix(mix(earth[3], wood[3], 0.25), moss[2], 0.2),
                   furrow = mix(mix(earth[2], wood[2], 0.3), moss[1], 0.1);
    constexpr int height = 8;
    const double turns = 6.283185 / c.width();
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const int row = y / height;
        // The waves run 3 and 7 whole times across the width, which is what closes the seam; a
        // fraction would break it. They shift the bands by at most 1.6 pixels.
        const double down = y % height + 0.9 * std::sin(x * turns * 3 + row) + 0.7 * std::sin(x * turns * 7 + row * 2);
        return down < 2.2 ? ridge : down < 5.6 ? soil : furrow;
    });
    // Plants start at column 2 and stop short of the right edge, so that none is cut at the seam.
    for (int row = 0; row < c.height() / height; ++row)
        for (int x = 2; x < c.width() - 4; x += 5) {
            // One number decides the whole plant: from 0.5 it moves a pixel right, above 0.6 it
            // grows taller, above 0.9 it flowers.
            const double grown = speck(x, row, 31);
            if (hills(x + 40, row * 30, 17, 32) < 0.36)
                continue;
            const int y = row * height + 2, left = x + int(2 * grown);
            c.box(left - 1, y + 1, 4, 2, moss[1]);
            c.box(left - 1, y - 1, 1, 3, moss[4]);
            c.box(left, y, 2, 2, moss[3]);
            c.box(left + 1, y - 1 - (grown > 0.6), 1, 3, birch[3]);
            if (grown > 0.9)
                c.box(left, y - 2, 2, 2, crimson[4]);
        }
}

void plough(canvas& c)
{
    beam(c, {44, 38}, {86, 24}, 3, faded(wood, khaki, 0.3));
    beam(c, {46, 37}, {28, 24}, 2, faded(wood, khaki, 0.3));
    beam(c, {50, 38}, {32, 34}, 2, faded(wood, khaki, 0.3));
    c.polygon({{44, 36}, {57, 35}, {66, 44}, {52, 47}}, rust[1]);
    c.polygon({{44, 35}, {57, 33}, {65, 42}, {52, 45}}, mix(steel[4], rust[4], 0.45));
    c.polygon({{45, 35}, {56, 34}, {58, 37}, {48, 39}}, mix(steel[5], rust[5], 0.4));
    constexpr rgba tyre = mix(steel[4], rust[3], 0.45);
    c.disk(81, 30.5, 9, 7.5, earth[1]);
    c.disk(80, 29, 9, 7.5, tyre);
    // The opening of the wheel is painted in the colours of the ground, not left clear, so spokes
    // and hub must follow.
    c.disk(80, 29, 6.5, 5, mix(earth[2], moss[2], 0.5));
    c.line(74, 29, 86, 29, tyre);
    c.line(80, 24, 80, 34, tyre);
    c.disk(80, 29, 2, 2, rust[4]);
    for (const auto& [x, y] : {std::pair{88, 38}, {40, 50}, {71, 50}, {22, 22}})
        tuft(c, x, y, crimson[4]);
}

// It named the village at the end of the valley, which is crossed out.
void road_sign(canvas& c)
{
    beam(c, {10, 52}, {36, 40}, 3, faded(steel, rust, 0.4));
    beam(c, {30, 58}, {52, 44}, 3, faded(steel, rust, 0.4));
    c.polygon({{19, 24}, {73, 13}, {80, 38}, {26, 50}}, mix(steel[1], earth[1], 0.5));
    c.polygon({{18, 21}, {72, 10}, {79, 35}, {25, 47}}, mix(linen[3], khaki[4], 0.4));
    c.polygon({{20, 23}, {71, 12}, {77, 34}, {26, 45}}, mix(mix(paint[3], blue[3], 0.5), earth[3], 0.2));
    constexpr rgba letters = mix(linen[4], khaki[3], 0.4);
    canvas name(23, 5);
    name.text(0, 0, "MORVAY", letters);
    constexpr double slope = 0.2;
    // Doubles each pixel of the small text and slants it along the board: x = 42, y = 0 lands at
    // column 68, row 29 - 8 = 21.
    for (int y = 0; y < 10; ++y)
        for (int x = 0; x < 46; ++x)
            if (name.filled(x / 2, y / 2))
                c.set(26 + x + y / 4, 29 + y - int(slope * x), letters);
    c.line(27, 41, 71, 15, mix(crimson[4], rust[4], 0.3), 2);
    // Rust goes only where something is painted already, so the sign must be finished before this
    // and the tufts come after it.
    c.each(18, 10, 62, 38,
        [&](int x, int y) { return c.filled(x, y) && clouds(x, y, 9, 12) > 0.68 ? mix(rust[3], earth[3], 0.3) : clear; });
    for (const auto& [x, y] : {std::pair{22, 50}, {36, 49}, {66, 43}, {82, 38}})
        tuft(c, x, y, brass[4]);
}

// Somebody lies below a birch cross that has sunk into the moss, in a ring of white stones and forget-me-nots.
void grave(canvas& c)
{
    constexpr ramp birch_bark = faded(linen, khaki, 0.25);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - 48) / 36.0, (y - 33) / 25.0) + 0.16 * hills(x, y, 6, 21);
        return out < 0.72 ? mix(moss[3], moss[4], hills(x, y, 5, 22) > 0.55 ? 0.7 : 0.2)
            : out < 1     ? mix(moss[2], earth[2], 0.3)
                          : clear;
    });
    for (int i = 0; i < 22; ++i) {
        // Radii of 34 and 23 set the stones on the dark rim of the 36 by 25 mound.
        const double angle = i * 6.283185 / 22, x = 48 + 34 * std::cos(angle), y = 33 + 23 * std::sin(angle);
        if (speck(i, 3, 23) < 0.12)
            continue;
        c.disk(x, y + 1.5, 4, 3, earth[1]);
        c.disk(x, y, 3.8, 2.8, mix(linen[3], stone[4], 0.4));
        c.disk(x - 0.7, y - 0.7, 2.2, 1.4, mix(linen[4], stone[5], 0.3));
    }
    beam(c, {48, 15}, {48, 50}, 5, birch_bark);
    beam(c, {35, 25}, {61, 25}, 5, birch_bark);
    for (const auto& [x, y] : {std::pair{46, 20}, {48, 34}, {46, 42}, {39, 25}, {56, 24}})
        c.box(x, y, 3, 1, bark[1]);
    for (int i = 0; i < 46; ++i) {
        // At most 0.74 of the way out, the flowers stay inside the ring of stones.
        const double angle = 6.283185 * speck(i, 4, 24), out = 0.5 + 0.24 * speck(i, 5, 24);
        const int x = int(48 + 36 * out * std::cos(angle)), y = int(33 + 27 * out * std::sin(angle));
        c.box(x, y + 1, 3, 2, pine[2]);
        c.box(x, y, 2, 2, blue[4]);
        c.box(x, y, 1, 1, blue[5]);
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_valley_brook", brook);
    art.draw("s_floor_wayside", [](canvas& c, int frame) {
        // The frame number picks the entry, so the order is fixed and frames run from 0 to 3.
        constexpr std::array things{plough, road_sign, grave, furrows};
        things[std::size_t(frame)](c);
    });
}

}
