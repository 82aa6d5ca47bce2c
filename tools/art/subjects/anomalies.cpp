// Anomalies: patches of dead ground that burn or strike whoever steps on them.

#include "album.h"
#include "weathering.h"

#include <array>

namespace {

constexpr int anomaly_frames = 12;

// The land around an anomaly has burst into plates. All frames are cut from one pattern of 48 px, in which squares
// of 12 px have places of their own. So plates and cracks go on from one patch to the next.
struct broken_land {
    int column, row;

    explicit broken_land(int frame) : column(frame % 4), row(frame / 4) {}
    facet plate(int x, int y, std::uint32_t seed) const
    {
        constexpr int pattern = 48;
        const double u = column * 12 + x - 36 + pattern, v = row * 12 + y - 28 + pattern;
        const double bend = 3 * (hills(u, v, 8, seed, 6) - 0.5);
        return facet_at(u + bend, v - bend, pattern / 4.0, pattern / 5.0, seed, pattern);
    }
};
// From 0 in the middle of a piece of land to 1 at its ragged edge.
double far_out(const canvas& c, int x, int y, double reach)
{
    const double aside = (x + 0.5 - c.width() / 2.0) / (c.width() / 2.0),
                 down = (y + 0.5 - c.height() / 2.0) / (c.height() / 2.0);
    return std::hypot(aside, down) / reach + 0.55 * (clouds(x, y * 1.3, 14, c.seed()) - 0.5);
}

constexpr std::uint32_t scorched = 630;

// Some pieces are small.
double land_reach(int frame) { return std::array{0.92, 0.76, 0.98, 0.84}[std::size_t(frame * 7 / 3 % 4)]; }

// Ash has drifted over burnt land in broad, soft-edged sheets, so that nothing on it rivals the flames.
void ashen_soil(canvas& c, int frame)
{
    constexpr rgba soot = mix(ink, earth[1], 0.7), ash = mix(mix(ink, stone[2], 0.62), earth[2], 0.3);
    c.seed(scorched * 16 + std::uint32_t(frame));  // its cracks have the same outline
    const broken_land broken(frame);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = far_out(c, x, y, land_reach(frame));
        if (out > 1 || (out > 0.86 && speck(x / 2, y, c.seed()) < (out - 0.86) * 5))
            return clear;
        const facet plate = broken.plate(x, y, scorched);
        const double sheet = std::clamp(1.5 - 1.7 * out, 0.0, 1.0);
        const rgba colour =
            plate.edge < 0.06 ? soot : mix(soot, ash, std::floor(3 * (0.35 + 0.4 * sheet + 0.2 * plate.tone)) / 3);
        return with_alpha(colour, out > 0.86 ? 120 : out > 0.7 ? 190 : 244);
    });
}

// Between fires that lie close together, the grass has burnt down to ash and black stubble.
void charred_ground(canvas& c, int)
{
    constexpr rgba soot = mix(ink, earth[1], 0.75), ash = mix(stone[2], earth[2], 0.5);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = far_out(c, x, y, 0.8), burnt = clouds(x, y * 1.6, 12, c.seed() + 1);
        const double dab = speck((x + y % 2) / 2, y, c.seed());
        if (out > 1 || dab < (out - 0.55) * 2 || burnt < 0.3)
            return clear;
        const rgba tone = dab > 0.94 ? mix(ash, stone[3], 0.5) : burnt > 0.62 ? ash : burnt > 0.5 ? mix(soot, ash, 0.5) : soot;
        return with_alpha(tone, out > 0.6 ? 135 : 195);
    });
    for (int stub = 0; stub < 16; ++stub) {
        const int x = int(c.width() / 2.0 + c.random(-24, 24)), y = int(c.height() / 2.0 + c.random(-15, 17));
        c.box(x, y - c.random_whole(1, 3), 1, 3, ink);
        c.set(x, y + 1, mix(fire[1], earth[1], 0.4));
    }
}

