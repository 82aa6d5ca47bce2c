/*
 * Builds furniture from flat boxes of ramp colours, later boxes covering earlier ones. The pieces
 * that fill a canvas measure from its width and height, keep the body one pixel away from the
 * border and call outline() last, after every detail. shelf(), table() and cupboard() draw the
 * body first and then what their enum asks for, through place_goods(), lay_table() or a switch.
 * Variety comes from speck() with positions and the canvas seed, so the same size and seed give
 * the same piece again.
 */
#include "joinery.h"

// The top takes rows 1 to `depth`, the front the rest down to the last row but one, and the dark
// row between them is the shadow under the lid. There is no outline() here, because callers such
// as cupboard() still add details.
void crate(canvas& c, int depth, const ramp& colours)
{
    const int w = c.width() - 2, h = c.height() - 2;
    c.box(1, 1, w, depth, colours[5]);
    c.box(1, 1, w, 1, colours[6]);
    c.box(1, depth, w, 1, colours[4]);
    side_box(c, 1, depth + 1, w, h - depth, colours);
    c.box(1, depth + 1, w, 1, colours[1]);
}

void clasps(canvas& c, int y, std::initializer_list<int> places, rgba colour)
{
    for (const int x : places)
        c.box(x, y, 2, 3, colour);
}

void emptied_crate(canvas& c, int x, int foot, int width, int lid, int depth, int height, const ramp& colours)
{
    // Everything is stacked upwards from `foot`: with foot 40, height 12, depth 6 and lid 5 the
    // front starts at row 28, the inside at 22 and the lid at 17. Unlike crate() it keeps no
    // margin of its own.
    const int front = foot - height, hinge = front - depth;
    c.box(x, hinge - lid, width, lid, colours[2]);
    c.box(x, hinge - lid, width, 1, colours[5]);
    c.box(x, hinge, width, depth, ink);
    c.box(x, hinge, 1, depth, colours[4]);
    c.box(x + width - 1, hinge, 1, depth, colours[3]);
    side_box(c, x, front, width, height, colours);
    c.box(x, front, width, 1, colours[5]);
}

