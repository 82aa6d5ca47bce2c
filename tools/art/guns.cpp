/*
 * Paints the parts of a gun from the side, with the stock to the left and the muzzle to the right.
 * `bore` is the height of the barrel's axis, and the other parts are placed by their joint with
 * the gun. Most shapes are polygons shaded column by column, and round ones are rows or tubes that
 * are light above and dark below. Nothing is kept between calls, so the order in which a caller
 * draws parts decides which one lies in front.
 */
#include "guns.h"

// Fills the polygon on a canvas of its own and uses that as a mask. Light goes by each column's
// own top and bottom, so a sloping edge is lit along its whole length.
void plate(canvas& c, const std::vector<spot>& corners, const ramp& colours, int dark, int light)
{
    canvas shape(c.width(), c.height());
    shape.polygon(corners, white);
    for (int x = 0; x < c.width(); ++x) {
        int top = 0, bottom = c.height() - 1;
        // In a column without the shape, `top` runs to the height of the canvas and stays below
        // `bottom`, so the painting loop does nothing.
        while (top < c.height() && !shape.filled(x, top))
            ++top;
        while (bottom > top && !shape.filled(x, bottom))
            --bottom;
        for (int y = top; y <= bottom; ++y) {
            // A hollow between the upper and lower edge stays unpainted.
            if (!shape.filled(x, y))
                continue;
            const double down = bottom > top ? double(y - top) / (bottom - top) : 0;
            // With `dark` 1 and `light` 5 a column goes 5, 4, 3 and 1 from top to bottom. A single
            // pixel counts as top.
            c.set(x, y, colours[y == top ? light : y == bottom ? dark : down < 0.45 ? light - 1 : std::max(dark, light - 2)]);
        }
    }
}

// The column at `to` is left out. With `bore` at 20 and a thickness of 3, the rows are 19 to 21.
void barrel(canvas& c, double from, double to, double bore, int thickness, const ramp& colours)
{
    const int top = int(bore - thickness / 2.0 + 0.5);
    for (int i = 0; i < thickness; ++i)
        c.box(int(from), top + i, int(to) - int(from), 1, colours[i == 0 ? 5 : i == thickness - 1 ? 2 : 3]);
}

void draw_stock(canvas& c, stock_kind kind, double x, double bore, double length, const ramp& colours)
{
    // Stocks run to the left from `x`, the rear of the receiver, except for the folded one.
    const double end = x - length;
    switch (kind) {
    case stock_kind::none: return;
    case stock_kind::solid:
        plate(c, {{x, bore - 3}, {x, bore + 4}, {end + 2, bore + 9}, {end, bore + 8}, {end, bore - 1}, {end + 4, bore - 2}},
            colours);
        c.box(int(end), int(bore - 1), 1, 9, colours[1]);
        break;
    case stock_kind::classic:  // runs on under the barrel: the grip is part of it
        plate(c,
            {{x + 6, bore}, {x + 6, bore + 4}, {x - 4, bore + 7}, {x - 7, bore + 6}, {end + 2, bore + 10}, {end, bore + 9},
                {end, bore + 1}, {x - 6, bore + 1.5}},
            colours);
        // The butt plate is of metal, whatever ramp the stock has.
        c.box(int(end), int(bore + 1), 1, 9, gunmetal[3]);
        break;
    case stock_kind::thumbhole:
        plate(c,
            {{x + 3, bore - 2}, {x + 3, bore + 4}, {x - 3, bore + 11}, {x - 7, bore + 10}, {x - 8, bore + 8}, {end + 2, bore + 9},
                {end, bore + 8}, {end, bore - 1}},
            colours);
        // The opening comes after the plate, which would fill it again. Five overlapping boxes
        // sink by a pixel every second step, under a dark upper rim.
        for (int i = 0; i < 5; ++i) {
            c.box(int(x) - 8 + i, int(bore) + 3 + i / 2, 2, 3, clear);
            c.box(int(x) - 8 + i, int(bore) + 3, 1, 1, colours[1]);
        }
        break;
    case stock_kind::skeleton:
        c.line(x, bore - 1, end, bore - 1, colours[5], 2);
        c.line(x, bore + 4, end + 2, bore + 7, colours[3], 2);
        c.line(end, bore - 1, end, bore + 8, colours[4], 2);
        c.line(x - length * 0.5, bore, x - length * 0.5, bore + 5, colours[3], 2);
        break;
    case stock_kind::folded:  // a wire that lies forward over the receiver
        c.box(int(x) - 2, int(bore) - 4, 2, 6, colours[4]);
        // Ends just where the front upright begins: with a length of 10 it covers x - 2 to x + 18,
        // and the upright starts at x + 19.
        c.box(int(x) - 2, int(bore) - 5, int(length) + 11, 1, colours[5]);
        c.box(int(x + length) + 9, int(bore) - 5, 2, 9, colours[4]);
        break;
    case stock_kind::telescopic:
        // The tube goes in first and reaches a little behind the front of the plate, which hides
        // its end.
        barrel(c, x - length * 0.55, x, bore, 4, gunmetal);
        plate(c,
            {{x - length * 0.5, bore - 3}, {x - length * 0.4, bore + 3}, {end + 3, bore + 9}, {end, bore + 8}, {end, bore - 2}},
            colours);
        c.box(int(x - length * 0.65), int(bore + 1), 3, 1, colours[1]);
        break;
    }
}