// Burnt land glows only next to what burns.
void embers_in_cracks(canvas& c, int frame)
{
    c.seed(scorched * 16 + std::uint32_t(frame));
    const broken_land broken(frame);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double away = std::hypot((x + 0.5 - c.width() / 2.0) / 21, (y + 0.5 - c.height() / 2.0) / 16);
        const double heat = 1 - away - 0.5 * (hills(x, y, 9, c.seed() + 1) - 0.4);
        if (heat < 0 || broken.plate(x, y, scorched).edge > 0.05 + 0.05 * heat)
            return clear;
        return with_alpha(fire[heat > 0.3 ? 2 : 1], int(std::min(220.0, 90 + 300 * heat)));
    });
}

// At the edge, the grass still smoulders.
void glowing_cracks(canvas& c, int frame, std::uint32_t land, const ramp& glow)
{
    c.seed(land * 16 + std::uint32_t(frame));
    const broken_land broken(frame);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double heat = 1 - far_out(c, x, y, land_reach(frame) - 0.1);
        const double edge = broken.plate(x, y, land).edge, out = far_out(c, x, y, land_reach(frame));
        if (out > 0.84 && out < 0.93 && hills(x, y, 5, c.seed() + 1) > 0.5)
            return with_alpha(glow[speck(x / 2, y, c.seed()) < 0.3 ? 3 : 2], 150);
        if (heat < 0 || edge > 0.04 + 0.1 * heat)
            return clear;
        return with_alpha(glow[heat > 0.6 ? 3 : heat > 0.25 ? 2 : 1], int(std::min(255.0, 110 + 260 * heat)));
    });
}

// What hurts covers the middle of the picture, 16 x 12 px. It is 0 there, and 1 at the edge.
double out_of_harm(int x, int y, std::uint32_t seed, double wide = 9, double high = 7)
{
    return std::hypot((x - 11.5) / wide, (y - 9.5) / high) + 0.3 * (hills(x, y, 4, seed) - 0.5);
}

struct flame {
    int x, foot;
    double size;  // 0 if there is none
    int late;     // frames
};
struct burning_place {
    double heat;                  // of its coals, from 0 for dull embers to 1
    double wide, high;            // half of its bed
    std::array<flame, 4> flames;  // those behind come first
    int stalk = 0;                // where a charred one stands, if any
};
// Blazes, embers on which hardly a flame is left, a wall of fire and lone tongues take turns. Over the third and the fifth place
// stands a flame that is taller than the picture.
constexpr burning_place burning_places[] = {
    {0.5, 9.8, 6.6, {{{5, 12, 4, 4}, {10, 12, 6, 9}, {15, 13, 5, 1}, {18, 13, 3, 6}}}},
    {0.1, 9.6, 7.5, {{{17, 9, 0.6, 8}, {7, 13, 0.6, 2}}}, 13},
    {0.9, 9.5, 7, {{{6, 11, 3, 3}, {18, 12, 4, 7}, {9, 15, 5, 0}, {15, 16, 3, 4}}}},
    {0, 8.6, 7.5, {{{12, 12, 0.8, 6}}}, 9},
    {0.7, 9, 7, {{{16, 10, 2, 6}, {6, 13, 4, 10}, {17, 15, 3, 3}}}},
    {0.2, 9.8, 6.4, {{{6, 12, 2.6, 0}, {18, 14, 0.8, 7}}}},
    {0.4, 8.6, 7.5, {{{12, 15, 7.2, 2}, {17, 14, 1.6, 8}}}, 6},
    {0.1, 9.4, 6.8, {{{16, 10, 1, 5}, {9, 14, 0.8, 0}, {14, 15, 1.6, 3}}}},
};

// A narrow tongue that leans with the draught: white at its heart, red at its tip.
void tongue(canvas& c, const flame& one, int moment)
{
    const double turn = 6.2832 * (moment + one.late) / anomaly_frames;
    const double size = one.size > 0 && one.size < 5 ? one.size + 1.4 : one.size;
    const double high = size * (1.75 + 0.45 * std::sin(turn)), half = 0.7 + size * 0.28;
    for (int j = 0; j < int(high); ++j) {
        const double up = j / high, wide = half * std::min(1.0, 0.75 + up) * (1 - up * up);
        const double middle = one.x + 0.5 + 1.1 * up * std::sin(turn * 2 - 2.5 * up) * (size > 10 ? 2.6 : size > 4 ? 1.5 : 1);
        for (int i = int(middle - wide); i <= int(middle + wide); ++i) {
            const double heat = 1.15 - up - 0.45 * std::abs(i + 0.5 - middle) / half;
            c.set(i, one.foot - 1 - j, fire[heat > 0.75 ? 6 : heat > 0.45 ? 5 : heat > 0.15 ? 4 : 3]);
        }
    }
}