namespace {

const ramp& cover(double pick)
{
    constexpr const ramp* covers[] = {&crimson, &moss, &blue, &brass, &linen, &leather};
    // A pick of 0.5 gives index 3, brass. The clamp keeps a pick of exactly 1 from reading past
    // the last entry.
    return *covers[std::clamp(int(pick * 6), 0, 5)];
}

// One thing on a shelf, standing on `foot`; answers how wide it is.
int place_goods(canvas& c, int x, int foot, on_shelf what)
{
    // Swapped coordinates and another seed make `size` independent of `pick`. The number returned
    // is how far shelf() moves on, gap included, so it must stay above 0 in every case or the loop
    // there would never end.
    const double pick = speck(x, foot, c.seed()), size = speck(foot, x, c.seed() + 1);
    const ramp& colours = cover(pick);
    if (size < 0.18)
        return 3;
    switch (what) {
    // Books are 2 px wide and touch each other. The step follows from whether x is odd, so it
    // stays the same along a row of books and changes after the 3 px gap above.
    case on_shelf::books: c.box(x, foot - 5 - int(size * 2), 2, 5 + int(size * 2), colours[3 + x % 2]); return 2;
    case on_shelf::food:
        c.box(x, foot - 4 - int(size * 2), 3, 4 + int(size * 2), colours[4]);
        c.box(x, foot - 3, 3, 1, linen[5]);
        return 4;
    case on_shelf::last_books:
    case on_shelf::last_food: {  // toppled, and hardly one on a board
        // Only sizes from 0.6 up leave something here; below that 9 px stay bare. The 18 px after
        // a toppled thing keep the board nearly empty.
        if (size < 0.6)
            return 9;
        const int length = what == on_shelf::last_books ? 6 : 4;
        c.box(x, foot - 2, length, 2, colours[2]);
        c.box(x, foot - 2, length, 1, colours[3]);
        return 18;
    }
    case on_shelf::boxes:
        c.box(x, foot - 6, 6, 6, khaki[4]);
        c.box(x, foot - 6, 6, 2, khaki[5]);
        c.box(x + 2, foot - 6, 2, 4, khaki[3]);
        return 7;
    case on_shelf::bottles: {
        const ramp& glass = size < 0.5 ? moss : size < 0.75 ? brass : lamp;
        c.box(x, foot - 4, 2, 4, glass[4]);
        c.box(x, foot - 6, 1, 2, glass[3]);
        c.box(x, foot - 3, 2, 1, linen[5]);
        return 3;
    }
    case on_shelf::shoes:
        c.box(x, foot - 2, 4, 2, colours[3]);
        c.box(x, foot - 3, 2, 1, colours[4]);
        return 5;
    case on_shelf::guns:
        c.box(x, foot - 3, 9, 1, gunmetal[5]);
        c.box(x, foot - 2, 3, 2, wood[3]);
        c.box(x + 4, foot - 2, 1, 2, gunmetal[4]);
        return 11;
    case on_shelf::medicine:
        c.box(x, foot - 4, 4, 4, linen[5]);
        c.box(x + 1, foot - 3, 2, 1, size < 0.6 ? crimson[4] : lamp[4]);
        return 5;
    case on_shelf::tools:
        c.box(x, foot - 5, 1, 5, size < 0.5 ? wood[4] : crimson[4]);
        // The head is centred on its handle, which is one pixel wide. At x = 3, the first place on
        // a board, it isn't moved left, so that it stays off the frame.
        c.box(x - (x > 3), foot - 6, 3, 2, steel[5]);
        return 4;
    case on_shelf::bread:
        c.box(x, foot - 3, 5, 3, wood[4]);
        c.box(x, foot - 3, 5, 1, wood[6]);
        return 6;
    case on_shelf::meat:
        c.box(x, foot - 3, 4, 3, flesh[3]);
        c.box(x, foot - 3, 3, 1, flesh[5]);
        return 5;
    case on_shelf::nothing: break;
    }
    return 4;
}

void draw_legs(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    c.box(3, h - 8, w - 6, 6, mix(colours[1], ink, 0.5));  // nobody can walk under it
    for (const int x : {2, w - 5}) {
        c.box(x, h - 8, 3, 6, colours[2]);
        c.box(x, h - 8, 1, 6, colours[4]);
    }
}

void draw_panels(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    side_box(c, 1, h - 9, w - 2, 7, colours);
    c.box(1, h - 9, w - 2, 1, colours[1]);
    for (int x = 4; x + 9 < w; x += 11) {
        c.box(x, h - 7, 8, 4, colours[2]);
        c.box(x + 1, h - 6, 7, 3, colours[3]);
    }
}

// `top` and `foot` are the rows at which the board begins and things stand.
void lay_table(canvas& c, on_table what, int top, int foot)
{
    const int w = c.width();
    // Things lie about as people left them: here close together, there a gap.
    const auto again = [&](int step, auto draw) {
        // `step` has to leave room for the thing and for a shift of one pixel. At w = 32 and step
        // 8 the places are 3, 11 and 19. Tables narrower than 24 px skip no place, since they
        // could easily end up bare. The y handed on is the lowest row of the thing, up to 2 px
        // further back than the front of the board.
        for (int x = 3; x + step < w; x += step)
            if (w < 24 || speck(x, 1, c.seed()) > 0.16)
                draw(x + int(speck(x, 2, c.seed()) * 2), foot - 1 - int(speck(x, 3, c.seed()) * 3));
    };
    switch (what) {
    case on_table::nothing: break;
    case on_table::papers:
        again(8, [&](int x, int y) {
            c.box(x, y - 3, 5, 4, linen[6]);
            c.box(x + 1, y - 2, 3, 1, linen[3]);
        });
        break;
    case on_table::computer:
        // The screen rises 7 rows above the board. With the measures of table() it stays off the
        // top row of the canvas from a height of 25 px on.
        c.box(w / 2 - 5, top - 7, 11, 9, steel[4]);
        c.box(w / 2 - 4, top - 6, 9, 6, lamp[3]);
        c.box(w / 2 - 3, top - 5, 4, 1, lamp[6]);
        c.box(w / 2 - 4, top + 4, 9, 2, steel[2]);
        break;
    case on_table::robbed_till:  // a dead display, and the drawer pulled out
        c.box(w / 2 - 5, top - 4, 10, 7, steel[3]);
        c.box(w / 2 - 5, top - 4, 10, 1, steel[4]);
        c.box(w / 2 - 3, top - 3, 6, 3, ink);
        c.line(w / 2 - 2, top - 1, w / 2, top - 3, steel[4]);
        c.box(w / 2 - 5, top + 3, 11, 5, steel[4]);
        c.box(w / 2 - 4, top + 3, 9, 4, ink);
        break;
    case on_table::meal:
        again(9, [&](int x, int y) {
            c.disk(x + 3, y - 1, 3, 2, linen[6]);
            c.box(x + 2, y - 2, 2, 1, rust[4]);
        });
        break;
    case on_table::tools:
        again(9, [&](int x, int y) {
            c.box(x, y - 1, 6, 1, steel[5]);
            c.box(x, y - 2, 2, 3, crimson[4]);
        });
        break;
    case on_table::bottles:
        again(6, [&](int x, int y) {
            const double pick = speck(x, 4, c.seed());
            // One pick decides everything: below 0.2 a glass with brass, below 0.35 with crimson,
            // and above that a bottle whose colour depends on the same number. The return ends
            // this one thing, not the row.
            if (pick < 0.35) {  // a glass, half full
                c.box(x, y - 2, 3, 3, lamp[5]);
                c.box(x, y - 1, 3, 2, pick < 0.2 ? brass[5] : crimson[4]);
                return;
            }
            const ramp& glass = pick < 0.6 ? moss : pick < 0.8 ? rust : lamp;
            c.box(x, y - 4, 3, 5, glass[3]);
            c.box(x, y - 4, 1, 5, glass[5]);
            c.box(x + 1, y - 6, 1, 2, glass[4]);
            c.box(x, y - 2, 3, 1, linen[5]);
        });
        break;
    case on_table::cloth: again(8, [&](int x, int y) { c.box(x, y - 2, 6, 3, cover(speck(x, 0, c.seed()))[4]); }); break;
    case on_table::weapons:
        again(15, [&](int x, int y) {
            const bool pistol = speck(x, 4, c.seed()) < 0.3;
            c.box(x, y - 2, pistol ? 7 : 12, 1, gunmetal[5]);
            c.box(x, y - 1, pistol ? 7 : 12, 1, gunmetal[2]);
            c.box(x, y - 1, pistol ? 2 : 4, 2, wood[3]);
            // `pistol` counts as 1 in the sum, so its magazine is one row high and that of a long
            // gun two.
            c.box(x + 6, y - 1, 2, 2 - pistol, gunmetal[1]);
        });
        break;
    case on_table::medicine:
        again(7, [&](int x, int y) {
            c.box(x, y - 3, 5, 4, linen[6]);
            c.box(x + 2, y - 3, 1, 3, crimson[4]);
            c.box(x + 1, y - 2, 3, 1, crimson[4]);
        });
        break;
    case on_table::plants:
        again(6, [&](int x, int y) {
            c.box(x, y, 4, 1, rust[3]);
            c.disk(x + 2, y - 3, 2.4, 3, moss[4 + x % 2]);
        });
        break;
    }
}

// The inside of a piece of furniture, in the shade of the board above it.
void hollow(canvas& c, int x, int y, int width, int height, const ramp& colours)
{
    c.box(x, y, width, height, colours[0]);
    c.box(x, y, width, 2, ink);
}

// Every second drawer is gone.
void draw_drawers(canvas& c, const ramp& colours, int top, int bottom)
{
    const int w = c.width();
    bool is_gone = speck(0, 0, c.seed()) >= 0.5;
    // The switch between gone and present sits in the loop header, so that `continue` doesn't skip
    // it. A cupboard 32 px high passes 8 and 29 and gets drawers at rows 8, 14 and 20; the next
    // would not fit.
    for (int y = top; y + 4 < bottom; y += 6, is_gone = !is_gone) {
        if (is_gone) {
            hollow(c, 3, y, w - 6, 5, colours);
            continue;
        }
        c.frame(3, y, w - 6, 5, colours[2]);
        c.box(w / 2 - 1, y + 2, 3, 1, brass[5]);
    }
}

}

