// Car parks, in cells of 96 px: bays of concrete, lanes of tar between them, and islands that have run wild. Their
// picture is 5 x 5 cells large and repeats.

#include "album.h"
#include "tiles.h"
#include "weathering.h"

namespace car_parks {

namespace {

constexpr int wide = 96;
constexpr int park_side = 5, park = park_side * wide;

// The sun has bleached one half of the concrete, the other has stayed blue. One goes over into the other slantwise and softly, so
// that each view has a large, calm stretch of both. Slabs hardly differ.
constexpr rgba sunny = mix(mix(khaki[4], brick[4], 0.5), stone[3], 0.46),
               shady = mix(mix(mix(stone[3], blue[4], 0.2), paint[3], 0.12), sunny, 0.3),
               sunny_tar = mix(mix(sunny, stone[2], 0.3), violet[2], 0.04),
               shady_tar = mix(mix(mix(stone[2], blue[3], 0.2), stone[3], 0.35), sunny_tar, 0.3);

// Each slab of a bay has one flat tone. On the tar of the lanes, the tones end in ragged edges.
rgba slab_at(int x, int y, const spot& middle, double own, bool is_lane)
{
    constexpr int stretch = 160;
    constexpr double darkest = 0.3, range = 0.3, steps = 3;
    const double i = is_lane ? x : middle.x, j = is_lane ? y : middle.y;
    const double light =
        hills(i + j, j, stretch, 110, park / stretch) + (is_lane ? 0.05 * (hills(x / 3.0, y, 5, 109) - 0.5) : 0.16 * (own - 0.5));
    const double sun = std::floor(std::clamp((light - darkest) / range, 0.0, 1.0) * steps + 0.5) / steps;
    return is_lane ? mix(shady_tar, sunny_tar, 0.2 + 0.7 * sun) : mix(shady, sunny, 0.1 + 0.85 * sun);
}

// Rain stands in hollows of the lanes, the largest of which is as wide as two cars. Each is a mirror: dark where the far bank
// stands in it, then sky with level clouds.
struct puddle_in_a_lane {
    double x, y, across, down;

