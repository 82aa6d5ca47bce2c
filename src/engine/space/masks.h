#pragma once
// The shape of an instance where it stands or would stand, pixel by pixel.

#include "engine/graphics/sprites.h"

#include <optional>

class instance;

// The box of an instance's mask, relative to its position and at its scale and angle. Without a mask there is none.
struct mask_reach {
    rectangle box;
    bool exact = true;  // the mask fills the whole box, so there are no pixels to look at
};
std::optional<mask_reach> reach_of(const instance& i);
rectangle picture_area(const instance& i);  // the area of the room that the whole frame of its sprite covers

// A mask at a place that is rounded down to whole pixels. It covers a pixel of the room when it
// covers the middle of that pixel.
class placed_mask {
public:
    placed_mask(const instance& i, point place);

    bool covers(point p) const;                                 // in room pixels
    std::optional<double> contact(point from, point to) const;  // the first one, as a share of the way
    // True when a covered pixel of `area` passes the test, which is given the pixel's middle.
    template <typename Test> bool any_pixel(const rectangle& area, Test test) const
    {
        for (double y = std::floor(area.top) + 0.5; y < area.bottom; ++y)
            for (double x = std::floor(area.left) + 0.5; x < area.right; ++x)
                if (covers({x, y}) && test(point{x, y}))
                    return true;
        return false;
    }
    bool overlaps(const placed_mask& other, const rectangle& area) const;

private:
    bool plain() const;
    point to_picture(point p) const;
    std::uint64_t row_bits(int x, int y) const;  // 64 pixels of the room from x on, lowest bit leftmost; plain masks only

    const sprite_mask* pixels_;  // null when the box is filled
    rectangle box_;              // in pixels of the sprite
    point origin_, place_;
    double x_factor_, y_factor_, cosine_ = 1, sine_ = 0;
};