void shelf(canvas& c, const ramp& frame, on_shelf what)
{
    const int w = c.width(), h = c.height();
    side_box(c, 1, 2, w - 2, h - 4, frame);
    c.box(1, 1, w - 2, 2, frame[5]);
    c.box(2, 4, w - 4, h - 7, frame[1]);
    // `widest` keeps a thing from starting where it would run into the right post. It has to grow
    // with the widths that place_goods() draws.
    const int boards = std::max(2, (h - 6) / 9), widest = what == on_shelf::guns ? 9 : what == on_shelf::boxes ? 6 : 5;
    for (int i = 1; i <= boards; ++i) {
        // Multiplying before dividing keeps rounding from adding up, so the last board is at h - 4
        // whatever the height. At h = 42 there are four, at rows 11, 20, 29 and 38.
        const int y = 3 + i * (h - 7) / boards;
        if (what != on_shelf::nothing)
            for (int x = 3; x + widest <= w - 3;)
                x += place_goods(c, x, y, what);
        c.box(2, y, w - 4, 1, frame[5]);
    }
    // The post comes after the goods: a toppled book is 6 px long, one more than `widest` allows
    // for, and may reach into this column.
    c.box(w - 3, 3, 1, h - 6, frame[2]);
    c.outline();
}

void table(canvas& c, const ramp& colours, on_table what, bool legs)
{
    // The front below the board needs 9 rows, margin included, and the board takes a third of the
    // height but never less than 8. At h = 30 it is 10 rows deep and begins at row 11.
    const int w = c.width(), h = c.height(), deep = std::max(8, h / 3), top = h - deep - 9;
    legs ? draw_legs(c, colours) : draw_panels(c, colours);
    c.box(1, top, w - 2, deep, colours[5]);
    c.box(1, top, w - 2, 1, colours[6]);
    // Dashes of 5 px start at least 9 px apart, so they never join into a line. The limit of w - 7
    // keeps the last one off the right edge.
    for (int y = top + 2; y < top + deep - 1; y += 3)  // the grain
        for (int x = 2 + int(speck(0, y, c.seed()) * 9); x < w - 7; x += 9 + int(speck(x, y, c.seed()) * 12))
            c.box(x, y, 5, 1, mix(colours[5], colours[4], 0.6));
    c.box(1, top + deep - 1, w - 2, 2, colours[3]);
    // Things stand one row behind the front edge, and they are drawn after the grain so that it
    // doesn't run across them.
    lay_table(c, what, top, top + deep - 2);
    c.outline();
}

