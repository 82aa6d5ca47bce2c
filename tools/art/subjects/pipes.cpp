// Pipes that run over the land, and the lids of what runs below it.

#include "album.h"
#include "ironwork.h"

namespace pipes {

namespace {

void manhole(canvas& c, bool open)
{
    c.disk(8, 8, 7.6, 7.2, steel[1]);
    c.disk(8, 8, 6.4, 6, open ? ink : steel[4]);
    if (open) {
        for (int y = 4; y < 13; y += 3)
            c.box(6, y, 4, 1, steel[4]);
        return;
    }
    // A stud is set only where its first pixel still has the tone of the lid, so the rim and the
    // ground around it stay bare. The disks have to be drawn before.
    for (int y = 3; y < 14; y += 3)
        for (int x = 3; x < 14; x += 3)
            if (c.get(x, y) == steel[4])
                c.box(x, y, 2, 1, steel[2]);
    c.box(4, 7, 2, 2, ink);
    c.box(10, 7, 2, 2, ink);
}

// All pieces meet at the same joint, 11 pixels above the bottom and around the middle, so that
// neighbours fit together.
void tube_piece(canvas& c, bool down, bool up, bool left, bool right)
{
    const int w = c.width(), h = c.height(), y = h - 11, x = w / 2 - 4;
    // With a width of 32, x is 12: a pipe to the left covers columns 0 to 19, one to the right 12
    // to 31, and both together the full width.
    if (left || right)
        c.tube(left ? 0 : x, y, left && right ? w : left ? x + 8 : w - x, 9, rust, 1, 5, false);
    if (up)
        c.tube(x, 0, 9, y + 4, rust, 1, 5);
    if (down)
        c.tube(x, y, 9, h - y, rust, 1, 5);
    // The collar comes last and hides the seams where the tubes overlap.
    c.box(x - 1, y - 1, 11, 2, steel[4]);
    c.box(x - 1, y + 8, 11, 2, steel[2]);
}

// A piece of a long pipe, which runs on in its neighbours.
void level_pipe(canvas& c, int state)
{
    const int w = c.width(), h = c.height(), top = h - 11;
    tube_piece(c, false, false, true, true);
    // Rust comes before the sleeve, the moss and the lagging, which therefore stay free of it.
    corrode(c, 0, top, w, 9, 0.2);
    switch (state) {
    case 1:  // it drips
        c.box(7, top + 4, 3, 2, ink);
        c.box(8, top + 6, 1, 4, rot[4]);
        c.disk(8.5, h - 1.5, 4, 1.2, rot[3]);
        break;
    case 2:  // patched with a sleeve
        c.tube(3, top - 1, 8, 11, steel, 2, 5, false);
        rivets(c, 3, top, 8, 9, steel);
        break;
    case 3:  // moss has settled on it
        // The noise depends on the column alone, so moss hangs down in strips. At 0.5 the limit is
        // 2, which fills the two uppermost rows.
        c.each(0, top - 1, w, 6,
            [&](int x, int y) { return y - top + 1 < 6 * hills(x, 0, 5, c.seed()) - 1 ? moss[y < top + 1 ? 4 : 3] : clear; });
        break;
    case 4:  // its lagging hangs down
        c.tube(18, top - 1, 12, 11, linen, 1, 4, false);
        c.polygon({{20, h - 3.0}, {28, h - 3.0}, {26, h - 0.0}, {23, h - 1.0}}, linen[2]);
        break;
    default: break;
    }
}

}

void draw(album& art)
{
    for (const std::string name : {"s_tombino_city_subway", "s_tombino_mw_bunker"})
        art.draw(name, [name](canvas& c, int) { manhole(c, name != "s_tombino_city_subway"); });
    // The flags go down, up, left, right; dx_giu sets the first and the last.
    const auto pipe = [&](const std::string& name, bool down, bool up, bool left, bool right) {
        art.draw("s_tubo_" + name, [=](canvas& c, int) { tube_piece(c, down, up, left, right); });
    };
    pipe("verticale1", true, true, false, false);
    art.draw("s_tubo_orizzontale1", level_pipe);
    pipe("dx_giu", true, false, false, true);
    pipe("dx_su", false, true, false, true);
    pipe("sx_giu", true, false, true, false);
    pipe("sx_su", false, true, true, false);
}

}
