// Cardboard that somebody has been at before: emptied, trodden flat, sodden; and what else was carried out and left.

#include "album.h"
#include "clutter.h"

namespace cartons {

namespace {

// Cardboard that has lain in the rain. It stays behind what can be opened.
constexpr ramp kraft = faded(wood, khaki, 0.55), sodden = faded(kraft, stone, 0.3);
constexpr ramp old_steel = faded(steel, khaki, 0.3), old_cloth = faded(flesh, wool, 0.5), old_enamel = faded(paint, linen, 0.25);

// What people carried out and left, trodden flat, since one walks over it. Digits are steps of its own colour, `k` is dark, `t`
// is tape, `m` the mark of a shop.
struct thrown_out {
    const ramp& colours;
    std::string_view how;
};
constexpr thrown_out left_outside[] = {
    // A carton, unfolded.
    {kraft, R"(
....66666.....
....55555.....
6665t555t56666
5554t555t54555
4444t444t43444
....55555.....
....44444.....
)"},
    // Somebody stepped on it.
    {sodden, R"(
....666666....
.666555t55666.
55554k5t5k4555
.4444445t4444.
...33333333...
)"},
    // One side of a carton, with a torn corner.
    {kraft, R"(
..66666666666.
.655555555t555
.55mm55555t55.
65555555555t5.
44444444444...
)"},
    // The rain has softened it until it gave way.
    {sodden, R"(
...66555666...
.665554455555.
5554443344554.
.444433344443.
)"},
    // Two sheets that slipped off each other.
    {kraft, R"(
.....66666666.
.....5555t555.
.6666666kt554.
.55m55555k444.
.555555554....
.44444444.....
)"},
    // Newspapers that the wind has opened.
    {linen, R"(
..555k555.....
.5444k4445.555
.4444k444.544k
.3333k333.444k
.....55555k...
....44444k4...
)"},
    // A rug with fringes.
    {old_cloth, R"(
.6.6.6.6.6.6.6.
.5555555555555.
.5m5m5m5m5m5m5.
.55m5m555m5m55.
.5m5m5m5m5m5m5.
.4444444444444.
.4.4.4.4.4.4.4.
)"},
    // A ball that has lost its air.
    {leather, R"(
...66666...
.655kk5554.
65k55554k54
.4444k4443.
)"},
    // A broken plate.
    {linen, R"(
..55......5..
.544.5...554.
..4..55...44.
.....444.....
..54....5.55.
.444......4..
)"},
    // A shirt.
    {old_enamel, R"(
..55.44.55..
.5555kk5555.
555555555554
44.555554.44
...555554...
...444443...
)"},
    // Tins.
    {old_steel, R"(
.555....55...
54445..54445.
5kk44..54kk4.
.333....333..
)"},
};

void draw_litter(canvas& c, const thrown_out& thing)
{
    const canvas flat =
        picture({{"0123456", thing.colours}, {"k", bark[2]}, {"t", khaki[3]}, {"m", thing.colours[2]}}, thing.how);
    c.draw(flat, (c.width() - flat.width()) / 2, c.height() - 1 - flat.height());
    recede(c, 0.3);
    lie_flat(c);
}

// They were emptied, unfolded and thrown onto each other, no higher than a step. Each is a sheet with its creases, its tape, the
// mark of a shop and a notch between its flaps.
void heap(canvas& c, int frame)
{
    struct sheet_of_card {
        int x, up;
        double slope;
        const ramp& colours;
    };
    constexpr ramp card = faded(faded(khaki, wood, 0.4), earth, 0.2), wet = faded(card, stone, 0.3);
    const sheet_of_card heaps[][3] = {{{10, 6, 0.1, wet}, {1, 4, -0.14, card}, {13, 1, 0, card}},
        {{3, 6, 0.14, card}, {12, 5, -0.1, wet}, {2, 1, 0, card}}, {{7, 7, 0, card}, {1, 1, 0.1, wet}, {13, 2, -0.16, card}}};
    constexpr int wide = 18, deep = 7, crease = 5;
    for (const sheet_of_card& one : heaps[frame])
        c.layer(one.colours[2], [&](canvas& own) {
            for (int i = 0; i < wide; ++i) {
                const int top = int(c.height() - 2 - one.up - deep + one.slope * i), x = one.x + i;
                const bool is_flap = i < crease || i >= wide - crease;
                own.box(x, top, 1, deep, one.colours[is_flap ? 4 : 5]);
                own.set(x, top, one.colours[6]);
                if (i == crease || i == wide - 1 - crease)
                    own.box(x, top, 1, deep, one.colours[3]);
                else if (is_flap && (i < 3 || i > wide - 4))
                    own.set(x, top + deep / 2, one.colours[1]);
                else if (!is_flap)
                    own.set(x, top + deep / 2, linen[4]);
            }
            own.box(one.x + crease + 2, int(c.height() - one.up - 4 + one.slope * crease), 2, 1, crimson[3]);
        });
}

// A few boards of a crate that was knocked apart. They lie side by side, since one walks over them. Whole ones can be opened.
void boards_of_a_crate(canvas& c, int)
{
    constexpr ramp grey_wood = faded(faded(wood, earth, 0.35), stone, 0.25);  // it has lain in the rain
    struct board {
        double from, from_up, to, to_up;  // across in shares of the width, up in px
    };
    const double w = c.width(), foot = c.height() - 1;
    for (const auto& [from, from_up, to, to_up] : {board{0.08, 10, 0.54, 12}, {0.48, 7, 0.92, 5}, {0.12, 1, 0.58, 3}}) {
        c.line(w * from, foot - from_up, w * to, foot - to_up, grey_wood[3], 2);
        c.line(w * from, foot - from_up - 1, w * to, foot - to_up - 1, grey_wood[4]);
        for (const double share : {0.12, 0.88})
            c.set(int(w * (from + (to - from) * share)), int(foot - from_up + (from_up - to_up) * share), rust[1]);
    }
    lie_flat(c);
}

}

void draw(album& art)
{
    for (const std::string crate : {"small", "big", "diagonale"})
        art.draw("s_cassa_wood_" + crate, boards_of_a_crate);
    art.draw_each("s_scatola_singola", left_outside, draw_litter);
    art.draw("s_scatola_mucchio", heap);
}

}