void cupboard(canvas& c, const ramp& colours, front_kind what)
{
    const int w = c.width(), h = c.height();
    // The lid takes rows 1 to 5 and its shadow row 6, so the details of the front begin at row 8.
    crate(c, 5, colours);
    const int top = 8, bottom = h - 3;
    switch (what) {
    case front_kind::emptied_arms: {  // steel corners, a white sign, no lid
        const bool rounds = speck(0, 0, c.seed()) < 0.5;
        const canvas mark =
            picture({{"w", linen[6]}}, rounds ? ".w.w.w\n.w.w.w\nwwwwww\nwwwwww" : ".....w.\nwwwwwww\nwww.w..\nw..w...");
        c.draw(mark, (w - mark.width()) / 2, (top + bottom - mark.height()) / 2);
        for (const int x : {1, w - 4})
            for (const int y : {top - 1, bottom - 2})
                c.box(x, y, 3, 3, steel[x == 1 ? 5 : 3]);
        // This darkens the lid that crate() has drawn, but leaves its rim in row 1 and at both
        // sides.
        c.box(2, 2, w - 4, 5, ink);
        break;
    }
    case front_kind::carton:
        c.box(3, top + 2, w - 7, 5, linen[6]);
        c.box(4, top + 3, 3, 1, ink);
        c.box(4, top + 5, w - 10, 1, linen[3]);
        c.box(1, top - 2, w - 2, 1, colours[2]);
        break;
    case front_kind::waste:
        c.draw(picture({{"w", linen[6]}}, "..www...\n.w...w..\nw...wwww\nw....ww.\nww...w..\n.w..w...\n..ww...."), w / 2 - 4,
            (top + bottom) / 2 - 4);
        break;
    case front_kind::drawers_gone: draw_drawers(c, colours, top, bottom); break;
    case front_kind::doors:
        c.box(w / 2, top, 1, bottom - top, colours[1]);
        c.box(w / 2 - 2, h * 3 / 5, 1, 3, brass[5]);
        c.box(w / 2 + 2, h * 3 / 5, 1, 3, brass[5]);
        break;
    case front_kind::door_gone:  // one of two, and the inside is bare
        hollow(c, w / 2, top, w / 2 - 2, bottom - top, colours);
        for (int y = top + 8; y < bottom - 1; y += 9)
            c.box(w / 2, y, w / 2 - 2, 1, colours[3]);
        for (const int y : {top + 1, bottom - 4})  // its hinges
            c.box(w - 3, y, 1, 2, brass[3]);
        c.box(w / 2 - 2, h * 3 / 5, 1, 3, brass[5]);
        break;
    case front_kind::glass:
        c.box(3, top, w - 6, bottom - top - 1, lamp[1]);
        c.line(4, bottom - 4, w - 6, top + 1, lamp[3]);
        c.box(w / 2, top, 1, bottom - top, colours[3]);
        break;
    // Both have the same bare boards, 9 rows apart. Fallen books only add a flat stack on each
    // board, in a cover colour picked by the row.
    case front_kind::empty:
    case front_kind::fallen_books:
        c.box(3, top, w - 6, bottom - top - 1, colours[0]);
        for (int y = top + 8; y < bottom; y += 9) {
            if (what == front_kind::fallen_books)
                c.box(4, y - 2, w - 9, 2, cover(speck(0, y, c.seed()))[2]);
            c.box(3, y, w - 6, 1, colours[4]);
        }
        break;
    case front_kind::sink:
        c.box(4, 2, w - 8, 3, steel[2]);
        // The tap begins in row 0, the free border, so that it stands out above the top.
        c.box(w / 2, 0, 1, 3, steel[6]);
        c.box(w / 2, top, 1, bottom - top, colours[1]);
        break;
    }
    c.outline();
}

