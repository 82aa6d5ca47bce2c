// What stands in the park around the mall, and stops people there: beds between walls of pale stone, urns, a sundial, fountains
// and statues. Each covers its box to the edges.

#include "album.h"
#include "boulders.h"
#include "clutter.h"
#include "growth.h"
#include "outcrops.h"
#include "shrubs.h"
#include "weathering.h"

#include <algorithm>

namespace park_stones {

namespace {

constexpr ramp pale = faded(faded(linen, khaki, 0.42), stone, 0.16), leaves = faded(moss, birch, 0.35),
               boxwood = faded(moss, pine, 0.5), old_bronze = faded(paint, brass, 0.3);
constexpr rgba seam = mix(pale[1], stone[1], 0.4);

// A block of stone from above and in front: `top` px of its upper side, and below it the front.
void block(canvas& c, int x, int y, int width, int top, int front)
{
    c.each(x, y, width, top, [&](int i, int j) {
        const bool is_lit = i == x || j == y || j == y + top - 1;
        return mix(is_lit ? pale[6] : pale[5], pale[4], hills(i, j, 5, c.seed() + 3) > 0.62 ? 0.5 : 0);
    });
    c.each(x, y + top, width, front, [&](int i, int j) {
        const int down = j - y - top, right = x + width - 1 - i;
        return down == 0 || right == 0 || down == front - 1 ? pale[2]
            : i == x                                        ? pale[5]
                                                            : mix(pale[4], pale[3], right < 4 ? 1 : 0.4);
    });
}

// A foot that is wider than what stands on it.
void base(canvas& c, int foot)
{
    c.box(0, foot - 5, c.width(), 1, pale[6]);
    c.box(0, foot - 4, c.width(), 2, pale[4]);
    c.box(0, foot - 2, c.width(), 2, pale[2]);
}

// Whatever a potter could turn: half its width for each row from `y` down, lit from the left.
void turned(canvas& c, double x, int y, const std::vector<double>& halves)
{
    for (int row = 0; row < int(halves.size()); ++row) {
        const double half = halves[std::size_t(row)];
        const bool juts_out = row > 0 && half > halves[std::size_t(row) - 1] + 0.9;
        c.each(int(x - half), y + row, int(2 * half) + 2, 1, [&](int i, int) {
            const double u = (i + 0.5 - x) / half;
            if (std::abs(u) > 1)
                return clear;
            return juts_out ? pale[6] : pale[u < -0.72 ? 4 : u < -0.05 ? 6 : u < 0.4 ? 4 : u < 0.75 ? 3 : 2];
        });
    }
}

// Moss has settled where it is damp, and the edge keeps what stands there apart from the meadow.
void weather(canvas& c, int box_top)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const rgba there = c.get(x, y);
        const bool is_stone = std::ranges::find(pale.steps, there) != pale.steps.end();
        const double damp = hills(x, y, 6, c.seed() + 5) + 0.3 * (y - box_top) / (c.height() - box_top);
        return is_stone && damp > 0.92 ? mix(there, moss[4], 0.55) : clear;
    });
    sink_in(c, 4, 0.8);
}

void blossoms_on(canvas& c, int left, int top, int width, int height, const ramp& petals, int count)
{
    for (int i = 0; i < count; ++i) {
        const int x = left + c.random_whole(0, width - 3), y = top + c.random_whole(0, height - 3);
        c.box(x, y, 3, 2, petals[4]);
        c.box(x, y, 2, 1, petals[6]);
        c.set(x + 1, y + 2, leaves[1]);
    }
}

constexpr ramp roses = faded(crimson, flesh, 0.35), lavender = faded(violet, blue, 0.5), white_roses = faded(linen, flesh, 0.1);

// How the front of a bed has lasted. Only its upper edge is pale, so that a row of them doesn't outshine what leads.
enum class masonry { field_stones, bricks, burst, fallen };

constexpr ramp field_stone = faded(pale, stone, 0.3), old_brick = faded(brick, khaki, 0.35), soil = faded(earth, khaki, 0.25);

