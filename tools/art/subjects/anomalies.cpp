// Anomalies: patches of dead ground that burn or strike whoever steps on them.

#include "album.h"
#include "weathering.h"

#include <array>
#include <map>
#include <set>
#include <span>

namespace anomalies {

namespace {

constexpr int anomaly_frames = 12;

// The land around an anomaly has burst into plates. All frames are cut from one pattern of 80 px, in which squares
// of 20 px have places of their own. So plates and cracks go on from one patch to the next.
struct broken_land {
    int column, row;

    explicit broken_land(int frame) : column(frame % 4), row(frame / 4) {}
    facet plate(int x, int y, std::uint32_t seed) const
    {
        constexpr int pattern = 80, step = pattern / 4;
        const double u = column * step + x - 36 + pattern, v = row * step + y - 28 + pattern;
        const double aside = 15 * (hills(u, v, 20, seed + 1, pattern / 20) - 0.5) + 4 * (hills(u, v, 5, seed, pattern / 5) - 0.5);
        const double down = 13 * (hills(u, v, 20, seed + 2, pattern / 20) - 0.5);
        return facet_at(u + aside, v + down, pattern / 4.0, pattern / 5.0, seed, pattern);
    }
};
// From 0 near the middle of a piece of land to 1 at its ragged edge.
double far_out(const canvas& c, int x, int y, double reach)
{
    const double aside = (x + 0.5 - c.width() / 2.0) / (c.width() / 2.0),
                 down = (y + 0.5 - c.height() / 2.0) / (c.height() / 2.0);
    return std::hypot(aside, down) / reach + 0.5 * (clouds(x, y * 1.3, 14, c.seed()) - 0.5);
}

constexpr std::uint32_t scorched = 630;

// Pieces differ in size and lie somewhat off their places, so that land which is laid in rows has no straight edge.
double far_out_of_land(const canvas& c, int x, int y, int frame)
{
    constexpr std::array reaches{0.8, 0.62, 0.74, 0.68};
    constexpr std::array<std::array<int, 2>, 5> shifts{{{-6, 2}, {5, -4}, {0, 4}, {7, 1}, {-3, -5}}};
    const auto [aside, down] = shifts[std::size_t(frame * 3 % 5)];
    return far_out(c, x + aside, y + down, reaches[std::size_t(frame * 7 / 3 % 4)]);
}

// The plates that lie wholly in a picture and near its middle, by their tones.
std::set<double> whole_plates(const canvas& c, const broken_land& broken, double size)
{
    struct extent {
        double x = 0, y = 0, pixels = 0;
        bool is_cut = false;
    };
    std::map<double, extent> found;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            extent& plate = found[broken.plate(x, y, scorched).tone];
            plate.x += x;
            plate.y += y;
            ++plate.pixels;
            plate.is_cut = plate.is_cut || x == 0 || y == 0 || x == c.width() - 1 || y == c.height() - 1;
        }
    std::set<double> whole;
    for (const auto& [tone, plate] : found)
        if (!plate.is_cut
            && std::hypot((plate.x / plate.pixels - c.width() / 2.0) / 24, (plate.y / plate.pixels - c.height() / 2.0) / 18)
                < size)
            whole.insert(tone);
    return whole;
}

// Plates of charred soil, of which none is cut off at the edge. They are nearly black, and only a few have a lit lip, so that
// what burns on them leads.
void burst_soil(canvas& c, int frame)
{
    constexpr rgba coal = mix(ink, earth[1], 0.85), charred = mix(earth[1], stone[1], 0.2), lip = mix(earth[1], stone[2], 0.35);
    constexpr std::array sizes{1.0, 0.8, 0.95, 0.85};
    const broken_land broken(frame);
    const std::set<double> whole = whole_plates(c, broken, sizes[std::size_t(frame * 7 / 3 % 4)]);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const facet plate = broken.plate(x, y, scorched);
        if (!whole.contains(plate.tone))
            return clear;
        if (plate.edge < 0.05)
            return ink;
        if (plate.edge < 0.15 && plate.tone > 0.5 && plate.dx + 1.4 * plate.dy < -0.35)
            return lip;
        return plate.tone > 0.6 ? charred : coal;
    });
}

