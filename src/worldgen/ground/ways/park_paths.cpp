/*
 * Lays out the steps of winding paths that cross the view in two slants. Each path is a line with
 * a sine wave on it, and its shape depends only on its number and slant, so it stays the same when
 * the view moves. Steps on paving, water, blocked cells or near fences and solid things are left
 * out, and the rest carry their place, direction and number.
 */
#include "worldgen/ground/ways/park_paths.h"

#include "engine/space/collision.h"
#include "world/families.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

// Paths end well before a fence, so that none seems to lead through it, and pass where it has a gap. Another one stands where the
// map ends.
bool lies_at_a_fence(const map_generator& map, cell c)
{
    constexpr int far = 4;
    const auto has_fence = [&](cell there) { return bool(map.grid_fence.get(there)); };
    if (has_fence(c))
        return true;
    for (int away = 0; away <= far; ++away)
        for (const cell way : headings) {
            const cell there = c + way * away, aside{way.row, way.column};
            // A fence counts as running across only if the cell beside it, at right angles to the
            // heading, has one too. A single fence cell farther off doesn't stop a path.
            const bool runs_across = has_fence(there) && (has_fence(there + aside) || has_fence(there + aside * -1));
            if (runs_across || !map.is_inside_the_ring(there))
                return true;
        }
    return false;
}

// Grass has closed again around wrecks and rubble.
bool lies_at_a_thing(point place)
{
    constexpr double around = 10;
    return in_circle(place, around, {family::solid, family::solid_can_see}, {.seen = who::asleep_too});
}

}

std::vector<step_of_track> park_paths_in(const map_generator& map, const cell_area& view)
{
    constexpr double rises[] = {0.62, -0.48}, apart = 430, swing = 20, bend = 70, stride = 5;
    const rectangle seen = pixels_of(view);
    std::vector<step_of_track> steps;
    for (const double rise : rises) {
        // These are the heights at x = 0 of the slanted lines through the view's corners. Their
        // lowest and highest bound the paths that can cross it. One more on each side allows for
        // the random shift of up to 215 px and the swing of 20.
        const double ends[] = {seen.top - rise * seen.left, seen.top - rise * seen.right, seen.bottom - rise * seen.left,
            seen.bottom - rise * seen.right};
        const int first = int(std::floor(std::ranges::min(ends) / apart)) - 1,
                  last = int(std::ceil(std::ranges::max(ends) / apart)) + 1;
        for (int path = first; path <= last; ++path) {
            random_source looks = looks_of({path, int(rise * 100)});
            const double start = path * apart + looks.real(0, apart / 2), phase = looks.real(0, 6);
            // Steps lie at multiples of 5 px of the map, not of the view: x = 1000 is step 200 in
            // any view.
            for (int number = int(std::floor(seen.left / stride)); number * stride <= seen.right; ++number) {
                const double x = number * stride, turn = x / bend + phase;
                const point place{x, start + rise * x + swing * std::sin(turn)};
                const cell c = cell_at(place);
                if (!view.contains(c) || is_paved(ground_shown_on(map, c).floor) || !map.is_walkable(c) || map.is_water(c)
                    || lies_at_a_fence(map, c) || lies_at_a_thing(place))
                    continue;
                // This is the slope of the curve above. For a rise of 0.62 where the cosine is 1,
                // it is about 0.91, and the direction becomes about (0.74, 0.67), of length 1.
                const double steep = rise + swing / bend * std::cos(turn), length = std::hypot(1, steep);
                steps.push_back({place, {1 / length, steep / length}, number});
            }
        }
    }
    return steps;
}
