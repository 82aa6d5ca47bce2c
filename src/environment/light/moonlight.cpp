#include "environment/light/moonlight.h"

#include "engine/graphics/shaders.h"
#include "engine/world/scenery.h"
#include "world/families.h"
#include "worldgen/ground/pond_drawing.h"
#include "worldgen/ground/props.h"
#include "worldgen/ground/wild/dense_wood.h"
#include "worldgen/ground/wild/wind.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace {

constinit kind_ref wood{"dense_wood"};
constexpr double on_water = 0.8;

// Large houses aren't batched.
std::vector<scenery_piece> tall_things_in(const rectangle& view)
{
    constexpr double size_of_people = 20;
    std::vector<scenery_piece> found;
    const auto add = [&](const scenery_piece& piece) {
        if (piece.area.overlaps(view) && -piece.depth - piece.area.top > size_of_people)
            found.push_back(piece);
    };
    each_scenery_in(view, add);
    for (const instance& house : each(family::decor_parent))
        if (house.visible && house.sprite())
            add(scenery_like(house));
    std::ranges::stable_sort(found, std::greater(), &scenery_piece::depth);
    return found;
}

}

void draw_moonlight(colour hidden, double strength)
{
    const draw_scope scope;
    if (const map_generator* map = raid_map()) {
        drawing().blending = blending::filter;
        drawing().alpha = on_water * strength;
        draw_moon_on_ponds(*map->layer_tileset_water);
    }
    drawing().blending = blending::off;
    const shader_scope shader("shd_moonlight");
    set_uniform("hidden", {red(hidden) / 255.0, green(hidden) / 255.0, blue(hidden) / 255.0});
    const double snow = snow_in_view();
    set_uniform("snow", {snow});
    set_uniform("high_light", {1});
    set_uniform("strength", {strength * (1 - 0.3 * snow)});  // it is bright by itself
    const crowns_in_wind wind;
    for (const scenery_piece& thing : tall_things_in(visible_area()))
        draw_piece(thing, wind);
    if (const auto* trees = first_as<dense_wood>(wood))
        trees->draw_trees();
}