void lay_courses(canvas& c, int top, int front, masonry built)
{
    const bool is_brick = built == masonry::bricks || built == masonry::burst;
    const ramp& colours = is_brick ? old_brick : field_stone;
    const int high = is_brick ? 3 : 4, wide = is_brick ? 6 : 7;
    c.each(0, top, c.width(), front, [&](int x, int y) {
        const int row = (y - top) / high, along = x + row * wide / 2 + (is_brick ? 0 : int(3 * speck(row, 1, c.seed() + 21)));
        const double tone = speck(along / wide, row, c.seed() + 22);
        const int course = (y - top) % high;
        if (course == high - 1 || along % wide == 0)
            return colours[is_brick ? 1 : 2];
        return mix(colours[tone > 0.6 ? 4 : 3], colours[5], course == 0 && tone > 0.3 ? 0.5 : 0);
    });
}

// Frost has burst it: soil has run out, and some of what grew in it has gone along.
void spill_soil(canvas& c, int top, int foot, double middle, double half)
{
    c.each(0, top, c.width(), foot - top, [&](int x, int y) {
        const double down = double(y - top) / (foot - top), ragged = 3 * (hills(x, y, 3, c.seed() + 23) - 0.5);
        const double aside = std::abs(x + 0.5 - middle) - half * (0.6 + 0.6 * down) - ragged;
        return aside > 0 ? clear : aside > -1 ? soil[1] : soil[hills(x, y, 4, c.seed() + 24) > 0.55 ? 4 : 3];
    });
    for (const double aside : {-0.6, 0.1, 0.7})
        draw_tussock(c, {middle + aside * half, foot - 1.0 - c.random_whole(0, 4)}, 5, c.random(3, 6), leaves, 0.55);
}

// Stones of the wall lie before it.
void drop_stones(canvas& c, int foot, double from, double until)
{
    const rock_surface surface{pale, moss, 0.2};
    for (double x = from; x < until - 5; x += c.random(6, 8))
        draw_boulder(c, {x, foot - c.random(0, 2), c.random(7, 10), c.random(6, 8), boulder_form::block}, surface);
}

// A bed between low walls, as deep as the box. What grows in it stands as high as the walls once more.
constexpr int wall = 3;
int front_of_bed(const canvas& c, int far) { return std::max(9, (c.height() - 2 - far) * 2 / 5); }

void raised_bed(canvas& c, int far, masonry built)
{
    const int foot = c.height() - 2, front = front_of_bed(c, far), deep = foot - far - front, wide = c.width();
    block(c, 0, far, wide, deep, front);
    lay_courses(c, far + deep, front, built);
    c.box(wall, far + wall, wide - 2 * wall, deep - 2 * wall, earth[1]);
    c.box(0, foot - 1, wide, 1, field_stone[1]);
}

// What has happened to its front, once it has been planted.
void let_it_decay(canvas& c, int far, masonry built)
{
    const int foot = c.height() - 2, near = foot - front_of_bed(c, far), wide = c.width();
    if (built == masonry::burst)
        spill_soil(c, near - 2, foot, wide * c.random(0.35, 0.65), wide * 0.2);
    if (built == masonry::fallen) {
        spill_soil(c, near - 3, foot, wide * 0.68, wide * 0.3);
        drop_stones(c, foot, wide * 0.4, wide);
    }
    if (built == masonry::field_stones || built == masonry::bricks) {  // something hangs over the edge at one end
        const double x = wide * (c.random() < 0.5 ? 0.2 : 0.8);
        foliage(c, {{x, near + 1.0, 5, 3}, {x + 1, near + 4.0, 3.6, 3}}, leaves, 0.2, 0.8);
    }
}

void clipped_balls(canvas& c, int far)
{
    raised_bed(c, far, masonry::bricks);
    for (const double x : {8.0, 24.0})
        c.layer(boxwood[0], [&](canvas& one) { foliage(one, {{x, far - 2.0, 7, 7}}, boxwood, 0.2, 0.95); });
}