    double depth_at(int i, int j) const
    {
        const double u = std::remainder(i - x, park) / across, v = std::remainder(j - y, park) / down;
        return 1 - std::hypot(u, v) + 1.1 * (clouds(i, 2 * j, 48, 81, 2 * park) - 0.5)
            + 0.5 * (hills(i, 2 * j, 12, 82, 2 * park / 12) - 0.5);
    }
    double height_at(int j) const { return std::remainder(j - y, park) / down; }  // -1 at the far bank, 1 at the near one
};
constexpr puddle_in_a_lane puddles[] = {{262, 300, 92, 27}, {52, 394, 34, 11}, {440, 202, 30, 10}};

rgba mirrored_sky(const puddle_in_a_lane& own, int x, int y, double depth, rgba tar)
{
    constexpr rgba deep = mix(blue[1], wool[2], 0.5), sky = mix(wool[4], blue[4], 0.3), cloud = mix(sky, linen[4], 0.4);
    constexpr double shore = 0.1, wet_from = -0.16;
    if (depth < wet_from)
        return tar;
    if (depth < shore)  // wet tar
        return mix(tar, blue[1], depth < -0.04 ? 0.16 : 0.34);
    if (own.depth_at(x, y - 3) < shore)
        return mix(tar, deep, 0.75);
    if (own.depth_at(x, y + 1) < shore)
        return mix(tar, cloud, 0.7);
    const double height = own.height_at(y), drift = hills(x / 4.0, y, 5, 87) + 0.25 * height;
    const bool is_bank = height + 0.3 * (drift - 0.5) < -0.25;
    return drift > 0.8 ? mix(tar, cloud, 0.75) : mix(tar, is_bank ? deep : sky, is_bank ? 0.6 : 0.7);
}

// A crack runs through the whole car park and parts in two for a while. Grass and flowers have made a winding ribbon of it.
rgba blooming_crack(int x, int y, rgba tar)
{
    struct arm {
        double aside, half;
    };
    const double turn = 6.2832 * y / park, middle = 146 + 26 * std::sin(turn) + 11 * std::sin(3 * turn + 1),
                 lush = hills(0, y, 60, 121, park / 60), parts = 17 * std::max(0.0, std::sin(2 * turn + 0.6));
    rgba shown = tar;
    for (const arm& one : {arm{parts, 9 * (lush - 0.3)}, arm{-0.8 * parts, 8 * (0.6 - lush)}}) {
        const double bend = 5 * (hills(one.half > 0, y, 12, 120, park / 12) - 0.5),
                     aside = std::remainder(x - middle - one.aside - bend, park),
                     out = std::abs(aside) - one.half - std::min(one.half, 3.4) * (hills(x, y, 4, 122) - 0.5);
        if (one.half < 0.3) {
            if (std::abs(aside) < 0.8)
                shown = mix(tar, stone[1], 0.5);
            continue;
        }
        if (out > 1.6)
            continue;
        if (out > 0) {
            shown = mix(tar, stone[aside > 0 ? 0 : 1], aside > 0 ? 0.55 : 0.35);
            continue;
        }
        // Flowers are three pixels wide, the upper half of each in the light.
        const int row = y / 3, shifted = x + int(4 * speck(row, 1, 125));
        const double bloom = speck(shifted / 4, row, 123), blade = speck(x, y / 3, 124);
        const ramp& petals = y / 96 % 2 ? linen : brass;
        if (bloom < 0.24 && shifted % 4 < 3 && y % 3 < 2)
            return petals[y % 3 ? 3 : shifted % 4 < 2 ? 5 : 4];
        return out > -1.2 && aside > 0 ? moss[2] : blade > 0.72 ? mix(birch[3], moss[4], 0.4) : blade < 0.2 ? moss[2] : moss[3];
    }
    return shown;
}

// Frost has broken stretches of the ground into floes.
struct floe {
    spot middle{};
    double own = 0, away = park;
    // Those in the same stretch have come loose.
    bool is_loose() const { return hills(middle.x, middle.y, 160, 117, park / 160) > 0.62; }
};
struct floes {
    floe here, beside;
    bool is_crack() const
    {
        const int loose = here.is_loose() + beside.is_loose();
        return beside.away - here.away < (loose == 2 ? here.own < 0.4 ? 2.6 : 1.5 : loose * 0.8);
    }
};

floes floes_at(int x, int y)
{
    constexpr int size = 48;
    floes found;
    for (int row = y / size - 1; row <= y / size + 1; ++row)
        for (int column = x / size - 1; column <= x / size + 1; ++column) {
            const int i = (column + park / size) % (park / size), j = (row + park / size) % (park / size);
            const spot middle{(column + speck(i, j, 114)) * size, (row + speck(i, j, 115)) * size};
            const floe one{middle, speck(i, j, 113), std::hypot(middle.x - x, middle.y - y)};
            if (one.away < found.here.away)
                found = {one, found.here};
            else if (one.away < found.beside.away)
                found.beside = one;
        }
    return found;
}

// Some floes have tilted: their upper edge is bright, and one sees how thick they are at the lower one. Moss has spread from a
// few places.
rgba cracked(int x, int y, rgba tar)
{
    const floes at = floes_at(x, y);
    if (at.is_crack()) {
        const double damp = clouds(x, y, 96, 118, park) + 0.2 * (hills(x, y, 5, 119) - 0.5);
        return damp > 0.6 ? mix(moss[damp > 0.68 ? 4 : 3], tar, 0.25) : mix(tar, stone[0], 0.5);
    }
    if (!at.here.is_loose())
        return tar;
    const rgba tone =
        at.here.own < 0.5 ? mix(tar, stone[1], 0.1 + 0.3 * (0.5 - at.here.own)) : mix(tar, khaki[6], 0.3 * (at.here.own - 0.5));
    const bool is_tilted = at.here.own > 0.6 || at.here.own < 0.2;
    if (floes_at(x, y - 1).is_crack())
        return mix(tone, khaki[6], is_tilted ? 0.4 : 0.2);
    return is_tilted && (floes_at(x, y + 1).is_crack() || floes_at(x, y + 2).is_crack()) ? mix(tone, stone[0], 0.34) : tone;
}

// The bays lie from `far` to `near` px of each cell, and the lane beyond them.
constexpr int far = 28, near = 84;
constexpr rgba white_paint = mix(linen[4], stone[3], 0.22), yellow_paint = mix(mix(brass[4], brass[3], 0.5), stone[3], 0.15),
               blue_paint = mix(mix(blue[3], paint[3], 0.3), stone[3], 0.25);

enum class bay { plain, blue_one, hatched, bed, trolleys };

// Every row has other bays, by cells of the pattern.
bay bay_at(int column, int row)
{
    constexpr std::string_view rows[park_side] = {"...o.", "o.h..", "..b.t", ".t..o", "h...."};
    switch (rows[std::size_t(row)][std::size_t(column)]) {
    case 'b': return bay::blue_one;
    case 'h': return bay::hatched;
    case 'o': return bay::bed;
    case 't': return bay::trolleys;
    default: return bay::plain;
    }
}

// What is painted on a place of a cell; `along` runs with the lane.
rgba paint_at(int along, int across, bay kind, int column, int row)
{
    const bool in_bay = across >= far && across < near;
    constexpr int line = 3, stroke = 16;  // across the end of each line between two bays
    if (in_bay && along < line)
        return white_paint;
    if ((across - far < line || near - across <= line) && in_bay && (along < stroke || along >= wide - stroke + line))
        return white_paint;
    if (in_bay) {
        const int aside = along - 49, below = across - (far + near) / 2;
        if (kind == bay::hatched && along > 8 && along < 91 && across > far + 7 && across < near - 8)
            return (along + across) % 20 < 8 ? yellow_paint : clear;
        if (kind == bay::blue_one && along > 7 && along < 92 && across > far + 6 && across < near - 7) {
            const double out = std::hypot(aside + 2, below - 4);  // a wheelchair
            const bool is_sign = (out > 8 && out < 11.5 && !(aside > 2 && below < 0))
                || (std::abs(aside + 2) < 2 && below > -10 && below < 4) || std::hypot(aside + 2, below + 14) < 3.5
                || (below > 1 && below < 5 && aside > -4 && aside < 8) || (aside > 5 && aside < 9 && below > 1 && below < 14);
            return is_sign ? white_paint : blue_paint;
        }
        if (kind == bay::trolleys && along > 12 && along < 87)
            return (across - far) % 14 < 3 && across > far + 8 && across < near - 8 ? yellow_paint : clear;
        return clear;
    }
    // An arrow in the lane. What lies above the bays belongs to the lane of the row before.
    const int lane_row = across < far ? (row + park_side - 1) % park_side : row;
    if ((column + 2 * lane_row) % park_side > 0)
        return clear;
    const int lane = across >= near ? across - near : across + wide - near, below = std::abs(lane - (wide - near + far) / 2),
              ahead = lane_row % 2 ? 74 - along : along - 22;
    const bool is_shaft = ahead >= 0 && ahead < 32 && below < 3,
               is_head = ahead >= 32 && ahead < 50 && below <= (50 - ahead) * 0.62;
    return is_shaft || is_head ? white_paint : clear;
}

// A cushion of flowers, lit from the upper left. It is large enough to hang over a kerb.
void cushion(canvas& c, double x, double y, double size, const ramp& petals)
{
    constexpr ramp leaves = faded(moss, birch, 0.25);
    const double flat = 0.72;
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        const double u = (i + 0.5 - x) / size, v = (j + 0.5 - y) / (size * flat);
        const double out = std::hypot(u, v) + 0.5 * (hills(i, j, 4, c.seed()) - 0.5);
        if (out > 1)
            return clear;
        const double light = 0.5 - 0.36 * (u + v) + 0.3 * (hills(i, j, 3, c.seed() + 1) - 0.5);
        return leaves[light > 0.66 ? 4 : light > 0.3 ? 3 : 2];
    });
    // Blossoms stand closest where the light falls. Each is a dab with a lit corner and a dark leaf below.
    for (int i = 0; i < int(2.6 * size); ++i) {
        const double way = 2.4 * i, out = 0.86 * std::sqrt((i + 0.5) / (2.6 * size));
        const double u = out * std::cos(way) - 0.06, v = out * std::sin(way) - 0.08, light = 0.5 - 0.4 * (u + v);
        const int left = int(x + u * size + c.random(-0.7, 0.7)), top = int(y + v * size * flat + c.random(-0.7, 0.7));
        if (c.random() > 0.55 + 0.6 * light)
            continue;
        const int step = light > 0.4 ? 4 : 3, wide_one = c.random() < 0.5 ? 3 : 2;
        c.box(left, top + 2, wide_one, 1, leaves[1 + (light > 0.5)]);
        c.box(left, top, wide_one, 2, petals[step]);
        c.box(left, top, wide_one - 1, 1, petals[step + 1]);
    }
}