// Columns are fixed, from 4 to 11, and only the height follows the canvas; the back needs 19 rows
// above the lower edge. `way` is where the sitter looks: facing down, the back is drawn first and
// the seat covers its foot; facing up, it is drawn last and hides part of the seat.
void chair(canvas& c, const ramp& colours, facing way)
{
    const int h = c.height();
    for (const int x : {4, 11})
        c.box(x, h - 7, 1, 6, colours[2]);
    const auto back = [&](int x, int y, int width, int height) {
        c.box(x, y, width, height, colours[4]);
        c.box(x, y, width, 1, colours[6]);
        c.box(x + width - 1, y, 1, height, colours[2]);
    };
    if (way == facing::down)
        back(4, h - 19, 8, 10);
    c.box(4, h - 12, 8, 5, colours[5]);
    c.box(4, h - 7, 8, 1, colours[3]);
    if (way == facing::up)
        back(4, h - 14, 8, 11);
    if (way == facing::left)
        back(10, h - 19, 2, 13);
    if (way == facing::right)
        back(4, h - 19, 2, 13);
    c.outline();
}

void sofa(canvas& c, const ramp& colours, facing way)
{
    const int w = c.width(), h = c.height();
    // Takes one step lighter for the upper edge and two darker for the lower one, so `step` must
    // be at least 2.
    const auto cushion = [&](int x, int y, int width, int height, int step) {
        c.box(x, y, width, height, colours[step]);
        c.box(x, y, width, 1, colours[step + 1]);
        c.box(x, y + height - 1, width, 1, colours[step - 2]);
    };
    if (way == facing::up) {
        cushion(1, h - 16, w - 2, 14, 3);
    } else if (way == facing::down) {
        cushion(1, h - 20, w - 2, 10, 4);
        // At w = 40 the cushions are 12, 12 and 8 px wide. The limit of w - 6 keeps the last one
        // at 3 px or more, and the arms are drawn afterwards over the ends of the back.
        for (int x = 4; x < w - 6; x += 12)
            cushion(x, h - 12, std::min(12, w - 4 - x), 6, 5);
        cushion(1, h - 14, 3, 11, 3);
        cushion(w - 4, h - 14, 3, 11, 3);
        c.box(4, h - 6, w - 8, 3, colours[2]);
        for (const int x : {2, w - 4})
            c.box(x, h - 3, 2, 2, wood[2]);
    } else {
        // The back stands on the side away from where one looks, and the seat fills the columns
        // next to it.
        const bool right = way == facing::right;
        cushion(right ? 1 : w - 6, h - 20, 5, 18, 4);
        cushion(right ? 6 : 2, h - 12, w - 8, 7, 5);
        c.box(right ? 6 : 2, h - 5, w - 8, 3, colours[2]);
    }
    c.outline();
}