void loose_flowers(canvas& c, int far, const ramp& petals)
{
    const canvas bare = c;
    const int near = c.height() - 2 - front_of_bed(c, far), wide = c.width();
    std::vector<clump> cushions;
    for (int y = far; y < near - 3; y += 6)
        for (double x = 5; x < wide - 3; x += 7.5)
            cushions.push_back({x + c.random(-1, 1), double(y), 5.4, 4.6});
    foliage(c, cushions, leaves, 0.2, 0.8);
    for (int y = far - 3; y < near - 3; y += 4)
        for (int x = 2 + y / 4 % 2 * 2; x < wide - 4; x += 5) {
            if (hills(x, y, 9, c.seed() + 25) + 0.25 * c.random() < 0.52)  // they stand together, and leave green between them
                continue;
            const int i = x + c.random_whole(-1, 1), j = y + c.random_whole(-1, 1);
            c.box(i, j, 3, 2, petals[4]);
            c.box(i, j, 2, 1, petals[6]);
            c.box(i, j + 2, 3, 1, leaves[1]);
        }
    const auto is_edge = [&](int x, int y) { return x < 2 || x >= wide - 2 || y >= near - wall; };
    for (int y = far; y < near; ++y)  // only single twigs hang over the walls
        for (int x = 0; x < wide; ++x)
            if (is_edge(x, y) && hills(x, y, 4, c.seed() + 12) < 0.66)
                c.set(x, y, bare.get(x, y));
}

void plinth(canvas& c, int top, int front)
{
    const int foot = c.height() - 2;
    block(c, 0, foot - top - front, c.width(), top, front);
    base(c, foot);
}

void urn(canvas& c)
{
    plinth(c, 10, 18);
    c.frame(3, 30, 10, 8, pale[2]);
    c.disk(9, 24, 6, 2, pale[3]);
    turned(c, 8, 9, {8, 7.4, 6, 6.8, 6.8, 6.6, 6, 5, 3.6, 2.2, 1.8, 2.6, 4, 5});
}

void planted_urn(canvas& c, const ramp& petals)
{
    urn(c);
    foliage(c, {{8, 5, 7, 4.4}, {13.4, 9, 2, 4}}, leaves, 0.25, 0.85);
    blossoms_on(c, 1, 1, 14, 8, petals, 8);
}

void sundial(canvas& c)
{
    plinth(c, 15, 11);
    c.disk(16, 22, 13, 6.6, pale[3]);
    c.disk(16, 21, 13, 6.6, pale[6]);
    c.disk(16, 21, 11.4, 5.4, old_bronze[3]);
    c.disk(16, 21, 8, 3.6, old_bronze[4]);
    for (int hour = 0; hour < 12; ++hour) {
        const double way = hour * 0.5236;
        c.set(int(16 + 9.6 * std::cos(way)), int(21 + 4.5 * std::sin(way)), pale[6]);
    }
    c.polygon({{16, 22}, {25, 22}, {25, 24}}, old_bronze[1]);  // its shadow
    c.polygon({{9, 22}, {17, 22}, {17, 8}}, brass[4]);
    c.line(9, 21, 16, 8, brass[6]);
    c.line(17, 9, 17, 22, brass[2]);
}

void clipped_ball(canvas& c)
{
    plinth(c, 8, 18);
    c.box(2, 17, 28, 5, earth[1]);
    for (const int x : {4, 18})
        c.frame(x, 28, 10, 7, pale[2]);
    foliage(c, {{16, 12, 14, 11.6}}, boxwood, 0.2, 0.9);
}

// Somebody in a long robe, whose head has fallen off.
void statue(canvas& c)
{
    plinth(c, 14, 26);
    c.frame(6, 38, 20, 13, pale[2]);
    for (const int y : {42, 45, 48})
        c.box(9 + (y == 48 ? 3 : 0), y, y == 48 ? 8 : 14, 1, pale[1]);
    c.disk(19, 31, 11, 3, pale[3]);
    c.layer(seam, [](canvas& one) {
        turned(one, 16, 1,
            {1.6, 1.8, 2, 4.6, 6.8, 7.4, 7.4, 7.2, 5.8, 5.4, 5, 4.6, 4.4, 4.6, 5.2, 5.8, 6.2, 6.4, 6.6, 6.8, 7, 7.2, 7.4, 7.8,
                8.2, 8.6, 9, 9.4, 9.8, 10});
        for (const int x : {9, 21}) {  // upper arms, which end above the elbow
            one.box(x, 5, 2, 6, pale[x < 16 ? 4 : 2]);
            one.set(x + (x < 16), 11, pale[6]);
        }
        one.line(10, 16, 21, 9, pale[6]);  // the hem of a cloth across its hips and shoulder
        one.line(10, 17, 21, 10, pale[2]);
        for (const double fold : {-0.7, -0.3, 0.1, 0.5})
            one.line(16 + 6 * fold, 18, 16 + 12 * fold, 30, pale[fold < 0 ? 3 : 1]);
    });
    foliage(c, {{3.5, 31, 3.6, 4}, {28, 33, 4, 4.4}, {29, 39, 2.6, 5}}, leaves, 0.25, 0.85);
    blossoms_on(c, 0, 27, 8, 8, roses, 4);
    blossoms_on(c, 24, 29, 8, 12, roses, 6);
}