// An old tree, of which the stump and the roots are left.
void roots(canvas& c, double x, double y)
{
    constexpr ramp old_bark = faded(bark, stone, 0.25);
    for (int root = 0; root < 7; ++root) {
        double way = -0.2 + root * 0.58, u = x, v = y;  // towards us and to both sides
        const int length = c.random_whole(22, 40);
        for (int i = 0; i < length; ++i) {
            const double thick = 3.4 * (1 - double(i) / length) + 0.6;
            way += 0.2 * (speck(i / 5, root, c.seed()) - 0.5);
            u += std::cos(way);
            v += 0.6 * std::sin(way);
            c.disk(u + 1, v + 1, thick, thick * 0.8, old_bark[1]);
            c.disk(u, v, thick, thick * 0.8, old_bark[3]);
            c.disk(u - 0.6, v - 0.8, thick * 0.5, thick * 0.4, old_bark[4]);
        }
    }
    c.disk(x + 1, y + 1, 10, 7.4, old_bark[1]);
    c.disk(x, y, 9.4, 6.8, old_bark[3]);
    for (const double ring : {1.0, 0.72, 0.4})
        c.disk(x, y - 1, 7.6 * ring, 5.2 * ring, ring == 0.72 ? wood[3] : mix(wood[4], stone[4], 0.4));
}

