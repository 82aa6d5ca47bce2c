// What lies where a road has come to an end: plates of asphalt that roots have lifted, and a brook. All of it is flat,
// since people walk over it.

#include "album.h"
#include "growth.h"
#include "shrubs.h"
#include "weathering.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string_view>
#include <vector>

namespace broken_roads {

namespace {

// A plate has a pale broken edge where the light falls on it, and a dark one that one looks at from the front.
void plate(canvas& c, int frame)
{
    constexpr rgba asphalt = mix(stone[3], khaki[4], 0.3), lit = mix(stone[4], khaki[5], 0.35),
                   broken = mix(stone[1], earth[1], 0.4), paint = mix(linen[4], stone[4], 0.5);
    const double middle_x = c.width() / 2.0, middle_y = c.height() / 2.0 - 1, turn = c.random() * 3;
    const int corners = 5 + frame % 2;
    const bool is_small = frame % 4 == 3;
    std::vector<spot> outline;
    for (int corner = 0; corner < corners; ++corner) {
        const double angle = turn + 2 * std::numbers::pi * corner / corners, out = (is_small ? 0.4 : 0.7) + 0.28 * c.random();
        outline.push_back({middle_x + out * (middle_x - 1) * std::cos(angle), middle_y + out * (middle_y - 2) * std::sin(angle)});
    }
    const auto moved = [&](double x, double y) {
        std::vector<spot> beside = outline;
        for (spot& corner : beside)
            corner = {corner.x + x, corner.y + y};
        return beside;
    };
    c.polygon(moved(0, 2), broken);
    c.polygon(moved(0, 1), broken);
    c.polygon(outline, lit);
    canvas top(c.width(), c.height());
    top.polygon(moved(1, 1), asphalt);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!top.get(x, y).a || c.get(x, y) != lit)
            return clear;
        if (frame % 3 == 0 && std::abs(y - int(middle_y)) < 2)
            return mix(asphalt, paint, 0.6);
        return speck(x / 2, y, c.seed()) < 0.1 ? mix(asphalt, broken, 0.35) : asphalt;
    });
}

// Where a street ends. It goes on from the left edge for some steps and falls apart into plates. Those that are farthest out have
// drifted from one another and sunk in.
void end_of_a_street(canvas& c, int)
{
    constexpr double half_width = 34, kerb = 31, length = 20, width = 15;
    constexpr rgba asphalt = mix(stone[3], khaki[4], 0.2), lit = mix(stone[4], khaki[4], 0.3),
                   broken = mix(stone[1], earth[1], 0.4), paint = mix(linen[4], stone[4], 0.4),
                   kerbstone = mix(stone[4], khaki[4], 0.2);
    const double middle = c.height() / 2.0;
    const auto plate_at = [&](int x, int y) {
        const facet at = facet_at(x, y, length, width, c.seed());
        const double out = (x - at.dx * length) / c.width();
        const bool is_left = out < 0.2 || at.tone > 1.5 * out - 0.2;
        return is_left && std::abs(y - at.dy * width - middle) < half_width && std::abs(y + 0.5 - middle) < half_width
                && at.edge > 0.03 + 0.26 * out
            ? 1 + at.tone
            : 0;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double plate = plate_at(x, y), aside = std::abs(y + 0.5 - middle);
        if (plate == 0)
            return plate_at(x, y - 1) > 0 || plate_at(x, y - 2) > 0 ? broken : clear;
        if (plate_at(x, y - 1) != plate || plate_at(x - 1, y) != plate)
            return x == 0 ? asphalt : lit;
        if (aside > kerb)
            return kerbstone;
        const rgba tone = mix(asphalt, plate > 1.5 ? stone[4] : stone[2], 0.3 * std::abs(plate - 1.5));
        if (aside < 1.6 && x % 48 > 12 && x % 48 < 38)
            return mix(tone, paint, 0.5);
        return speck(x / 2, y, c.seed()) < 0.05 ? mix(tone, broken, 0.35) : tone;
    });
}

