#pragma once
// How instances move by their velocity or along a path, and how their animations advance.

#include "engine/space/paths.h"
#include "engine/world/instance.h"

struct path_walk {
    path way;
    double speed = 0;
    double done = 0;  // pixels from the start
    bool active = false;
};

void has_moved(instance& i);  // notes that the next frame has to update its previous position