constexpr rgba kerb_stones = mix(mix(stone[5], khaki[5], 0.5), stone[4], 0.2);

// Where a kerb has gone, soil and grass have closed over the edge of the tar. `out` is the way from that edge.
rgba washed_out(int along, double out, std::uint32_t seed)
{
    const double calm = std::sin((along + 0.5) / 16 * 3.14159);  // it joins its neighbours in the middle
    const double middle = -1 + 7 * calm * (hills(along, 3, 5, seed) - 0.5),
                 half = 3.4 + 4 * calm * (hills(along, 9, 4, seed) - 0.4);
    const double in = half - std::abs(out - middle);
    if (in < 0)
        return clear;
    const double own = speck(along / 2, int(out + 16) / 2, seed);
    return in < 1    ? with_alpha(earth[1], 150)
        : own > 0.8  ? mix(stone[4], khaki[4], 0.4)
        : own > 0.45 ? mix(moss[3], birch[2], 0.3)
                     : earth[2];
}

// A grate in the gutter.
rgba drain(int along, int out)
{
    const int u = along - 3, v = -3 - out;
    if (u < 0 || u > 9 || v < 0 || v > 4)
        return clear;
    return u == 0 || u == 9 || v == 0 || v == 4 ? mix(stone[3], rust[2], 0.3) : u % 2 ? stone[0] : stone[2];
}

