/*
 * Keeps a surface of 576 x 384 pixels on which block columns and rows wrap around, and remembers
 * in painted_ which blocks of the room it holds. draw() finds the blocks under the view, lets
 * follow() paint those that are still absent, and then copies the wanted area in pieces.
 */
#include "engine/graphics/view_pictures.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/graphics.h"

#include <algorithm>
#include <cmath>

// Grows until it holds what is wanted. What is longer than the surface then ends on the other side.
view_picture::span view_picture::span::moved_over(span wanted, int most) const
{
    if (!touches(wanted))
        return wanted;
    const span both{std::min(begin, wanted.begin), std::max(end, wanted.end)};
    if (both.length() <= most)
        return both;
    // Keeps the side towards which the view moves. With room for 9, held 0 to 9 and wanted 3 to
    // 11, the union is 11 long and the result is 2 to 11. What is wanted must fit into `most`;
    // draw() sees to that.
    return wanted.begin < begin ? span{both.begin, both.begin + most} : span{both.end - most, both.end};
}

// Cuts where the surface wraps: columns 7 to 12 become 7 to 9 at x 448 and 9 to 12 at x 0. A span
// that ends at or before its begin is visited not at all.
template <typename Visit> void view_picture::each_piece(const blocks& area, Visit visit)
{
    const auto [across, down] = area;
    for (int row = down.begin, next_row; row < down.end; row = next_row) {
        next_row = std::min((cell_of(row, rows) + 1) * rows, down.end);
        for (int column = across.begin, next; column < across.end; column = next) {
            next = std::min((cell_of(column, columns) + 1) * columns, across.end);
            const int left = column - cell_of(column, columns) * columns, top = row - cell_of(row, rows) * rows;
            visit(left * block_size, top * block_size,
                rectangle{double(column * block_size), double(row * block_size), double(next * block_size),
                    double(next_row * block_size)});
        }
    }
}

void view_picture::paint(const blocks& area) const
{
    each_piece(area, [&](int left, int top, const rectangle& part) {
        const target_scope target(picture_);
        set_target_part(left, top, part, overhang_);
        clear_target(black, 0);
        const draw_scope scope;
        drawing() = {};
        paint_();
    });
}

void view_picture::follow(const blocks& wanted)
{
    const bool is_elsewhere = !painted_.across.touches(wanted.across) || !painted_.down.touches(wanted.down);
    // An empty span at the wanted begin leaves nothing to keep, so the second strip below covers
    // the whole area and the others are empty.
    const blocks before = is_elsewhere ? blocks{{wanted.across.begin, wanted.across.begin}, wanted.down} : painted_;
    painted_ = is_elsewhere ? wanted
                            : blocks{before.across.moved_over(wanted.across, columns), before.down.moved_over(wanted.down, rows)};
    const auto [across, down] = painted_;
    const span kept{std::max(across.begin, before.across.begin), std::min(across.end, before.across.end)};
    // The side strips take the full height, those above and below only the kept columns, so no
    // corner is painted twice. On a side where the area has shrunk, the strip runs backwards and
    // is empty.
    paint({{across.begin, kept.begin}, down});
    paint({{kept.end, across.end}, down});
    paint({kept, {down.begin, before.down.begin}});
    paint({kept, {before.down.end, down.end}});
}

void view_picture::draw()
{
    const rectangle view = current_canvas().view;  // without the overhang of a picture into which this one is drawn
    const auto blocks_along = [](double from, double to) {
        return span{cell_of(from, block_size), int(std::ceil(to / block_size))};
    };
    const blocks wanted{blocks_along(view.left, view.right), blocks_along(view.top, view.bottom)};
    if (wanted.across.length() > columns || wanted.down.length() > rows)
        return paint_();
    // On a true result no block counts as painted any more, and follow() paints all that is
    // wanted.
    if (picture_.ensure(columns * block_size, rows * block_size))
        painted_ = {};
    follow(wanted);
    each_piece(wanted, [&](int left, int top, const rectangle& part) {
        draw_surface_part(picture_, left, top, part.width(), part.height(), {part.left, part.top});
    });
}
