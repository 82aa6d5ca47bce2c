/*
 * Lists the living pictures, which enter and leave through constructor, set_depth() and
 * destructor, so the list stays sorted by depth without a separate sort.
 */
#include "engine/world/depth_pictures.h"

#include <algorithm>

namespace {

bool held = false;

// Never destroyed: statics elsewhere may hold pictures until after the end of main.
std::vector<depth_picture*>& all()
{
    static auto& pictures = *new std::vector<depth_picture*>;
    return pictures;
}

void enter(depth_picture* picture)
{
    const auto deeper = [](const depth_picture* a, const depth_picture* b) { return a->depth() > b->depth(); };
    // upper_bound puts the picture behind those of equal depth, so one that changes its depth
    // counts as the youngest there.
    all().insert(std::upper_bound(all().begin(), all().end(), picture, deeper), picture);
}

}

depth_picture::depth_picture(double depth) : depth_(depth) { enter(this); }
depth_picture::~depth_picture() { std::erase(all(), this); }

void depth_picture::set_depth(double depth)
{
    if (depth == depth_)
        return;
    std::erase(all(), this);
    depth_ = depth;
    enter(this);
}

const std::vector<depth_picture*>& depth_pictures() { return all(); }

void hold_depth_pictures(bool on) { held = on; }

void step_depth_pictures()
{
    if (held)
        return;
    // step() must not create or destroy pictures or change depths, as that would alter the list
    // during the loop.
    for (depth_picture* picture : all())
        picture->step();
}
