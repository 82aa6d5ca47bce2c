#pragma once
// Inside the mall after a raid: a shop window still has light, and rain comes in through the roof.

#include "horizons.h"

// Whoever survived pushes a full trolley out of it. Of whoever did not, only the trolley is left, and a toy bear in it wears his
// helmet.
canvas shopping_arcade(bool survived);
