#pragma once
// What stands right before the eye at the lower right: dark against the water, with light on its edges.

#include "horizons.h"

// `x` and `foot` are where the middle of it stands.
void signpost(canvas& c, const mood& m, int x, int foot);
void barbed_wire(canvas& c, const mood& m, int x, int foot);
void cattails(canvas& c, const mood& m, int x, int foot);
void warning_sign(canvas& c, const mood& m, int x, int foot);
