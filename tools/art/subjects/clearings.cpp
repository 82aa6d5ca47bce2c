// What lies flat on the clearings of the woods: drifts of flowers, and traces of people and beasts.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace clearings {

namespace {

constexpr rgba dry_earth = mix(mix(earth[4], khaki[4], 0.4), earth[3], 0.55);

// Each blade is a dark foot, an upright stroke of 2 to 4 pixels and a bright tip set beside its
// top. Even blades bend to the left, odd ones to the right, so a tuft spreads both ways. Here x
// and y are the middle of the tuft on the ground, and wide is how far it reaches to either side.
void blades(canvas& c, double x, double y, int count, double wide, const ramp& colours)
{
    for (int i = 0; i < count; ++i) {
        const int left = int(x + c.random(-wide, wide)), foot = int(y + c.random(-1.5, 2)), tall = c.random_whole(2, 4);
        c.box(left, foot, 2, 1, colours[1]);
        c.box(left, foot - tall, 1, tall, colours[3]);
        c.set(left + (i % 2 ? 1 : -1), foot - tall, colours[4]);
    }
}

// Discs are laid over each other from dark to light: a rim that shows below, the body, then a
// bright patch shifted up and left, from where the light comes. Heights are about 0.7 of the
// widths, so the stone looks flat. The last parameter is the chance, from 0 to 1, that moss grows
// on it.
void flat_stone(canvas& c, double x, double y, double size, double mossy = 0.2)
{
    const rgba grey = mix(stone[3], earth[3], 0.3);
    c.disk(x + 0.5, y + 1, size + 0.7, size * 0.7 + 0.5, mix(earth[1], stone[1], 0.4));
    c.disk(x, y, size, size * 0.7, grey);
    c.disk(x - size * 0.25, y - size * 0.2, size * 0.6, size * 0.38, mix(stone[4], earth[4], 0.3));
    if (c.random() < mossy)
        c.disk(x + size * 0.3, y + size * 0.1, size * 0.5, size * 0.3, moss[3]);
}

constexpr rgba old_wood = mix(mix(wood[3], stone[3], 0.5), earth[3], 0.25);

// Flowers of one kind, whose heads are large in the middle of a group and small around it.
struct bloom {
    rgba petal, lit, shade, heart;
    // Heads drawn as text, one row to a line. The letters p, l, s and h stand for the four colours
    // above, through the legend in flowers.
    std::string_view large, small;
};
// The order decides the frames: three in a row share one kind, so frame 7 shows the third entry.
const bloom blooms[] = {
    {mix(linen[4], moss[4], 0.12), mix(linen[5], snow[4], 0.3), mix(linen[3], pine[3], 0.4), brass[4], ".ll.\nlhpp\n.ps.",
        "lp\nps"},
    {mix(violet[4], blue[4], 0.4), mix(violet[5], blue[5], 0.4), mix(violet[3], blue[2], 0.4), violet[3], ".l.\nlp.\n.ps\nps.",
        "l.\nps"},
    {mix(brass[4], birch[4], 0.2), brass[5], mix(brass[3], moss[3], 0.3), brass[3], "ll.\nlhp\n.ps", "lp\n.s"},
    {mix(crimson[4], flesh[4], 0.5), flesh[5], crimson[3], crimson[2], ".ll.\nlphp\n.ps.", "lp\nps"},
};

// A drift has a dense heart, where blossoms hide each other's feet, and thins out towards one end until single ones are left.
void flowers(canvas& c, int frame)
{
    constexpr int variants = 3;
    constexpr rgba leaf = mix(moss[3], birch[3], 0.2), gap = mix(moss[2], moss[3], 0.55), lit_leaf = mix(moss[4], moss[3], 0.4);
    constexpr double heart = -0.4, dense = 0.42, loose = 0.16;
    const bloom& kind = blooms[frame / variants];
    const legend colours{{"p", kind.petal}, {"l", kind.lit}, {"s", kind.shade}, {"h", kind.heart}};
    const canvas large = picture(colours, kind.large), small = picture(colours, kind.small);
    const double lean = c.random(-0.3, 0.3), long_side = c.random(38, 46), short_side = c.random(13, 19);
    // Odd frames have their dense end on the left, even ones on the right.
    const double way = frame % 2 ? 1 : -1;
    // Before hills ruffles it, this is 1 in the heart of the drift and 0 at its edge. The heart
    // lies at along = -0.4; the edge is reached at -0.95 on the near side but only at 0.85 on the
    // other, which makes the long thin tail. The drift also narrows that way, as the short side
    // shrinks with along.
    const auto thickness = [&](double x, double y) {
        const double aside = x - c.width() / 2.0, along = way * aside / long_side, down = y - c.height() / 2.0 - lean * aside;
        const double from_the_heart = (along - heart) / (along < heart ? 0.55 : 1.25);
        return 1 - std::hypot(from_the_heart, down / (short_side * (0.95 - 0.45 * along)))
            + 0.7 * (hills(x, y * 1.5, 11, c.seed()) - 0.5);
    };
    // Rows go from top to bottom, so nearer flowers cover those behind them. Every second row
    // starts 3 pixels further right (6 for y = 9, 9 for y = 11), which keeps the plants from
    // standing in columns.
    for (int y = 9; y < c.height() - 4; y += 2)
        for (int x = 6 + y / 2 % 2 * 3; x < c.width() - 7; x += 5) {
            const int i = x + c.random_whole(-1, 2), j = y + c.random_whole(-1, 1);
            // One number decides everything about a plant: whether it grows, whether it is open
            // and how large its head is. In the dense part, below 0.1 gives a bud, up to 0.6 a
            // large head, up to 0.85 a small one, and above that nothing.
            const double thick = thickness(i, j), drawn = speck(x, y, c.seed() + 2);
            if (thick < 0 || drawn > (thick > dense ? 0.85 : thick > loose ? 0.5 : 0.22))
                continue;
            const int tall = 2 + (thick > dense);
            c.box(i - 1, j + 1, 5, 1, gap);
            c.box(i, j, 3, 1, leaf);
            c.box(i + 1, j - tall + 1, 1, tall, lit_leaf);
            if (drawn < 0.1 || (thick < loose && drawn < 0.14))
                continue;  // it hasn't opened yet
            const canvas& head = thick > dense && drawn < 0.6 ? large : small;
            // The lowest row of the head lands on the top pixel of the stalk, at j - tall + 1,
            // whatever the height of the picture.
            c.draw(head, i, j - tall - head.height() + 2);
        }
}

// Stones around an old fire, some of them gone.
void ring_of_stones(canvas& c, int frame)
{
    constexpr double across = 17, down = 11, x = 44, y = 28;
    // Distance from the middle, where 1 is the line on which the stones lie. Below 0.45 the ground
    // is darkest, up to 0.85 a little lighter, and beyond that it is left clear; hills frays both
    // borders.
    c.each(20, 12, 48, 32, [&](int i, int j) {
        const double out = std::hypot((i - x) / across, (j - y) / down) + 0.5 * (hills(i, j, 5, c.seed()) - 0.5);
        return out > 0.85 ? clear : out < 0.45 ? mix(earth[1], stone[1], 0.4) : mix(earth[2], stone[2], 0.3);
    });
    // Two charred sticks, which cross in the middle of the fire.
    for (const double way : {0.3, 2.7})
        c.line(x - 7 * std::cos(way), y - 4 * std::sin(way), x + 7 * std::cos(way), y + 4 * std::sin(way), mix(ink, wood[1], 0.6),
            2);
    // Eleven steps of 0.571 make one full turn, beginning at the top.
    for (int i = 0; i < 11; ++i) {
        const double angle = -1.6 + i * 0.571 + c.random(-0.1, 0.1);
        // The frame shifts the gaps: in frame 0 stones 3 and 8 are gone, in frame 8 stones 0, 5
        // and 10.
        if ((i + frame) % 5 != 3)
            flat_stone(c, x + across * std::cos(angle), y + down * std::sin(angle), c.random(2.6, 4), 0.35);
    }
    blades(c, x - 19, y + 7, 6, 4, meadow);
    blades(c, x + 18, y + 9, 4, 3, meadow);
}

// Where the mushrooms of one root come up, the grass is darker.
void ring_of_mushrooms(canvas& c, int)
{
    constexpr double across = 25, down = 16, x = 44, y = 28;
    const legend cap{{"r", mix(crimson[3], rust[3], 0.4)}, {"R", mix(crimson[4], rust[4], 0.3)}, {"w", linen[4]}};
    const canvas large = picture(cap, ".rR.\nrRwR\n.ww.\n.ww."), small = picture(cap, "rR\nww");
    // Forty tufts, 0.157 apart, close the circle. They come first so that the mushrooms stand in
    // front of the grass.
    for (int i = 0; i < 40; ++i) {
        const double angle = i * 0.157;
        blades(c, x + across * std::cos(angle), y + down * std::sin(angle) + 1, 2, 2, faded(meadow, pine, 0.5));
    }
    for (int i = 0; i < 17; ++i) {
        const double angle = i * 0.37 + c.random(-0.12, 0.12), far = c.random(0.92, 1.08);
        // Places 4, 10 and 16 stay empty. Every third of the seventeen is large, which leaves six
        // large and eight small ones.
        if (i % 6 != 4)
            c.draw(i % 3 ? small : large, int(x + across * far * std::cos(angle)) - 1, int(y + down * far * std::sin(angle)) - 3);
    }
}

// Somebody has gone by, or something.
void prints(canvas& c, int frame)
{
    const legend mud{{"d", with_alpha(mix(earth[1], earth[2], 0.4), 210)}, {"l", with_alpha(dry_earth, 130)}};
    constexpr std::string_view feet[] = {"d.d.\nd.dd\n.dd.\n.ddl\n..l.", "d.d\nd.d\ndld\n.l."};
    // Even frames show the first foot and odd ones the second, so the two frames of prints in the
    // table of traces have to be one even and one odd.
    const canvas foot = picture(mud, feet[frame % 2]);
    double x = 5, y = c.random(14, 42);
    // Steers the track through the middle of the picture. From y = 14 the rise is 0.35, or 2.8 a
    // step, so after five steps of about 8 pixels it reaches 28 and goes on to the other side.
    const double rise = (28 - y) / 40;
    for (int step = 0; x < c.width() - 6; ++step) {
        // Steps fall in turn 3 above and 3 below the line of the track, as left and right feet do.
        c.draw(foot, int(x), int(y) + step % 2 * 6 - 3, step % 2);
        x += c.random(7, 9);
        y += rise * 8;
    }
}

// The roots of a tree that is gone, half grown over.
void bare_roots(canvas& c, int)
{
    constexpr double x = 44, y = 28;
    const ramp bare = faded(bark, khaki, 0.5);
    // Eight roots an eighth of a turn apart, each pushed a little out of its direction.
    for (int i = 0; i < 8; ++i) {
        double angle = i * 0.785 + c.random(-0.25, 0.25), u = x, v = y;
        const int length = c.random_whole(18, 34);
        for (int along = 0; along < length; ++along) {
            // The direction wanders a little at each pixel, and the position follows it, so the
            // root winds without breaking off.
            angle += c.random(-0.22, 0.22);
            u += std::cos(angle);
            v += 0.65 * std::sin(angle);
            // A root thins out by thirds: one of 30 pixels is 3 thick up to pixel 9, 2 up to 19
            // and 1 to its end.
            const int thick = along < length / 3 ? 3 : along < length * 2 / 3 ? 2 : 1;
            // The factor 9 gives each root its own line through hills, so they aren't all covered
            // at the same distance. Position and direction have moved on already, so a buried root
            // comes up again further along.
            const bool is_buried = hills(along, i * 9, 6, c.seed()) > 0.68;
            if (is_buried)
                continue;
            c.box(int(u), int(v) + thick, thick, 1, with_alpha(earth[1], 110));
            c.box(int(u), int(v), thick, thick, bare[3]);
            // A root one pixel thick gets no bright edge, as that would cover it entirely.
            if (thick > 1)
                c.box(int(u), int(v), thick, 1, bare[4]);
        }
    }
    // The stump is drawn after the roots and hides the place where they all start.
    c.disk(x, y + 1, 8, 5.5, bare[1]);
    c.disk(x, y, 7, 4.5, bare[3]);
    // Smaller discs cover larger ones, so the middle disc in the darker shade is left as a ring
    // between two bright ones.
    for (const double ring : {5.0, 3.0, 1.2})
        c.disk(x, y, ring, ring * 0.62, bare[ring == 3 ? 3 : 4]);
    blades(c, x - 8, y + 6, 6, 5, meadow);
}

// The wind has swept them together.
void sheet_of_leaves(canvas& c, int frame)
{
    const std::array<rgba, 4> tones{
        mix(rust[3], earth[3], 0.35), mix(brass[3], earth[3], 0.35), mix(rust[4], earth[4], 0.5), mix(brass[4], khaki[4], 0.6)};
    // Each leaf takes a darker tone and the lighter one two places further on: odd frames use 1
    // and 3, both of brass.
    const legend leaf{
        {"a", tones[std::size_t(frame % 2)]}, {"b", tones[std::size_t(frame % 2 + 2)]}, {"d", with_alpha(earth[1], 190)}};
    constexpr std::string_view shapes[] = {".bb\nbaa\ndd.", "ba.\n.ab\n.dd", "bb\naa\ndd"};
    for (int i = 0; i < 70; ++i) {
        // The product of two random numbers favours small ones, so leaves pile up in the middle.
        // It doesn't exceed 1, which keeps them within 38 by 22 pixels of the centre.
        const double angle = c.random(0, 6.28), far = c.random() * c.random(0.5, 1);
        c.draw(picture(leaf, shapes[i % 3]), int(44 + 38 * far * std::cos(angle)), int(27 + 22 * far * std::sin(angle)), i % 2);
    }
}

// Bare earth is broken up by pebbles that rain has washed together, by islands of grass and by leaves.
void pebbles(canvas& c, const ramp&)
{
    const double lean = c.random(-0.3, 0.3);
    for (int i = 0; i < 15; ++i) {
        // The strip is 8 pixels wide to either side in the middle and narrows to 2.5 at its ends,
        // where along is 22.
        const double along = c.random(-22, 22), aside = c.random(-1, 1) * (8 - std::abs(along) / 4);
        // Every third pebble is 4 by 2 pixels, the others 2 by 1.
        const int x = int(32 + along), y = int(20 + aside + lean * along), wide = i % 3 ? 2 : 4, high = i % 3 ? 1 : 2;
        const rgba grey = mix(stone[3], earth[4], 0.45);
        c.box(x, y + high, wide, 1, mix(earth[2], stone[2], 0.4));
        c.box(x, y, wide, high, grey);
        c.box(x, y, wide - 1, 1, mix(grey, linen[4], 0.2));
    }
}
void island_of_grass(canvas& c, const ramp& colours)
{
    const double long_side = c.random(15, 27), short_side = c.random(7, 13);
    for (int y = 6; y < c.height() - 3; y += 2)
        for (int x = 4; x < c.width() - 4; x += 4) {
            // About 1 in the middle and 0 at the edge of the island, with hills making bays and
            // headlands. Both the chance of a tuft and its height follow from it.
            const double in =
                1 - std::hypot((x - 32) / long_side, (y - 20) / short_side) + 0.9 * (hills(x, y, 8, c.seed()) - 0.5);
            if (in < 0.1 || speck(x, y, c.seed()) > 0.2 + 0.75 * in)
                continue;
            // Where in is 0.5 or more, tufts are 2 to 4 pixels tall; at the very edge, at 0.1,
            // they are 1 to 3.
            const int left = x + c.random_whole(-2, 2), tall = 1 + int(c.random(1, 3.4) * std::min(1.0, 0.5 + in));
            c.box(left - 1, y, 3, 1, colours[2]);
            c.box(left, y - tall, 1, tall, colours[3]);
            c.box(left + 1, y - tall / 2, 1, tall / 2, colours[3]);
            c.set(left, y - tall, colours[4]);
        }
}

// Fronds around a heart. Those towards us hang lower and lie in front.
void fern(canvas& c, double x, double y, double size, const ramp& colours)
{
    // The order matters: it starts with the frond that points up, goes outwards to both sides and
    // ends with those pointing down, which therefore cover the rest.
    for (const double angle : {-1.57, -2.3, -0.8, -2.95, -0.2, 2.75, 0.4, 2.1, 1.05}) {
        const double reach = size * c.random(0.8, 1.1);
        for (double along = 1; along < reach; ++along) {
            // The last term lifts the frond in the middle and is 0 at both ends. For a size of 10
            // the arch is 1.8 pixels high at half its length.
            const double share = along / reach, u = x + along * std::cos(angle),
                         v = y + 0.62 * along * std::sin(angle) - 2.4 * share * (1 - share) * size * 0.3;
            // Leaflets are short at the root and the tip. Fronds that point up or left are one
            // shade brighter, so colours must reach to index 5.
            const int leaf = share < 0.25 || share > 0.85 ? 1 : 2, lit = std::cos(angle) + std::sin(angle) < 0.1 ? 1 : 0;
            c.box(int(u), int(v) + 1, 1, leaf, colours[1]);
            c.box(int(u), int(v) - leaf + 1, 1, leaf, int(along) % 2 ? colours[4 + lit] : colours[3 + lit]);
        }
    }
    c.set(int(x), int(y), colours[1]);
}
void ferns(canvas& c, const ramp& colours)
{
    // Listed roughly from back to front, so nearer ferns overlap those behind them. Each place
    // stays empty one time in four.
    for (const spot at : {spot{20, 14}, {42, 13}, {31, 22}, {48, 25}, {14, 25}})
        if (c.random() < 0.75)
            fern(c, at.x + c.random(-3, 3), at.y + c.random(-2, 2), c.random(6, 11), colours);
}

void blown_leaves(canvas& c, const ramp&)
{
    for (int i = 0; i < 22; ++i) {
        const double along = c.random(-26, 26);
        // The heap is 11 pixels deep to either side in the middle and under 3 at its ends, where
        // along is 26.
        const int x = int(32 + along), y = int(20 + c.random(-11, 11) * (1 - std::abs(along) / 34));
        const rgba tone = mix(i % 3 ? rust[3] : brass[3], earth[3], 0.4);
        c.box(x, y + 1, 2, 1, with_alpha(earth[1], 190));
        c.box(x, y, 2, 1, tone);
        c.set(x + i % 2, y - 1, mix(tone, khaki[5], 0.25));
    }
}

void slabs_of_rock(canvas& c, int)
{
    constexpr std::array<spot, 7> places{{{30, 22}, {44, 18}, {57, 25}, {37, 33}, {52, 36}, {66, 34}, {22, 33}}};
    for (const spot& at : places)
        if (c.random() < 0.85) {
            flat_stone(c, at.x + c.random(-2, 2), at.y + c.random(-2, 2), c.random(3.5, 7), 0.6);
            // The tuft grows only where a stone lies, and below its middle, so that it stands in
            // front of the stone's lower edge.
            blades(c, at.x, at.y + 7, 3, 5, meadow);
        }
}

// Boards of a cart that broke down here, with one of its wheels.
void broken_cart(canvas& c, int)
{
    for (int board = 0; board < 4; ++board) {
        // Each board lies 3 pixels further right and 5.5 lower than the one before. They are 30
        // and 22 long in turn, which makes the end ragged.
        const double x = 14 + board * 3, y = 18 + board * 5.5, length = 30 - board % 2 * 8;
        c.line(x, y + 3, x + length, y - 2, with_alpha(earth[0], 180), 2);
        c.line(x, y, x + length, y - 5, old_wood, 3);
        c.line(x, y - 1, x + length, y - 6, mix(old_wood, khaki[5], 0.3));
    }
    constexpr double hub_x = 62, hub_y = 30;
    for (int i = 0; i < 44; ++i) {
        const double angle = i * 0.1428, u = hub_x + 13 * std::cos(angle), v = hub_y + 9 * std::sin(angle);
        // Points 5 to 10 are left out, so the rim is broken at the lower right; the spoke at 1.25
        // ends in that gap.
        if (i > 4 && i < 11)
            continue;
        c.box(int(u), int(v) + 2, 2, 1, with_alpha(earth[0], 180));
        c.box(int(u), int(v), 2, 2, mix(old_wood, wood[2], 0.4));
        c.set(int(u), int(v), mix(old_wood, khaki[5], 0.3));
    }
    // Spokes reach 12 by 8, just inside the rim of 13 by 9. The hub comes after them and covers
    // where they meet.
    for (const double angle : {0.2, 1.25, 2.3, 3.34, 4.4, 5.4})
        c.line(hub_x, hub_y, hub_x + 12 * std::cos(angle), hub_y + 8 * std::sin(angle), old_wood);
    c.disk(hub_x + 0.5, hub_y + 0.5, 2.5, 2, mix(rust[3], earth[2], 0.4));
    blades(c, 30, 41, 8, 12, meadow);
    blades(c, 64, 41, 6, 9, meadow);
}

}

