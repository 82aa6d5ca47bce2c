#pragma once
// The map of a raid. The raid's room begins with this instance alone. It builds everything else step by step (steps/steps.h),
// and afterwards it keeps the map's grids and tile layers for all that ask about the ground.

#include "core/grid.h"
#include "engine/world/instance.h"
#include "engine/world/tiles.h"
#include "world/location.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/area_table.h"

#include <cstdint>
#include <vector>

namespace worldgen {

// The codes of the grids. Templates store them.
using code = std::int8_t;
constexpr code walkable = -1, wall = -7;                // grid_map, grid_tile
constexpr code water = -1, dry = -7;                    // grid_water
constexpr code vacant = 0, occupied = 1, reserved = 2;  // grid_building: decor may stand on reserved cells, structures may not
constexpr code unpaved = -7, paved = 1;                 // grid_strada, grid_train, grid_parking
constexpr code outside = 127;                           // what a grid of codes reads beyond its edges

constexpr tile void_tile = 32;  // the interior floor between the interiors

// The middle of a placed building, in pixels. `my_id` is its marker on the minimap, -1 for none.
struct building_marker {
    double x, y;
    int my_id;
};

}

class map_generator : public instance {
public:
    static constexpr int waiting_for_player = 20, playable = 21;  // below: the steps of building
    static constexpr int trees_are_scattered = 12;                // the step that does so
    static constexpr int time_beetween_generation = 3;            // frames from one step to the next
    static constexpr int offset_solid_dai_margini = 6;            // cells between the map's edge and the solids that close it
    static constexpr int radiation_cell = 8;                      // pixels

    void on_create() override;
    void on_timer(int) override;
    void on_step() override;
    void on_draw() const override;
    void on_clean_up() override;
    static void list_fields(field_table& fields);

    int state = 0;
    area_id area = area_id::forest;
    worldgen::area_def plan;  // its row of the area table
    double map_height = 0;    // of the outdoor map; the interiors lie below it

    // Sizes in cells: `grid_map_` counts cells of 32 px and `grid_tile_` cells of 16 px, both on the outdoor map; `g_indoor_`
    // counts cells of 16 px in the whole room.
    int grid_map_w = 0, grid_map_h = 0, grid_tile_w = 0, grid_tile_h = 0, g_indoor_w = 0, g_indoor_h = 0;

    // Cells of 32 px, the outdoor map.
    grid<worldgen::code> grid_map;
    // Cells of 16 px, the outdoor map.
    grid<worldgen::code> grid_tile, grid_building;
    grid<floor_kind> grid_floor2;
    grid<sprite_id> grid_fence;  // the fence's tile sprite
    grid<bool> grid_prevent_spawn, grid_snow;
    double share_of_snow = 0;  // of the land, for the whole raid
    // Cells of 16 px, the whole room.
    grid<worldgen::code> grid_water;
    grid<bool> grid_indoor;                  // taken by an interior or its margin
    grid<worldgen::code> grid_light_indoor;  // 0 dark, 1 as outdoors, 2 halfway to dark, 3 lit
    // Cells of 8 px, the whole room.
    grid<float> grid_radiation;
    // Cells of 96 px: roads (`grid_strada`) and parking grounds in the whole room, rails only on the outdoor map. Templates
    // bring rails with other codes than `paved`.
    grid<worldgen::code> grid_strada, grid_parking, grid_train;

    bool is_walkable(worldgen::cell c) const { return grid_tile.get(c) == worldgen::walkable; }
    bool is_water(worldgen::cell c) const { return grid_water.get(c) == worldgen::water; }
    bool is_inside_the_ring(worldgen::cell c) const;  // the ring of solids that closes the outdoor map
    // These two in cells of 96 px.
    bool is_road(worldgen::cell way) const { return grid_strada.get(way) == worldgen::paved; }
    bool is_rail(worldgen::cell way) const { return grid_train.inside(way) && grid_train.get(way) != worldgen::unpaved; }

    // The tile maps belong to the room, as the generator does.
    tile_map* layer_tileset_floor = nullptr;
    tile_map* layer_tileset_floor_indoor = nullptr;
    tile_map* layer_tileset_water = nullptr;
    tile_map* layer_tileset_boat = nullptr;
    tile_map* layer_tileset_road = nullptr;
    tile_map* layer_tileset_parking = nullptr;
    tile_map* layer_building_test = nullptr;
    tile_map* layer_tileset_railroad = nullptr;
    tile_map* layer_floor_detail = nullptr;
    tile_map* layer_tileset_wall_below_indoor = nullptr;
    tile_map* layer_tileset_wall_above_indoor = nullptr;
    tile_map* layer_tileset_cartelli = nullptr;  // signs on walls

    int train_start_x = 0, train_start_y = 0, train_stop_x = 0, train_stop_y = 0;  // cells of 96 px
    static constexpr int makeshift_camp_outpost_x = 288, makeshift_camp_outpost_w = 768,
                         makeshift_camp_outpost_h = 480;  // pixels
    int makeshift_camp_outpost_y = 0;
    std::vector<worldgen::building_marker> marker_array;
    int airdrop_x = 0, airdrop_y = 0;             // cell of 16 px; 0: none was found
    point last_quest_npp_teleport_back_position;  // where the power plant's last quest sends the player back to
    bool can_draw_surf_floor2 = false, can_draw_surface_snow = false;

    bool is_behind_the_loading_screen() const;  // where nobody sees the land

    // Called by a step that finds the map unusable. Restarts the room with a new seed and returns true. After 20 restarts in a
    // row it returns false instead, and the step has to go on with the map as it is.
    bool restart();

private:
    void create_grids();
    void create_layers();
    void create_room_parts();
    void become_playable();
    void leave_out_loading_time() const;  // keeps the building of maps out of the time survived

    bool restarts_ = false;
    double survived_before_ = 0;  // ms, in this raid before this map was begun
};
