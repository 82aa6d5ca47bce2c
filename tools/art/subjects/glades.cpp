// The large forms of wild land: glades of tall grass, floors of fern and moss, and what becomes of both where the soil is
// poisoned.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>
#include <vector>

namespace glades {

namespace {

struct carpet_look {
    rgba base;
    ramp plants;       // steps 2 to 4
    rgba fallen_leaf;  // clear where none lie
    bool is_tall;
};

constexpr ramp fern = faded(pine, moss, 0.25), golden = faded(birch, brass, 0.3), hay = faded(khaki, brass, 0.5),
               litter = faded(bark, rust, 0.4), heath = faded(moss, rust, 0.12), late = faded(brass, birch, 0.45);

constexpr rgba floor_of_ferns = mix(mix(moss[2], pine[3], 0.55), birch[2], 0.25);

// In the camp, moss lies in the shade of the thickets, and the game tints the hay as a green meadow.
constexpr ramp cool_fern = faded(pine, moss, 0.35);
constexpr rgba shady_ferns = mix(mix(floor_of_ferns, moss[3], 0.35), birch[3], 0.22),
               ripe_hay = mix(mix(mix(brass[4], birch[4], 0.42), khaki[4], 0.5), moss[4], 0.06),
               sunny_straw = mix(mix(mix(khaki[4], brass[4], 0.3), birch[4], 0.22), moss[4], 0.1);

// The feather grass around the works is pale and cool.
constexpr rgba silver_grass = mix(mix(stone[4], moss[4], 0.5), birch[5], 0.2);

// A thicket's floor, the same where it is withered, a glade, and straw: for the mall, the camp and the industrial area.
const std::array<carpet_look, 12> looks{{
    {mix(floor_of_ferns, pine[4], 0.45), fern, clear, false},
    {mix(mix(bark[3], rust[3], 0.3), moss[3], 0.3), faded(litter, rust, 0.4), mix(brass[4], rust[4], 0.45), false},
    {mix(birch[3], pine[4], 0.7), faded(golden, pine, 0.3), clear, true},
    {mix(mix(birch[3], khaki[4], 0.45), moss[4], 0.3), golden, clear, true},

    {shady_ferns, cool_fern, clear, false},
    {mix(shady_ferns, mix(olive[4], birch[3], 0.45), 0.42), litter, brass[4], false},
    {ripe_hay, late, clear, true},
    {sunny_straw, hay, clear, true},

    {mix(mix(floor_of_ferns, birch[3], 0.4), moss[4], 0.2), heath, clear, false},
    {mix(mix(moss[4], khaki[4], 0.36), olive[4], 0.2), litter, mix(brass[4], rust[4], 0.4), false},
    {silver_grass, faded(khaki, stone, 0.35), clear, true},
    {mix(silver_grass, khaki[4], 0.5), faded(khaki, stone, 0.25), clear, true},
}};

constexpr int variants = 4, edges = 2;

void blade(canvas& c, int x, int y, int tall, const carpet_look& look, bool leans)
{
    c.box(x - 1, y, 3, 1, mix(look.base, look.plants[2], 0.35));
    c.box(x, y - tall, 1, tall, mix(look.plants[3], look.base, 0.25));
    c.set(x + (leans ? 1 : -1), y - tall, mix(look.plants[4], brass[5], 0.2));
}

// Ferns and ivy have leaves on both sides of a stalk.
void low_plant(canvas& c, int x, int y, const carpet_look& look, int kind)
{
    constexpr std::array<std::string_view, 4> living{
        ".l.l.\nlmlml\n.mdm.\n..d..", "l...l\nml.lm\n.mlm.\n..d..", ".ll.\nlmml\n.mmd\n..d.", "..l..\n.lml.\nlm.ml\n.d.d."};
    const canvas leaves = picture({{"l", mix(look.plants[4], look.base, 0.4)}, {"m", mix(look.plants[3], look.base, 0.4)},
                                      {"d", mix(look.base, look.plants[0], 0.5)}},
        living[std::size_t(kind % 4)]);
    c.draw(leaves, x - leaves.width() / 2, y - leaves.height() / 2, kind % 3 == 1);
}

// Fallen leaves lie flat, one half over the other. Old ones keep close to the floor's colour, and fresh ones glow.
void fallen_leaf(canvas& c, int x, int y, const carpet_look& look, double tone, bool is_fresh)
{
    const rgba old = mix(look.base, tone < 0.55 ? pine[1] : linen[4], tone < 0.55 ? 0.18 : 0.1);
    const rgba own = is_fresh ? mix(look.base, tone < 0.4 ? look.plants[4] : look.fallen_leaf, 0.45 + 0.4 * tone) : old;
    c.box(x, y, 2, 1, own);
    c.box(x + (tone < 0.6 ? 1 : -1), y + 1, 2, 1, own);
}

constexpr double middle = 15.5;

// Leaves lie one by one at the edge. The calm frames are hardly more than bare ground; in the full ones, fresh leaves cover it.
void litter_of_leaves(canvas& c, const carpet_look& look, int fullness)
{
    constexpr std::array<double, variants> covered{0.02, 0.05, 0.22, 0.62};
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x - middle, y - middle) - 9.2 - 4 * hills(x, y, 5, c.seed());
        const double cushion = hills(x, y * 1.5, 3.5, c.seed() + 3), crumb = speck(x / 2, y, c.seed() + 4);
        if (out > 0 && crumb > 0.5 - 0.14 * out)
            return clear;
        return cushion > 0.68 ? mix(look.base, linen[4], 0.05) : cushion < 0.3 ? mix(look.base, pine[1], 0.07) : look.base;
    });
    const double full = covered[std::size_t(fullness)];
    for (int y = 1; y < c.height() - 2; y += 2)
        for (int x = 1 + y / 2 % 2; x < c.width() - 3; x += 3) {
            const double out = std::hypot(x - middle, y - middle) / 15, swept = hills(x, y, 7, c.seed() + 1);
            const double share = full * (swept > 0.5 ? 1.5 : 0.45) * std::min(1.0, 2.5 * (1 - out));
            const int aside = int(speck(y, x, c.seed() + 5) * 3) - 1;
            if (out < 1 && speck(x, y, c.seed()) < share)
                fallen_leaf(c, x + aside, y + aside * (x % 2), look, speck(x, y, c.seed() + 2), fullness > 1);
        }
}

