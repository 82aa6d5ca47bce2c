#pragma once
// Surfaces as large as the room: static shadows, snow, floor detail, decals. They are kept in chunks of 1024 x 1024 pixels,
// each painted by a callback when it is first seen, and again when the graphics device lost it or it was long out of sight.

#include "core/geometry.h"
#include "engine/graphics/surfaces.h"

#include <functional>
#include <vector>

class room_picture {
public:
    // Draws everything that touches `area`, in room coordinates; what lies outside it is cut off. It must draw the same each
    // time, so its choices have to follow from the place and not from random numbers.
    using painter = std::function<void(const rectangle& area)>;

    room_picture(double room_width, double room_height, painter paint);

    // Draws the visible part at its place in the room, and paints the chunks that are missing first.
    void draw();

    void repaint();                       // forgets all chunks...
    void repaint(const rectangle& area);  // ...or those that touch an area

    // Draws more onto the chunks that are already painted. For all others the painter has to draw it as well.
    void paint_over(const rectangle& area, const painter& paint);

    // When this is set, chunks for which it returns false are never painted. That saves work on surfaces that are mostly empty.
    std::function<bool(const rectangle& area)> shows_anything;

    static constexpr int chunk_size = 1024;

private:
    struct chunk {
        owned_surface picture;
        unsigned seen = 0;
    };

    // Visits the chunks that touch an area, with the part of the room that each covers.
    template <typename Visit> void each_chunk(const rectangle& area, Visit visit);
    static void paint_into(const chunk& chunk, const rectangle& area, const painter& paint);
    void free_longest_unseen();

    double width_, height_;
    painter paint_;
    int columns_, rows_;
    std::vector<chunk> chunks_;  // row by row
    unsigned draws_ = 0;
};