// The wind has swept ash into pale, level drifts. Crumbs of coal lie between them.
void drift_of_ash(canvas& c, int frame)
{
    constexpr rgba pale = mix(stone[4], earth[4], 0.5), grey = mix(stone[3], earth[4], 0.5), dark = mix(earth[1], stone[1], 0.4);
    const double lean = frame % 2 ? 0.25 : -0.2;
    const auto height = [&](int x, int y) {
        return hills((x + 40) / 7.0, y + lean * x, 3.2, c.seed()) + 0.35 * (hills(x, y, 3, c.seed() + 1) - 0.5)
            - 1.2 * std::max(0.0, far_out(c, x, y, 0.8) - 0.45);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = height(x, y);
        if (here > 0.54)
            return here > 0.72 ? pale : grey;
        const bool is_crumb = speck(x / 2, y, c.seed() + 2) < 0.035 && far_out(c, x, y, 0.9) < 0.9;
        return is_crumb ? dark : clear;
    });
}

// Around the ash, the grass is scorched to ochre. It thins out in tufts, and a few black stalks have been left standing.
void singed_grass(canvas& c, int)
{
    constexpr rgba black = mix(earth[0], ink, 0.4), bare = mix(khaki[2], brass[2], 0.35);
    constexpr std::array blades{mix(khaki[3], brass[2], 0.5), mix(khaki[3], brass[3], 0.35), mix(khaki[4], brass[3], 0.45)};
    const auto thins_out = [&](int x, int y) {
        const double out = far_out(c, x, y, 0.78);
        return out > 1 || hills(x / 2.0, y, 2.4, c.seed() + 5) < 2.2 * out - 1.3;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return thins_out(x, y) ? clear : bare; });
    for (int y = 5; y < c.height(); ++y)  // those in front hide those behind
        for (int blade = 0; blade < 11; ++blade) {
            const int x = c.random_whole(2, c.width() - 4), high = c.random_whole(2, 4);
            const double tuft = hills(x, y, 7, c.seed() + 1) + c.random(-0.2, 0.2);
            if (!thins_out(x, y))
                c.line(x, y, x + 1, y - high, blades[tuft > 0.62 ? 2 : tuft > 0.42 ? 1 : 0]);
        }
    for (int stalk = 0; stalk < 12; ++stalk) {
        const int x = c.random_whole(3, c.width() - 4), y = c.random_whole(10, c.height() - 1), high = c.random_whole(4, 8);
        if (!thins_out(x, y))
            c.line(x, y, x + c.random_whole(-1, 2), y - high, black);
    }
}

// Burnt land glows most next to what burns, and cools down to a dull red.
void embers_in_cracks(canvas& c, int frame)
{
    c.seed(scorched * 16 + std::uint32_t(frame));
    const broken_land broken(frame);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double heat = 1 - far_out_of_land(c, x, y, frame);
        if (heat < 0 || broken.plate(x, y, scorched).edge > 0.03 + 0.05 * heat)
            return clear;
        return fire[heat > 0.66 ? 4 : heat > 0.42 ? 3 : heat > 0.2 ? 2 : 1];
    });
}

// Lightning has left its light in the soil.
void charged_cracks(canvas& c, int frame)
{
    c.seed(scorched * 16 + std::uint32_t(frame));
    const broken_land broken(frame);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double heat = 1 - far_out_of_land(c, x, y, frame);
        if (heat < 0 || broken.plate(x, y, scorched).edge > 0.04 + 0.06 * heat)
            return clear;
        return lamp[heat > 0.6 ? 4 : heat > 0.25 ? 3 : 2];
    });
}

