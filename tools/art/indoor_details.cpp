/*
 * Paints small things that lie on floors or hang on walls, each cell of them becoming one numbered
 * tile of the shared set. A writer holds the next number and moves on after each picture, so the
 * order of calls within a group decides which number a picture gets. The starting numbers are
 * fixed: stains take 768 to 775 and cables 776 to 779, right before the litter at 780, while
 * litter and puddles open writers of their own. No writer knows of another, so one more picture in
 * a group can run into the numbers of the next.
 */
#include "indoor_tiles.h"
#include "weathering.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace {

// Puts one tile after the other.
class tile_writer {
public:
    tile_writer(indoor_tiles& set, int first) : set_(set), next_(first) {}
    // Takes a finished canvas as well as a function of x and y: `put` has an overload for each,
    // and for a canvas the one that is no template wins.
    template <typename Picture> void add(const Picture& picture) { set_.put(next_++, picture); }
    // Takes a plain function pointer, so a lambda passed here must not capture anything.
    void draw(void (*draw_on)(canvas&))
    {
        canvas c(cell, cell);
        draw_on(c);
        add(c);
    }

private:
    indoor_tiles& set_;
    int next_;
};

void draw_stains(tile_writer& out)
{
    struct stain {
        rgba colour, rim;
        double smeared = 0;
    };
    const stain stains[] = {
        {with_alpha(ink, 150), with_alpha(ink, 105)},                                                      // oil
        {with_alpha(mix(blood[1], ink, 0.25), 215), with_alpha(mix(blood[2], earth[2], 0.35), 175), 0.9},  // blood
        {with_alpha(rust[2], 200), with_alpha(rust[2], 120)},                                              // rust
        {with_alpha(moss[3], 210), with_alpha(moss[2], 190)},                                              // mould
    };
    for (int i = 0; i < 4; ++i)
        for (int variant = 0; variant < 2; ++variant)
            out.add([&](int x, int y) {
                // Two variants under a factor of 7 keep the seeds apart: 0, 1, 7, 8, 14, 15, 21,
                // 22.
                const auto seed = std::uint32_t(i * 7 + variant);
                // Distance from the middle, 1 on an ellipse of 8 by 6.5 pixels, then made uneven
                // by noise. The second noise counts only for blood and is stretched into streaks:
                // 5 pixels right and 2 down leave y - 0.4 * x as it was and move the other
                // coordinate by just 1.4.
                const double reach = std::hypot((x - 7.5) / 8, (y - 7.5) / 6.5) + 1.1 * (hills(x, y, 3.5, seed) - 0.5)
                    + stains[i].smeared * (hills((x + y) / 5.0, y - 0.4 * x, 1.7, seed + 9) - 0.5);
                // Drops are blocks of two by two pixels. Between 0.82 and 0.95 nothing is drawn,
                // which keeps them apart from the rim.
                const bool drop = reach > 0.95 && speck(x / 2, y / 2, seed + 60) < 0.07;
                return reach < 0.62 ? stains[i].colour : reach < 0.82 || drop ? stains[i].rim : clear;
            });
}

void draw_cables(tile_writer& out)
{
    // Straight pieces and corners all leave the cell through pixels 7 and 8 of a side, so any two
    // that face each other join. A change of these numbers has to be made in all four.
    out.draw([](canvas& c) {
        c.box(0, 7, 16, 2, ink);
        c.box(0, 7, 16, 1, wool[3]);
    });
    out.draw([](canvas& c) {
        c.box(7, 0, 2, 16, ink);
        c.box(7, 0, 1, 16, wool[3]);
    });
    out.draw([](canvas& c) {
        c.box(7, 7, 9, 2, ink);
        c.box(7, 7, 2, 9, ink);
        c.box(8, 7, 8, 1, wool[3]);
    });
    out.draw([](canvas& c) {
        c.box(0, 7, 9, 2, ink);
        c.box(7, 7, 2, 9, ink);
        c.box(0, 7, 8, 1, wool[3]);
    });
}

// Each kind of litter has several looks, of which its cell chooses one (`strewn` in worldgen/templates/indoor_tiles.h).
constexpr int looks = 6;

// Pieces of one kind, the largest first. A look has the large one, or none, and small ones around it.
struct litter {
    legend colours;
    std::vector<std::string_view> large, small;
    // Also goes into the seed in `strew`, so a change moves the pieces about as well as adding
    // some.
    int fewest;
};