// A bed of coals with flames. Soot at its edge joins it with the ash around it. The picture holds several such places, one after
// the other; the game shows each patch one of them.
void burning_ground(canvas& c, int frame)
{
    const burning_place& place = burning_places[frame / anomaly_frames];
    const bool is_dull = place.heat < 0.3;  // embers change seldom, since equal frames take up memory once
    const int moment = is_dull ? frame % anomaly_frames / 3 * 3 : frame % anomaly_frames;
    const std::uint32_t seed = 630 + 10 * std::uint32_t(frame / anomaly_frames);
    const double turn = 6.2832 * moment / anomaly_frames;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = out_of_harm(x, y, seed, place.wide, place.high);
        if (out > 1)
            return out < 1.22 ? with_alpha(ink, out < 1.12 ? 170 : 90) : clear;
        const facet coal = facet_at(x, y, 6, 4.4, seed);
        const double heat = 0.7 - 0.7 * out + 0.45 * place.heat + 0.1 * std::sin(turn + 6.2832 * coal.tone);
        if (coal.edge < 0.14)  // it glows in the gaps
            return fire[heat > 0.4 ? 4 : heat > 0.12 ? 3 : 2];
        if (coal.tone < 0.24 && heat < 0.4)
            return fire[coal.dy < -0.2 ? 2 : 1];
        return fire[heat > 0.8 ? 4 : heat > 0.4 ? 3 : heat > 0.08 ? 2 : 1];
    });
    if (place.stalk) {
        c.line(place.stalk, 11, place.stalk + 1, 2, ink);
        c.line(place.stalk + 1, 6, place.stalk + 3, 4, ink);
        c.set(place.stalk + 1, 2 + moment / 6, fire[moment % 6 < 3 ? 4 : 3]);
    }
    for (const flame& one : place.flames)
        tongue(c, one, moment);
}

// A flame as tall as two people, for the middle of a blaze.
void tall_flame(canvas& c, int moment)
{
    const int foot = c.height();
    tongue(c, {5, foot - 1, 7.5, 5}, moment);
    tongue(c, {10, foot, 15, 0}, moment);
    tongue(c, {14, foot, 8, 8}, moment);
}

// The soil has melted to dark glass, on which lightning plays.
void sparking_ground(canvas& c, int frame)
{
    constexpr std::uint32_t seed = 830;
    const double turn = 6.2832 * frame / anomaly_frames;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = out_of_harm(x, y, seed);
        if (out > 1)
            return out < 1.2 && speck(x / 2, y, seed) < 0.5 ? with_alpha(lamp[1], 200) : clear;
        const facet shard = facet_at(x, y, 6, 4.6, seed);
        if (shard.edge < 0.14)
            return lamp[int(3.4 + std::sin(turn + 6.2832 * shard.tone) - out)];
        return shard.dy + 0.6 * shard.dx < -0.3 ? lamp[3] : mix(lamp[1], lamp[2], shard.tone);
    });
    for (int arc = 0; arc < 3; ++arc) {  // lightning never takes the same way twice
        const auto way = std::uint32_t(frame * 3 + arc);
        double x = 4 + speck(arc, 1, way) * 5, y = 5 + speck(arc, 2, way) * 8;
        for (int i = 0; i < 4; ++i) {
            const double u = x + 2 + speck(i, 3, way) * 3, v = std::clamp(y + (speck(i, 4, way) - 0.5) * 9, 1.0, 15.0);
            c.line(x, y, u, v, lamp[arc == 0 ? 6 : 5]);
            x = u;
            y = v;
        }
    }
}

}

void anomalies(album& art)
{
    art.draw("s_anomaly_fire", burning_ground);
    art.draw("s_tall_flame", tall_flame);
    art.draw("s_anomaly_electric", sparking_ground);
    art.draw("s_scorched_soil", ashen_soil);
    art.draw("s_charred_ground", charred_ground);
    art.draw("s_scorched_cracks", embers_in_cracks);
    art.draw("s_charged_cracks", [](canvas& c, int frame) { glowing_cracks(c, frame, scorched, lamp); });
}
