// Lorries of all trades. One is a cab, what stands on its frame, and what has happened to it since, so that a row of the tables
// below is a new one.

#include "album.h"
#include "bodywork.h"
#include "growth.h"
#include "ironwork.h"
#include "joinery.h"
#include "weathering.h"

namespace lorries {

namespace {

// Paints lorries seen from the side, out of the rows of the tables below. `draw_lorry` lays down
// the frame, calls the row's load and then its cab through function pointers, adds the wheels and
// passes the row on to `draw_its_fate`. Later layers cover earlier ones, so this order shapes the
// picture. The painters share nothing but the canvas and a common grid: heights count from
// `deck_of`, loads have 55 columns from 2 on, and cabs begin at 59. A lorry on its side has no cab
// pointer, since `toppled` paints the whole of it and measures from the ground instead.
constexpr int length = 55, cab_begins = 59, axles[] = {12, 25, 77};  // of the load, which begins at 2; and of all of it

// A row of a table. `load` is called without a test and must be set, while `cab` may be null, and
// then frame and wheels are left out too. The ramps are held by reference and must outlive the
// table. Most painters test `stripe`, but `mixer` and `cross` follow it at once, so their rows
// have to set it. A row that leaves out `how` is an abandoned lorry.
struct lorry {
    void (*cab)(canvas&, const lorry&);
    const ramp& colours;
    void (*load)(canvas&, const lorry&);
    const ramp& load_colours;
    wear how = wear::abandoned;
    std::array<void (*)(canvas&, const lorry&), 3> since = {};
    const ramp* stripe = nullptr;
};

// The loading floor lies ten rows above the lowest row of the canvas, which leaves room for the
// frame and the wheels.
int deck_of(const canvas& c) { return c.height() - 11; }

// Cabs

void face(canvas& c, const lorry& o, int deck)
{
    // Both cabs call `face` last, so that the stripe, 27 columns wide like the cab, runs over the
    // finished panels.
    if (o.stripe)
        c.box(cab_begins, deck - 4, 27, 2, (*o.stripe)[3]);
    c.box(84, deck - 4, 2, 3, o.how == wear::burnt ? ink : linen[4]);
    c.box(83, deck + 2, 4, 1, steel[4]);
    c.box(83, deck + 3, 4, 1, steel[2]);
}

// The roof follows the windscreen because both touch column 72, and the roof has to cover the edge
// of the glass there. Door seam and slits come after the panels, which would hide them.
void long_nosed(canvas& c, const lorry& o)
{
    const int x = cab_begins, deck = deck_of(c);
    const double pane = x + 13, below = deck - 7;
    hood(c, x + 12, deck - 21, 15, 15, o.colours, o.how);
    flank(c, x, deck - 15, 14, 10, o.colours, o.how);
    flank(c, x, deck - 6, 27, 10, o.colours, o.how);
    windscreen(c, {{pane, below - 24}, {pane + 5, below - 15}, {pane + 5, below + 1}, {pane, below - 8}}, o.how);
    glass(c, x + 3, deck - 13, 9, 6, o.how);
    hood(c, x, deck - 31, 14, 16, o.colours, o.how);
    c.box(x + 13, deck - 6, 1, 8, o.colours[1]);
    for (int slit = 0; slit < 3; ++slit)
        c.box(x + 17 + 3 * slit, deck - 4, 1, 3, o.colours[1]);
    face(c, o, deck);
}

void flat_nosed(canvas& c, const lorry& o)
{
    const int x = cab_begins, deck = deck_of(c);
    const double pane = x + 20, top = deck - 33;
    flank(c, x, deck - 17, 27, 21, o.colours, o.how);
    // This slab is a pixel larger on each side than the glass that goes on it, 79 to 86 against 80
    // to 85. What stays visible is the frame of the windscreen.
    c.polygon({{pane, top + 1}, {pane + 7, top + 10}, {pane + 7, top + 27}, {pane, top + 17}}, o.colours[2]);
    windscreen(c, {{pane + 1, top + 3}, {pane + 6, top + 11}, {pane + 6, top + 24}, {pane + 1, top + 16}}, o.how);
    hood(c, x, deck - 33, 21, 16, o.colours, o.how);
    glass(c, x + 5, deck - 15, 11, 7, o.how);
    c.frame(x + 3, deck - 17, 15, 19, o.colours[2]);
    c.box(x + 15, deck - 5, 2, 1, steel[4]);
    c.box(x + 23, deck - 16, 2, 5, steel[1]);  // a mirror
    face(c, o, deck);
}

// Stands in for a cab and leaves seat and steering wheel in the open. It reads nothing from the
// row, so cab colours, wear and stripe don't show here.
void no_cab(canvas& c, const lorry&)
{
    const int x = cab_begins, deck = deck_of(c);
    c.box(x, deck - 3, 27, 6, gunmetal[2]);
    c.each(x, deck - 14, 26, 12, [&](int i, int j) { return rust[j == deck - 14 ? 4 : i % 7 == 0 ? 1 : 2]; });
    cuboid(c, x + 1, deck - 3, 9, 6, 4, leather, 4);  // its seat
    cuboid(c, x + 1, deck - 7, 3, 6, 8, leather, 4);
    c.line(x + 15, deck - 6, x + 12, deck - 15, steel[3]);
    c.disk(x + 12, deck - 16, 2, 3, ink);
    cuboid(c, x + 16, deck - 2, 9, 7, 6, gunmetal, 4);
}

// Loads

void boards(canvas& c, const ramp& colours, int height)
{
    const int deck = deck_of(c);
    c.each(2, deck - height, length, height + 1, [&](int x, int y) {
        // All pixels of a block of 13 by 3 ask for the same speck, so a board is missing from
        // stake to stake. `clear` lets earlier paint show through, which is why the loads call
        // `boards` last.
        const bool missing = speck(x / 13, (deck - y) / 3, c.seed()) < 0.12;
        // Rows whose height above the deck is a multiple of three are dark joints. With a height
        // of 7 these are 6, 3 and 0, and row 7 is the lit top edge. Stakes are tested first, so
        // they remain where a board is gone.
        return x % 13 < 2 ? steel[x % 13 ? 2 : 3] : missing ? clear : colours[y == deck - height ? 4 : (deck - y) % 3 ? 2 : 1];
    });
}

void flatbed(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    cuboid(c, 2, deck - 17, length, 1, 7, o.load_colours, 4);
    boards(c, o.load_colours, 7);
}

void searched_crates(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    cuboid(c, 2, deck - 17, length, 1, 7, o.load_colours, 4);
    // The crates are painted between the floor and the side boards, so that the boards hide their
    // feet.
    emptied_crate(c, 7, deck - 6, 14, 6, 6, 7, o.how == wear::burnt ? bark : wood);
    emptied_crate(c, 35, deck - 5, 12, 5, 5, 5, o.how == wear::burnt ? bark : paint);
    c.polygon({{23, deck - 8.0}, {30, deck - 16.0}, {33, deck - 13.0}, {27, deck - 5.0}}, wood[3]);  // a lid
    boards(c, o.load_colours, 6);
}

void tilt(canvas& c, const lorry& o)
{
    const int deck = deck_of(c), depth = 18, top = deck - 16 - depth;
    const ramp& g = o.load_colours;
    // The first 18 rows are the roof and the other 16 the side. One pass paints both, so a tear
    // can run across the edge between them.
    c.each(2, top, length, 16 + depth, [&](int x, int y) {
        const int down = y - top, rib = (x - 2) % 13;
        // The two truths add up to the rows cut off the top: the canvas sags by one between the
        // bows, and columns 2 and 3 lose one to round the rear corner.
        if (down < (rib > 3 && rib < 10) + (x < 4))
            return clear;
        // A lorry that is more than abandoned gets the lower limit and so larger holes. Through
        // them a bow shows as steel and the rest as darkness.
        if (clouds(x, y, 9, c.seed()) > (o.how == wear::abandoned ? 0.82 : 0.68))  // torn
            return rib == 0 ? steel[3] : ink;
        const int fold = down > depth && hills(x + down / 4, 0, 4, c.seed() + 1) > 0.62;
        // `fold` and the test for the lowest rows each take off one shade further down. The step
        // is 3 there, so the index never falls below 1.
        const int step = down < 3 || down > depth + 10 ? 3 : down < depth - 2 ? 4 : 3;
        // A bow lightens its column by a quarter, the three columns before the next bow are
        // darkened by as much, and a share of 0 leaves the others alone.
        return mix(g[step - fold - (down > depth + 12)], rib == 0 ? g[6] : g[1], rib == 0 || rib > 9 ? 0.25 : 0);
    });
    for (int x = 2; x < 2 + length; x += 13)
        c.line(x + 6, deck - 6, x + 4, deck - 2, linen[2]);
    flank(c, 2, deck - 4, length, 5, o.colours, o.how);
}

// Only the bows are left, and shreds of the canvas.
void bare_bows(canvas& c, const lorry& o)
{
    const int deck = deck_of(c), far = deck - 32, near = deck - 15;
    const bool burnt = o.how == wear::burnt;
    emptied_crate(c, 8, deck - 5, 12, 5, 5, 6, burnt ? bark : olive);
    emptied_crate(c, 36, deck - 5, 12, 4, 5, 5, burnt ? bark : olive);
    for (const int y : {far, near})
        c.box(2, y, length - 5, 1, steel[y == far ? 4 : 3]);
    for (int x = 2; x < 2 + length; x += 13) {
        // The bow goes down to the deck first. Its part between the two rails is then painted
        // again in a lighter shade, as it belongs to the roof.
        c.box(x, far, 1, deck - far, steel[3]);
        c.box(x, far, 1, near - far, steel[4]);
    }
    if (!burnt)
        c.each(15, far - 1, 27, 32, [&](int x, int y) {
            // The shreds end in a ragged line. With `hills` at 0.5 this is 20, so the canvas in
            // that column stops 20 rows below the far rail, and `clear` keeps bows and crates in
            // view beneath it.
            const double torn = 10 + 20 * hills(x, 0, 6, c.seed());
            return y - far > torn ? clear : o.load_colours[y < far + 2 ? 5 : y > far + torn - 2 ? 2 : x % 13 < 5 ? 3 : 4];
        });
    boards(c, o.load_colours, 6);
}

void box_body(canvas& c, const lorry& o)
{
    const int deck = deck_of(c), depth = 18;
    // Roof and side meet at deck - 18. `cut_open_box`, `saloon_body` and `lockers` start from this
    // body and place their openings by the same deck, so new heights here have to be carried over
    // to them.
    hood(c, 2, deck - 18 - depth, length, depth, o.load_colours, o.how);
    flank(c, 2, deck - 18, length, 19, o.load_colours, o.how);
    if (o.stripe)
        c.box(2, deck - 8, length, 3, (*o.stripe)[3]);
    // The seams follow the stripe and are thin ink, so that it still shows through them.
    for (int x = 18; x < cab_begins - 6; x += 18)
        c.box(x, deck - 17 - depth, 1, 17 + depth, with_alpha(ink, 70));
    c.box(2, deck - 1, length, 1, steel[2]);
}

// Its side has been cut open, and one sees bare racks.
void cut_open_box(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    box_body(c, o);
    // Darkness first, then the racks in it. The flap comes last because it hangs over the front
    // edge of the hole.
    c.polygon({{8, deck - 15.0}, {38, deck - 16.0}, {41, deck - 9.0}, {39, deck - 2.0}, {10, deck - 2.0}}, ink);
    for (const int y : {deck - 11, deck - 6})
        c.box(11, y, 27, 1, steel[2]);
    for (const int x : {17, 29})
        c.box(x, deck - 14, 1, 12, steel[2]);
    c.polygon({{36, deck - 17.0}, {47, deck - 21.0}, {49, deck - 5.0}, {40, deck - 2.0}}, o.load_colours[2]);  // bent back
    c.polygon({{36, deck - 17.0}, {47, deck - 21.0}, {48, deck - 17.0}, {38, deck - 13.0}}, o.load_colours[5]);
}

// With panes all along: an ambulance, or men on their way to work.
void saloon_body(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    box_body(c, o);
    // The panes end at deck - 11 and the stripe begins at deck - 8, so they don't meet. The
    // doorway below is painted over the stripe and interrupts it.
    for (const int x : {21, 32, 43})
        glass(c, x, deck - 16, 8, 6, o.how);
    c.box(6, deck - 16, 10, 17, ink);
    c.box(7, deck - 5, 8, 1, steel[3]);
    cuboid(c, 26, deck - 27, 16, 5, 2, steel, 4);
}

void tank(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    const ramp& g = o.load_colours;
    // The round ends bring the tank to the full length of the load: the tube runs from 8 to 51,
    // and a radius of 6 adds the rest down to 2 and up to 57.
    for (const int end : {8, length - 4})
        c.ball(end, deck - 14, 6, 14, g, 0.1, 0.7);
    c.tube(8, deck - 28, length - 12, 28, g, 1, 4, false);
    corrode(c, 2, deck - 28, length, 28, o.how == wear::abandoned ? 0.3 : 0.55);
    for (const int x : {14, length - 11})
        c.box(x, deck - 28, 2, 29, g[1]);
    drum(c, cab_begins / 2 - 5, deck - 18, 10, 3, steel);
    streaks(c, 10, deck - 14, length - 14, 12, rust[1], 0.5, c.seed());
}

// The bed was raised and never let down.
void raised_bed(canvas& c, const lorry& o)
{
    const int deck = deck_of(c), depth = 18;
    const ramp& g = o.load_colours;
    // The shadow under the raised floor. `deck` is no constant, and braces refuse to turn such an
    // int into a double, hence the cast here and the `.0` in other polygons.
    c.polygon({{2, double(deck)}, {2.0 + length, deck - 14.0}, {2.0 + length, deck + 2.0}}, ink);
    c.line(length - 8, deck + 1, length - 5, deck - 12, steel[4], 2);
    for (int x = 2; x < 2 + length; ++x) {
        // The near edge climbs towards the cab in whole pixels, from deck - 7 at column 2 to deck
        // - 19 at column 56.
        const int rim = deck - 7 - (x - 2) * 13 / length;
        // Highest at the low rear end. At column 10 with `hills` at 0.5 it is 12 - 5 + 2 = 9 rows.
        // Further forward it drops to 0 or less, and then no row passes the test below.
        const int left_over = 12 - x / 2 + int(5 * hills(x, 0, 4, c.seed()));  // what didn't slide out
        for (int y = rim - depth; y < rim + 8; ++y) {
            // 0 is the far rim and 18 the near one. Between them one looks into the bed, and
            // beyond 18 at its outer side.
            const int down = y - rim + depth;
            if (down == 0 || y == rim)
                c.set(x, y, g[5]);
            else if (y > rim)
                c.set(x, y, hills(x, y, 5, c.seed() + 3) > 0.6 ? rust[2] : g[x % 11 < 2 ? 4 : y > rim + 4 ? 2 : 3]);
            else if (down > depth - left_over)
                c.set(x, y, earth[speck(x / 2, y / 2, 5) < 0.3 ? 5 : 4]);
            else
                c.set(x, y, down < 6 ? g[1] : hills(x, y, 6, c.seed()) > 0.55 ? rust[2] : steel[2]);
        }
    }
}

// Earth that nobody ever unloaded, and what has come up in it.
void soil(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    for (int x = 3; x < 1 + length; ++x) {
        // 3.14 is a little less than pi, so the sine stays positive up to the end of the load, as
        // the square root below needs.
        const double bulge = std::sin(3.14 * (x - 2) / length);
        const int crest = deck - 19 - int(7 * std::sqrt(bulge) * (0.3 + 0.9 * hills(x, 0, 11, c.seed())));
        for (int y = crest; y < deck - 6; ++y) {
            // The five rows under the crest get a bonus of 0.15, so green gathers on top and bare
            // earth shows further down.
            const double grown = clouds(x, y, 10, c.seed()) + (y < crest + 5 ? 0.15 : 0);
            const int shade = (x > length - 9) + (y > deck - 14);
            c.set(x, y, grown > 0.55 ? moss[y < crest + 2 ? 4 : speck(x / 2, y, 3) < 0.3 ? 3 : 2] : earth[4 - shade]);
        }
    }
    // The step is at least 2, so the loop moves on even where the speck is 0.
    for (int x = 5; x < length - 2; x += 2 + int(5 * speck(x, 5, c.seed()))) {  // poppies
        const int y = deck - 17 - int(7 * std::sin(3.14 * x / length) * speck(x, 6, c.seed()));
        c.box(x, y, 1, 4, moss[4]);
        c.box(x - 1, y - 1, 3, 2, crimson[4]);
        c.set(x - 1, y - 1, crimson[6]);
    }
    // The side comes after the earth and covers its lower rows, so the heap seems to lie inside.
    flank(c, 2, deck - 8, length, 9, o.load_colours, o.how);
    for (int x = 2; x < 2 + length; x += 12)
        c.box(x, deck - 8, 2, 9, o.load_colours[1]);
}

// Most have rolled off; the stakes hold the last ones.
void last_pipes(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    const ramp& g = o.load_colours;
    // Rust goes on before the mouth, so the dark opening stays even. The ink is smaller than the
    // disk under it and leaves the wall of the pipe as a ring.
    const auto lay = [&](int x, int y, int end) {
        c.tube(x, y, end - x, 13, g, 1, 4, false);
        corrode(c, x, y, end - x, 13, 0.6);
        c.disk(end, y + 6.5, 4, 6.5, g[3]);
        c.disk(end, y + 6.5, 2.8, 5, ink);
    };
    // The upper pipe lies further back and reaches down to deck - 9. The lower one begins at deck
    // - 12 and must follow to overlap it.
    lay(3, deck - 21, length - 6);
    lay(8, deck - 12, length - 1);
    for (int x = 4; x < length; x += 16) {
        c.box(x, deck - 31, 2, 13, steel[4]);
        c.box(x, deck - 12, 2, 13, steel[3]);
    }
    c.line(36, deck - 17, 42, deck + 3, steel[4]);  // its chain
}

void cable_drums(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    for (const int x : {14, 41}) {
        const bool bare = x > 20;
        // From back to front: far flange, winding, near flange with its face, and hub. The second
        // drum has a smaller core in wood colours, as its cable is gone.
        c.disk(x + 6, deck - 18, 12, 14, wood[1]);
        c.disk(x + 3, deck - 17, bare ? 7 : 10, bare ? 8 : 12, bare ? wood[2] : gunmetal[1]);
        c.disk(x, deck - 15, 12, 14, wood[2]);
        c.disk(x - 0.5, deck - 15.5, 11, 13, o.load_colours[4]);
        // The joints of the boards replace only pixels that still have the exact colour of the
        // face, which clips them to the disk. They must therefore come before `corrode` changes
        // any of these.
        for (int y = deck - 27; y < deck - 3; y += 5)
            c.each(x - 11, y, 22, 1, [&](int i, int j) { return c.get(i, j) == o.load_colours[4] ? o.load_colours[2] : clear; });
        c.disk(x, deck - 15, 4, 4.6, wood[2]);
        c.disk(x, deck - 15, 2, 2.4, ink);
    }
    corrode(c, 2, deck - 30, length, 30, 0.2);
    c.polygon({{46, deck - 27.0}, {54, deck - 20.0}, {50, deck - 17.0}}, ink);  // a board is out
    c.line(21, deck - 9, 29, deck - 2, ink, 2);                                 // the rest of the cable
    c.line(29, deck - 2, 31, deck + 6, ink, 2);
}

void mixer(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    cuboid(c, 47, deck, 9, 10, 15, steel, 4);
    for (const int x : {8, 14})
        c.line(x, deck, x + 4, deck - 14, steel[3], 2);
    for (int x = 3; x < 54; ++x) {
        // Half the drum's thickness: it swells from 6 at column 3 to 15 at column 36 and shrinks
        // to about 6.3 at column 53.
        const double half = x < 36 ? 6 + 9 * std::pow((x - 3) / 33.0, 0.8) : 15 - 0.03 * (x - 36) * (x - 36);
        // The axis tilts by a fifth of a pixel per column, so the mouth at the rear lies highest,
        // about deck - 22.5, where its dark opening is painted below.
        const double middle = deck - 16 - 0.2 * (36 - x);
        for (int y = int(middle - half); y < middle + half; ++y) {
            const double across = (y - middle) / half;
            const int step = across < -0.8 ? 3 : across < -0.25 ? 4 : across < 0.35 ? 3 : across < 0.75 ? 2 : 1;
            // Four columns in 17 belong to the band, and the terms in `across` bend it around the
            // drum. On the axis, column 32 gives 52 % 17 = 1 and is striped, while column 36 gives
            // 5 and is not.
            const bool band = (x + int(7 * across * across) + int(across * 6) + 20) % 17 < 4;
            c.set(x, y, (band ? *o.stripe : o.load_colours)[step]);
        }
    }
    corrode(c, 2, deck - 34, length, 34, 0.5);
    c.disk(4, deck - 22.5, 2.4, 6, ink);
    c.polygon({{1, deck - 18.0}, {7, deck - 16.0}, {6, deck - 5.0}, {3, deck - 5.0}}, steel[3]);  // its chute
    c.disk(5, deck - 2, 5, 3, stone[4]);                                                          // what ran out has set
    c.disk(4, deck - 3, 3, 1.4, stone[5]);
}

void logs(canvas& c, const lorry&)
{
    const int deck = deck_of(c);
    for (int log = 0; log < 5; ++log) {
        // `*` and `%` go from left to right, so this takes off 0, 5, 3, 1 and 6, and the sawn ends
        // don't line up.
        const int end = length - log * 5 % 7, y = deck - 29 + log * 6;
        c.tube(1, y, end, 6, bark, 1, 4 - log / 4, false);
        for (int x = 4; x < end - 6; x += 9)
            c.box(x + log * 3 % 7, y + 2 + x % 2, 4, 1, bark[2]);
        c.disk(end + 1, y + 3, 2, 3, wood[4]);
        c.disk(end + 1, y + 3, 1, 1.4, wood[3]);
    }
    // Moss only settles on pixels that are already painted, so this has to follow the logs.
    c.each(1, deck - 30, length, 6, [&](int x, int y) { return c.filled(x, y) && hills(x, y, 6, 3) > 0.55 ? moss[3] : clear; });
    for (int x = 8; x < cab_begins - 6; x += 19)
        c.box(x, deck - 30, 1, 31, steel[4]);
}

void radio_post(canvas& c, const lorry& o)
{
    const int deck = deck_of(c), depth = 18;
    const ramp& g = o.load_colours;
    hood(c, 5, deck - 14 - depth, length - 9, depth, g, o.how);
    flank(c, 5, deck - 14, length - 9, 15, g, o.how);
    c.box(11, deck - 12, 8, 13, ink);
    c.box(12, deck - 6, 4, 4, steel[2]);
    c.polygon({{19, deck - 12.0}, {25, deck - 14.0}, {25, deck + 1.0}, {19, deck + 1.0}}, g[4]);
    for (const int x : {30, 39})
        glass(c, x, deck - 10, 6, 4, o.how);
    cuboid(c, 34, deck - 17, 12, 6, 3, steel, 4);
    // The rows 3, 1 and so on count from the top of the canvas and not from the deck, so the
    // aerial grows longer on a taller canvas.
    c.line(9, deck - 25, 9, 3, steel[4]);  // an aerial, bent
    c.line(9, 3, 15, 1, steel[4]);
    c.line(5, 7, 13, 6, steel[3]);
    c.line(6, 10, 12, 9, steel[3]);
}

void searchlight(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    const ramp& g = o.load_colours;
    cuboid(c, 5, deck - 3, 16, 9, 8, g, 4);  // its dynamo, without the winding
    c.box(8, deck - 17, 9, 4, ink);
    cuboid(c, 29, deck - 3, 18, 8, 4, steel, 4);
    c.box(30, deck - 19, 2, 14, steel[4]);
    c.box(45, deck - 19, 2, 14, steel[2]);
    c.tube(31, deck - 32, 11, 24, g, 1, 5, false);
    // The barrel's mouth: ink on a larger steel disk leaves a rim, and the splinters of glass go
    // on top of the ink.
    c.disk(41, deck - 20, 7, 12, steel[3]);
    c.disk(41, deck - 20, 5.6, 10.4, ink);
    c.polygon(
        {{36, deck - 15.0}, {39, deck - 18.0}, {42, deck - 12.0}, {40, deck - 10.0}}, lamp[2]);  // what is left of its glass
    c.line(41, deck - 29, 43, deck - 24, lamp[2]);
    boards(c, g, 4);
}

// Rails for rockets. All of them were fired.
void launcher(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    const ramp& g = o.load_colours;
    cuboid(c, 30, deck - 2, 14, 8, 6, g, 4);
    c.line(22, deck - 4, 34, deck - 18, steel[3], 2);
    for (int row = 0; row < 4; ++row)
        for (int x = 3; x < 56; ++x) {
            // Each rail climbs one row in seven columns; the first goes from deck - 20 at column 3
            // to deck - 27 at column 55. `2 * row` shifts these steps so that they don't stand in
            // one line.
            const int y = deck - 20 + 5 * row - (x + 2 * row) / 7;
            for (int down = 0; down < 5; ++down)
                c.set(x, y + down, down == 0 ? g[5] : down == 1 ? g[3] : x % 12 == 5 ? g[2] : ink);
        }
    corrode(c, 2, deck - 30, length, 26, 0.3);
    c.line(44, deck - 27, 44, deck - 6, steel[3], 2);
}

void lockers(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    box_body(c, o);
    for (const int x : {6, 23, 40}) {
        c.box(x, deck - 15, 13, 15, ink);
        // The middle shutter is down over 9 of the 15 rows, the outer ones over 3.
        c.each(x, deck - 15, 13, x == 23 ? 9 : 3, [&](int, int y) { return steel[y % 2 ? 4 : 3]; });  // their shutters
        c.box(x + 1, deck - 4, 11, 1, steel[2]);
    }
    for (int x = 9; x < 17; ++x)  // a hose hangs out
        c.box(x, deck - 5 + int(5 * std::sin((x - 9) * 0.45)), 1, 3, linen[3]);
    c.line(16, deck - 4, 18, deck + 6, linen[3], 2);
}

// It lies on its side: wheels and windows face the sky, its roof faces us.
void toppled(canvas& c, const lorry& o)
{
    // Nothing here uses the deck. From the ground up there are 22 rows of roof, facing us, and
    // above them the side that now points to the sky.
    const int foot = c.height() - 1, edge = foot - 22, far = edge - 17;
    c.box(4, far + 1, 80, 6, gunmetal[2]);  // its frame
    hood(c, 2, far + 3, length, edge - far - 3, o.load_colours, o.how);
    flank(c, 2, edge, length, foot - edge, o.load_colours, o.how);
    for (int x = 18; x < cab_begins - 6; x += 18)
        c.box(x, far + 4, 1, foot - far - 5, with_alpha(ink, 70));
    // The cab is built here as well, because rows with this load have a null `cab`. It ends three
    // rows above the ground, unlike the load.
    hood(c, cab_begins, far + 3, 26, edge - far - 3, o.colours, o.how);
    flank(c, cab_begins, edge, 18, foot - edge - 3, o.colours, o.how);
    flank(c, cab_begins + 18, edge, 8, foot - edge - 3, o.colours, o.how);
    glass(c, cab_begins + 5, edge - 8, 10, 6, o.how);
    glass(c,
        {{cab_begins + 19.0, edge + 2.0}, {cab_begins + 25.0, edge + 2.0}, {cab_begins + 25.0, foot - 6.0},
            {cab_begins + 19.0, foot - 6.0}},
        o.how);
    if (o.stripe)
        for (const int x : {3, cab_begins + 1})
            c.box(x, far + 9, x == 3 ? length - 2 : 24, 2, (*o.stripe)[3]);
    for (const int x : axles)
        upturned_wheel(c, x, far + 0.5, 5.4);
    sink(c, 0, 0.04);
}

// What happened to them

void open_bonnet(canvas& c, const lorry& o) { raised_bonnet(c, cab_begins + 14, deck_of(c) - 20, 12, 14, o.colours); }

void no_wheels(canvas& c, const lorry&)
{
    // Uses the same axles as `draw_lorry`, so the bricks stay where the wheels belong. They begin
    // at deck + 5, directly under the frame.
    for (const int x : axles)
        stand_on_bricks(c, x, deck_of(c) + 5, c.height() - 1, 5);
}

void broken_axle(canvas& c, const lorry&) { sink(c, 48, 0.13); }
void ivy(canvas& c, const lorry&) { overgrow(c, 33); }

void beacon(canvas& c, const lorry&)
{
    // At this height it stands on the roof of either cab. Rows with `no_cab` leave it out, as it
    // would hang in the air.
    c.box(cab_begins + 6, deck_of(c) - 29, 3, 9, blue[4]);
    c.box(cab_begins + 6, deck_of(c) - 29, 3, 2, blue[5]);
}

void cross(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    // The second pass is lighter and a row shorter at top and bottom, which leaves a darker edge.
    // The place is the roof of `box_body`, from deck - 36 to deck - 19.
    for (const int shade : {0, 1}) {
        c.box(26, deck - 32 + shade, 4, 12 - 2 * shade, (*o.stripe)[3 + shade]);
        c.box(21, deck - 28 + shade, 14, 4 - 2 * shade, (*o.stripe)[3 + shade]);
    }
    corrode(c, 20, deck - 33, 16, 14, 0.4);
}

void ladder(canvas& c, int from, int to, double rise)
{
    // The two rails are five rows apart, with a rung in every fourth column. A rise of 0.2 lifts
    // the far end of `risen_ladder` by 11 rows, and 0 keeps it level.
    const int top = deck_of(c) - 29;
    for (int x = from; x < to; ++x) {
        const int y = top - int((x - from) * rise);
        c.set(x, y, steel[5]);
        c.set(x, y + 5, steel[4]);
        if ((x - from) % 4 == 0)
            c.box(x, y, 1, 6, steel[5]);
    }
}
void lying_ladder(canvas& c, const lorry&) { ladder(c, 6, 67, 0); }
void risen_ladder(canvas& c, const lorry&) { ladder(c, 6, 62, 0.2); }

// A crane's arm lies over all of it, and its hook hangs before the windscreen.
void crane(canvas& c, const lorry& o)
{
    const int deck = deck_of(c);
    cuboid(c, 6, deck - 4, 19, 10, 13, brass, 4);
    glass(c, 9, deck - 15, 9, 6, o.how);
    for (int x = 14; x < 87; ++x) {
        // `zig` swings between 0 and 5 every ten columns and so draws the lattice between the two
        // rails of the arm.
        const int y = deck - 26 - (x - 14) / 6, zig = std::abs((x - 14) % 10 - 5);
        c.set(x, y, brass[5]);
        c.set(x, y + 6, brass[3]);
        c.set(x, y + 1 + zig, brass[4]);
    }
    // At column 86 the arm has climbed 12 rows to deck - 38. Its lower rail is six rows beneath
    // that, and the cable starts there.
    c.line(86, deck - 32, 86, deck - 18, steel[3]);
    c.box(85, deck - 18, 2, 3, rust[3]);
}

// clang-format off
constexpr lorry common_lorries[] = {
    {long_nosed, olive, tilt, olive, wear::abandoned},
    {long_nosed, paint, searched_crates, wood, wear::plundered},
    {long_nosed, rust, flatbed, rust, wear::burnt},
    {long_nosed, khaki, tank, steel, wear::plundered},
    {flat_nosed, linen, bare_bows, khaki, wear::plundered, {no_wheels}},
    {flat_nosed, crimson, cut_open_box, linen, wear::plundered},
    {long_nosed, brass, box_body, paint, wear::plundered, {broken_axle}},
    {flat_nosed, khaki, flatbed, wood, wear::plundered, {ivy}},
};
// The values go by position, so the row of the mixer needs its empty braces to reach `stripe`,
// without which it can't be painted.
constexpr lorry works_lorries[] = {
    {flat_nosed, brass, cut_open_box, steel, wear::plundered},
    {long_nosed, paint, raised_bed, brass, wear::abandoned},
    {flat_nosed, brass, last_pipes, stone, wear::plundered},
    {long_nosed, rust, flatbed, rust, wear::burnt},
    {long_nosed, crimson, soil, steel, wear::plundered},
    {flat_nosed, linen, cable_drums, wood, wear::abandoned},
    {no_cab, brass, tank, linen, wear::plundered},
    {long_nosed, paint, box_body, linen, wear::plundered, {no_wheels}, &crimson},
    {flat_nosed, crimson, mixer, linen, wear::plundered, {}, &blue},
    {flat_nosed, paint, flatbed, wood, wear::abandoned, {crane}},
    {nullptr, brass, toppled, steel, wear::plundered},
};
constexpr ramp bleached_olive = faded(olive, linen, 0.3);  // or one would overlook them in the grass
constexpr lorry army_lorries[] = {
    {long_nosed, bleached_olive, tilt, bleached_olive},
    {long_nosed, bleached_olive, bare_bows, bleached_olive, wear::plundered},
    {long_nosed, bleached_olive, radio_post, bleached_olive, wear::abandoned},
    {long_nosed, bleached_olive, tilt, khaki, wear::plundered, {no_wheels}},
    {long_nosed, bleached_olive, searchlight, bleached_olive, wear::plundered, {open_bonnet}},
    {long_nosed, rust, bare_bows, rust, wear::burnt},
    {long_nosed, bleached_olive, launcher, bleached_olive, wear::plundered},
    {nullptr, bleached_olive, toppled, bleached_olive, wear::plundered},
    {long_nosed, bleached_olive, tilt, bleached_olive, wear::plundered, {ivy}},
};
constexpr lorry ambulances[] = {
    {long_nosed, linen, box_body, linen, wear::abandoned, {beacon, cross}, &crimson},
    {long_nosed, linen, cut_open_box, linen, wear::plundered, {beacon, open_bonnet}, &crimson},
    {flat_nosed, linen, saloon_body, linen, wear::abandoned, {beacon, no_wheels}, &blue},
    {nullptr, linen, toppled, linen, wear::plundered, {}, &crimson},
    {long_nosed, olive, saloon_body, olive, wear::plundered, {cross}, &crimson},
    {long_nosed, rust, saloon_body, rust, wear::burnt},
    {flat_nosed, linen, box_body, linen, wear::plundered, {beacon, ivy}, &crimson},
};
// `tank` ignores the stripe, so on those engines only the cab shows it. With `no_cab` and a tank
// nothing would, and that row leaves it out.
constexpr lorry fire_engines[] = {
    {long_nosed, crimson, tank, crimson, wear::abandoned, {beacon, lying_ladder}, &linen},
    {long_nosed, crimson, tank, crimson, wear::plundered, {beacon, risen_ladder, open_bonnet}, &linen},
    {flat_nosed, crimson, lockers, crimson, wear::abandoned, {beacon}, &linen},
    {no_cab, crimson, tank, crimson, wear::plundered, {lying_ladder}},
    {flat_nosed, crimson, lockers, crimson, wear::plundered, {beacon, lying_ladder, no_wheels}, &linen},
    {long_nosed, rust, tank, rust, wear::burnt},
    {long_nosed, crimson, tank, crimson, wear::plundered, {beacon, ivy}, &linen},
    {nullptr, crimson, toppled, crimson, wear::plundered, {}, &linen},
    {no_cab, crimson, lockers, crimson, wear::plundered, {risen_ladder}, &linen},
    {long_nosed, crimson, lockers, crimson, wear::plundered, {beacon, broken_axle}, &linen},
};
constexpr lorry burnt_lorries[] = {
    {long_nosed, rust, searched_crates, rust, wear::burnt},
    {long_nosed, rust, flatbed, rust, wear::burnt},
    {flat_nosed, rust, bare_bows, rust, wear::burnt},
    {no_cab, rust, tank, rust, wear::burnt},
};
constexpr lorry timber_lorries[] = {
    {long_nosed, rust, logs, bark, wear::plundered},
    {flat_nosed, olive, logs, bark, wear::plundered, {no_wheels}},
};
// clang-format on

void draw_lorry(canvas& c, const lorry& o)
{
    const int deck = deck_of(c), foot = c.height() - 1;
    if (o.cab) {
        // The frame ends at deck + 4. The darkness under it covers the next four rows and stops
        // two short of the lowest row.
        c.box(4, deck - 10, 78, 15, gunmetal[1]);
        c.box(5, deck + 5, 76, foot - deck - 6, ink);  // no light falls below it, or it would hover
        // Planks behind the load, which show wherever it leaves gaps, such as missing boards on a
        // flatbed.
        c.each(2, deck - 18, length, 20, [&](int, int y) { return bark[y >= deck ? 2 : y % 4 ? 3 : 1]; });
    }
    o.load(c, o);
    if (o.cab) {
        // The cab covers whatever of the load reaches past column 58, such as the last rope of
        // `tilt`, and the wheels then go over both.
        o.cab(c, o);
        for (const int x : axles)
            axle(c, x, foot, 5.4, o.how);
    }
    // This has to follow the wheels, since what a row lists in `since`, like bricks at the axles,
    // belongs on top of the complete lorry.
    draw_its_fate(c, o);
    set_down(c);
}

}

void draw(album& art)
{
    // A new table also needs its own line here, while a new row in an old table needs none.
    fleet(art, "s_truck", common_lorries, draw_lorry);
    fleet(art, "s_truck_industry", works_lorries, draw_lorry);
    fleet(art, "s_truck_military", army_lorries, draw_lorry);
    fleet(art, "s_truck_sawmill", timber_lorries, draw_lorry);
    fleet(art, "s_burnt_lorry", burnt_lorries, draw_lorry);
    fleet(art, "s_fire_truck", fire_engines, draw_lorry);
    fleet(art, "s_ambulance_right", ambulances, draw_lorry, "s_ambulance_left");
}

}
