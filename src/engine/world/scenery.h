#pragma once
// The scenery that stands still: one list of the room's pieces, asked by place. The code that paints shadows, snow or batches
// reads it, also after the instances themselves were taken out of the world.

#include "engine/world/instance.h"

struct scenery_piece {
    kind_id kind;
    sprite_id sprite;
    double frame = 0;
    point place;
    double x_scale = 1, y_scale = 1, angle = 0, depth = 0;
    colour tint = 0xffffff;
    rectangle area;  // what its sprite covers
};

// Pieces are numbered from 0 in the order of their addition and keep their number.
int add_scenery(const instance& like);  // as it looks now
void remove_scenery(int piece);
const scenery_piece* scenery(int piece);  // null when it was removed
int scenery_count();                      // numbers in use lie below

// The pieces whose sprite touches the area, in the order of their addition. The buffer is the caller's and emptied first.
void scenery_in(const rectangle& area, std::vector<int>& pieces);

// Does a piece of that kind, or of one derived from it, have its place nearer than `reach`?
bool scenery_is_near(point place, double reach, kind_id kind);