// Kerb stones around the whole car park, with a gutter at their foot. Seen from above, they lie beyond the edge, which runs
// through the middle of the picture.
void kerb(canvas& c, int frame)
{
    constexpr int wide = 4, states = 8;
    enum side { above, below, left, right };
    enum state { crumbling = 3, with_drain, lowered, ending, gone };
    const int where = frame / states, state = frame % states, joint = state % 2 ? 5 : 11;
    const bool is_level = where == above || where == below, is_before = where == above || where == left;
    const int gap = state == ending ? 7 : state == gone ? 16 : 0;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const int along = is_level ? x : y, out = is_before ? 7 - (is_level ? y : x) : (is_level ? y : x) - 8;
        if (along < gap)
            return washed_out(along, out, std::uint32_t(170 + frame));
        if (const rgba grate = state == with_drain ? drain(along, out) : clear; grate.a)
            return grate;
        if (out == -1 || out == -2)
            return with_alpha(stone[0], (out == -1 ? 150 : 70) / (state == lowered ? 3 : 1));
        const double crumbles = hills(along, out, 3, std::uint32_t(140 + frame));
        if (out < 0 || out > wide || (state == crumbling && out >= wide - 2 && crumbles > 0.5))
            return clear;
        if (out == wide)  // its shadow on what lies behind, which is seen on two sides
            return is_before || state == lowered ? clear : with_alpha(stone[0], 90);
        const bool is_face = where == above && out == 0, is_lit = is_before ? out == wide - 1 : out == 0;
        if (along == joint || along == gap - 1)
            return mix(kerb_stones, stone[1], 0.55);
        const rgba tone = state == lowered ? mix(kerb_stones, stone[2], 0.25)
            : is_face                      ? mix(kerb_stones, stone[1], 0.5)
            : is_lit                       ? mix(kerb_stones, linen[5], 0.25)
                                           : kerb_stones;
        return mix(tone, stone[2], crumbles > 0.7 ? 0.36 : 0.24);
    });
}

// An island with a kerb of pale stones, which its flowers have outgrown. Each has flowers of its own.
void island(canvas& c, int left, int top, int width, int height, int number)
{
    constexpr int kerb = 4, shadow = 3;
    constexpr rgba stones = kerb_stones, soil = mix(earth[1], earth[2], 0.5);
    constexpr std::array<ramp, 3> petals{faded(violet, blue, 0.35), faded(crimson, flesh, 0.3), brass};
    const ramp& own = petals[std::size_t(number)];
    c.seed(130 + std::uint32_t(number) * 10);
    c.each(left, top, width, height, [&](int x, int y) {
        const int i = x - left, j = y - top, right = width - 1 - i, below = height - 1 - j;
        const int in =
            std::min({i, j, right, below, (i + j) / 2 - 4, (right + j) / 2 - 4, (i + below) / 2 - 4, (right + below) / 2 - 4});
        if (in < 0)
            return clear;
        if (in < kerb)
            return in == 0          ? mix(stones, stone[1], below < right && j > height / 2 ? 0.75 : 0.3)
                : (i + j) % 22 == 0 ? mix(stones, stone[1], 0.4)
                                    : mix(stones, linen[5], in == 1 ? 0.22 : 0);
        const double blade = speck(x, y / 3, 97);
        if (i < kerb + shadow || j < kerb + shadow)
            return soil;
        return blade > 0.84 ? mix(moss[4], birch[3], 0.4) : blade < 0.16 ? moss[2] : mix(moss[3], birch[3], 0.15);
    });
    if (number == 0)
        roots(c, left + width * 0.62, top + height * 0.42);
    // The largest cushions lie on one side and hang over the near kerb.
    constexpr spot places[] = {
        {0.24, 0.34}, {0.5, 0.26}, {0.14, 0.62}, {0.4, 0.56}, {0.84, 0.72}, {0.28, 0.88}, {0.5, 0.98}, {0.1, 0.96}};
    for (int i = 0; const spot& place : places) {
        const bool is_mirrored = number == 1;
        c.seed(150 + std::uint32_t(number * 20 + i * 3));
        cushion(
            c, left + width * (is_mirrored ? 1 - place.x : place.x), top + height * place.y, 8 + 5 * speck(i, number, 140), own);
        ++i;
    }
}

