/*
 * Turns pixel positions into tidy ones. For the inventory, each area that the stack touches is
 * tried in table order, and the stack snaps to a corner if that is near enough. For a stash page,
 * the position is simply rounded to a cell.
 */
#include "inventory/legacy_positions.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double cell = 16;
constexpr double reach = 12;  // px

// clang-format off
constexpr legacy_hotspot hotspots[] = {
    {"player inventory", true, 41, 63, 128, 176},
    {"other inventory", true, 312, 63, 128, 176},
    {"weapon slot 1", false, 200, 31, 80, 32},
    {"weapon slot 2", false, 200, 76, 80, 32},
    {"backpack slot", false, 248, 119, 32, 32},
    {"armor slot", false, 200, 119, 32, 32},
    {"headset slot", false, 224, 162, 32, 32},
    {"quick slot 1", false, 179, 223, 16, 16},
    {"quick slot 2", false, 200, 223, 16, 16},
    {"quick slot 3", false, 221, 223, 16, 16},
    {"quick slot 4", false, 242, 223, 16, 16},
    {"quick slot 5", false, 263, 223, 16, 16},
    {"quick slot 6", false, 284, 223, 16, 16},
};
// clang-format on

bool overlap(const legacy_hotspot& spot, point at, point size)
{
    // Areas that merely share an edge don't overlap.
    return at.x < spot.x + spot.width && spot.x < at.x + size.x && at.y < spot.y + spot.height && spot.y < at.y + size.y;
}

}

std::span<const legacy_hotspot> legacy_inventory_hotspots() { return hotspots; }

point inventory_clean_up_position(point at, point size)
{
    // Shared by all areas, so a later one wins only if its corner is strictly nearer. A corner
    // exactly 12 pixels away is out of reach.
    double best = reach;
    point place = at;
    const auto nearer = [&](point corner) {
        const double away = distance(at, corner);
        if (away >= best)
            return false;
        best = away;
        place = corner;
        return true;
    };
    // This takes the first corner within reach, not the nearest one.
    const auto search_grid = [&](const legacy_hotspot& spot) {
        for (double y = 0; y < spot.height; y += cell)
            for (double x = 0; x < spot.width; x += cell)
                if (nearer({spot.x + x, spot.y + y}))
                    return;
    };
    for (const legacy_hotspot& spot : hotspots) {
        if (!overlap(spot, at, size))
            continue;
        // The slot's corner decides, but the stack is then centred: one of 16 by 16 in "weapon
        // slot 1" lands at 232, 39.
        if (spot.is_grid)
            search_grid(spot);
        else if (nearer({spot.x, spot.y}))
            place = {spot.x + (spot.width - size.x) / 2, spot.y + (spot.height - size.y) / 2};
    }
    return place;
}

point chest_clean_up_position(point at)
{
    constexpr point last_cell{112, 160};
    // An x of 130 rounds to 128 and is held back to 112, the last of 8 columns; a y of 25 becomes
    // 32.
    return {std::clamp(std::round(at.x / cell) * cell, 0.0, last_cell.x),
        std::clamp(std::round(at.y / cell) * cell, 0.0, last_cell.y)};
}