// A brook that has found its way across. Its bed shows everywhere, so that one sees how shallow it is.
// How far a place is from the bank, in px; it is negative on land. The brook comes out of the grass and is lost in it again.
double inside_brook(const canvas& c, double x, double y)
{
    constexpr double lean = 0.24;
    const double height = c.height(), end = std::min(y, height - 1 - y),
                 half_width = std::min(10.0, 1 + end * 0.5) + 4 * std::sin(y / 10 + 1);
    const double middle = c.width() / 2.0 + lean * (y - height / 2) + 9 * std::sin(y / 15 + 0.4) + 4 * std::sin(y / 6.5);
    return half_width + 7 * (hills(x / 2, y, 13, c.seed()) - 0.5) - std::abs(x - middle);
}

void dig_brook(canvas& c)
{
    constexpr rgba sodden = mix(moss[2], pine[3], 0.4), sedge = mix(moss[3], birch[2], 0.4), wet = mix(earth[2], moss[1], 0.4),
                   bed = mix(mix(earth[3], brass[3], 0.25), steel[3], 0.35), water = mix(steel[3], blue[3], 0.4),
                   deep = mix(mix(steel[3], blue[2], 0.5), moss[2], 0.2), sky = mix(steel[4], blue[4], 0.4),
                   foam = mix(steel[5], blue[5], 0.4);
    const auto inside = [&](int x, int y) { return inside_brook(c, x, y); };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = inside(x, y);
        if (here < 0) {  // sodden grass, which is widest where the brook seeps away
            const double end = std::min(y, c.height() - 1 - y), bog = 4 + 9 * std::max(0.0, 1 - end / 26);
            const double dry = -here + 5 * (hills(x, y, 5, c.seed() + 1) - 0.5) + 2 * speck(x, y / 3, c.seed() + 4);
            return dry > bog || end < 2 ? clear : speck(x / 2, y / 2, c.seed() + 5) < 0.16 ? sedge : sodden;
        }
        if (inside(x - 2, y - 1) < 0)
            return wet;  // in the shade of the bank
        const double mirrored = hills(x / 5.0, y, 2.6, c.seed() + 2);
        if (here < 3.4)
            return speck(x / 2, y / 2, c.seed() + 3) < 0.2 ? mix(bed, khaki[5], 0.3) : bed;
        if (mirrored > 0.68)
            return mirrored > 0.84 ? foam : sky;
        return here > 7 ? deep : water;
    });
    constexpr int stones = 13;
    for (int i = 0; i < stones; ++i) {
        const int y = 8 + (c.height() - 16) * i / stones + c.random_whole(0, 4);
        int x = 0;
        while (x < c.width() && inside(x, y) < (i % 3 ? -1 : 5))
            ++x;
        if (i % 2)
            for (x = c.width() - 1; x > 0 && inside(x, y) < -1; --x) {}
        const double wide = i % 4 ? c.random(1.2, 3) : 4.5;
        c.disk(x, y + 1, wide + 0.5, 0.6 * wide + 0.5, mix(stone[1], earth[1], 0.3));
        c.disk(x, y, wide, 0.6 * wide, stone[3]);
        c.disk(x - 0.3 * wide, y - 0.25 * wide, 0.6 * wide, 0.3 * wide, mix(stone[4], khaki[5], 0.25));
    }
}

