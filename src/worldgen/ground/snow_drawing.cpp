#include "worldgen/ground/snow_drawing.h"

#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/cover_of_ways.h"
#include "worldgen/ground/floor_drawing.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/ragged.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/map_generator.h"

#include <array>
#include <string_view>
#include <vector>

using namespace worldgen;

namespace {

std::vector<cell> snowy_cells(const map_generator& map)
{
    std::vector<cell> snowy;
    each_cell(cells_in_view(map), [&](cell c) {
        if (const cell beside = ground_shown_on(map, c).beside; map.grid_snow.get(beside) && !map.is_water(c))
            snowy.push_back(c);
    });
    return snowy;
}

bool may_show_snow(const rectangle& area)
{
    constexpr int farthest_beside = 2;
    return holds(raid_map()->grid_snow, cells_under(area).grown(farthest_beside), true);
}

sprite_id drift_on(random_source& looks)
{
    static const std::array<sprite_id, 4> drifts{"s_floor_snow_1", "s_floor_snow_2", "s_floor_snow_3", "s_floor_snow_4"};
    return drifts[looks.chance(30) ? 1 : looks.chance(30) ? 2 : looks.chance(5) ? 3 : 0];
}

void wear_thin(const tile_map& way, double share)
{
    const draw_scope scope;
    drawing().blending = blending::subtract;
    drawing().alpha = share;
    draw_tile_map(way);
}

// Draws the same drifts four times: two dark layers lie lowest, a white one highest, and the last one between them. So the drifts
// get a dark foot at the bottom and a bright rim at the top. One pattern of ripples covers all of them, and roads and rails show
// through the snow.
void paint_snow(const map_generator& map)
{
    struct layer {
        point shift;
        colour tint;
    };
    constexpr layer layers[] = {
        {{1, 3}, rgb(98, 108, 134)}, {{1, 2}, rgb(148, 161, 186)}, {{0, 0}, white}, {{1, 1}, rgb(222, 227, 233)}};
    const sprite_id dust("s_floor_snow_dust"), ripples("s_floor_snow_ripples");
    const std::vector<cell> snowy = snowy_cells(map);
    for (const cell c : snowy) {
        random_source looks = looks_of(c);
        ragged(dust, c, looks).draw();
    }
    for (const auto& [shift, tint] : layers)
        for (const cell c : snowy) {
            random_source looks = looks_of(c);
            const sprite_id drift = drift_on(looks);
            ragged(drift, c, looks, shift, {tint}).draw();
        }
    {
        const draw_scope scope;
        drawing().blending = blending::brighten;
        draw_sprite_tiled(ripples, 0, {}, 1, 1, white, 1, visible_area());
    }
    wear_thin(*map.layer_tileset_road, 0.55);
    wear_thin(*map.layer_tileset_parking, 0.55);
    wear_thin(*map.layer_tileset_railroad, 0.8);
    draw_fronts_in_clefts(map);
}

// Snow lies on instances exactly when the shaders of batched scenery show it, too (`under_snow` in shaders.cpp). These two
// shaders have no uniforms, since setting one for each instance would split the batches.
std::string_view shader_under_snow(double share_of_snow)
{
    constexpr double first_snow = 0.15, deep_snow = 0.5;
    return share_of_snow >= deep_snow ? "shd_deep_snow" : share_of_snow >= first_snow ? "shd_first_snow" : "";
}

}

void snow_draw::on_create()
{
    depth = 125;  // over roads and rails, under the shadows
    cover_ = std::make_unique<room_picture>(room_width(), room_height(), [](const rectangle&) { paint_snow(*raid_map()); });
    cover_->shows_anything = may_show_snow;
}

snow_draw::~snow_draw() { draw_instances_through(""); }

void snow_draw::on_draw() const
{
    draw_instances_through(shader_under_snow(snow_in_view()));
    const map_generator* map = raid_map();
    if (!map || map->is_behind_the_loading_screen())
        return;
    if (map->can_draw_surf_floor2)
        draw_cover_of_ways(*map);
    if (map->can_draw_surface_snow)
        cover_->draw();
}
