// Shopping trolleys. Hundreds of them stand around the mall, so they have gone dull, and grass has grown through many. Nobody is
// stopped by one. Whatever lay in them has been taken.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "overgrowth.h"

namespace {

// `W` and `w` are wire in the light and in the shade, `d` the inside of the basket, `h` and `H` the handle, `k` wheels.
constexpr std::string_view standing = R"(
hhhh..............
HHHhWWWWWWWWWWWWWW
..HWddddddddddddWW
...WdddddddddddWW.
...WWWWWWWWWWWWWW.
...WddWddWddWddW..
...WddWddWddWddW..
...WwwWwwWwwWww...
...WddWddWddWd....
...Wwwwwwwwwww....
...w..............
...w.......ww.....
...Wwwwwwwwww.....
..kk.......kk.....
..kk.......kk.....
)";

// Bright wire would be a scribble on the grass.
constexpr ramp old_wire = faded(rust, steel, 0.3);

canvas trolley(const ramp& wire, const ramp& handle)
{
    return picture(
        {{"W", wire[4]}, {"w", wire[3]}, {"d", bark[1]}, {"h", handle[5]}, {"H", handle[3]}, {"k", gunmetal[2]}}, standing);
}

// What is left of a bag: it caught on the rim, and the wind has torn it.
void torn_bag(canvas& c, int x, int y, const ramp& colours)
{
    c.polygon({{x + 0.0, y + 0.0}, {x + 7.0, y + 0.0}, {x + 6.0, y + 6.0}, {x + 4.0, y + 3.0}, {x + 2.0, y + 8.0}}, colours[4]);
    c.box(x, y, 7, 1, colours[5]);
    c.box(x + 3, y + 1, 1, 3, colours[3]);
}

// Cars have driven over it. It is no higher than a step, as it stops nobody.
void lie(canvas& c, const canvas& trolley, int x)
{
    constexpr double flat = 0.55;
    const int high = int(trolley.height() * flat);
    for (int y = 0; y < high; ++y)
        c.draw(trolley.part(0, int(y / flat), trolley.width(), 1), x, c.height() - 1 - high + y);
}

// Only its upper part still looks out of the ground.
void sink(canvas& c, const canvas& trolley, int x, int depth)
{
    c.draw(trolley.part(0, 0, trolley.width(), trolley.height() - depth), x, c.height() - 1 - trolley.height() + depth);
}

using state = std::function<void(canvas&)>;

const state abandoned[] = {
    [](canvas& c) { lie(c, trolley(old_wire, crimson), 1); },
    [](canvas& c) { lie(c, trolley(old_wire, blue).turned(1), 2); },
    [](canvas& c) {  // plastic
        lie(c, trolley(crimson, linen), 1);
    },
    [](canvas& c) {
        lie(c, trolley(old_wire, brass), 1);
        torn_bag(c, 9, 10, linen);
    },
    [](canvas& c) {  // on its head
        lie(c, trolley(old_wire, crimson).turned(2), 1);
    },
    [](canvas& c) {  // a shrub has grown through it
        lie(c, trolley(bark, rust), 1);
        foliage(c, {{8, 11, 4.5, 3.5}, {13, 13, 4, 3}}, moss, 0.3, 0.95);
    },
    [](canvas& c) { lie(c, trolley(bark, gunmetal).turned(3), 2); },
    [](canvas& c) {  // it has sunk in with its front
        const canvas whole = trolley(old_wire, blue);
        for (int x = 0; x < whole.width(); ++x)
            c.draw(whole.part(x, 0, 1, whole.height()), x + 1, 7 + x / 3);
        c.each(0, 16, 20, 4, [&](int x, int y) { return y >= 19 || !c.filled(x, y) ? clear : earth[y == 16 ? 4 : 3]; });
    },
    [](canvas& c) {
        lie(c, trolley(brass, gunmetal), 1);
        torn_bag(c, 6, 10, wool);
    },
    [](canvas& c) { sink(c, trolley(old_wire, rust), 1, 6); },
    [](canvas& c) { sink(c, trolley(rust, bark).turned(1), 2, 8); },
    [](canvas& c) { sink(c, trolley(bark, crimson).turned(3), 3, 7); },
};

}

void trolleys(album& art)
{
    let_vanish(art.draw_each("s_carrello_spesa", abandoned,
                   [](canvas& c, const state& draw) {
                       draw(c);
                       recede(c, 0.27);
                       sink_in(c, c.random_whole(3, 8));
                   }),
        10);
    art.draw("s_carrelli_spesa", [](canvas& c, int) {
        for (int i = 4; i >= 0; --i)
            lie(c, trolley(i == 1 ? bark : old_wire, crimson), i * 7);
        recede(c, 0.3);
        sink_in(c, 4);
    });
}
