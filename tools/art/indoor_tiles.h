#pragma once
// `ts_indoor`, the tile set of everything under a roof. Its numbers are listed in docs/art.md, because templates are written
// with them.

#include "canvas.h"

class indoor_tiles {
public:
    static constexpr int columns = 32;

    indoor_tiles() : set_(columns * cell, 64 * cell) {}

    void put(int number, const canvas& picture) { set_.draw(picture, number % columns * cell, number / columns * cell); }
    // `colour(x, y)` for each pixel of a tile, counted from its upper left corner.
    template <typename Colour> void put(int number, Colour colour)
    {
        canvas c(cell, cell);
        c.each(0, 0, cell, cell, colour);
        put(number, c);
    }
    const canvas& picture() const { return set_; }

private:
    canvas set_;
};

void draw_indoor_walls(indoor_tiles& set);
void draw_indoor_floors(indoor_tiles& set);
void draw_indoor_details(indoor_tiles& set);  // what lies on floors and hangs on walls; clear around it
