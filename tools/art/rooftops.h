#pragma once
// What stands on large flat roofs. A house's shadow is the house mirrored, so whatever rises over the far edge of the roof also
// gives the shadow its near edge.

#include "masonry.h"

#include <string_view>

// The far edge lies `far` px down, and everything stands between there and the upper edge of the canvas. Groups stand so close
// that nobody behind the house seems to stand between them, and the groups so far apart that one sees the street there.
// `deepest` is how far down the roof may break away: no deeper than where the box of its sprite begins.
void skyline(canvas& c, int left, int right, int far, const ramp& trim, int deepest = 1000);

// A flat roof from its far edge down to the eaves, with what its tenants and those who fled up there have left.
void cluttered_roof(canvas& c, int far, int eaves, const surface_of& roof, const ramp& trim);

// Only these things, between `left` and `right`.
void things_on_roof(canvas& c, int left, int right, int far, int eaves);

// Those who waited for a helicopter wrote it for the pilot. A letter is five times `scale` high.
void write_on_roof(canvas& c, int middle, int y, std::string_view word, int scale);

// The shadow that `thing` throws onto the roof, to the lower right. It stands with its lower edge on `foot`, from `x` on.
void cast_on_roof(canvas& c, const canvas& thing, int x, int foot);

// The far edge itself has lost pieces of its parapet and of the roof behind it. `skyline` does this, too.
void crumble(canvas& c, int left, int right, int far, const ramp& trim, int deepest = 1000);

// One end of a block, whose upper edge is `top`, has broken off along a slant, so that its shadow doesn't end in a square.
void break_aslant(canvas& c, int x, int top, int width, int height);

// Letters on a scaffold along the far edge, some of which have fallen.
void roof_letters(canvas& c, int middle, int far, std::string_view text, rgba colour);

// A birch that has found enough earth between the sheets of tar paper.
void roof_birch(canvas& c, int x, int foot, int height);