void lay(canvas& c, const canvas& piece, int x, int y)
{
    // The shadow goes down first, one pixel right and below, so that the piece covers all but its
    // edge. `i` and `j` count from the corner of `c`, hence the subtraction.
    c.each(x + 1, y + 1, piece.width(), piece.height(),
        [&](int i, int j) { return piece.filled(i - x - 1, j - y - 1) ? with_alpha(ink, 95) : clear; });
    c.draw(piece, x, y);
}

void strew(canvas& c, const litter& kind, int look)
{
    // Kinds with the same `fewest` and look share a seed. Rubble, glass and moss all have 6, so
    // their look 0 is scattered by the same random numbers.
    const auto seed = std::uint32_t(kind.fewest * 10 + look);
    const bool has_large = std::size_t(look) < kind.large.size();
    // The large piece replaces a small one. Rubble has three large ones, so looks 0 to 5 get 5, 6,
    // 7, 6, 7 and 8 small pieces.
    const int count = kind.fewest + look % 3 - (has_large ? 1 : 0);
    const double heap = 6.3 * speck(look, 0, seed);  // around the large piece, they lie to one side
    for (int i = 0; i < count; ++i) {
        const canvas drawn = picture(kind.colours, kind.small[std::size_t(i + look) % kind.small.size()]);
        // With an odd number of small pictures, a repeated one comes out mirrored: in look 2 of
        // the casings, picture 2 is used for sums 2 and 7, plain and then mirrored.
        const canvas piece = (i + look) % 2 ? drawn.mirrored() : drawn;
        // Angles in radians. Without a large piece, steps of 2.4, close to the golden angle, keep
        // successive pieces from lining up.
        const double way = has_large ? heap + 2.6 * speck(look, i, seed + 1) : 2.4 * i + heap;
        // The square root spreads pieces evenly over the area instead of crowding the middle: of
        // five, the first lies about 1.6 pixels out and the last about 6.0.
        const double out = has_large ? 4 + 3.5 * speck(i, look, seed + 2) : 6.5 * std::sqrt((i + 0.3) / count);
        const int x = int(7.5 + out * std::cos(way) - piece.width() / 2.0),
                  y = int(7.5 + 0.8 * out * std::sin(way) - piece.height() / 2.0);
        // The limit is 15, not 16, to leave a pixel for the shadow. A piece wider or higher than
        // 15 would turn the bounds of `clamp` round, which is undefined.
        lay(c, piece, std::clamp(x, 0, 15 - piece.width()), std::clamp(y, 0, 15 - piece.height()));
    }
    // Drawn last, so that it lies on top of small pieces that reach under it.
    if (has_large) {
        const canvas piece = picture(kind.colours, kind.large[std::size_t(look)]);
        lay(c, piece, (15 - piece.width()) / 2 + look % 2, (15 - piece.height()) / 2);
    }
}

// Digits draw on the first ramp and letters on the second, so one kind can mix stone and brick
// without a picture for each.
const litter rubble{{{"0123456", faded(stone, earth, 0.4)}, {"abcdefg", faded(brick, earth, 0.5)}},
    {"..455..\n.45554.\n3444433\n2333322\n.22221.", "ffffg..\neeeeef.\nddddde.\n.cccccc",
        "...555.\n.445544\n3444443\n2233332\n..2221."},
    {"45.\n344\n223", "fg\ned\ncc", "44\n23", "54\n33", "ff.\need\n.cc", "4\n2"}, 6};
const litter papers{{{"0123456", linen}, {"k", khaki[4]}, {"K", khaki[3]}},
    {".55.55.\n5445445\n5545545\n.44.44.", ".kkkk.\nk55554\nk54454\nKKKKKK"},
    {"6555\n5554\n5544", "655\n555\n554\n544", ".65.\n6554\n.554\n..4.", "65\n54", "665\n654\n554"}, 2};
const litter broken_glass{{{"0123456", lamp}, {"abcdefg", pine}},
    {"...45.\n..3445\n.33345\n3334..\n33....", ".ddde....\ndeffeeddd\ndddddcc..\n.ccc....."},
    {"45\n3.", "5", ".5\n34", "4", "345", "5\n4"}, 6};
// With no large pieces, every look takes the spiral in `strew`.
const litter casings{
    {{"0123456", brass}, {"r", crimson[4]}, {"R", crimson[3]}}, {}, {"356", "6\n5\n3", "35.\n.56", "356", ".6\n3."}, 5};
const litter moss_in_joints{{{"0123456", moss}}, {"..44...\n.45554.\n3445443\n.33433."}, {"444\n.3.", "44", "34", ".44\n33."}, 6};