// The light of what leads falls on the land around it and ends in ragged steps. The game colours it.
void light_of_blaze(canvas& c, int)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = far_out(c, x, y, 0.95);
        return out > 1 ? clear : with_alpha(white, out > 0.72 ? 50 : out > 0.42 ? 110 : 180);
    });
}

// What hurts covers the middle of the picture, 16 x 12 px. It is 0 there, and 1 at the edge.
double out_of_harm(int x, int y, std::uint32_t seed, double wide = 9, double high = 7)
{
    return std::hypot((x - 11.5) / wide, (y - 9.5) / high) + 0.3 * (hills(x, y, 4, seed) - 0.5);
}

struct flame {
    double x, foot, size;  // 0 if there is none
    int late;              // frames
};
struct coal_bed {
    double x, y, wide, high;
};
using smouldering_place = std::array<coal_bed, 4>;
// What has burnt down far from a blaze comes first: four places with small beds, then four with larger ones. All have a bright
// heart, since they hurt as much as a blaze.
constexpr smouldering_place smouldering_places[] = {
    {{{8, 8, 5, 2.6}, {16, 12, 4, 2.2}}},
    {{{6, 12, 3, 2}, {11, 9, 4, 2}, {17, 7, 4, 1.8}}},
    {{{11, 10, 4.8, 3.4}, {5, 7, 1.6, 1.4}, {19, 13, 1.8, 1.4}, {17, 6, 1.4, 1.2}}},
    {{{7, 9, 3, 3.4}, {13, 12, 5, 2.6}, {18, 9, 2, 3}}},
    {{{10, 10, 7, 4}, {18, 13, 3, 2}}},
    {{{7, 12, 4, 3}, {15, 8, 5, 3}, {19, 14, 1.6, 1.4}}},
    {{{5, 7, 3, 2}, {10, 10, 4, 2.4}, {16, 13, 5, 2.4}}},
    {{{12, 11, 5, 4.4}, {5, 13, 2, 1.6}, {19, 8, 2.4, 2}}},
};
constexpr int smouldering = int(std::size(smouldering_places));

struct burning_place {
    double heat;        // of its coals, from 0 to 1
    double wide, high;  // half of its bed
    std::array<flame, 3> flames;
};
// Three places with flames, and the bed of a blaze, over which the game draws the flame.
constexpr burning_place burning_places[] = {
    {0.4, 9.6, 6.8, {{{7, 12, 3.6, 4}, {12, 14, 7, 9}, {17, 13, 4, 1}}}},
    {0.35, 9, 7, {{{8, 14, 7, 3}, {14, 14, 5, 7}}}},
    {0.4, 9.6, 6.6, {{{6, 13, 3, 0}, {11, 12, 5, 6}, {17, 15, 6.6, 10}}}},
    {1, 9.8, 7, {}},
};

// Flames that stand together have one outline and one heart: white where they are hottest, red at their tips.
void draw_flames(canvas& c, std::span<const flame> flames, int moment)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        double heat = 0;
        for (const flame& one : flames) {
            const double turn = 6.2832 * (moment + one.late) / anomaly_frames;
            const double high = one.size * (2 + 0.35 * std::sin(turn)), up = (one.foot - y - 0.5) / high;
            if (one.size == 0 || up < 0 || up > 1)
                continue;
            const double half = (0.8 + one.size * 0.34) * std::min(1.0, 0.66 + 1.7 * up) * std::pow(1 - up, 0.8);
            const double middle = one.x + 0.5 + one.size * 0.24 * up * std::sin(turn - 6 * up + 0.4 * one.late);
            const double aside = std::abs(x + 0.5 - middle) / std::max(half, 0.5);
            if (aside < 1)
                heat = std::max(heat, (1 - aside * aside) * (1.25 - up) * std::min(1.0, 0.4 + 7 * up - aside * aside));
        }
        return heat <= 0 ? clear : fire[heat > 0.78 ? 6 : heat > 0.5 ? 5 : heat > 0.22 ? 4 : 3];
    });
}

