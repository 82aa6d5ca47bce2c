#pragma once
// Each map's ponds have a character of their own.

#include "engine/graphics/draw.h"

#include <cstdint>

// The layers of a pond below its ice, what grows along it, and what stands far out in it.
struct pond_look {
    sprite_id murk, deep, deepest;
    colour darkest = white;  // tints the deepest water
    sprite_id rim = no_sprite;
    sprite_id stain = no_sprite;         // of rust, which the water has left on its bank
    sprite_id edge = no_sprite;          // the light along clear water
    sprite_id gravel = no_sprite;        // lies in the shallows along the bank
    double lily_fields = 65;             // the share of what drifts; the rest are a few lilies
    colour leaves = white;               // tints both
    unsigned reedy = 60, bare = 6;       // the shares of the bank that have reeds, where they are thick and elsewhere
    sprite_id water_plants = no_sprite;  // tufts of reeds or irises
    double bare_of_plants = 0.15;        // from -1, where they grow along every bank, to 1, where they grow nowhere
    double islets = 20;                  // the share of open water in which they stand in islets, too
    sprite_id far_out = no_sprite;
    std::uint32_t first = 0, kinds = 1;  // the frames of `far_out` that this map shows
    int room = 4;                        // how many cells of water lie on either side of them
};

const pond_look& look_of_ponds();
