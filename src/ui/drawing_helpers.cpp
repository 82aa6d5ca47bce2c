#include "ui/drawing_helpers.h"

void draw_box(sprite_id sprite, double x, double y, double width, double height, double fill_alpha)
{
    const double c = sprite_info(sprite).width / 3.0;
    const auto cell = [&](int column, int row, double left, double top, double wide, double high, double alpha = 1) {
        // Of an edge's cell only a strip one pixel wide is drawn, stretched along the edge. So an edge has no pattern along it.
        const double taken_x = column == 1 && row != 1 ? 1 : c, taken_y = row == 1 && column != 1 ? 1 : c;
        draw_sprite_part(
            sprite, 0, column * c, row * c, taken_x, taken_y, {left, top}, wide / taken_x, high / taken_y, white, alpha);
    };
    const double right = x + width, bottom = y + height;
    cell(0, 0, x - c, y - c, c, c);
    cell(2, 0, right, y - c, c, c);
    cell(2, 2, right, bottom, c, c);
    cell(0, 2, x - c, bottom, c, c);
    cell(1, 0, x, y - c, width, c);
    cell(1, 2, x, bottom, width, c);
    cell(0, 1, x - c, y, c, height);
    cell(2, 1, right, y, c, height);
    cell(1, 1, x, y, width, height, fill_alpha);
}
