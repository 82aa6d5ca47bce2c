/*
 * Draws simple shapes as quads cut from the plain white texture, in the current colour and opacity
 * unless corner colours are given. Each public function first notes the shape for a recording,
 * then works out its corners and hands them on through fill, stroke or draw_quad. Most coordinates
 * name whole pixels, so far edges are moved out by one or points shifted to the middle of their
 * pixel.
 */
#include "engine/graphics/draw.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/recording.h"

namespace {

// Shapes are parts of the plain white texture.
void fill(const corner_points& corners) { draw_quad({}, corners, {0, 0, 1, 1}, drawing().colour, drawing().alpha); }
void fill(double left, double top, double right, double bottom)
{
    fill({{{left, top}, {right, top}, {right, bottom}, {left, bottom}}});
}

void note(const char* name, point position, const rectangle& area)
{
    if (recording())
        record_draw({drawn::what::shape, name, 0, position, area, drawing().colour, drawing().alpha});
}

// Both corner pixels are inside.
rectangle with_corners(double x1, double y1, double x2, double y2)
{
    // The corners may come in any order. From 3 to 5 the edges are 3 and 6, which covers three
    // pixels.
    return {std::min(x1, x2), std::min(y1, y2), std::max(x1, x2) + 1, std::max(y1, y2) + 1};
}

void stroke(point a, point b, double width)
{
    const double length = distance(a, b);
    // Half a unit along the line; a line without length is taken to point right, so it still gives
    // a dot. From (2.5, 4.5) to (5.5, 4.5) with width 1, the quad spans x 2 to 6 and y 4 to 5:
    // four pixels.
    const point along = length > 0 ? (b - a) * (0.5 / length) : point{0.5, 0};
    const point across{-along.y * width, along.x * width};
    // The ends are pixels, and belong to the line.
    a = a - along;
    b = b + along;
    fill({a + across, b + across, b - across, a - across});
}

constexpr point half_pixel{0.5, 0.5};

}

void draw_rectangle(double x1, double y1, double x2, double y2, bool outline)
{
    const rectangle r = with_corners(x1, y1, x2, y2);
    note(outline ? "outline" : "rectangle", {x1, y1}, r);
    // An outline this thin has no inside to leave open.
    if (!outline || r.width() <= 2 || r.height() <= 2)
        return fill(r.left, r.top, r.right, r.bottom);
    fill(r.left, r.top, r.right, r.top + 1);
    fill(r.left, r.bottom - 1, r.right, r.bottom);
    // The sides leave out the top and bottom rows, or the corner pixels would be blended twice and
    // show when the shape is translucent.
    fill(r.left, r.top + 1, r.left + 1, r.bottom - 1);
    fill(r.right - 1, r.top + 1, r.right, r.bottom - 1);
}

void draw_rectangle(double x1, double y1, double x2, double y2, const corner_colours& tints)
{
    const rectangle r = with_corners(x1, y1, x2, y2);
    note("rectangle", {x1, y1}, r);
    draw_quad(
        {}, {{{r.left, r.top}, {r.right, r.top}, {r.right, r.bottom}, {r.left, r.bottom}}}, {0, 0, 1, 1}, tints, drawing().alpha);
}

void draw_circle(point centre, double radius, bool outline)
{
    note(outline ? "ring" : "circle", centre,
        {centre.x - radius, centre.y - radius, centre.x + radius + 1, centre.y + radius + 1});
    centre = centre + half_pixel;
    // A radius of 3 reaches 3.5 from the middle of the centre pixel, so the circle is 7 pixels
    // wide. An inner radius of 0 folds each quad into a triangle.
    const double outer = radius + 0.5, inner = outline ? std::max(0.0, outer - 1) : 0;
    const canvas& where = current_canvas();
    // The number of corners follows the radius in canvas pixels: 20 in a view 400 wide on a canvas
    // of 1600 gives 80.
    const int corners = std::clamp(int(radius * where.width / where.view.width()), 12, 96);
    point before{1, 0};
    for (int i = 1; i <= corners; ++i) {
        const point now = step_towards(360.0 * i / corners, 1);
        fill({centre + before * outer, centre + now * outer, centre + now * inner, centre + before * inner});
        before = now;
    }
}

void draw_triangle(point a, point b, point c, bool outline)
{
    note("triangle", a,
        {std::min({a.x, b.x, c.x}), std::min({a.y, b.y, c.y}), std::max({a.x, b.x, c.x}), std::max({a.y, b.y, c.y})});
    if (!outline)
        return fill({a, b, c, c});
    stroke(a, b, 1);
    stroke(b, c, 1);
    stroke(c, a, 1);
}

void draw_line(point from, point to, double width)
{
    note("line", from, with_corners(from.x, from.y, to.x, to.y));
    stroke(from + half_pixel, to + half_pixel, width);
}

void draw_arrow(point from, point to, double head)
{
    note("arrow", from, with_corners(from.x, from.y, to.x, to.y));
    from = from + half_pixel;
    to = to + half_pixel;
    const double length = distance(from, to);
    // Without a length there is no direction, and the division below would fail.
    if (length == 0)
        return;
    // The head is never longer than the arrow, and its base is as wide as the head is long.
    const point along = (to - from) * (std::min(head, length) / length), across{-along.y / 2, along.x / 2};
    stroke(from, to - along, 1);
    fill({to, to - along + across, to - along - across, to - along - across});
}

void draw_point(point at)
{
    note("point", at, {at.x, at.y, at.x + 1, at.y + 1});
    fill(at.x, at.y, at.x + 1, at.y + 1);
}