// Rain on a floor. It has run together from some low places, so that no shore is straight, and has soaked the floor around. It is
// dark, and mirrors the clouds in level dashes.
canvas puddle(int columns, int rows, std::uint32_t seed)
{
    constexpr double soaked = 2.6;  // pixels
    constexpr rgba deep = mix(wool[2], blue[2], 0.4), sky = mix(wool[3], blue[4], 0.35);
    const int wide = columns * cell, high = rows * cell, pools = 2 * columns + 1;
    const double flat = std::min(1.0 * high, 0.62 * wide), top = (high - flat) / 2;
    // Height of the water in pixels, below zero on dry ground. The deepest pool decides, so
    // overlapping pools merge into one.
    const auto depth = [=](int x, int y) {
        double deepest = -9;
        for (int i = 0; i < pools; ++i) {
            const double along = (i + 0.5) / pools, rx = wide * (0.13 + 0.12 * speck(i, 0, seed)),
                         ry = flat * (0.17 + 0.15 * speck(i, 1, seed));
            // Keeps each pool two pixels or more from the left and right sides, before noise moves
            // the shore.
            const double u = rx + 2 + along * (wide - 2 * rx - 4), v = top + ry + 2 + speck(i, 2, seed) * (flat - 2 * ry - 4);
            deepest = std::max(deepest, (1 - std::hypot((x + 0.5 - u) / rx, (y + 0.5 - v) / ry)) * ry);
        }
        // Holds the puddle inside its canvas whatever the noise does. The two outermost pixels get
        // at most -2.6 and -1.6 and stay clear, the third at most -0.6, which is soaked floor, and
        // water can begin at the fourth with 0.4.
        const double to_the_edge = std::min({x, y, wide - 1 - x, high - 1 - y});
        return std::min(deepest + 2.6 * (hills(x, y * 1.6, 5, seed) - 0.4), to_the_edge - soaked);
    };
    canvas c(wide, high);
    c.each(0, 0, wide, high, [&](int x, int y) {
        const double here = depth(x, y);
        if (here < 0)
            return here > -soaked / 2 ? with_alpha(blue[0], 80) : clear;
        // The upper shore is asked first, so water one pixel high gets the dark edge and not the
        // light one.
        if (depth(x, y - 1) < 0)
            return with_alpha(deep, 170);
        if (depth(x, y + 1) < 0)
            return with_alpha(mix(sky, linen[5], 0.3), 130);
        // Noise runs four times as fast down as across, which flattens its patches into bands.
        const bool mirrors = hills(x, y * 4, 20, seed + 5) > 0.45;  // the sky, in level bands
        return with_alpha(mirrors ? sky : mix(deep, sky, 0.35), here < 1.5 ? 90 : 135);
    });
    return c;
}

// Larger puddles are cut into cells, row by row, in the order of `puddle_shapes` in worldgen/templates/indoor_tiles.cpp.
void draw_puddles(indoor_tiles& set)
{
    constexpr std::pair<int, int> shapes[] = {{3, 2}, {3, 2}, {2, 2}, {2, 2}, {2, 1}, {2, 1}};
    tile_writer out(set, 31 * indoor_tiles::columns);
    // The seed is all that tells two puddles of one shape apart. Together they fill 24 numbers,
    // 992 to 1015, and 8 more would fit before the signs at 1024.
    for (std::uint32_t seed = 60; const auto& [over, down] : shapes) {
        const canvas whole = puddle(over, down, seed++);
        for (int i = 0; i < over * down; ++i)
            out.add(whole.part(i % over * cell, i / over * cell, cell, cell));
    }
}

void draw_litter(indoor_tiles& set)
{
    constexpr int first = 780, first_of_others = first + 2 * indoor_tiles::columns;
    // The order is that of the tiles within a look. The null holds the place of the puddle, which
    // is the same in all looks, so casings stay fifth.
    const litter* const kinds[] = {&rubble, &papers, &broken_glass, nullptr, &casings, &moss_in_joints};
    for (int look = 0; look < looks; ++look) {
        // Look 0 fills 780 to 785, look 1 begins at 844, and each later look one row below, down
        // to 972.
        tile_writer out(set, look ? first_of_others + (look - 1) * indoor_tiles::columns : first);
        for (const litter* kind : kinds) {
            canvas c(cell, cell);
            if (kind)
                strew(c, *kind, look);
            else
                c = puddle(1, 1, 67);
            out.add(c);
        }
    }
    draw_puddles(set);
}

