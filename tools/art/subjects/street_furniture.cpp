// Benches, bins, cones, letter boxes: what stood along streets and was left there.

#include "clutter.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"

namespace street_furniture {

namespace {

// `right` is the first column past the boards. The three boards of the back are 2 px high and
// begin 3 px apart, so a row stays open between them and shows what was drawn before; the lowest
// is one shade darker.
void slats(canvas& c, const ramp& colours, int left, int right)
{
    const int h = c.height();
    for (int y = 0; y < 3; ++y) {
        c.box(left, h - 18 + y * 3, right - left, 2, colours[4 - (y == 2)]);
        c.box(left, h - 18 + y * 3, right - left, 1, colours[5 - (y == 2)]);
    }
    c.box(left, h - 9, right - left, 2, colours[5]);
    c.box(left, h - 7, right - left, 1, colours[2]);
}

// The feet end at row h - 2 and leave the last row free. Each state of a bench draws them before
// the boards, which then cover the posts.
void legs(canvas& c)
{
    const int w = c.width(), h = c.height();
    for (const int x : {3, w - 6}) {
        c.box(x, h - 18, 1, 11, steel[2]);
        c.box(x, h - 8, 2, 7, steel[3]);
        c.box(x, h - 8, 1, 7, steel[4]);
    }
}

using bench_state = std::function<void(canvas&, const ramp&)>;

const bench_state benches[] = {
    [](canvas& c, const ramp& colours) {
        legs(c);
        slats(c, colours, 1, c.width() - 1);
    },
    [](canvas& c, const ramp& colours) {  // somebody needed the wood
        const int w = c.width(), h = c.height();
        legs(c);
        // The boards are gone between column w / 3 and w - 8. Only the topmost is drawn across the
        // gap again, and the line below is a board that hangs from the broken seat to the ground.
        slats(c, colours, 1, w / 3);
        slats(c, colours, w - 8, w - 1);
        c.box(1, h - 18, w - 2, 2, colours[4]);
        c.line(w / 3, h - 8, w / 2 + 3, h - 2, colours[4], 2);
    },
    [](canvas& c, const ramp& colours) {  // a shrub grows through it
        const double h = c.height();
        legs(c);
        // This part of the shrub must come before the boards, so that it shows between them; the
        // tufts drawn after them stand in front.
        foliage(c, {{9, h - 15, 6, 4.5}, {14, h - 18, 4, 3}}, moss, 0.1, 0.75);
        slats(c, colours, 1, c.width() - 1);
        foliage(c, {{5, h - 5, 4.6, 4}, {11, h - 4, 4.4, 3}, {24, h - 4, 3, 2.4}}, moss, 0.2, 0.9);
    },
    [](canvas& c, const ramp& colours) {  // a leg has given way
        // A whole bench is drawn apart and copied in columns that sink by 1 px every 6 px. Column
        // 12 goes down by 2 and is cut to h - 3 rows, so it still ends at row h - 2: what would
        // sink into the ground is left out.
        canvas whole(c.width(), c.height());
        legs(whole);
        slats(whole, colours, 1, c.width() - 1);
        for (int x = 0; x < c.width(); ++x)
            c.draw(whole.part(x, 0, 1, c.height() - 1 - x / 6), x, x / 6);
    },
};

// Call it before the body of the bin, which hides the upper part of the wheels.
void wheels(canvas& c)
{
    for (const int x : {3, c.width() - 6}) {
        c.disk(x + 1.5, c.height() - 2.5, 2, 2, ink);
        c.set(x + 1, c.height() - 3, steel[4]);
    }
}

// Somebody has looked into each: its lid is open or gone.
void bin(canvas& c, int state, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    if (state == 2) {  // on its back
        wheels(c);
        c.box(1, 5, w - 2, h - 8, colours[5]);
        c.box(2, 7, w - 4, h - 11, ink);
        // Dividing by 3 gives patches of 3 by 3 px one colour. A speck of 0.5 makes kind 2, which
        // is ink; the index stays in the array as long as specks are below 1.
        c.each(3, h - 9, w - 6, 5, [&](int x, int y) {
            const int kind = int(speck(x / 3, y / 3, c.seed()) * 5);
            return std::array{linen[3], earth[3], ink, blue[3], earth[2]}[std::size_t(kind)];
        });
        c.box(1, h - 4, w - 2, 1, colours[4]);
    } else {
        wheels(c);
        c.box(1, 1, w - 2, 5, colours[2]);  // the lid, thrown back
        c.box(1, 1, w - 2, 1, colours[5]);
        c.box(1, 6, w - 2, 4, ink);
        if (state == 1)
            for (int x = 3; x < w - 5; x += 5)
                c.ball(x + 2, 8, 3, 2.4, x % 2 ? wool : earth, 0.2, 0.7);  // sacks that were slit open
        // The front comes after the sacks and hides their lower halves, so they seem to lie
        // inside.
        side_box(c, 1, 9, w - 2, h - 12, colours);
        c.box(0, 9, w, 1, colours[5]);
        for (int x = 6; x < w - 4; x += 7)
            c.box(x, 11, 1, h - 16, colours[2]);
    }
    // Rust goes on before the outline, which therefore keeps its own colour.
    corrode(c, 0, 0, w, h, 0.3);
    c.outline(colours[0]);
}

// `r` and `R` are orange in the light and in the shade, `w` and `W` the white band.
constexpr std::string_view cones[] = {
    R"(
...rr...
...rr...
..rrRR..
..wwWW..
..wwWW..
.rrrrRR.
.rrrrRR.
rrrrrrRR
RRRRRRRR
)",
    R"(
......rr
...wwrrR
rrrwwrrR
rrrwwrRR
.RRWWRRR
....WRRR
......RR
)",
    R"(
...r....
.rrRww..
.rrwwwrr
rrRRrrRR
RRRRRRRR
)",
    R"(
