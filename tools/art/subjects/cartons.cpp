// Cardboard that somebody has been at before: torn open, emptied, trodden flat, sodden; and what else was carried out and left.

#include "album.h"
#include "clutter.h"

namespace {

// Cardboard that has lain in the rain. It stays behind what can be opened.
constexpr ramp kraft = faded(wood, khaki, 0.55), sodden = faded(kraft, stone, 0.3);

// Digits are the steps of cardboard, `d` is the dark inside, `t` its tape, `m` the mark of a shop, `p` what it was padded with.
constexpr std::string_view emptied[] = {
    // Its flaps stand out.
    R"(
...66666666...
...54444445...
665dddddddd566
.55dddddddd55.
..6666666666..
..4444tt4443..
..4444tt4443..
..4mm4444443..
..4mm4444433..
..3333333332..
)",
    // On its side; one looks in.
    R"(
.666666666666.
.555555555554.
.4ddddddddd34.
.4ddddddddd34.
.4dddddddd334.
.4ddddddd2334.
.422222222334.
.422222222234.
.5555555555555
66666666666666
)",
    // Unfolded and trodden flat.
    R"(
....666666....
....555555....
66665t55t56666
65554t55t45554
65554t55t45554
44444444444444
....555555....
....444444....
)",
    // Torn open at a corner; the padding has come out.
    R"(
.666666666666.
.655ttdddd555.
.655ddddddd55.
.555ddddddd55.
.44444dddd433.
.444444dd4433.
.4mmm44d44433.
.4mmm44444433.
pp44444444433.
ppp3333333332.
)",
    // The rain has softened it until it gave way.
    R"(
....6666666...
...6ddddddd5..
..6ddddddd533.
.66666666533..
.4444444333...
.44m44443333..
33333333222222
)",
    // A small one was thrown back into a large one.
    R"(
....666666....
....5dddd5....
....444444....
665dd4444dd566
.55dd3333dd55.
..6666666666..
..4444tt4443..
..4444tt4443..
..4444444433..
..3333333332..
)",
    // A tray.
    R"(
.666666666666.
.6dddddddddd5.
.6dddddddddd5.
.6ddddppdddd5.
.666666666666.
.44m44m44m443.
.333333333332.
)",
};

canvas carton(std::string_view how, const ramp& cardboard)
{
    return picture({{"0123456", cardboard}, {"d", earth[1]}, {"t", khaki[3]}, {"m", crimson[3]}, {"p", linen[4]}}, how);
}

// What else people carried out and left. Digits are steps of its own colour, `k` is dark, `l` and `L` are leaves, `m` a mark.
struct thrown_out {
    const ramp& colours;
    std::string_view how;
};
constexpr ramp old_steel = faded(steel, khaki, 0.3), old_cloth = faded(flesh, wool, 0.5), old_enamel = faded(paint, linen, 0.25);
constexpr thrown_out left_outside[] = {
    // A bucket, in which something has sprouted.
    {old_steel, R"(
....L..LL.
..LLl.Ll..
...lLll...
.666666666
.5kklkkk54
..5554443.
..5544433.
...44332..
)"},
    // A rolled carpet.
    {old_cloth, R"(
..666666666666.
.54444444444665
.54m44m44m45kk5
.43m33m33m346k4
.33333333333443
..222222222222.
)"},
    // Newspapers, tied up.
    {linen, R"(
...6666k66666.
..6555k555556.
.6555k555555..
.4444k444443..
.5555k555554..
.3333k333332..
.4444k444443..
)"},
    // A chair that fell over.
    {wood, R"(
.6.........6..
.5666666666566
.5.......4..5.
.5555555554.5.
.4.......4..4.
.43333333343..
.4.......4....
)"},
    // A ball that has lost its air.
    {leather, R"(
...6666...
..655k55..
.65k555k4.
.55kk5kk4.
.k55kkk4k.
.4k44k443.
..333333..
)"},
    // A watering can.
    {old_enamel, R"(
...555.......
..5...5....66
.666666k..55.
.5444443.54..
.54444444....
.5444443.....
.4444433.....
.3333332.....
)"},
    // A television set with antlers of wire.
    {wood, R"(
...k.....k...
....k...k....
.....k.k.....
.66666666666.
.5kkkkkk5m54.
.5kmkkkk5444.
.5kkmkkk5m54.
.4kkkkkk4444.
.33333333333.
..2.......2..
)"},
};

canvas litter(int number)
{
    const int cartons = int(std::size(emptied));
    if (number < cartons)
        return carton(emptied[number], number % 2 ? kraft : sodden);
    const thrown_out& thing = left_outside[number - cartons];
    return picture(
        {{"0123456", thing.colours}, {"k", bark[1]}, {"l", moss[3]}, {"L", moss[5]}, {"m", thing.colours[2]}}, thing.how);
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

// A crate that was knocked apart: its boards lie about, since one walks over them. Whole ones can be opened.
void boards_of_a_crate(canvas& c, int)
{
    constexpr ramp grey_wood = faded(faded(wood, earth, 0.3), stone, 0.2);  // it has lain in the rain
    struct board {
        double from, from_up, to, to_up;  // across in shares of the width, up in px
    };
    const double w = c.width(), foot = c.height() - 1;
    for (const auto& [from, from_up, to, to_up] :
        {board{0.08, 11, 0.64, 9}, {0.32, 5, 0.92, 8}, {0.62, 12, 0.8, 1}, {0.07, 3, 0.5, 5}, {0.36, 1, 0.9, 2}})
        c.layer(grey_wood[1], [&](canvas& one) {
            one.line(w * from, foot - from_up, w * to, foot - to_up, grey_wood[3], 3);
            one.line(w * from, foot - from_up - 1, w * to, foot - to_up - 1, grey_wood[5]);
            for (const double share : {0.12, 0.88})
                one.set(int(w * (from + (to - from) * share)), int(foot - from_up + (from_up - to_up) * share), rust[1]);
        });
}

}

void cartons(album& art)
{
    for (const std::string crate : {"small", "big", "diagonale"})
        art.draw("s_cassa_wood_" + crate, boards_of_a_crate);
    art.draw("s_scatola_singola",
           [](canvas& c, int frame) {
               const canvas thing = litter(frame);
               c.draw(thing, 1, c.height() - 1 - thing.height());
               recede(c, 0.2);
               sink_in(c, 0);
           })
        .count(int(std::size(emptied) + std::size(left_outside)));
    art.draw("s_scatola_mucchio", heap);
}
