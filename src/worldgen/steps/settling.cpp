// The steps that make a playable scene of the built map.

#include "dialogue/story_actions.h"
#include "engine/graphics/sprites.h"
#include "environment/light/fog_of_war.h"
#include "game_ui/minimap/markers.h"
#include "mods/mod_events.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/ground/swamp/ground_mist.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/train.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"

#include <cmath>

namespace worldgen {

namespace {

constinit kind_ref enemy_rabbit{"enemy_rabbit"};

// A trader's house is on the minimap once the player has met its owner. The Crimson outpost stands only after the player found
// the place.
void mark_known_sites(const map_generator& map)
{
    constexpr int forest_trader_house = 1, junk_trader_house = 2, crimson_outpost = 4;
    const auto& done = story_actions_done();
    for (const building_marker& site : map.marker_array)
        if ((site.my_id == forest_trader_house && done[story_forest_trader_met])
            || (site.my_id == junk_trader_house && done[story_junk_trader_met]) || site.my_id == crimson_outpost)
            minimap_add_interesting_marker(cell_of(site.x, tile_size), cell_of(site.y, tile_size), site.my_id);
}

void release_rabbits(const map_generator& map)
{
    if (map.area > area_id::swamp)
        return;
    for (int tries = 0; tries < 75; ++tries) {
        const cell c = draw_cell({1, 1, map.grid_tile_w - 1, map.grid_tile_h - 1});
        if (map.is_walkable(c))
            create(enemy_rabbit, c.corner());
    }
}

// Returns the share of the map that lies under water.
double close_wet_cells(map_generator& map)
{
    int wet = 0;
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (!map.is_water(c))
            return;
        map.grid_tile.set(c, wall);
        ++wet;
    });
    return wet / double(map.grid_tile_w * map.grid_tile_h);
}

void choose_air_drop_cell(map_generator& map)
{
    for (int tries = 0; tries < 50000; ++tries) {
        const cell c = draw_cell({0, 0, map.grid_tile_w, map.grid_tile_h});
        const point corner = c.corner();
        if (map.is_inside_the_ring(c) && map.is_walkable(c) && !map.grid_prevent_spawn.get(c)
            && !decor_stands_in({corner.x, corner.y, corner.x + tile_size, corner.y + tile_size})) {
            map.airdrop_x = c.column;
            map.airdrop_y = c.row;
            return;
        }
    }
}

void bring_the_player(const map_generator& map)
{
    constexpr double rail_in_its_cell = 56;
    constexpr point city_view{2400, 2860};
    const point start{double(map.train_start_x * way_size), double(map.train_start_y * way_size)};
    if (map.plan.area_player_train_spawn) {
        raid_train& train = create_as<raid_train>(kind_by_name("train"), start + point{0, rail_in_its_cell});
        train.stop_x = map.train_stop_x * way_size;
        train.stop_y = map.train_stop_y * way_size;
    }
    const point view = map.area == area_id::city ? city_view : start;
    create(kind_by_name("surface_aim"), view);
    create(kind_by_name("camera"), view);
}

// Arms the timers of what is built from the finished map: shadows, prop batches, minimap, motion grid and fog.
void start_the_bakers(map_generator& map)
{
    map.can_draw_surf_floor2 = true;
    map.can_draw_surface_snow = true;
    // The second finishing adds each radiation field again. The strength of all fields on a map is balanced for that.
    set_timers(family::decor_parent, decor::timer_finish, 1);
    set_timers(kind_by_name("object_shadow"), 0, 1);
    create(kind_by_name("vertex_props"), {});
    if (map.plan.has_walls)
        create(kind_by_name("dense_wood"), {});
    set_timers(kind_by_name("minimap"), 0, 2);
    set_controller_timer(timer_motion_grid, 2);
    fog_of_war_rebuild();
}

}

void aggiustamenti(map_generator& map)
{
    constexpr double most_water = 0.6;
    autotiling_water(map);
    place_interiors(map);
    create_shore_colliders(map);
    const double wet = close_wet_cells(map);
    release_rabbits(map);
    if (place_extraction_points(map) && map.area == area_id::swamp && wet > most_water) {
        trace("Warning! Not enough land on map");
        map.restart();
    }
}

void place_quest_items(map_generator& map)
{
    place_quest_objectives(map);
    mark_known_sites(map);
    tracks_on(map);  // which the grass or the first picture asks for: to find all of it in one frame would take too long
}

void place_grass(map_generator&) { create(kind_by_name("vertex_grass"), {}); }

// To read a page takes as long as several frames, so the game would stand still when the first pond or large house comes
// into view.
void read_pages_of_land()
{
    for (const char* group : {"roads", "water"})
        load_texture_group(group);
    for (const instance& piece : each(family::decor_parent, who::asleep_too))
        prefetch_sprite(piece.sprite());
}

void finish(map_generator& map)
{
    read_pages_of_land();
    choose_looks_of_ways(map);
    place_bosses_and_waves(map);
    choose_air_drop_cell(map);
    bring_the_player(map);
    if (const instance* marker = first(kind_by_name("quest_npp_teleport_back_position")))
        map.last_quest_npp_teleport_back_position = marker->position();
    if (map.area == area_id::swamp)
        create_ground_mist();
    start_the_bakers(map);
}

void finish_2(map_generator& map) { mods_perform_event("map_generated", map.area, map); }

}