// What grows in the open, to lay where one ground ends. Many lie side by side, so each is a single low clump in dull tones.
void draw_plants(tile_writer& out)
{
    const legend green{{"g", mix(moss[3], stone[3], 0.2)}, {"l", mix(moss[4], stone[3], 0.3)}, {"d", mix(moss[2], stone[2], 0.2)},
        {"y", brass[4]}, {"w", linen[4]}};
    const auto grow = [&](std::string_view clump, int x, int y) {
        canvas c(cell, cell);
        c.draw(picture(green, clump), x, y);
        out.add(c);
    };
    // The clumps stand at different places in their cells, so a row of mixed ones does not line
    // up.
    grow("...l...\n.l.g.l.\n.gdglg.\nddgddgd", 2, 8);
    grow("..l.....\n..g.l...\ngdgdg.l.\n.ddgdgdd", 6, 3);
    grow(".w......\nwyw..w..\n.g..wyw.\n.gd.dg..\n..dgdd..", 4, 6);
}

// A colour and a shape, never a word.
void draw_signs(tile_writer& out)
{
    const auto board = [&](const ramp& ground, std::string_view sign, rgba mark) {
        canvas c(cell, cell);
        c.box(2, 3, 12, 11, ground[4]);
        c.frame(2, 3, 12, 11, ground[2]);
        // After the frame, whose upper edge it replaces with a lit one.
        c.box(2, 3, 12, 1, ground[5]);
        // From here a sign has room for 9 columns and 8 rows before it meets the frame at column
        // 13 and row 13.
        c.draw(picture({{"m", mark}}, sign), 4, 5);
        out.add(c);
    };
    board(brass, "..mm..\n..mm..\n.mmmm.\n.m..m.\nmm..mm\nmmmmmm", ink);         // danger
    board(brass, "m....m\n.mmmm.\nm.mm.m\n.mmmm.\nm....m", ink);                 // radiation
    board(crimson, ".mm.\n.mm.\nmmmm\nmmmm\n.mm.", linen[6]);                    // fire
    board(linen, "..mm..\n..mm..\nmmmmmm\nmmmmmm\n..mm..\n..mm..", crimson[4]);  // help
    board(moss, "...m..\n...mm.\nmmmmmm\n...mm.\n...m..", linen[6]);             // way out, right
    board(moss, "..m...\n.mm...\nmmmmmm\n.mm...\n..m...", linen[6]);             // way out, left
    board(brass, "...mm\n..mm.\n.mmmm\n..mm.\n.mm..\n.m...", ink);               // current
}

void draw_posters(tile_writer& out)
{
    const ramp* const inks[] = {&rust, &paint, &violet, &khaki};
    for (int i = 0; i < 4; ++i) {
        canvas c(cell, cell);
        const ramp& colours = *inks[i];
        c.box(3, 1, 10, 14, colours[4]);
        c.box(4, 2, 8, 6, colours[5]);
        c.disk(8, 7 + i % 2, 2.6, 3, colours[2]);
        c.box(4, 11, 8, 1, colours[2]);
        c.box(4, 13, 5, 1, colours[2]);
        // The sheet spans columns 3 to 12 and rows 1 to 14, so this takes a bit out of its lower
        // right corner.
        c.box(12, 13, 1, 2, clear);
        out.add(c);
    }
}

void draw_clock(canvas& c)
{
    c.disk(8, 8, 5.5, 5.5, steel[3]);
    // Smaller than the disk beneath by 1.1 pixels, which is what shows as the rim.
    c.disk(8, 8, 4.4, 4.4, linen[6]);
    c.line(8, 8, 8, 5, ink);
    c.line(8, 8, 10, 9, ink);
}

void draw_floor_plan(canvas& c)
{
    c.box(1, 3, 14, 10, linen[5]);
    c.frame(1, 3, 14, 10, wood[3]);
    c.line(3, 10, 8, 6, crimson[4]);
    c.line(8, 6, 12, 8, crimson[4]);
    c.box(10, 5, 3, 2, moss[4]);
}

}

void draw_indoor_details(indoor_tiles& set)
{
    tile_writer on_floors(set, 24 * indoor_tiles::columns);
    draw_stains(on_floors);
    draw_cables(on_floors);
    draw_litter(set);
    // Follows the six kinds of look 0. A seventh kind would land on the first plant.
    tile_writer behind_the_litter(set, 786);
    draw_plants(behind_the_litter);

    tile_writer on_walls(set, 32 * indoor_tiles::columns);
    draw_signs(on_walls);
    draw_posters(on_walls);
    on_walls.draw(draw_clock);
    on_walls.draw(draw_floor_plan);
}