// The calm frames are one flat tone. In the full ones, plants stand in a few clusters, which leave plain ground between them.
void carpet(canvas& c, int frame)
{
    constexpr std::array<int, variants> plants_in{0, 1, 5, 9};
    const carpet_look& look = looks[std::size_t(frame / variants)];
    const int fullness = frame % variants;
    if (look.fallen_leaf.a)
        return litter_of_leaves(c, look, fullness);
    const int heart_x = 11 + c.random_whole(0, 8), heart_y = 12 + c.random_whole(0, 8);
    for (int i = 0; i < plants_in[std::size_t(fullness)]; ++i) {
        const int x = heart_x + (i * 7 % 15 - 7) * (i > 4 ? 2 : 1) / 2, y = heart_y + (i * 5 % 9 - 4);
        if (look.is_tall)
            blade(c, x, y, 1 + fullness / 2 + i % 2, look, i % 2);
        else
            low_plant(c, x, y, look, i + frame);
    }
    const canvas plants = c;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const int along = look.is_tall ? x : x / 2, across = look.is_tall ? y / 4 : y / 2;
        const double ragged = 3 * speck(along, across, c.seed() + 3), lobes = 8.5 * hills(x, y, 8, c.seed());
        const double out = std::hypot((x - middle) * 0.92, (y - middle) * 1.08) - 7.4 - lobes - ragged;
        if (out > 0)
            return clear;
        const rgba drawn = plants.get(x, y);
        return drawn.a ? drawn : look.base;
    });
}