void draw(album& art)
{
    art.draw("s_floor_flowers", flowers);
    art.draw("s_floor_scatter", [](canvas& c, int frame) {
        constexpr int living = 16;
        constexpr void (*things[])(canvas&, const ramp&) = {ferns, island_of_grass, pebbles, blown_leaves};
        constexpr ramp green = faded(moss, pine, 0.45), brown = faded(faded(khaki, rust, 0.45), earth, 0.35);
        const bool lives = frame < living;
        // Four things with four frames each, first living, then dry. Frame 21 gives 21 % 16 = 5,
        // which is an island of grass, and being past 15 it is withered. Only the ferns take green
        // or brown. The table and living together allow frames 0 to 31.
        things[frame % living / 4](c, frame % living < 4 ? (lives ? green : brown) : lives ? meadow : withered_meadow);
    });
    art.draw("s_floor_trace", [](canvas& c, int frame) {
        // The position in this table is the frame, and it is also handed on, so moving an entry
        // changes the look of those that use it: which stones are gone, which foot is printed,
        // which tones the leaves have.
        constexpr void (*traces[])(canvas&, int) = {ring_of_stones, ring_of_mushrooms, prints, prints, bare_roots,
            sheet_of_leaves, slabs_of_rock, broken_cart, ring_of_stones, sheet_of_leaves, slabs_of_rock};
        traces[frame](c, frame);
    });
}

}
