#pragma once
// What grows: the parts of trees and bushes, crystals, and ivy and grass at walls.

#include "canvas.h"

#include <array>

struct clump {
    double x, y, rx, ry;
};

// A mass of leaves: dark within, with dabs of leaves that get lighter towards the upper left.
void foliage(canvas& c, const std::vector<clump>& clumps, const ramp& colours, double darkest = 0.15, double lightest = 0.85);

// Tiers of hanging twigs around the trunk at `x`, from `top` down to `bottom`.
void needles(canvas& c, double x, int top, int bottom, double half_width, const ramp& colours, int tiers);

// A fir bough by bough: some are short and some are gone, by the share `gaps`; the top stands `lean` aside.
void boughs(canvas& c, double x, int top, int bottom, double half_width, double lean, const ramp& colours, double gaps);

// From the foot upwards, thinner at the top; `lean` is how far the top stands aside.
void trunk(canvas& c, double x, int foot, int top, double width, double lean, const ramp& colours, int from = 1, int to = 5);

// A bare bough that gets thinner, bends by `bend` towards its end and carries twigs on both sides. Angles run counter-clockwise
// from the right, and the length is in pixels.
struct bough {
    double angle, length, thickness = 2, bend = 0;
};
spot bare_bough(canvas& c, spot from, bough b, const ramp& colours, bool twigs = true);  // returns its tip

// A standing crystal: lit face, dark face, pointed top with a white edge. The higher, the brighter. `glitter` from 0 to 1 moves
// the glint along it.
void crystal(canvas& c, double x, double foot, double height, double width, double lean, const ramp& colours, double glitter);
// A splinter of one that lies on the ground. Sizes go from 0 to 3.
void fallen_splinter(canvas& c, spot middle, int size, bool mirrored);
// Blades of crystal that lie on the ground like frost. The inner ones are short, and shine out of the middle. A `spread` below
// a full turn makes a fan.
void crystal_flower(canvas& c, spot middle, double reach, int blades, double turn);

// Grass is duller than the crowns above it, which keep the bright greens.
constexpr ramp meadow = faded(moss, olive, 0.35), withered_meadow = faded(faded(khaki, brass, 0.3), olive, 0.4);

// A tuft as large as the canvas. Its sizes go from a few blades that nearly vanish in the ground to a full clump with a dark
// foot. `blades` are its colours from the foot to the tip; snow lies on the tips of clumps, if it isn't clear.
constexpr int tuft_sizes = 6;
constexpr bool is_clump_of_grass(int size) { return size >= 4; }
void tuft_of_grass(canvas& c, int size, const std::array<rgba, 3>& blades, rgba lying_snow = clear);

// A climber lies on a thing like a cloth: along its upper edge between two columns, thickest in the middle, with tongues that
// hang down over its side, as deep as `hang`. `petals` are those of its small blossoms, if it has any.
struct climber {
    double from, to, thick, hang;
};
void lay_over(canvas& c, const climber& plant, const ramp& leaves, const ramp* petals = nullptr, double lightest = 0.86);

// The leaves of one that hangs over the upper edge at `x` of a wall that runs up the view, at most `hang` px down its side.
std::vector<clump> draped(double x, int from, int until, double hang);

constexpr ramp ivy_leaves = faded(pine, olive, 0.45);
// Ivy that has climbed up from the ground, as high as `reach` in some places.
void climbing_ivy(canvas& c, int reach, double share);
void grass_at_the_wall(canvas& c, int door = -1);  // none where people go in and out

// A small bloom on a stalk; `x` and `y` are where it grows.
void flower(canvas& c, int x, int y, rgba petals, rgba lit, int height);
// One of four kinds, flat on the ground of a town.
void fallen_leaf(canvas& c, double x, double y, int kind);
