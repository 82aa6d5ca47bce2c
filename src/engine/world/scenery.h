#pragma once
// A list of the room's scenery that stands still, searched by place. A piece stays in it when its instance has been taken out
// of the world, so that the code for shadows, for batches of sprites and for quests still finds it.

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

scenery_piece scenery_like(const instance& piece);  // as it looks now

// Pieces are numbered from 0 in the order of their addition and keep their number.
int add_scenery(const instance& like);
void remove_scenery(int piece);
const scenery_piece* scenery(int piece);  // null when it was removed
int scenery_count();                      // numbers in use lie below
int scenery_changes();                    // how often a piece was added or removed

// Lists the pieces whose sprite touches the area, in the order of their addition. `pieces` is emptied first.
void scenery_in(const rectangle& area, std::vector<int>& pieces);

template <typename Visit> void each_scenery_in(const rectangle& area, Visit visit)
{
    std::vector<int> pieces;
    scenery_in(area, pieces);
    for (const int number : pieces)
        visit(*scenery(number));
}

// True when a piece of that kind, or of one derived from it, has its place nearer than `reach`.
bool scenery_is_near(point place, double reach, kind_id kind);
