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

// They were emptied, folded flat and thrown onto a pile that is no higher than a step.
void heap(canvas& c, int frame)
{
    constexpr std::string_view folded[] = {R"(
..66666t666666.
.55555t555555..
55555t5555555..
4444444444444..
)",
        R"(
.666666666666..
.5555555555555.
..55mm555t55555
..444444444444.
)",
        R"(
...6666666.
..555t5555.
.555t55555.
.555t5555..
.44444444..
)"};
    struct place {
        int x, up, how;
    };
    constexpr place heaps[][5] = {{{11, 7, 2}, {2, 5, 0}, {13, 4, 1}, {1, 1, 1}, {12, 0, 0}},
        {{5, 8, 1}, {15, 5, 2}, {1, 4, 0}, {12, 2, 0}, {3, 0, 1}}, {{13, 7, 0}, {3, 6, 2}, {12, 3, 1}, {1, 2, 1}, {10, 0, 0}}};
    int number = frame;
    for (const place& p : heaps[frame]) {
        const canvas sheet = carton(folded[p.how], number++ % 2 ? sodden : kraft);
        c.layer(bark[1], [&](canvas& one) { one.draw(sheet, p.x, c.height() - 1 - p.up - sheet.height()); });
    }
    recede(c, 0.12);
}

// A crate that was knocked apart: its boards lie flat, since one walks over them. Whole ones can be opened.
void boards_of_a_crate(canvas& c, int)
{
    constexpr ramp grey_wood = faded(faded(wood, earth, 0.4), stone, 0.25);  // it has lain in the rain
    constexpr int board = 4;
    const int w = c.width(), foot = c.height() - 1, rows = w > 20 ? 4 : 3;
    for (int row = 0; row < rows; ++row) {
        const int y = foot - board * (row + 1), from = 1 + int(4 * speck(row, 1, c.seed()));
        const int to = w - 1 - int((row == 1 ? 0.4 * w : 4) * speck(row, 2, c.seed()));  // one has broken
        c.box(from, y, to - from, board - 1, grey_wood[3]);
        c.box(from, y, to - from, 1, grey_wood[5]);
        for (const int x : {4, w - 6})
            if (x + 1 < to)
                c.box(x, y + 1, 1, 1, rust[2]);
    }
    c.line(w * 0.3, foot - board * rows + 1, w * 0.62, foot - 2, grey_wood[2], 3);
    c.line(w * 0.3, foot - board * rows, w * 0.62, foot - 3, grey_wood[5]);
    c.outline(grey_wood[0]);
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
