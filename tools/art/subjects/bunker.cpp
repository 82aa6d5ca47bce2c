// The hub: its painted ground, and the large pieces that each of its rooms is known by.

#include "album.h"
#include "flames.h"
#include "growth.h"
#include "hub/plan.h"
#include "ironwork.h"
#include "masonry.h"
#include "sandbags.h"
#include "weathering.h"

namespace bunker {

namespace {

// The bar's: a copper kettle on a firebox, a coil, a cask.
void still(canvas& c, int)
{
    cuboid(c, 1, 55, 26, 8, 11, brick, 4);
    c.box(8, 47, 12, 6, ink);
    flames(c, 14, 53, 5);
    c.ball(14, 29, 12, 12, rust, 0.25, 1);
    c.box(3, 31, 22, 1, brass[2]);
    c.tube(10, 8, 8, 12, rust, 2, 6);
    c.ball(14, 9, 6, 5, rust, 0.3, 1);
    c.line(18, 7, 35, 13, rust[5], 2);
    c.line(35, 13, 35, 36, rust[2], 2);
    // Four turns at rows 17, 21, 25 and 29. Each falls by two px on its way right and crosses the
    // pipe at x 35, so the pipe has to be there first.
    for (int y = 17; y < 33; y += 4)
        c.line(30, y, 40, y + 2, rust[5], 2);
    drum(c, 28, 54, 16, 13, wood);
    gauge(c, 12, 27);
}

// It hides the barman's legs and nothing more. The bottles stand at its ends, so that one talks across the middle.
void counter(canvas& c, int)
{
    cuboid(c, 1, 31, 94, 5, 11, wood);
    for (int x = 3; x < 92; x += 9) {
        c.box(x, 22, 8, 6, wood[2]);
        c.box(x, 27, 8, 1, wood[4]);
        c.box(x, 22, 1, 6, wood[1]);
    }
    c.box(2, 29, 92, 1, brass[4]);
    // The place alone settles a bottle's look, so no random number is drawn here. An odd x puts
    // the foot at row 19, an even one at 17, which makes two staggered rows. At x 5 the body fills
    // rows 14 to 18 and the neck 11 to 13.
    for (const int x : {5, 9, 15, 26, 68, 78, 83, 89}) {
        const ramp& glass = x % 3 == 0 ? rust : x % 3 == 1 ? linen : moss;
        const int foot = 17 + x % 2 * 2;
        c.box(x, foot - 5, 3, 5, glass[3]);
        c.box(x, foot - 5, 1, 4, glass[6]);
        c.box(x + 1, foot - 8, 1, 3, glass[4]);
    }
    c.box(57, 16, 3, 3, linen[5]);
    // Unlike the pieces in the table of draw(), this one is registered without edged(), so it has
    // to ask for its outline itself, once everything is in place.
    c.outline();
}

void stove(canvas& c, int)
{
    c.tube(25, 1, 7, 30, gunmetal, 2, 5);
    c.box(24, 12, 9, 2, steel[4]);
    cuboid(c, 2, 55, 38, 13, 20, stone);
    c.each(2, 36, 38, 18, bricks(brick, 7));
    c.box(5, 24, 19, 9, gunmetal[2]);
    drum(c, 8, 31, 10, 5, paint);
    c.box(11, 40, 18, 13, gunmetal[1]);
    flames(c, 20, 52, 8);
    // The bars come after the flames, so that the fire burns behind the grate.
    for (int x = 13; x < 29; x += 4)
        c.box(x, 41, 1, 11, gunmetal[1]);
    // Firewood beside the stove, stacked by integer division: logs 0 and 1 lie at row 52, 2 and 3
    // at 47, and log 4 rests on top at row 42, moved two px aside to x 46. The larger dark disk
    // leaves a rim of bark around each.
    for (int i = 0; i < 5; ++i) {
        c.disk(44 + i % 2 * 5 + i / 4 * 2, 52 - i / 2 * 5, 2.9, 2.9, bark[2]);
        c.disk(44 + i % 2 * 5 + i / 4 * 2, 52 - i / 2 * 5, 1.9, 1.9, wood[5]);
    }
}

// The networker's racks.
void switchboard(canvas& c, int)
{
    for (int rack = 0; rack < 3; ++rack) {
        // All racks stand on row 47 and differ in height, so everything on them is measured from
        // top: 17, 11 and 21. The list of heights needs an entry for each rack.
        const int x = 1 + rack * 18, height = std::array{30, 36, 26}[std::size_t(rack)], top = 47 - height;
        cuboid(c, x, 47, 18, 7, height, rack == 1 ? olive : steel);
        c.box(x + 3, top + 3, 12, 9, ink);
        // The trace swings at most two px to either side of row top + 7, as the cast cuts 2.9
        // down, and so stays within the dark screen. Adding the rack's number to the frequency
        // gives each screen a different wave.
        for (int i = 0; i < 10; ++i)
            c.set(x + 4 + i, top + 7 + int(2.9 * std::sin(i * (0.7 + rack))), rack == 2 ? fire[5] : rot[5]);
        // The second number is only drawn if the first has not made the lamp red. A quarter of the
        // remaining 0.8 is 0.2, so red and yellow are equally frequent and about six in ten lamps
        // are dark.
        for (int y = top + 15; y < 43; y += 4)
            for (int i = 3; i < 15; i += 3)
                c.box(x + i, y, 2, 2, c.random() < 0.2 ? crimson[5] : c.random() < 0.25 ? lamp[5] : steel[1]);
    }
    c.line(8, 36, 16, 42, crimson[4]);
    c.line(16, 42, 26, 31, crimson[4]);
    c.line(46, 16, 50, 1, steel[5]);
}

void operating_table(canvas& c, int)
{
    // The foot goes first, so that the slab covers its upper end.
    cuboid(c, 18, 43, 14, 2, 7, steel, 4);
    cuboid(c, 8, 37, 34, 13, 3, paint, 6);
    c.box(10, 23, 7, 9, linen[6]);
    c.disk(27, 28, 4, 2.6, blood[3]);
    c.box(28, 30, 2, 7, blood[2]);
    c.line(47, 42, 47, 7, steel[4], 2);
    c.line(47, 7, 30, 4, steel[5], 2);
    c.box(43, 41, 10, 2, steel[3]);
    c.ball(26, 8, 10, 6, linen, 0.4, 1);
    c.disk(26, 11, 8, 2.5, lamp[6]);
    c.line(3, 42, 3, 12, steel[5]);
    c.box(2, 12, 5, 7, blood[4]);
}

void map_table(canvas& c, int)
{
    for (const int x : {4, 56})
        cuboid(c, x, 35, 4, 0, 9, wood, 4);
    cuboid(c, 1, 29, 62, 24, 4, wood, 4);
    // The noise has a fixed seed and the lambda captures nothing, so the map shows the same
    // country whatever the seed of the canvas. Folds are tested first and run over land of every
    // colour, at x 5, 17, 29 and 41.
    c.each(5, 3, 46, 19, [](int x, int y) {
        const double land = clouds(x, y * 1.4, 14, 5);
        return (x - 5) % 12 == 0 ? khaki[5] : land < 0.36 ? paint[4] : land > 0.55 ? olive[5] : khaki[6];
    });
    c.line(10, 17, 24, 11, crimson[4]);
    c.line(24, 11, 40, 13, crimson[4]);
    c.disk(42, 9, 3, 2.4, violet[4]);
    cuboid(c, 52, 14, 9, 4, 5, olive, 4);
    c.box(54, 18, 3, 3, linen[5]);
}

void generator(canvas& c, int)
{
    cuboid(c, 1, 47, 70, 20, 4, gunmetal, 4);
    c.tube(14, 1, 5, 16, rust, 1, 4);
    cuboid(c, 10, 41, 34, 14, 15, paint);
    // Four cylinders at x 13, 21, 29 and 37. Their feet are at row 23, above the front of the
    // block, which begins at 41 - 15 = 26, so they stand on its top.
    for (int x = 13; x < 42; x += 8)
        cuboid(c, x, 23, 6, 7, 3, steel);
    cuboid(c, 3, 42, 8, 16, 19, steel, 4);
    c.tube(44, 19, 24, 21, brass, 1, 4, false);
    for (int x = 48; x < 66; x += 4)
        c.box(x, 22, 1, 15, brass[1]);
    // Rust goes over all that is there by now. The hose, the gauges and the green light follow it
    // and so stay bright and readable.
    corrode(c, 0, 0, 72, 48, 0.4);
    pipe(c, 13, 35, 38, 35, 3, crimson);
    gauge(c, 20, 30);
    gauge(c, 29, 30);
    c.box(36, 28, 2, 2, rot[5]);
}

void crate(canvas& c, int x, int foot, int width, int height, const ramp& colours)
{
    // A dark ground, one px wider than the crate to the left, the right and above, keeps piled
    // crates apart. The 9 is the depth of 8 given to cuboid plus that one px; change the two
    // together.
    c.box(x - 1, foot - height - 9, width + 2, height + 9, colours[0]);
    cuboid(c, x, foot, width, 8, height, colours);
    c.frame(x + 2, foot - height + 1, width - 4, height - 3, colours[2]);
    c.line(x + 2, foot - 3, x + width - 3, foot - height + 1, colours[4]);
    c.box(x, foot - height - 5, width, 1, colours[3]);
}

// Stores, heaped up in four ways.
void stores(canvas& c, int frame)
{
    // Each barrel gets a canvas of its own, so that rust and outline touch it alone and not the
    // crates already standing behind it. Adding x to the seed makes neighbours rust differently.
    // Its foot, at row 22 there, lands on row foot - 1 here.
    const auto barrel = [&](int x, int foot, const ramp& colours) {
        canvas one(14, 24, c.seed() + std::uint32_t(x));
        drum(one, 1, 22, 12, 13, colours);
        corrode(one, 0, 0, 14, 24, 0.45);
        one.outline(colours[0]);
        c.draw(one, x, foot - 23);
    };
    if (frame == 0) {
        // Order makes the heap, as later pieces cover earlier ones. The front of this crate begins
        // at row 34 - 12 = 22 and its lid reaches 8 px further up, so the next crate, with its
        // foot at 20, stands on the lid.
        crate(c, 3, 34, 22, 12, khaki);
        crate(c, 6, 20, 15, 9, olive);
        barrel(26, 34, paint);
        crate(c, 17, 39, 16, 7, wood);
    } else if (frame == 1) {
        barrel(4, 32, crimson);
        barrel(16, 30, olive);
        barrel(26, 36, steel);
        barrel(11, 39, brass);
    } else if (frame == 2) {
        crate(c, 4, 31, 32, 7, olive);
        crate(c, 8, 22, 24, 6, olive);
        crate(c, 2, 39, 19, 6, olive);
        barrel(26, 39, gunmetal);
    } else {
        c.each(2, 10, 32, 27, [](int x, int y) {  // under a tarpaulin
            // The ridge is highest near x 15, at row 10, and drops by four px beyond x 22, where
            // something lower is covered: at x 23 it starts at row 16. The hem goes up and down by
            // one px every three columns. Folds and the shaded right side each take one off the
            // shade, which thus stays between 1 and 4.
            const bool outside = y < 10 + std::abs(x - 15) / 4 + (x > 22) * 4 || y > 34 + x / 3 % 2;
            return outside ? clear : x % 12 == 9 ? khaki[5] : paint[(y < 21 ? 4 : 3) - ((x + y / 3) % 7 == 0) - (x > 27)];
        });
        crate(c, 24, 39, 14, 8, wood);
    }
}

// The player's shelves: jars and tins, with sacks slumped before them.
void larder(canvas& c, int)
{
    cuboid(c, 3, 44, 32, 6, 36, wood, 4);
    for (const int board : {19, 29, 39}) {
        c.box(5, board - 9, 28, 9, wood[0]);
        // Steps of at least four px leave a gap between jars that are three wide. The last can
        // start at x 29 and ends at 31, still inside the niche.
        for (int x = 6; x < 30; x += c.random_whole(4, 6)) {
            // The array is gone after this statement, but it holds only addresses, so the
            // reference goes on pointing to the ramp itself.
            const ramp& inside = *std::array{&moss, &crimson, &brass, &steel}[std::size_t(c.random_whole(0, 3))];
            const int height = c.random_whole(4, 7);
            c.tube(x, board - height, 3, height, inside, 3, 5);
            c.box(x, board - height, 3, 1, linen[4]);
        }
    }
    for (const spot sack : {spot{35, 41}, {27, 45}, {38, 46}}) {
        c.disk(sack.x, sack.y, 7, 6, khaki[1]);
        c.ball(sack.x, sack.y - 0.5, 6, 5.5, khaki, 0.25, 0.9);
        c.box(int(sack.x) - 1, int(sack.y) - 8, 3, 3, khaki[5]);
    }
}

// It stands at the head of the player's bed, with two full boards, and an alarm clock on top.
void bookcase(canvas& c, int)
{
    // Chosen by counting, not by chance. The count starts from the board's row, so the shelves
    // differ: the upper begins with book 15, which is brass, the lower with book 22, which is
    // blue. Every third book is five px tall and the others four.
    const std::array spines{&crimson, &khaki, &moss, &brass, &blue, &linen};
    cuboid(c, 1, 23, 14, 4, 15, wood);
    for (const int board : {15, 22}) {
        c.box(3, board - 6, 10, 6, wood[0]);
        for (int x = 3, book = board; x < 13; x += 2, ++book) {
            const ramp& spine = *spines[std::size_t(book) % spines.size()];
            const int height = 4 + book % 3 % 2;
            c.box(x, board - height, 2, height, spine[3]);
            c.box(x, board - height, 1, height, spine[4]);
        }
    }
    c.box(8, 3, 4, 3, crimson[4]);
    c.box(9, 4, 2, 1, linen[6]);
}

// It hangs from the ceiling of passages, whose side walls have no face for a lamp.
void ceiling_lamp(canvas& c, int)
{
    c.box(7, 0, 1, 9, stone[1]);
    c.box(5, 8, 5, 2, paint[3]);
    c.box(3, 10, 9, 2, paint[4]);
    c.box(2, 12, 11, 1, paint[2]);
    c.box(4, 13, 7, 2, brass[6]);
    c.box(5, 15, 5, 1, brass[5]);
}

// Half taken apart, with its saddlebag and a box of tools.
void motorcycle(canvas& c, int)
{
    // The disks go from large to small, and each leaves a ring of the one before: tyre, a rim one
    // px wide, the dark inside, the hub. The mudguard comes last and covers the top of the tyre.
    for (const int x : {9, 39}) {
        c.disk(x, 23, 8, 8, gunmetal[1]);
        c.disk(x, 23, 5, 5, steel[4]);
        c.disk(x, 23, 4, 4, steel[2]);
        c.disk(x, 23, 1.5, 1.5, steel[6]);
        c.tube(x - 7, 13, 14, 4, paint, 2, 5, false);
    }
    c.line(9, 23, 18, 13, paint[3], 2);
    c.line(39, 23, 33, 6, steel[5], 2);
    cuboid(c, 19, 26, 11, 3, 7, steel);
    c.tube(3, 25, 22, 2, steel, 4, 6, false);
    c.ball(27, 12, 7, 4.5, crimson, 0.3, 1);
    c.ball(15, 11, 7, 3, leather, 0.2, 0.8);
    c.line(30, 2, 35, 9, gunmetal[4], 2);
    c.ball(38, 9, 2.8, 2.8, brass, 0.6, 1);
    // Rust ends above row 20, and the saddlebag and the toolbox come after it, so that neither is
    // touched.
    corrode(c, 0, 0, 48, 20, 0.3);
    cuboid(c, 4, 24, 8, 2, 6, khaki);
    cuboid(c, 24, 33, 11, 3, 3, crimson);
}

void washing(canvas& c, int)
{
    // Both the clothes and the line take their height from here, so they cannot come apart. It
    // sags from row 1 at the ends to row 4 in the middle.
    const auto line_at = [&](int x) { return 1 + int(4 * std::sin(3.1416 * x / c.width())); };
    int left = 6;
    for (const ramp* cloth : {&linen, &olive, &crimson, &blue, &linen}) {
        const int width = c.random_whole(7, 12), drop = c.random_whole(8, 13);
        // Cloth is hung column by column, so that its upper edge follows the sag. The hem wavers
        // by one px every three columns, the first column is lit, and every column whose x is a
        // multiple of four is a darker fold.
        for (int x = left; x < left + width; ++x)
            c.box(x, line_at(x), 1, drop - x / 3 % 2, (*cloth)[x == left ? 5 : 4 - (x % 4 == 0)]);
        left += width + 4;
    }
    // The outline goes around the clothes only. The line is drawn after it, or it would be three
    // px thick.
    c.outline(stone[0]);
    for (int x = 0; x < c.width(); ++x)
        c.set(x, line_at(x), khaki[4]);
}

// The bar's: a cask to drink at, and a stack of full ones.
void casks(canvas& c, int frame)
{
    if (frame == 0) {
        drum(c, 1, 27, 8, 5, leather);
        drum(c, 24, 30, 8, 5, leather);
        drum(c, 10, 30, 14, 10, wood);
        c.disk(17, 16, 11, 6, wood[1]);
        c.disk(17, 15, 11, 5.5, wood[5]);
        c.tube(12, 8, 3, 7, moss, 3, 6);
        c.box(13, 5, 1, 3, moss[4]);
        c.box(19, 12, 2, 4, linen[6]);
        c.box(19, 10, 2, 2, fire[5]);
        c.box(22, 16, 3, 2, crimson[4]);
        return;
    }
    // Two casks below and one above, seen from the end. The ball, five px higher, is the body that
    // runs back from the lid; the steel disk shows as a hoop around the smaller wooden one.
    for (const spot end : {spot{9, 24}, {24, 24}, {16, 13}}) {
        c.ball(end.x, end.y - 5, 7.5, 7, wood, 0.3, 0.8);
        c.disk(end.x, end.y, 7.5, 7, steel[2]);
        c.disk(end.x, end.y, 6, 5.5, wood[3]);
        for (const int stave : {-3, 2})
            c.box(int(end.x) + stave, int(end.y) - 4, 1, 8, wood[2]);
        c.box(int(end.x) - 1, int(end.y) + 1, 2, 3, brass[5]);
    }
}

// The Corporation sent this ahead: a crystal under glass.
void specimen_tank(canvas& c, int)
{
    // Everything is laid from back to front: pipes, foot, glass, crystal, the gleam on the pane,
    // and last the posts and the lid. The gleam must follow the crystal, or it would not seem to
    // be under glass.
    pipe(c, 37, 12, 37, 58, 4, steel);
    pipe(c, 28, 9, 37, 9, 4, steel);
    drum(c, 1, 67, 36, 11, crimson);
    c.tube(4, 14, 30, 34, violet, 1, 2);
    c.disk(19, 47, 15, 6, violet[2]);
    crystal_cluster(c, 19, 49, 25);
    c.each(7, 20, 3, 26, [](int, int) { return with_alpha(lamp[6], 110); });
    for (const int x : {3, 33})
        c.tube(x, 14, 2, 35, steel, 3, 5);
    drum(c, 2, 24, 34, 5, crimson);
    wheel_valve(c, 19, 9, 4.5, steel);
    gauge(c, 12, 60);
    hazard_stripes(c, 19, 59, 11, 4);
}

// The range's: an anti-aircraft gun that will never see the sky again.
void flak_gun(canvas& c, int)
{
    // Called twice before the platform, whose body hides part of the far wheels, and twice at the
    // very end for the near ones.
    const auto wheel = [&](int x, int y) {
        c.disk(x, y, 7, 7, gunmetal[2]);
        c.ball(x, y, 4, 4, olive, 0.5, 1);
    };
    wheel(17, 32);
    wheel(49, 32);
    cuboid(c, 3, 46, 58, 12, 4, olive, 4);
    drum(c, 19, 41, 22, 7, gunmetal);
    // Two barrels, seven px apart. Each has a light line one px above its dark one, and a thicker
    // muzzle.
    for (const int y : {0, 7}) {
        c.line(34, 19 + y, 72, 5 + y, steel[4], 3);
        c.line(34, 18 + y, 72, 4 + y, steel[6]);
        c.line(68, 6 + y, 74, 4 + y, steel[3], 4);
    }
    cuboid(c, 17, 33, 22, 9, 9, olive);
    c.polygon({{38, 11}, {45, 14}, {47, 37}, {40, 35}}, olive[5]);
    c.line(45, 14, 47, 37, olive[2]);
    cuboid(c, 22, 18, 10, 4, 5, brass, 4);
    cuboid(c, 7, 33, 8, 4, 3, leather);
    corrode(c, 0, 30, 62, 18, 0.25);
    wheel_valve(c, 26, 29, 4, steel);
    wheel(13, 46);
    wheel(47, 46);
}

void lintel(canvas& c, int)
{
    // Every measure comes from the canvas, since the same function draws both the narrow and the
    // wide lintel.
    cuboid(c, 0, c.height(), c.width(), 7, 6, steel);
    hazard_stripes(c, 8, c.height() - 5, c.width() - 16, 3);
    corrode(c, 0, 0, c.width(), c.height(), 0.4);
}

// One cell of what shuts the barracks: a striped trestle under wire.
void barricade(canvas& c, int)
{
    c.line(2, 27, 13, 12, steel[4], 2);
    c.line(13, 27, 2, 12, steel[3], 2);
    // Bands four rows high that climb by one px every two columns. At x 6, row 1 gives (1 + 3) / 4
    // = 1, which is crimson, and row 5 gives 2, which is linen. The column at x 4 is lit and those
    // beyond 9 are in shade.
    c.each(4, 1, 8, 20, [](int x, int y) {
        return ((y + x / 2) / 4 % 2 ? crimson : linen)[x > 9 ? 3 : x == 4 ? 6 : 5 - (y + x / 2) / 4 % 2];
    });
}

void buffer_stop(canvas& c, int)
{
    for (const int foot : {26, 47}) {
        c.line(2, foot - 1, 14, foot - 14, rust[3], 3);
        cuboid(c, 13, foot, 4, 2, 15, rust, 4);
    }
    c.each(12, 3, 8, 34, [](int x, int y) { return (y / 6 % 2 ? crimson : linen)[x > 17 || y > 32 ? 2 : 4]; });
    c.box(14, 1, 4, 3, fire[5]);
}

// A fence that runs away from the viewer: one post, and the strands to the next. They hang on a slanting arm, or they would hide
// each other.
void wire_from_the_end(canvas& c)
{
    constexpr int x = 31, foot = 71, spacing = 48, top = foot - 19;
    // The strands run from row 4 to row 51, and the sag is zero at both ends, so they meet the
    // arms of posts 48 px apart. Halfway, at row 28, they hang at x 31, 29 and 28, against 32, 29
    // and 26 at the ends. Adding 3 * out keeps their barbs from lining up.
    for (int y = top - spacing; y < top; ++y)
        for (const int out : {0, 3, 6}) {
            const double sag = std::sin((top - y) * 3.1416 / spacing);
            const int at = x + 1 - out + int(std::lround(sag * (out - 2) * 0.5)), down = y - out / 3;
            c.set(at, down, speck(y / 4, out, c.seed()) < 0.3 ? rust[2] : steel[2]);
            if ((y + 3 * out) % 11 == 0)
                c.box(at - 1, down, 3, 1, steel[3]);
        }
    c.layer(stone[0], [&](canvas& post) {
        post.line(x, top, x - 6, top - 3, stone[3], 2);
        post.box(x, top, 3, foot - top, stone[3]);
        post.box(x, top, 1, foot - top, stone[4]);
        post.box(x, foot - 6, 3, 4, mix(stone[2], moss[3], 0.6));
    });
    // The 9 keeps the seeds above zero, at 5, 9 and 13, and gives each tuft another shape. They
    // come after the post, so as to hide where it enters the ground.
    for (const int aside : {-4, 0, 4}) {
        canvas weeds(6, 9, std::uint32_t(aside + 9));
        tuft_of_grass(weeds, tuft_sizes - 1, {meadow[2], meadow[3], meadow[4]});
        c.draw(weeds, x + aside - 2, foot - weeds.height() + 1);
    }
}

// Leaning posts and three strands.
void wire(canvas& c, int frame)
{
    if (frame == 2)
        return wire_from_the_end(c);
    constexpr int foot = 71;
    // The sag is zero at x 0, 32 and 64, which makes two bays and lets neighbouring pieces join.
    // Integer division gives each strand its own depth, and the frame passes the depths around:
    // from the lowest strand up they are 2, 3 and 1 px in frame 0, and 3, 1 and 2 in frame 1.
    for (int x = 1; x < 63; ++x)
        for (const int up : {6, 12, 18}) {
            const double sag = std::abs(std::sin(x / 64.0 * 6.2832)) * (1 + (up + frame * 6) % 18 / 6);
            const int y = int(foot - up + sag);
            c.set(x, y, x % 7 < 2 ? rust[3] : steel[3]);
            if ((x + up) % 5 == 0)
                c.set(x, y - 1, steel[4]);
        }
    for (const int x : {2, 32}) {
        const double lean = c.random(-2, 2);
        c.line(x + 1, foot, x + 1 + lean, foot - 21, stone[2], 2);
        c.line(x, foot, x + lean, foot - 21, stone[4]);
    }
    if (frame == 1) {
        c.polygon({{42, 64}, {48, 53}, {54, 64}}, brass[5]);
        c.box(47, 58, 2, 4, ink);
    }
}

void crystal_rock(canvas& c, int)
{
    // These stones lie behind the crystals and the three after them in front, so that the cluster
    // grows out from among them.
    for (int i = 0; i < 7; ++i)
        c.ball(9 + i * 6.5, 50 - i % 2 * 3, 7, 5, stone, 0.1, 0.7);
    crystal_cluster(c, 28, 50, 42);
    for (const int x : {14, 27, 41})
        c.ball(x, 52, 5, 3.4, stone, 0.1, 0.75);
}

}

void draw(album& art)
{
    // The plan is captured by value and only parsed when the picture is drawn. Strokes come last,
    // as they go over both the bunker and the yard.
    art.draw("ts_hub", [text = art.hub_plan](canvas& c, int) {
        const hub::plan rooms(text);
        hub::paint_bunker(c, rooms);
        hub::paint_yard(c);
        for (const hub::stroke& s : rooms.strokes)
            hub::paint_stroke(c, s);
    });
    // Plain function pointers, so a lambda in this table must not capture anything. Whatever needs
    // other arguments, such as crate, is wrapped with its numbers written out.
    const std::pair<const char*, void (*)(canvas&, int)> pieces[] = {{"still", still}, {"stove", stove},
        {"switchboard", switchboard}, {"operating_table", operating_table}, {"map_table", map_table}, {"generator", generator},
        {"stores", stores}, {"sandbags", [](canvas& c, int) { sandbags(c, 1, c.width() - 1, 3); }}, {"lintel", lintel},
        {"lintel_wide", lintel}, {"barricade", barricade}, {"buffer_stop", buffer_stop}, {"crystal", crystal_rock},
        {"larder", larder}, {"motorcycle", motorcycle}, {"casks", casks}, {"specimen_tank", specimen_tank},
        {"flak_gun", flak_gun}, {"bookcase", bookcase}, {"ceiling_lamp", ceiling_lamp},
        {"crate", [](canvas& c, int) { crate(c, 1, 23, 14, 8, wood); }},
        {"long_crate", [](canvas& c, int) { crate(c, 1, 27, 30, 10, wood); }}};
    for (const auto& [name, draw] : pieces)
        art.draw(std::string("s_hub_") + name, edged(draw, stone[0]));
    // These go without edged(): counter and washing outline themselves at the moment that suits
    // them, and the strands of wire would grow thick with an edge.
    art.draw("s_bancone_hub", counter);
    art.draw("s_hub_washing", washing);
    art.draw("s_hub_wire", wire);
    art.draw("s_hub_tunnel", [](canvas& c, int) { c.draw(hub::tunnel(true), 0, 0); });
}

}
