#pragma once
// Which frame of `s_floor_carpet` and of `s_floor_carpet_edge` shows which carpet.

#include "worldgen/ground/wild/glade_land.h"

namespace carpet_pictures {

enum region { mall, camp, works };              // each has its own pictures of every carpet
constexpr int variants = 4, edge_variants = 2;  // of each, from calm to full

constexpr int frame_of(region from, glade_land::carpet kind, int variant = 0)
{
    return (int(from) * glade_land::carpets + kind) * variants + variant;
}
constexpr int frame_of_edge(region from, glade_land::carpet kind, int variant)
{
    return (int(from) * glade_land::carpets + kind) * edge_variants + variant;
}

}
