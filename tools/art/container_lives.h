#pragma once
// What years outdoors, ships' lines and people have left on a container whose doors face us. All of them draw on a picture of
// 32 x 88 px, with the roof from 3 to 59 and the doors from 62.

#include "old_roofs.h"

#include <array>

struct container_life {
    const ramp& paint;
    void (*leave_marks)(canvas&);
    bool is_open = false;  // one of its doors
    void (*weather)(canvas&, const container_roof&) = nullptr;
};

// The first twelve are weathered or show the sign of a ship's line, in turn. Each of the others has a story of its own.
// `container_at` in the game knows their number.
extern const std::array<container_life, 30> container_lives;

// Seen from above, with its shadow on what lies below.
void sunshade(canvas& c, double x, double y, double radius);