// Embers sink into the ash, which is warm as far as it hurts. Coals lie in beds that differ from place to place.
void draw_embers(canvas& c, const smouldering_place& place, int moment, std::uint32_t seed)
{
    constexpr rgba warm = mix(mix(fire[0], fire[1], 0.6), earth[2], 0.35), coal = mix(ink, fire[0], 0.7),
                   ashen = mix(stone[3], earth[3], 0.5);
    const double turn = 6.2832 * moment / anomaly_frames;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double crumb = hills(x, y, 2.2, seed + 1), out = out_of_harm(x, y, seed, 9.4, 7);
        double nearest = 9;
        for (const coal_bed& bed : place)
            if (bed.wide > 0)
                nearest = std::min(nearest, std::hypot((x + 0.5 - bed.x) / bed.wide, (y + 0.5 - bed.y) / bed.high));
        const double heat = 1.05 - nearest + 0.7 * (crumb - 0.5) + 0.1 * std::sin(turn + 9 * crumb);
        if (heat > 0.15)
            return crumb < 0.32 ? coal : fire[int(1.5 + std::min(4.0, 4 * heat))];
        if (heat > -0.05)
            return fire[1];
        if (out > 1 || (out > 0.7 && crumb < 0.45))
            return clear;
        return crumb > 0.6 ? ashen : warm;
    });
}

// The picture holds several places, one after the other; the game shows each patch one of them.
void burning_ground(canvas& c, int frame)
{
    const int number = frame / anomaly_frames;
    const std::uint32_t seed = 630 + 10 * std::uint32_t(number);
    // Embers change seldom, since equal frames take up memory once.
    if (number < smouldering)
        return draw_embers(c, smouldering_places[number], frame % anomaly_frames / 4 * 4, seed);
    const burning_place& place = burning_places[number - smouldering];
    const int moment = frame % anomaly_frames;
    const double turn = 6.2832 * moment / anomaly_frames;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = out_of_harm(x, y, seed, place.wide, place.high);
        if (out > 1.1)
            return clear;
        const facet coal = facet_at(x, y, 5.4, 4, seed);
        const double heat = 0.72 - 0.9 * out + 0.5 * place.heat + 0.12 * std::sin(turn + 6.2832 * coal.tone);
        if (coal.edge < 0.17)  // it glows in the gaps
            return fire[heat > 0.72 ? 5 : heat > 0.44 ? 4 : heat > 0.2 ? 3 : heat > 0 ? 2 : 1];
        return heat > 1 ? fire[4] : heat > 0.74 ? fire[3] : heat > 0.4 ? fire[2] : heat > 0.12 ? fire[1] : fire[0];
    });
    draw_flames(c, place.flames, moment);
}

// A blaze is taller than two people. One sees it from afar.
void tall_flame(canvas& c, int moment)
{
    const double foot = c.height() - 1;
    const flame flames[] = {
        {8, foot - 2, 9, 5}, {16, foot - 1, 20, 0}, {23, foot - 1, 12, 8}, {12, foot, 6, 2}, {20, foot, 5, 10}};
    draw_flames(c, flames, moment);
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

void draw(album& art)
{
    art.draw("s_anomaly_fire", burning_ground);
    art.draw("s_tall_flame", tall_flame);
    art.draw("s_anomaly_electric", sparking_ground);
    art.draw("s_scorched_soil", burst_soil);
    art.draw("s_charred_ground", singed_grass);
    art.draw("s_ash_drift", drift_of_ash);
    art.draw("s_scorched_cracks", embers_in_cracks);
    art.draw("s_charged_cracks", charged_cracks);
    art.draw("s_blaze_light", light_of_blaze);
}

}