// Short blades in small groups, which take the colour of the ground that they stand on.
void blades(canvas& c, int frame)
{
    const legend light{
        {"t", with_alpha(mix(birch[5], brass[5], 0.3), 84)}, {"b", with_alpha(birch[4], 66)}, {"f", with_alpha(pine[1], 84)}};
    constexpr std::array<std::string_view, 4> tufts{
        "..t..\nt.b..\nb.b.t\n.bbb.\n..ff.", "...t\n.t.b\n.b.b\n.bb.\n.ff.", "t...\nb..t\n.bb.\n.f..", ".t.\n.b.\nbb.\n.f."};
    constexpr std::array<spot, 5> around{{{0, 0}, {-6, 2}, {5, 1}, {-2, -5}, {8, -4}}};
    const int groups = 3 + frame % 3;
    for (int group = 0; group < groups; ++group) {
        const canvas tuft = picture(light, tufts[std::size_t(group + frame) % tufts.size()]);
        const spot place = around[std::size_t(group)];
        c.draw(tuft, int(13 + place.x) + c.random_whole(-1, 1), int(8 + place.y) + c.random_whole(-1, 1), (group + frame) % 2);
    }
}

// A drift of grass or of ferns that hangs over the rim, or leaves that the wind has taken farther. Grass has the colour of its
// ground, and only its tips are lit.
void edge_of_carpet(canvas& c, int frame)
{
    const carpet_look& look = looks[std::size_t(frame / edges)];
    const int wide = 15 + 5 * (frame % edges), from = (c.width() - wide) / 2, foot = 15;
    if (look.is_tall) {
        const rgba shade = mix(look.base, look.plants[1], 0.42), body = mix(look.base, look.plants[2], 0.12),
                   tip = mix(look.base, look.plants[5], 0.38);
        const auto height = [&](int x) {
            const double inside = 1 - std::abs(2.0 * (x - from) / (wide - 1) - 1);
            return inside < 0 ? 0 : 1 + int(6 * std::sqrt(inside) * hills(x, 0, 2.4, c.seed()));
        };
        for (int x = from; x < from + wide; ++x) {
            const int bottom = foot + int(3 * hills(x, 3, 6, c.seed())) - 1, tall = height(x);
            const bool is_tallest = tall > 2 && tall >= height(x - 1) && tall > height(x + 1);
            for (int up = 0; up < tall; ++up)
                c.set(x + up / 3, bottom - up, is_tallest && up > tall - 3 ? tip : up == 0 && is_tallest ? shade : body);
        }
        return;
    }
    for (int i = 0; i < 7 + 3 * (frame % edges); ++i) {
        const int x = 12 + c.random_whole(-8, 8), y = 14 + c.random_whole(-2, 2);
        if (look.fallen_leaf.a)
            fallen_leaf(c, x, y - 4 + c.random_whole(-6, 3), look, c.random(), frame % edges);
        else
            low_plant(c, x, y - i % 3, look, i + frame);
    }
}

