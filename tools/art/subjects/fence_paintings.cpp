// What people have left on the panels of concrete fences: pictures, words and orders. Their paint has faded.

#include "album.h"
#include "fence_growth.h"
#include "masonry.h"
#include "winter.h"

#include <array>

namespace fence_paintings {

namespace {

using namespace fencing;

constexpr int panel_width = 24, panel_height = 17;  // between posts

void sunflowers(canvas& c)
{
    struct flower {
        int x, y, size;
    };
    for (const flower f : {flower{6, 7, 5}, {18, 6, 4}, {12, 11, 3}}) {
        c.line(f.x, f.y, f.x, panel_height - 2, moss[5]);
        c.line(f.x, f.y + 5, f.x + 3, f.y + 4, birch[4]);
        c.disk(f.x + 0.5, f.y + 0.5, f.size, f.size, brass[4]);
        // Half a pixel up and left of the outer disk, which leaves a darker rim at the lower
        // right.
        c.disk(f.x, f.y, f.size - 1.5, f.size - 1.5, brass[5]);
        c.disk(f.x + 0.5, f.y + 0.5, f.size - 2, f.size - 2, rust[1]);
    }
}

void whale(canvas& c)
{
    c.disk(10, 9, 8, 4, blue[3]);
    c.disk(10, 8, 7, 3, blue[4]);
    c.box(5, 10, 10, 2, linen[4]);
    c.polygon({{17, 9}, {22, 4}, {21, 9}, {23, 11}}, blue[3]);
    c.set(5, 8, ink);
    for (const int x : {5, 9})
        c.line(7, 4, x, 2, lamp[5]);
}

void words(canvas& c)
{
    c.text(4, 3, "COME", linen[6]);
    c.text(5, 9, "BACK", linen[6]);
}

void stop(canvas& c)
{
    c.box(2, 4, 19, 9, crimson[3]);
    c.box(2, 4, 19, 1, crimson[4]);
    c.text(4, 6, "STOP", linen[6]);
    c.line(4, 13, 4, 14, rust[3]);
    c.line(18, 13, 18, 15, rust[3]);
}

void childs_drawing(canvas& c)
{
    c.frame(4, 8, 7, 6, linen[5]);
    c.line(4, 8, 7, 4, linen[5]);
    c.line(7, 4, 10, 8, linen[5]);
    c.disk(18, 5, 2.5, 2.5, brass[5]);
    for (const int x : {14, 18}) {
        c.set(x, 9, flesh[5]);
        c.line(x, 10, x, 13, x == 14 ? crimson[4] : blue[5]);
        c.line(x - 1, 11, x + 1, 11, x == 14 ? crimson[4] : blue[5]);
    }
}

void posters(canvas& c)
{
    for (const int i : {0, 1, 2}) {
        // The middle one hangs a pixel lower. The third is 5 px high instead of 8, so its line of
        // print falls on its last row.
        c.box(3 + i * 6, 4 + i % 2, 5, 8 - 3 * (i == 2), linen[4]);
        c.box(4 + i * 6, 5 + i % 2, 3, 2, i == 1 ? crimson[4] : blue[3]);
        c.box(4 + i * 6, 8 + i % 2, 3, 1, linen[2]);
    }
}

constexpr std::array paintings{sunflowers, whale, words, stop, childs_drawing, posters};
// In the concrete fence of fences.cpp these cells lie on panels 1 and 3; panel 0 has slipped there
// and panel 2 has lost a corner.
constexpr int whole_panels[] = {1, 5};  // the cells of a stretch in the middle of them

// Leaves that have climbed the wall cover it.
void draw_painting(canvas& c, int frame)
{
    // Frame 7 gives 7 % 2 = 1, so cell 5, and 7 / 2 = 3, so `stop`; the order of `paintings` thus
    // fixes the frame numbers.
    const int panel = whole_panels[std::size_t(frame) % std::size(whole_panels)];
    paintings[std::size_t(frame) / std::size(whole_panels)](c);
    canvas leaves(panel_width, foot + 1);
    // Grows the leaves for the part of the stretch that the picture covers, centred on its cell.
    // The last two numbers must match those of the concrete fence, or the gaps won't fit its
    // leaves.
    creepers(leaves, 0, panel_width, panel * cell - (panel_width - cell) / 2, 15, 36);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return c.filled(x, y) ? with_alpha(cast, 70) : clear; });
    // Row 0 of the picture is row foot - 17 of the fence, hence the shift. Leaves and scattered
    // specks cut holes in the paint.
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            c.set(x, y, leaves.filled(x, y + foot - panel_height) || speck(x, y, 81) < 0.06 ? clear : without_snow(c.get(x, y)));
}

}

// Six pictures on two panels make 12 frames; a higher frame would index past the end of
// `paintings`.
void draw(album& art) { art.draw("s_wall_painting", draw_painting).count(int(paintings.size() * std::size(whole_panels))); }

}
