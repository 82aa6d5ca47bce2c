#pragma once
// What moves and changes by itself: velocity, paths, animations.

#include "engine/space/paths.h"
#include "engine/world/instance.h"

struct path_walk {
    path way;
    double speed = 0;
    double done = 0;  // pixels from the start
    bool active = false;
};

void has_moved(instance& i);  // its previous position is to be brought up at the next frame's start