// Flowers of one kind on stalks of their own height, in one tone or in several: daisies, poppies, willowherb, lupins, tansy,
// yarrow and cornflowers.
struct bloom {
    std::string_view large, small;
    std::vector<legend> tones;
    ramp stalk;
    int tall;
    double fullness;
    int light = 1;  // of the leaves at its foot, as a step of the stalk
};
legend poppy(rgba lit, rgba petal, rgba shade)
{
    return {{"R", lit}, {"r", petal}, {"d", shade}, {"k", mix(crimson[0], ink, 0.4)}};
}
const std::vector<bloom> blooms{
    {".WWW.\nWWyyW\nwWoow\n.vwv.", "WWw\nWyw\n.v.",
        {{{"W", mix(snow[4], linen[5], 0.25)}, {"w", mix(snow[3], moss[4], 0.15)}, {"v", mix(snow[2], moss[3], 0.4)},
            {"y", brass[5]}, {"o", brass[4]}}},
        faded(birch, moss, 0.5), 3, 0.55},
    {".rRR..\nrRRRRr\nrRRrRr\n.rkkrd\n..drd.", ".Rr.\nrkRd\n.rd.",
        {poppy(mix(blood[6], crimson[5], 0.4), blood[5], blood[4]),
            poppy(mix(blood[5], fire[4], 0.2), mix(blood[4], fire[3], 0.2), blood[3]),
            poppy(mix(fire[4], crimson[6], 0.5), mix(fire[3], crimson[5], 0.5), blood[4])},
        faded(birch, moss, 0.4), 3, 0.8, 2},
    {".p.\n.P.\npP.\n.Pp\npPq\nqpq", ".P\npP\nPq\nqp",
        {{{"P", mix(flesh[4], violet[5], 0.35)}, {"p", mix(crimson[4], violet[4], 0.55)},
            {"q", mix(crimson[3], violet[3], 0.5)}}},
        faded(birch, moss, 0.5), 4, 0.8},
    {".l.\n.L.\nlL.\n.Ll\nlLm\nmlm", ".L\nlL\nLm\nml",
        {{{"L", mix(blue[5], violet[4], 0.12)}, {"l", mix(blue[4], violet[4], 0.15)}, {"m", mix(blue[3], violet[3], 0.2)}}},
        faded(birch, moss, 0.4), 3, 0.75},
    {".Yy.\nYyYo\nyogo\n.g..", "Yy\nyo\n.g",
        {{{"Y", mix(brass[4], birch[5], 0.25)}, {"y", mix(brass[4], birch[4], 0.15)}, {"o", mix(brass[3], rust[3], 0.2)},
            {"g", birch[2]}}},
        faded(birch, moss, 0.55), 4, 0.6},
    {".WWw.\nWWwWw\n.vwv.\n..g..", "Ww.\nwWv\n.g.",
        {{{"W", mix(linen[5], birch[5], 0.12)}, {"w", mix(linen[4], birch[5], 0.2)}, {"v", mix(linen[3], moss[4], 0.3)},
            {"g", birch[2]}}},
        faded(birch, moss, 0.5), 4, 0.7},
    {"B.b.B\n.BbB.\nbBvBb\n.bvb.", "B.b\nbBb\n.v.",
        {{{"B", mix(blue[5], lamp[4], 0.15)}, {"b", blue[4]}, {"v", mix(blue[2], violet[2], 0.3)}},
            {{"B", blue[4]}, {"b", mix(blue[3], violet[3], 0.15)}, {"v", blue[1]}}},
        faded(moss, paint, 0.3), 4, 0.85},
};

