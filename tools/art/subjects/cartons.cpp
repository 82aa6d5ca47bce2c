// Cardboard that somebody has been at before: torn open, emptied, trodden flat, sodden.

#include "album.h"
#include "clutter.h"

namespace {

// Cardboard that has lain in the rain. It stays behind what can be opened.
constexpr ramp sodden = faded(faded(khaki, stone, 0.4), earth, 0.25);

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

// Somebody looked into each of them and threw it back.
void heap(canvas& c, int frame)
{
    struct place {
        int x, up;
        std::size_t how;
    };
    constexpr place heaps[][3] = {
        {{9, 9, 3}, {1, 1, 0}, {16, 0, 1}}, {{16, 3, 5}, {2, 3, 1}, {9, 0, 2}}, {{2, 8, 1}, {1, 0, 3}, {16, 0, 0}}};
    for (const place& p : heaps[frame]) {
        const canvas box = carton(emptied[p.how], p.how % 2 ? bark : khaki);
        c.layer(bark[0], [&](canvas& one) { one.draw(box, p.x, c.height() - 1 - p.up - box.height()); });
    }
}

}

void cartons(album& art)
{
    art.draw("s_scatola_singola",
           [](canvas& c, int frame) {
               const canvas box = carton(emptied[frame], frame % 2 ? bark : sodden);
               c.draw(box, 1, c.height() - 1 - box.height());
               recede(c, 0.45);
               sink_in(c, 0);
           })
        .count(int(std::size(emptied)));
    art.draw("s_scatola_mucchio", heap);
}
