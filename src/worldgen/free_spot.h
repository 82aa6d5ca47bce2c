#pragma once

#include <optional>

struct free_spot {
    double x, y;  // the middle of the cell
    int gx, gy;
};
// A random open cell of a raid's map that nothing is built on or reserved for; none when the search gives up. Fatal outside a
// raid.
std::optional<free_spot> get_random_free_spot();