void draw_magazine(canvas& c, magazine_kind kind, double x, double y, double length, const ramp& colours)
{
    switch (kind) {
    case magazine_kind::none: return;
    case magazine_kind::curved:
    case magazine_kind::straight:
    case magazine_kind::tall:
    case magazine_kind::slim: {
        const bool narrow = kind == magazine_kind::tall || kind == magazine_kind::slim;
        const int width = narrow ? 5 : 7;
        const double curve = kind == magazine_kind::curved ? 6
            : kind == magazine_kind::slim                  ? 4
            : kind == magazine_kind::straight              ? 1.5
                                                           : 0.8;
        for (int i = 0; i < int(length); ++i) {
            // The square keeps the upper part nearly straight and bends the lower part forward.
            // With a curve of 6 and a length of 20, row 10 is 1.5 px further on and the last row
            // 5.4.
            const double t = i / length;
            const int left = int(x - width / 2.0 + curve * t * t + 0.5);
            c.box(left, int(y) + i, width, 1, colours[3]);
            c.box(left, int(y) + i, 1, 1, colours[5]);
            c.box(left + 1, int(y) + i, 1, 1, colours[4]);
            c.box(left + width - 2, int(y) + i, 2, 1, colours[2]);
            // Ribs, for which the narrow kinds have no room.
            if (width > 5 && i % 4 == 2)
                c.box(left + 3, int(y) + i, 2, 1, colours[2]);
            // The last row is painted over once more as a dark floor.
            if (i + 1 == int(length))
                c.box(left, int(y) + i, width, 1, colours[1]);
        }
        break;
    }
    case magazine_kind::deep:  // in a square well
        // The magazine goes first, so that the well covers its upper rows.
        draw_magazine(c, magazine_kind::straight, x, y, length, colours);
        plate(c, {{x - 6, y - 1}, {x + 5, y - 1}, {x + 5, y + 4}, {x - 6, y + 4}}, colours);
        break;
    case magazine_kind::swept:  // behind a deep belly that runs back to the grip
        draw_magazine(c, magazine_kind::tall, x + 2, y, length, colours);
        plate(c, {{x - 11, y - 1}, {x + 11, y - 1}, {x + 7, y + 6}, {x - 2, y + 6}}, colours);
        break;
    case magazine_kind::drum:
        // The length has no effect on a drum. The lighter disk sits half a pixel up and left,
        // which leaves a broader dark rim at the lower right.
        c.disk(x, y + 5, 6.5, 6, colours[2]);
        c.disk(x - 0.5, y + 4.5, 5, 4.6, colours[4]);
        c.disk(x, y + 5, 2, 2, colours[2]);
        break;
    case magazine_kind::box: plate(c, {{x - 5, y}, {x + 5, y}, {x + 5, y + length}, {x - 5, y + length}}, colours); break;
    case magazine_kind::helical:
        // This one lies along the barrel, so its length runs to the right.
        c.tube(int(x) - 3, int(y), int(length) + 8, 5, colours, 2, 5, false);
        for (int i = 0; i < int(length) + 6; i += 4)
            c.box(int(x) - 2 + i, int(y), 1, 5, colours[2]);
        break;
    }
}

void draw_grip(canvas& c, double x, double y, const ramp& colours)
{
    // The foot lies further left than the top, so the grip slants back.
    plate(c, {{x - 2, y}, {x + 3, y}, {x + 1, y + 8}, {x - 4, y + 8}, {x - 5, y + 7}}, colours);
    c.line(x + 4, y + 3, x + 8, y + 3, gunmetal[2]);
    c.line(x + 8, y, x + 8, y + 3, gunmetal[2]);  // the trigger guard
    c.box(int(x) + 5, int(y), 1, 2, gunmetal[4]);
}

void draw_handguard(canvas& c, double from, double to, double bore, const ramp& colours, bool rails)
{
    plate(c, {{from, bore - 2}, {to, bore - 2}, {to, bore + 3}, {from, bore + 4}}, colours);
    if (rails)
        for (double x = from + 1; x < to - 1; x += 2) {
            // Teeth on every second pixel, one row above the plate, break its upper outline.
            c.box(int(x), int(bore) - 3, 1, 1, colours[4]);
            c.box(int(x), int(bore) + 3, 1, 1, colours[1]);
        }
    else
        for (double x = from + 3; x < to - 2; x += 4)
            c.box(int(x), int(bore), 2, 1, colours[2]);
}

void draw_scope(canvas& c, double x, double y, double length, const ramp& colours)
{
    const int left = int(x - length / 2), right = int(x + length / 2);
    // The mounts fill the two rows between the tube and `y`, the height on which the scope stands.
    c.box(int(x) - 3, int(y) - 2, 2, 2, colours[2]);
    c.box(int(x) + 2, int(y) - 2, 2, 2, colours[2]);
    barrel(c, left, right, y - 3.5, 3, colours);
    // Both ends are thicker but share the tube's axis, so they stand out by a pixel above and
    // below.
    barrel(c, left, left + 4, y - 3.5, 5, colours);
    barrel(c, right - 5, right, y - 3.5, 5, colours);
    c.box(right - 1, int(y) - 5, 1, 3, lamp[5]);
    c.box(int(x) - 1, int(y) - 6, 3, 1, colours[4]);
}

void draw_silencer(canvas& c, double x, double bore, double length, int thickness, const ramp& ring, const ramp& colours)
{
    const int left = int(x), end = int(x + length), top = int(bore - thickness / 2.0 + 0.5);
    c.tube(left, top, end - left, thickness, colours, 1, 5, false);
    c.tube(left + 2, top, 4, thickness, ring, 3, 5, false);
    // The last column is laid anew as a muzzle: at a thickness of 6, the 4 middle rows turn bright
    // and then the inner 2 dark. At 4 or less no dark opening is left.
    c.box(end - 1, top, 1, thickness, clear);
    c.box(end - 1, top + 1, 1, thickness - 2, colours[5]);
    c.box(end - 1, top + 2, 1, thickness - 4, colours[0]);
}
