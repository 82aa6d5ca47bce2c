#pragma once
// What people in the Zone know the player by.

#include "horizons.h"

enum class short_end { flies, hangs, hidden };
// The scarf that the player alone wears, wound around what is `half` as wide, below `y`. Its long end flies to the left.
void scarf(canvas& c, int x, int y, int half, short_end other, int flying = 48);
// Its magazine is on the right of somebody who looks from the butt to the muzzle, or on the left if `belly` is -1.
void rifle(canvas& c, const mood& m, spot butt, spot muzzle, int belly = 1);
void helmet(canvas& c, const mood& m, int x, int y);  // its middle and its top
void guitar(canvas& c, const mood& m, spot end, spot head);
