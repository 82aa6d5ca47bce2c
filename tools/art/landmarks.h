#pragma once
// What one knows the places of the Zone by, seen from afar. The light comes from the left, and all of it stands right of the
// text.

#include "horizons.h"

inline constexpr int valley = 214;  // where it stands

void great_firs(canvas& c, const mood& m);
void camp_of_tents(canvas& c, const mood& m);
void smoking_works(canvas& c, const mood& m);
void lighthouse_rock(canvas& c, const mood& m);
void empty_mall(canvas& c, const mood& m);
void tower_blocks(canvas& c, const mood& m);
void power_plant(canvas& c, const mood& m);
