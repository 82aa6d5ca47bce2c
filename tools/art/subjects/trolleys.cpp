// Shopping trolleys. Hundreds of them stand around the mall, so they have gone dull, and grass has grown through many. Nobody is
// stopped by one. Whatever lay in them has been taken.

#include "album.h"
#include "clutter.h"
#include "overgrowth.h"
#include "shrubs.h"

namespace trolleys {

namespace {

// Cars have driven over them, so that one sees them from above, flat on the ground, and grass between the wires. `W` and `w` are
// wire in the light and in the shade, `h` and `H` the handle, `k` wheels.
constexpr std::string_view basket = R"(
hH................
hH.WWWWWWWWWWWWW..
hHWW..w..w..w..WW.
hH.Wwwwwwwwwwwwww.
hH.W..w..w..w...W.
hH.Wwwwwwwwwwwwww.
hHWW..w..w..w..WW.
hH.WWWWWWWWWWWWW..
hH................
)",
                           folded = R"(
..........WWWWW...
hhh.WWWWWWWw.w.WW.
HHhWw.w.wwWwwwwwW.
..HW.wwwwwwW.w.wW.
...WWw.w.w.WWWWW..
.....WWWWWWWw.....
..........kk......
)",
                           chassis = R"(
.kk..........kk...
.kkWWWWWWWWWWkk...
...Ww......w......
...Ww..WWWWWWWWhh.
...Ww......w..WHh.
.kkWWWWWWWWWWkkHh.
.kk..........kkhh.
)";

// Bright wire would be a scribble on the grass.
constexpr ramp old_wire = faded(faded(steel, rust, 0.25), earth, 0.2), rusty_wire = faded(rust, steel, 0.3);

canvas trolley(std::string_view how, const ramp& wire, const ramp& handle)
{
    return picture({{"W", wire[5]}, {"w", wire[3]}, {"h", handle[5]}, {"H", handle[3]}, {"k", gunmetal[2]}}, how);
}

// What is left of a bag: it caught on the rim, and the wind has torn it.
void torn_bag(canvas& c, int x, int y, const ramp& colours)
{
    c.polygon({{x + 0.0, y + 0.0}, {x + 7.0, y + 0.0}, {x + 6.0, y + 6.0}, {x + 4.0, y + 3.0}, {x + 2.0, y + 8.0}}, colours[4]);
    c.box(x, y, 7, 1, colours[5]);
    c.box(x + 3, y + 1, 1, 3, colours[3]);
}

void lie(canvas& c, const canvas& trolley, int x, int up = 1) { c.draw(trolley, x, c.height() - up - trolley.height()); }

void grow_through(canvas& c, int x, int high) { draw_tussock(c, {double(x), c.height() - 3.0}, 5, high, moss, 0.66); }

using state = std::function<void(canvas&)>;

const state abandoned[] = {
    [](canvas& c) { lie(c, trolley(basket, old_wire, crimson), 1); },
    [](canvas& c) { lie(c, trolley(folded, old_wire, blue), 1); },
    [](canvas& c) {  // plastic
        lie(c, trolley(basket, crimson, linen), 1);
    },
    [](canvas& c) {
        lie(c, trolley(basket, old_wire, brass), 1);
        torn_bag(c, 9, 10, linen);
    },
    [](canvas& c) { lie(c, trolley(chassis, old_wire, crimson), 1); },
    [](canvas& c) {
        lie(c, trolley(basket, rusty_wire, rust).turned(2), 1);
        for (const int x : {5, 9, 12})
            grow_through(c, x, x % 4 + 5);
    },
    [](canvas& c) { lie(c, trolley(folded, rusty_wire, gunmetal).mirrored(), 1); },
    [](canvas& c) {
        lie(c, trolley(basket, old_wire, blue).turned(2), 1);
        grow_through(c, 13, 6);
    },
    [](canvas& c) {
        lie(c, trolley(folded, brass, gunmetal), 1);
        torn_bag(c, 6, 11, wool);
    },
    [](canvas& c) { lie(c, trolley(chassis, rusty_wire, rust).mirrored(), 1); },
    [](canvas& c) {
        lie(c, trolley(folded, rust, bark), 1);
        grow_through(c, 6, 6);
    },
    [](canvas& c) { lie(c, trolley(basket, rusty_wire, crimson), 1); },
};

}

void draw(album& art)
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
            lie(c, trolley(basket, i == 1 ? rusty_wire : old_wire, crimson), i * 7, 1 + i % 2);
        recede(c, 0.3);
        sink_in(c, 4);
    });
}

}