// A field has hearts of large flowers that hide each other's feet, small ones around them, and gaps where the grass shows.
void flower_field(canvas& c, int frame)
{
    constexpr std::array<double, 3> thickness{0.5, 0.85, 1.3};
    const bloom& kind = blooms[std::size_t(frame) / thickness.size()];
    const double full = thickness[std::size_t(frame) % thickness.size()];
    std::vector<canvas> large, small;
    for (const legend& tone : kind.tones) {
        large.push_back(picture(tone, kind.large));
        small.push_back(picture(tone, kind.small));
    }
    const int wide = large.front().width() + 1, row = std::max(3, large.front().height() - 1);
    const int highest = kind.tall + large.front().height();
    for (int y = highest; y < c.height() - 2; y += row)
        for (int x = 4 + y / row % 2 * (wide / 2); x < c.width() - 5; x += wide) {
            const double out = std::hypot((x - 32) / 31.0, (y - 22) / 19.0), grown = hills(x, y * 1.5, 9, c.seed());
            const double thick = full * kind.fullness * (1.1 - out * out) + 1.8 * (grown - 0.5);
            const bool is_heart = thick > 0.62;
            if (out > 1 || thick < 0.3 || (!is_heart && speck(x, y, c.seed()) > 0.36))
                continue;
            const int i = x + c.random_whole(-1, 1), j = y + c.random_whole(-1, 1), height = kind.tall - (is_heart ? 0 : 1);
            const std::size_t tone = std::size_t(speck(x / 12, y / 8, c.seed() + 1) * 1.6 * double(large.size())) % large.size();
            const canvas& head = (is_heart ? large : small)[tone];
            if (is_heart)
                c.box(i - 2, j, 5, 1, kind.stalk[std::size_t(kind.light)]);
            c.box(i - 1, j - 1, 3, 1, kind.stalk[std::size_t(kind.light + 1)]);
            c.box(i, j - height, 1, height, kind.stalk[3]);
            c.draw(head, i - head.width() / 2, j - height - head.height() + 1);
        }
    // The side towards the lower right lies in a blue shade, so that a drift has a body.
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        constexpr rgba shade = mix(blue[1], violet[1], 0.4);
        const double away = (x - 32) / 31.0 + (y - 22) / 19.0 + 0.7 * (hills(x, y, 9, c.seed() + 2) - 0.5);
        const rgba own = c.get(x, y);
        return own.a && away > 0.3 ? mix(own, shade, away > 0.75 ? 0.42 : 0.24) : own;
    });
}

// What one finds on the floor of a thicket.
constexpr rgba sunlit_moss = mix(mix(moss[4], birch[4], 0.45), floor_of_ferns, 0.3);
constexpr ramp mossy = faded(moss, pine, 0.25);

// The sun comes through the crowns in a slanting row of flecks, which are brightest in the middle.
void flecks_of_sun(canvas& c, int frame)
{
    constexpr int flecks = 8;
    constexpr std::array<rgba, 2> light{with_alpha(sunlit_moss, 150), with_alpha(mix(sunlit_moss, birch[4], 0.35), 190)};
    std::array<spot, flecks> places;
    std::array<double, flecks> sizes;
    for (int i = 0; i < flecks; ++i) {
        const double along = (i - 3.5) / 4;
        places[std::size_t(i)] = {40 + 29 * along + c.random(-5, 5), 24 - 9 * along + c.random(-8, 8)};
        sizes[std::size_t(i)] = c.random(3, 5 + 6 * (1 - std::abs(along))) + frame % 2;
    }
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        double nearest = 2;
        for (std::size_t i = 0; i < flecks; ++i)
            nearest = std::min(nearest, std::hypot(x - places[i].x, (y - places[i].y) * 1.7) / sizes[i]);
        nearest += 0.5 * (speck(x / 2, y, c.seed()) - 0.5);
        return nearest > 1 ? clear : light[nearest < 0.6];
    });
}

// Fronds around a heart, each with leaves on both sides. Those towards us lie in front.
void broad_fern(canvas& c, double x, double y, double size, const ramp& colours)
{
    for (const double angle : {-1.57, -2.25, -0.85, -2.85, -0.25, 2.8, 0.35, 2.15, 1.0}) {
        const double reach = size * c.random(0.85, 1.1);
        const int lit = std::cos(angle) + std::sin(angle) < 0.1 ? 1 : 0;
        const auto along_frond = [&](double along) {
            return spot{x + along * std::cos(angle), y + 0.6 * along * std::sin(angle) + 0.1 * along * along / size};
        };
        for (double along = 2; along < reach; along += 2) {
            const auto [u, v] = along_frond(along);
            const double leaf = 1 + 4 * std::min(1.0, 3 * along / reach) * (1 - along / reach);
            for (const double side : {1.0, -1.0}) {
                const double way = angle + 0.95 * side, to_x = u + leaf * std::cos(way), to_y = v + 0.75 * leaf * std::sin(way);
                c.line(u, v + 1, to_x, to_y + 1, colours[1]);
                c.line(u, v, to_x, to_y, colours[2 + lit + (std::sin(way) < 0)]);
            }
        }
    }
}
void large_ferns(canvas& c, int frame)
{
    const double side = frame % 2 ? 1 : -1;
    broad_fern(c, 32 - side * 13, 14, 11, faded(fern, birch, 0.35));
    broad_fern(c, 32 + side * 7, 20, 17, faded(fern, birch, 0.5));
}

