/*
 * Draws worn markings for a paved square: a hopscotch, one end of a basketball court and a zebra
 * crossing. Each is drawn crisp on a small canvas of its own, and `lay_worn` then thins it while
 * putting it in its place on the large one.
 */
#include "square_paint.h"

#include <string>

namespace {

// The rain hasn't washed all of it away. `strength` is the alpha of what is left.
void lay_worn(canvas& square, int x, int y, const canvas& drawing, int strength)
{
    paint_part(square, x, y, drawing.width(), drawing.height(), [&](canvas& part) {
        part.each(0, 0, part.width(), part.height(), [&](int i, int j) {
            const rgba colour = drawing.get(i, j);
            // Noise picks patches that keep less than half: at a strength of 140, an opaque pixel
            // there ends with an alpha of 63.
            const double left = hills(i, j, 11, part.seed()) < 0.3 ? 0.45 : 1;
            return with_alpha(colour, int(strength * left * colour.a / 255));
        });
    });
}

canvas hopscotch()
{
    constexpr int field = 13;
    // The order gives the numbers, from 1 in the bottom row upwards. Row 0 stays free for heaven.
    constexpr std::pair<int, int> fields[] = {
        {1, 7}, {1, 6}, {0, 5}, {2, 5}, {1, 4}, {0, 3}, {2, 3}, {1, 2}, {1, 1}};  // half columns, rows
    canvas c(2 * field + 1, 8 * field);
    for (int number = 1; const auto& [column, row] : fields) {
        const int left = column * field / 2, top = row * field;
        // One pixel larger than the step, so that neighbours share a line.
        c.frame(left, top, field + 1, field + 1, linen[5]);
        c.text(left + 6, top + 4, std::to_string(number++), linen[5]);
    }
    c.line(field / 2, field, 4, 5, linen[5]);  // heaven is the last field
    c.line(field * 3 / 2, field, 2 * field - 4, 5, linen[5]);
    c.line(4, 5, 2 * field - 4, 5, linen[5]);
    return c;
}

// One end of a basketball court, as large as the square allowed.
canvas court()
{
    constexpr int width = 72, height = 112, lane = 44, free_throw = 66;
    constexpr double middle = width / 2.0, half_lane = lane / 2.0;
    constexpr rgba line = linen[5], floor = mix(mix(rust[4], brick[4], 0.5), stone[3], 0.35);
    canvas c(width, height);
    c.each(0, 0, width, height, [&](int x, int y) {
        // Both distances ignore y at first and so give straight sides, then close in a half
        // circle: `out` below the free throw line, `far` over the last 36 rows. At x = 57 in row
        // 30, `out` is 21.5, which is on the side line of the lane.
        const double aside = std::abs(x + 0.5 - middle), beyond = y - free_throw, out = std::hypot(aside, std::max(0.0, beyond)),
                     far = std::hypot(aside, std::max(0.0, y + middle - height));
        const bool is_line = y < 2 || (aside < half_lane && std::abs(beyond) < 1.5) || std::abs(out - half_lane + 1) < 1
            || std::abs(far - middle + 1) < 1;
        return is_line && far < middle ? line : out < half_lane ? floor : clear;
    });
    return c;
}

// A street crossed the square once.
canvas zebra_crossing()
{
    constexpr int stripes = 7, apart = 17, width = 9, height = 44;
    canvas c(stripes * apart, height);
    for (int stripe = 0; stripe < stripes; ++stripe)
        c.box(stripe * apart, 0, width, height, linen[4]);
    return c;
}

}

canvas paint_on_squares()
{
    constexpr int chalk = 140, paint = 125, old_paint = 105;
    canvas square(pattern_size, pattern_size);
    lay_worn(square, 240, 250, hopscotch(), chalk);
    lay_worn(square, 366, 214, court(), paint);
    lay_worn(square, 350, 58, zebra_crossing(), old_paint);
    return square;
}