void bed(canvas& c, const ramp& frame, const ramp& blanket, facing way, bool occupied)
{
    const int w = c.width(), h = c.height();
    if (way == facing::left || way == facing::right) {
        // Drawn once with the head at the left, which is the bed that faces right. For the other
        // way the finished picture is mirrored, so coordinates here never depend on `way`.
        canvas drawn(w, h);
        drawn.box(1, h - 17, w - 2, 12, linen[4]);
        drawn.box(4, h - 15, 4, 8, linen[6]);
        drawn.box(9, h - 17, w - 11, 14, blanket[3]);
        drawn.box(9, h - 17, w - 11, 4, blanket[4]);
        drawn.box(9, h - 17, 2, 12, blanket[5]);
        drawn.line(14, h - 11, 18, h - 8, blanket[2]);
        drawn.box(1, h - 5, w - 2, 2, frame[2]);
        drawn.box(10, h - 5, w - 14, 2, blanket[2]);  // it hangs over the side
        // Head and foot boards: both fronts end in the same row, h - 2, and the light upper face
        // starts higher by `height`, so the head is 3 px taller than the foot.
        for (const auto& [x, height] : {std::pair{1, 8}, {w - 3, 5}}) {
            drawn.box(x, h - 13 - height, 2, 12, frame[5]);
            drawn.box(x, h - 1 - height, 2, height, frame[3]);
        }
        c.draw(drawn, 0, 0, way == facing::left);
    } else {
        // As long as a person and a hand more, whatever room the sprite has.
        const int x = w / 2 - 7, head = h - 24;
        c.box(x, head - 3, 14, 4, frame[3]);
        c.box(x, head - 3, 14, 1, frame[5]);
        c.box(x, head + 1, 14, 18, linen[4]);
        c.box(x + 2, head + 2, 10, 4, linen[6]);
        c.box(x, head + 8, 14, 11, blanket[3]);
        c.box(x, head + 8, 14, 2, blanket[5]);
        c.box(x, head + 10, 4, 9, blanket[4]);
        c.line(x + 6, head + 12, x + 11, head + 15, blanket[2]);
        // The sleeper comes after the blanket, as the body is a bulge shaded in the blanket's own
        // colours, and before the footboard, which may cover its lower end.
        if (occupied) {
            c.disk(w / 2.0, head + 5, 3, 3, skin[4]);
            c.box(w / 2 - 3, head + 2, 6, 2, linen[5]);
            c.ball(w / 2.0, head + 13, 4.5, 5.5, blanket, 0.4, 0.85);
        }
        c.box(x, way == facing::up ? h - 8 : h - 5, 14, way == facing::up ? 7 : 4, frame[2]);
        c.box(x, way == facing::up ? h - 8 : h - 5, 14, 1, frame[5]);
    }
    c.outline();
}