// A trunk that fell long ago. Moss lies on what faces the sky.
void mossy_log(canvas& c, int frame)
{
    constexpr ramp rotten = faded(bark, moss, 0.3);
    const double rise = frame % 2 ? 0.2 : -0.14;
    constexpr int left = 9, right = 54;
    for (int x = left; x < right; ++x) {
        const int top = int(17 + rise * (x - 32)), high = 7 - (x - left) / 20;
        for (int row = 0; row < high; ++row) {
            const bool has_moss = row < 2 + 4 * hills(x, 0, 7, c.seed()) - 1;
            const int step = row == 0 ? 4 : row < high / 2 ? 3 : row < high - 1 ? 2 : 1;
            c.set(x, top + row, has_moss ? mossy[step] : rotten[step]);
        }
    }
    const int end = int(17 + rise * (left - 32));
    c.disk(left + 0.5, end + 3.5, 2.5, 3.5, rotten[4]);
    c.disk(left + 0.5, end + 3.5, 1.2, 1.8, rotten[2]);
    for (const int x : {14, 29, 33, 50})
        low_plant(c, x, int(25 + rise * (x - 32)), looks[0], x + frame);
}

void mossy_stones(canvas& c, int frame)
{
    constexpr ramp grey = faded(stone, moss, 0.35);
    constexpr std::array<spot, 5> places{{{24, 15}, {39, 18}, {29, 25}, {47, 25}, {16, 23}}};
    for (std::size_t i = 0; i < places.size(); ++i) {
        const double x = places[i].x + c.random(-2, 2), y = places[i].y + c.random(-1, 1),
                     size = (int(i) + frame) % 3 * 1.7 + 2.6;
        c.disk(x + 0.5, y + 1.5, size + 0.5, size * 0.7, grey[1]);
        c.disk(x, y, size, size * 0.7, grey[3]);
        c.disk(x - size * 0.2, y - size * 0.2, size * 0.7, size * 0.4, i % 2 ? mossy[4] : grey[4]);
        low_plant(c, int(x + size), int(y + size * 0.7) + 1, looks[0], int(i));
    }
}

void ring_of_fungi(canvas& c, int frame)
{
    const legend cap{
        {"o", mix(linen[4], brass[4], 0.35)}, {"O", mix(linen[5], brass[5], 0.3)}, {"s", mix(linen[3], moss[3], 0.4)}};
    const canvas large = picture(cap, ".OO.\nOooo\n.ss."), small = picture(cap, "Oo\nss");
    constexpr int places = 15;
    for (int i = 0; i < places; ++i) {
        const double angle = i * 6.283 / places + c.random(-0.1, 0.1), far = c.random(0.9, 1.1);
        if ((i + frame * 3) % 7 != 4)
            c.draw(i % 3 ? small : large, int(31 + 19 * far * std::cos(angle)), int(19 + 11 * far * std::sin(angle)));
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_flower_field", flower_field).count(3 * int(blooms.size()));
    art.draw("s_floor_sun_flecks", flecks_of_sun);
    art.draw("s_floor_thicket_find", [](canvas& c, int frame) {
        constexpr void (*finds[])(canvas&, int) = {large_ferns, mossy_log, mossy_stones, ring_of_fungi};
        finds[frame / 2](c, frame);
    });
    art.draw("s_floor_blades", blades);
    art.draw("s_floor_carpet", carpet);
    art.draw("s_floor_carpet_edge", edge_of_carpet);
}

}
