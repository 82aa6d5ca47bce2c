#pragma once
// What lies still in the room is painted once, and not in every frame. Unlike a room picture, this one is little larger than the
// view: a surface of blocks, which are painted when the view comes to them and give way to others behind it.

#include "core/geometry.h"
#include "engine/graphics/surfaces.h"

#include <functional>

class view_picture {
public:
    // Draws everything that touches the visible area, in room coordinates. It must draw the same each time. Its pictures may
    // begin up to `overhang` outside the area into which they reach.
    using painter = std::function<void()>;

    view_picture(double overhang, painter paint) : overhang_(overhang), paint_(std::move(paint)) {}

    // Draws the visible part at its place in the room. A view that is too large for the surface is painted each time.
    void draw();
    void repaint() { painted_ = {}; }

    static constexpr int block_size = 64, columns = 9, rows = 6;  // enough for 480 x 270 pixels wherever they begin

private:
    struct span {  // of columns or rows; `end` is the first one behind it
        int begin = 0, end = 0;

        int length() const { return end - begin; }
        bool touches(span other) const { return begin < other.end && other.begin < end; }
        span moved_over(span wanted, int most) const;
    };
    struct blocks {
        span across, down;
    };

    // Visits the parts of an area that lie in one piece on the surface: where they are there, and in the room.
    template <typename Visit> static void each_piece(const blocks& area, Visit visit);
    void paint(const blocks& area) const;
    void follow(const blocks& wanted);

    double overhang_;
    painter paint_;
    owned_surface picture_;
    blocks painted_;
};
