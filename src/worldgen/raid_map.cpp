/*
 * Answers questions about single positions or the view by looking into the grids of the current
 * map generator. Each answer first asks whether there is a raid map and falls back to a neutral
 * value without one.
 */
#include "worldgen/raid_map.h"

#include "engine/graphics/draw.h"
#include "world/room_services.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

using namespace worldgen;

namespace {

// cell_size has to be that of the chosen grid: pixel 200 is cell 12 in a grid of 16 px, but cell 2
// in one of 96 px.
template <typename T> T read(grid<T> map_generator::*cells, point at, int cell_size, T outside_a_raid)
{
    const map_generator* map = raid_map();
    return map ? (map->*cells).get(cell_of(at.x, cell_size), cell_of(at.y, cell_size)) : outside_a_raid;
}

}

bool raid_is_playable()
{
    const map_generator* map = raid_map();
    return map && map->state == map_generator::playable;
}

bool raid_is_being_built()
{
    const map_generator* const map = raid_map();
    // Relies on the order of the states: all those of building come before waiting_for_player.
    return map && map->state < map_generator::waiting_for_player;
}

double raid_map_height() { return raid_map() ? raid_map()->map_height : 0; }
bool is_indoors(point at) { return raid_map() && at.y > raid_map()->map_height; }
bool view_is_indoors() { return raid_map() && visible_area().top >= raid_map()->map_height; }

floor_kind floor_kind_at(point at) { return read(&map_generator::grid_floor2, at, tile_size, floor_kind::none); }
bool is_water_at(point at) { return read(&map_generator::grid_water, at, tile_size, dry) == water; }
bool is_snow_at(point at) { return read(&map_generator::grid_snow, at, tile_size, false); }
double snow_in_view() { return raid_map() && !view_is_indoors() ? raid_map()->share_of_snow : 0; }
bool is_road_at(point at) { return read(&map_generator::grid_strada, at, way_size, unpaved) == paved; }
double radiation_at(point at) { return read(&map_generator::grid_radiation, at, map_generator::radiation_cell, 0.0f); }

bool check_position_free(point at)
{
    const map_generator* map = raid_map();
    if (!map)
        return true;
    // Truncates towards zero, so a position up to 16 px left of or above the map counts as its
    // first cell.
    const cell c = cell_at({std::trunc(at.x / tile_size), std::trunc(at.y / tile_size)}, 1);
    return this_room().grid_motion.get(c) == 0 && map->is_walkable(c);
}
