#pragma once
// The swamp's clear pools, through which one wades, and what lives in them. One sees their golden bottom all along the bank, so
// that nobody takes them for the lakes.

#include "canvas.h"

namespace bog_water {

// Two ovals that have run together.
struct pool {
    double x, y, rx, ry;  // of the larger one
    double side = 1;      // where the smaller one lies: 1 to the lower right, -1 to the lower left
    std::uint32_t seed = 0;

    double out(double i, double j) const;  // 0 in the middle, 1 at the bank
};

void paint(canvas& c, const pool& p);

// It floats on the water. `size` is half its width.
void lily_pad(canvas& c, double x, double y, double size);
void water_lily(canvas& c, double x, double y, bool is_rosy);
void frog(canvas& c, int x, int y);

// Stems that stand in the water by themselves, with brown heads. Each stands on its head below its foot.
void reed_mace(canvas& c, double x, double foot, int stems, double tall);

}
