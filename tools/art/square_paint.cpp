#include "square_paint.h"

#include <numbers>
#include <string>

namespace {

constexpr rgba white_chalk = linen[5], yellow_chalk = brass[5], red_chalk = flesh[5], blue_chalk = mix(blue[5], linen[5], 0.25);

// The rain hasn't washed all of it away. `strength` is the alpha of what is left.
void lay_worn(canvas& square, int x, int y, const canvas& drawing, int strength)
{
    paint_part(square, x, y, drawing.width(), drawing.height(), [&](canvas& part) {
        part.each(0, 0, part.width(), part.height(), [&](int i, int j) {
            const rgba colour = drawing.get(i, j);
            const double left = hills(i, j, 11, part.seed()) < 0.3 ? 0.45 : 1;
            return with_alpha(colour, int(strength * left * colour.a / 255));
        });
    });
}

canvas hopscotch()
{
    constexpr int field = 13;
    constexpr std::pair<int, int> fields[] = {
        {1, 7}, {1, 6}, {0, 5}, {2, 5}, {1, 4}, {0, 3}, {2, 3}, {1, 2}, {1, 1}};  // half columns, rows
    canvas c(2 * field + 1, 8 * field);
    for (int number = 1; const auto& [column, row] : fields) {
        const int left = column * field / 2, top = row * field;
        c.frame(left, top, field + 1, field + 1, white_chalk);
        c.text(left + 6, top + 4, std::to_string(number++), white_chalk);
    }
    c.line(field / 2, field, 4, 5, white_chalk);  // heaven is the last field
    c.line(field * 3 / 2, field, 2 * field - 4, 5, white_chalk);
    c.line(4, 5, 2 * field - 4, 5, white_chalk);
    return c;
}

void ring(canvas& c, double x, double y, double radius, rgba colour)
{
    constexpr double step = 0.05;
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += step)
        c.box(int(x + radius * std::cos(angle)), int(y + radius * std::sin(angle)), 2, 2, colour);
}

// A child fills a shape with slanting strokes, and leaves its edge for the end.
void scribble(canvas& c, const std::vector<spot>& corners, rgba colour)
{
    canvas shape(c.width(), c.height());
    shape.polygon(corners, colour);
    c.each(0, 0, c.width(), c.height(),
        [&](int x, int y) { return shape.filled(x, y) ? with_alpha(colour, (x + y) % 5 < 3 ? 150 : 70) : clear; });
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const spot &from = corners[i], &to = corners[(i + 1) % corners.size()];
        c.line(from.x, from.y, to.x, to.y, colour, 2);
    }
}

// The blue slabs are its sea.
canvas sailing_ship()
{
    constexpr int waves = 9, length_of_wave = 13;
    canvas c(122, 78);
    scribble(c, {{26, 47}, {98, 45}, {86, 63}, {38, 63}}, red_chalk);
    c.line(60, 46, 60, 5, white_chalk, 2);
    scribble(c, {{64, 9}, {64, 40}, {94, 40}}, white_chalk);
    scribble(c, {{56, 15}, {56, 40}, {34, 40}}, yellow_chalk);
    scribble(c, {{61, 3}, {74, 6}, {61, 9}}, red_chalk);
    for (int wave = 0; wave < waves; ++wave)
        for (const int row : {0, 1})
            for (int i = 0; i < length_of_wave; ++i) {
                const double swell = 4 * std::sin(i * std::numbers::pi / length_of_wave);
                c.box(wave * length_of_wave + i + row * 5, 64 + row * 8 + int(swell), 2, 2, blue_chalk);
            }
    return c;
}

// Each child has drawn a waggon of its own.
canvas train()
{
    constexpr std::array waggons{yellow_chalk, blue_chalk, red_chalk};
    constexpr double apart = 36, rails = 52, width = 29;
    canvas c(152, 58);
    const auto wheel = [&](double x) { ring(c, x, rails - 5, 3.5, white_chalk); };
    for (std::size_t i = 0; i < waggons.size(); ++i) {
        const double left = 2 + apart * double(i), top = i == 1 ? 29 : 26;
        scribble(c, {{left, top}, {left + width, top + 1}, {left + width, 43}, {left, 43}}, waggons[i]);
        c.line(left + width, 40, left + apart, 40, white_chalk, 2);
        wheel(left + 7);
        wheel(left + 22);
    }
    scribble(c, {{111, 17}, {125, 17}, {125, 43}, {111, 43}}, red_chalk);
    scribble(c, {{126, 28}, {144, 28}, {144, 43}, {126, 43}}, white_chalk);
    scribble(c, {{135, 18}, {141, 18}, {139, 27}, {136, 27}}, white_chalk);
    wheel(117);
    wheel(130);
    wheel(141);
    for (const auto& [x, y, radius] : {std::array{133.0, 11.0, 3.0}, std::array{122.0, 7.0, 4.0}, std::array{107.0, 7.0, 5.0}})
        ring(c, x, y, radius, white_chalk);
    c.line(0, rails + 1, 151, rails + 1, white_chalk, 2);
    return c;
}

canvas laughing_sun()
{
    constexpr int side = 62, rays = 12;
    constexpr double middle = side / 2.0, radius = 15;
    canvas c(side, side);
    std::vector<spot> disc;
    for (int ray = 0; ray < 2 * rays; ++ray) {
        const double angle = ray * std::numbers::pi / rays, x = std::cos(angle), y = std::sin(angle);
        disc.push_back({middle + radius * x, middle + radius * y});
        if (const double from = radius + 5, to = ray % 4 ? 24 : 29; ray % 2 == 0)
            c.line(middle + from * x, middle + from * y, middle + to * x, middle + to * y, ray % 4 ? red_chalk : yellow_chalk, 2);
    }
    scribble(c, disc, yellow_chalk);
    for (const int aside : {-6, 5})
        c.box(int(middle) + aside, int(middle) - 5, 2, 3, white_chalk);
    for (int i = -7; i <= 7; ++i)
        c.box(int(middle) + i, int(middle + 8 - i * i / 10.0), 1, 2, white_chalk);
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
    lay_worn(square, 200, 428, sailing_ship(), chalk);
    lay_worn(square, 26, 452, train(), chalk);
    lay_worn(square, 46, 322, laughing_sun(), chalk);
    lay_worn(square, 366, 214, court(), paint);
    lay_worn(square, 350, 58, zebra_crossing(), old_paint);
    return square;
}