// Sedges hide where it comes out of the ground and where it is lost again, and marsh marigolds stand on its banks.
void draw_brook(canvas& c, int)
{
    constexpr int aside = 8, above = 12;  // what the plants need around it
    struct stand {
        double x, foot, half_width;
        int tussocks;
    };
    constexpr stand stands[] = {
        {30, 6, 16, 26}, {14, 34, 6, 6}, {50, 46, 6, 6}, {10, 72, 6, 6}, {46, 74, 5, 4}, {29, 93, 6, 6}, {54, 107, 16, 28}};
    canvas water(c.width() - 2 * aside, c.height() - 2 * above, c.seed());
    dig_brook(water);
    c.draw(water, aside, above);
    for (const stand& one : stands)
        for (int i = 0; i < one.tussocks; ++i) {
            const double behind = double(i) / one.tussocks - 0.5, x = aside + one.x + one.half_width * c.random(-1, 1),
                         foot = above + one.foot + 10 * behind;
            draw_tussock(c, {x, foot}, c.random(4, 7), c.random(6, 11), blades_of_meadow(0), c.random(0.4, 0.75));
            if (i % 4 == 1) {
                const int left = int(x), top = int(foot) - c.random_whole(4, 8);
                c.box(left, top, 3, 2, brass[5]);
                c.box(left, top, 2, 1, brass[6]);
                c.box(left + 1, top + 2, 2, 1, moss[1]);
            }
        }
}

// The strokes of a letter, from corner to corner of a grid of three by five points.
struct letter {
    char name;
    std::vector<std::vector<spot>> strokes;
};

const letter& letter_named(char name)
{
    static const std::vector<letter> letters{{'H', {{{0, 0}, {0, 4}}, {{2, 0}, {2, 4}}, {{0, 2}, {2, 2}}}},
        {'O', {{{0, 0.5}, {0.5, 0}, {1.5, 0}, {2, 0.5}, {2, 3.5}, {1.5, 4}, {0.5, 4}, {0, 3.5}, {0, 0.5}}}},
        {'M', {{{0, 4}, {0, 0}, {1, 1.8}, {2, 0}, {2, 4}}}}, {'E', {{{2, 0}, {0, 0}, {0, 4}, {2, 4}}, {{0, 2}, {1.6, 2}}}},
        {'R', {{{0, 4}, {0, 0}, {1.5, 0}, {2, 0.5}, {2, 1.6}, {1.5, 2}, {0, 2}}, {{1, 2}, {2, 4}}}},
        {'U', {{{0, 0}, {0, 3.5}, {0.5, 4}, {1.5, 4}, {2, 3.5}, {2, 0}}}}, {'N', {{{0, 4}, {0, 0}, {2, 4}, {2, 0}}}}};
    return *std::ranges::find(letters, name, &letter::name);
}

// Somebody has written to those who come after, with a broad brush and road paint. Wheels have worn it thin.
void word_on_road(canvas& c, int frame)
{
    constexpr std::string_view words[] = {"HOME", "RUN"};
    constexpr double across = 10, down = 9, spacing = 33, brush = 3.3;
    constexpr rgba paint = mix(linen[4], stone[4], 0.2);
    canvas wet(c.width(), c.height());
    double left = (c.width() - spacing * double(words[frame].size()) + spacing - 2 * across) / 2;
    for (const char name : words[frame]) {
        const double crooked = 3 * (c.random() - 0.5);
        for (const std::vector<spot>& stroke : letter_named(name).strokes)
            for (std::size_t i = 0; i + 1 < stroke.size(); ++i)
                for (double way = 0; way <= 1; way += 0.03) {
                    const double x = std::lerp(stroke[i].x, stroke[i + 1].x, way),
                                 y = std::lerp(stroke[i].y, stroke[i + 1].y, way);
                    wet.disk(left + x * across, 5 + y * down + crooked, brush, brush, paint);
                }
        left += spacing;
    }
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double worn = clouds(x, y, 24, c.seed() + 1);
        return !wet.filled(x, y) || worn > 0.62 ? clear : with_alpha(paint, worn > 0.5 ? 60 : 96);
    });
}

}

void draw(album& art)
{
    art.draw("s_floor_road_plate", plate);
    art.draw("s_floor_road_end", end_of_a_street);
    art.draw("s_floor_brook", draw_brook);
    art.draw("s_floor_road_word", word_on_road);
}

}
