#pragma once
// The traces that time and poison leave on surfaces, and the colours of the ground that raids and the yard share.

#include "canvas.h"

constexpr rgba forest_ground = mix(moss[2], moss[3], 0.45);
constexpr rgba dead_grass = mix(mix(khaki[3], brass[3], 0.3), olive[3], 0.25);
constexpr rgba trodden_earth = mix(earth[3], earth[2], 0.35);
constexpr rgba black_mud = mix(earth[1], earth[2], 0.3);
constexpr rgba ash_grey = mix(mix(wool[3], blue[3], 0.4), mix(violet[2], violet[3], 0.5), 0.44);

// Hills with a ragged edge, from 0 to 1. With a `period` in pixels, which `size` divides, they repeat without a seam.
inline double clouds(double x, double y, double size, std::uint32_t seed, int period = 0)
{
    const auto layer = [&](double part, std::uint32_t own) {
        return hills(x, y, size / part, seed + own, int(period * part / size));
    };
    return 0.58 * layer(1, 0) + 0.28 * layer(2, 101) + 0.14 * layer(size > 16 ? 8 : 4, 202);
}

// The nearest of points that lie scattered, one in each box of a lattice: stones of a cliff, plates of dry mud.
struct facet {
    double dx = 0, dy = 0;  // from its point, in boxes
    double edge = 0;        // how much farther the next point is
    double tone = 0;        // its own, from 0 to 1
};
facet facet_at(double x, double y, double width, double height, std::uint32_t seed, int period = 0);

// Broken rock, lit from the upper left; `shade` is added to the step.
rgba crag(int x, int y, const ramp& colours, double shade, std::uint32_t seed, int period = 0);

// Leaves that rot on the ground, in patches of 2 x 2 px; between them one sees what lies below.
rgba rotten_leaves(int x, int y, rgba below, std::uint32_t seed);

// Rain in soaked mud. It mirrors the wood along its far bank, and the sky before that.
void puddle(canvas& c, double x, double y, double rx, double ry, std::uint32_t seed);
// Violet crystals that have broken through whatever lay there; `size` is the height of the tallest.
void crystal_cluster(canvas& c, double x, double foot, double size);
// A thin line that wanders off in a direction and forks.
void crack(canvas& c, double x, double y, double angle, int length, rgba colour, std::uint32_t seed);
// Every upper edge is wet and shows the pale sky. It is called before the outline is drawn.
void shine_of_rain(canvas& c);
// Rust, soot or damp that has run down from the upper edge of a rectangle.
void streaks(canvas& c, int x, int y, int width, int height, rgba colour, double share, std::uint32_t seed);
// Dust and soot on a whole house: its lightest colours lose most, so that it stands in the same air as the street. Lamps keep
// their light.
void dull(canvas& c, double share = 0.72);
// The sun warms the upper edges of a large thing out of doors, and its foot stands in cool shade. It is called before the outline
// is drawn.
void warm_above(canvas& c);
bool keeps_its_light(rgba c);  // lamps, lit windows and signs
