#pragma once
// The look of each `light_id`. Headsets name theirs in the game data.

#include "core/geometry.h"

#include <string_view>

struct light_kind {
    std::string_view light_id, sprite;
    double scale, alpha_togliere, alpha_mettere;
    colour color;
    double flickering_amount = 0, flickering_range = 0;
    int life = 0;        // frames; 0: until it is destroyed
    bool shines = true;  // brightens what it falls on, besides taking the darkness away
};

const light_kind* find_light_kind(std::string_view light_id);
std::string_view light_id_of_object(std::string_view kind);  // "none" for the plain `light`