..rr....
..rRR...
.wwwW...
.wwWW...
.rrrRR..
..rrrRR.
.rrrrrRR
rRRRRRRR
)",
};

void cone(canvas& c, int state)
{
    const canvas way = picture({{"r", fire[state == 2 ? 2 : 3]}, {"R", rust[3]}, {"w", linen[5]}, {"W", linen[3]}}, cones[state]);
    // Placed by its own height, a lying cone and a standing one both rest on the row above the
    // last.
    c.draw(way, 1, c.height() - 1 - way.height());
    recede(c, 0.12);
    // Dirt keeps to pixels that are already filled, or it would stain the ground around the cone.
    c.each(0, 0, c.width(), c.height(),
        [&](int x, int y) { return c.filled(x, y) && hills(x, y, 2, c.seed()) > 0.66 ? with_alpha(earth[2], 120) : clear; });
    sink_in(c, 0);
}

void hydrant(canvas& c, int)
{
    c.tube(3, 5, 6, 10, crimson, 1, 5);
    c.disk(6, 5, 3, 2.4, crimson[5]);
    c.box(1, 8, 10, 3, crimson[4]);
    c.box(1, 8, 2, 1, steel[5]);
    c.outline(crimson[0]);
}

void letter_box(canvas& c, int)
{
    side_box(c, 1, 3, 12, 12, blue);
    c.box(1, 2, 12, 2, blue[5]);
    c.box(3, 6, 8, 1, ink);
    c.box(3, 15, 2, 4, steel[3]);
    c.box(9, 15, 2, 4, steel[2]);
    c.outline();
}

}

void draw(album& art)
{
    // Only the first pair spells out its type; the others are converted to it. The lambda copies
    // the pointer, so it doesn't depend on the variables of the loop.
    for (const auto& [name, colours] : {std::pair{"s_panchina", &wood}, {"s_panchina_wood", &wood},
             {"s_bench_metallic_green", &moss}, {"s_bench_metallic_grey", &steel}})
        art.draw_each(name, benches, [colours = colours](canvas& c, const bench_state& draw) {
            draw(c, *colours);
            corrode(c, 0, 0, c.width(), c.height(), 0.25);
            recede(c, 0.32);
            c.outline((*colours)[0]);
        });
    for (const auto& [name, colours] : {std::pair{"s_cassonetto", &moss}, {"s_recycle_bin", &blue}})
        art.draw(name, [colours = colours](canvas& c, int frame) {
            bin(c, frame, *colours);
            recede(c, 0.28);
        });
    // The count follows the array: a picture added to it becomes another frame, and `cone` finds
    // it by its index.
    art.draw("s_cono", cone).count(int(std::size(cones)));
    art.draw("s_fire_hydrant", hydrant);
    art.draw("s_postal_letter", letter_box);
}

}
