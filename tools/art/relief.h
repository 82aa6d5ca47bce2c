#pragma once
// What has volume: a height for each px of the ground on which it stands. One sees its top, its front and the shadow that it
// throws on itself.

#include "canvas.h"

#include <functional>

struct material {
    ramp colours;
    // The colour of its front at a column, so many px above the ground; without it, the front is plain.
    std::function<rgba(int x, int up)> front = {};
    int thick = 1000;  // px; below that, one sees the dark under a slab
    int top = 5;       // the step of what faces the sky
};

class relief {
public:
    // Its ground runs from the row `far` down to the foot of the canvas.
    relief(const canvas& c, int far);

    struct plot {
        int x, y, width, depth;  // y: px from the far edge of the ground
    };
    using rise = std::function<double(int x, int y)>;
    // Builds something up to a height, unless what stands there is higher.
    void raise(const plot& where, const material& of, const rise& height);
    void raise(const plot& where, const material& of, double height)
    {
        raise(where, of, [height](int, int) { return height; });
    }
    // Broken blocks lie wherever nothing is higher, up to `highest`, and end in a ragged line.
    void strew(const material& of, double highest);

    int far() const { return far_; }
    int width() const { return width_; }
    int depth() const { return depth_; }
    std::uint32_t seed() const { return seed_; }
    double headroom(int y) const { return far_ + y - 1; }  // how high something may stand there without leaving the picture
    void draw(canvas& c) const { draw(c, 0, depth_); }
    // Only its rows from one up to another, so that something can stand between them.
    void draw(canvas& c, int from, int to) const;

private:
    struct place {
        double height = 0;
        int of = -1;  // its material
    };
    place at(int x, int y) const;
    double height(int x, int y) const { return at(x, y).height; }
    void draw_place(canvas& c, int x, int y) const;
    bool lies_in_shadow(int x, int y, double up) const;

    int width_, far_, depth_;
    std::uint32_t seed_;
    std::vector<place> places_;
    std::vector<material> materials_;
};