canvas draw_parking(int frame)
{
    const int over = frame % park_side * wide, down = frame / park_side * wide;
    const bay kind = bay_at(frame % park_side, frame / park_side);
    canvas set(3 * wide, wide);
    for (int tile = 1; tile <= 2; ++tile) {
        canvas c(wide, wide);
        c.each(0, 0, wide, wide, [&](int x, int y) {
            const int across = tile == 1 ? y : x, along = tile == 1 ? x : y, i = x + over, j = y + down;
            const bool in_bay = across >= far && across < near;
            const int start = across < far ? near - wide : in_bay ? far : near;
            // Where slabs meet differs from bay to bay. One in three is as wide as the bay.
            const int joint = std::array{48, 32, 96}[std::size_t((frame + frame / park_side) % 3)];
            const int from = in_bay && along >= joint ? joint : 0;
            const int slab_left = over + (tile == 1 ? from : start) + park, slab_top = down + (tile == 1 ? start : from) + park;
            // The lanes' tar has crept over the concrete in places, and broken off in others.
            const double crept = across + 9 * (clouds(i, j, 32, 114, park) - 0.5);
            const bool is_lane = crept < far || crept >= near;
            const int slab_along = in_bay ? (along >= joint ? wide - joint : joint) : wide, slab_across = near - far;
            const spot middle{(slab_left + (tile == 1 ? slab_along : slab_across) / 2.0),
                (slab_top + (tile == 1 ? slab_across : slab_along) / 2.0)};
            rgba tar = slab_at(i, j, middle, speck(slab_left % park, slab_top % park, 111), is_lane);
            tar = cracked(i, j, tar);
            if (in_bay && (along == from || across == far))
                tar = mix(tar, stone[1], 0.16);
            else if (in_bay && (along == from + 1 || across == far + 1))
                tar = mix(tar, khaki[6], 0.1);
            if (const double pit = speck(i / 2, j, 75); pit < 0.006 || pit > 0.994)
                tar = mix(tar, pit < 0.5 ? stone[1] : stone[5], 0.16);
            for (const puddle_in_a_lane& one : puddles)
                if (const double depth = one.depth_at(i, j); depth > -0.35)
                    return mirrored_sky(one, i, j, depth, tar);
            const double worn = clouds(i, j, 48, 71, park);
            if (const rgba paint = paint_at(along, across, kind, frame % park_side, frame / park_side); paint.a)
                if (const double left = hills(i, j, 8, 73) + 1.2 * (worn - 0.5); left < 0.8 || !in_bay)  // arrows stay whole
                    tar = mix(tar, paint, left > 0.8 ? 0.5 : left > 0.7 && in_bay ? 0.35 : 0.8);
            return blooming_crack(i, j, tar);
        });
        place(set, tile, c);
    }
    return set;
}

}

void draw(album& art)
{
    std::vector<canvas> frames(std::size_t(park_side * park_side));
    in_parallel(frames.size(), [&](std::size_t i) { frames[i] = draw_parking(int(i)); });
    art.draw("ts_parking", std::move(frames));
    art.draw("s_floor_park_kerb", kerb);
    art.draw("s_floor_park_bed", [](canvas& c, int frame) {
        constexpr int aside = 6, above = 4, below = 10;  // what hangs over its kerb
        island(c, aside, above, c.width() - 2 * aside, c.height() - above - below, frame);
    });
}

}