// Rain has filled the lower half of the basin.
void basin(canvas& c)
{
    block(c, 0, 20, 32, 30, 10);
    base(c, 60);
    c.box(3, 23, 26, 24, pale[1]);
    c.box(4, 28, 25, 19, mix(paint[3], lamp[3], 0.35));
    c.box(4, 26, 25, 2, pale[2]);
    for (int i = 0; i < 9; ++i)
        c.box(5 + c.random_whole(0, 19), 30 + c.random_whole(0, 15), c.random_whole(2, 5), 1, mix(paint[5], lamp[4], 0.4));
    for (const int x : {3, 18})
        c.frame(x, 52, 11, 4, pale[2]);
}

void fountain(canvas& c)
{
    basin(c);
    c.disk(17, 40, 8, 3, pale[1]);
    turned(c, 16, 24, {2.4, 2.4, 2.6, 3, 3.6, 4, 4, 3.4, 3, 3, 3.4, 4, 5, 6, 6.6, 6.6});
    turned(c, 16, 15, {12.4, 12.6, 12.4, 11.6, 10.4, 8.6, 6.4, 4.2, 2.8});
    c.disk(16, 15, 12.4, 3.4, pale[6]);
    c.disk(16, 15.4, 10.6, 2.4, moss[3]);
    turned(c, 16, 3, {1, 2, 2.6, 2.6, 2, 1.4, 1.4, 2, 3, 3.6, 3.6, 3});
    foliage(c, {{10, 15, 4, 2}, {22, 17, 3, 3.6}}, leaves, 0.3, 0.85);
}

using piece = std::function<void(canvas&)>;
void furnish(album& art, std::string_view name, int box_top, const std::vector<piece>& pieces, int boulders = 0)
{
    art.draw(name,
           [=](canvas& c, int frame) {
               if (frame < boulders) {
                   const int other_forms = c.width() > 40 ? 2 : 0;  // large ones often lie beside small ones
                   draw_rock_of_wild_land(c, frame + other_forms, blades_of_any_meadow(), false);
                   return;
               }
               pieces[std::size_t(frame - boulders)](c);
               weather(c, box_top);
           })
        .count(boulders + int(pieces.size()));
}

}

void draw(album& art)
{
    constexpr int low = 12, narrow = 16, square = 16, tall = 20, small = 11, longer = 16;  // where their boxes begin
    constexpr int boulders = 4;
    using enum masonry;
    const auto flowers = [](int far, const ramp& petals, masonry built) {
        return [far, &petals, built](canvas& c) {
            raised_bed(c, far, built);
            loose_flowers(c, far, petals);
            let_it_decay(c, far, built);
        };
    };
    // Boulders come first, then beds, then what catches the eye.
    furnish(art, "s_park_low", low,
        {flowers(low, roses, field_stones), [](canvas& c) { clipped_balls(c, low); }, flowers(low, white_roses, fallen),
            flowers(low, lavender, burst)});
    furnish(art, "s_park_narrow", narrow,
        {flowers(narrow, white_roses, field_stones), flowers(narrow, roses, fallen), flowers(narrow, lavender, bricks),
            flowers(narrow, white_roses, burst), [](canvas& c) { planted_urn(c, lavender); }});
    furnish(art, "s_park_square", square,
        {clipped_ball, flowers(square, lavender, burst), flowers(square, white_roses, field_stones), sundial});
    furnish(art, "s_park_tall", tall, {flowers(tall, roses, fallen), statue, fountain, [](canvas& c) {
                                           basin(c);
                                           crystal_cluster(c, 16, 42, 30);
                                       }});
    furnish(art, "s_park_small", small, {flowers(small, white_roses, field_stones)}, boulders);
    furnish(art, "s_park_long", longer, {flowers(longer, roses, burst), flowers(longer, lavender, field_stones)}, boulders);
}

}
