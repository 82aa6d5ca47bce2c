#pragma once
// What is drawn one over the other, and on which maps.

#include "core/find.h"
#include "world/location.h"

#include <type_traits>
#include <vector>

template <typename... What> struct map_layer {
    std::vector<area_id> maps;  // all, if it names none
    void (*draw)(What... what);
};

template <typename... What>
void draw_layers(const std::vector<map_layer<What...>>& layers, area_id area, std::type_identity_t<What>... what)
{
    for (const auto& [maps, draw] : layers)
        if (maps.empty() || contains(maps, area))
            draw(what...);
}
