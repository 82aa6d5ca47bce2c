/*
 * Builds the map of a raid in small steps and then starts the raid. on_create picks the area,
 * sizes the room, and makes the grids, layers and controllers that the steps fill and use. After
 * that on_timer runs one entry of `steps` at a time, with `state` as its position, until the map
 * waits for the player. on_step then watches for the key that makes it playable. A step can call
 * restart instead, which begins the room again with another seed; the count of restarts and the
 * raid's tally link one attempt to the next.
 */
#include "worldgen/map_generator.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "engine/audio/audio.h"
#include "engine/input/input.h"
#include "engine/system/window.h"
#include "engine/world/layers.h"
#include "engine/world/rooms.h"
#include "environment/weather/emission.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "player/local_player.h"
#include "progression/achievements.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "world/room_services.h"
#include "world/seeds.h"
#include "worldgen/ground/floor_drawing.h"
#include "worldgen/step_times.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"

using namespace worldgen;

namespace {

// Steps work on the generator's public grids and layers, and each builds on what earlier ones left
// there, so their order matters.
struct building_step {
    std::string_view name;
    void (*run)(map_generator&);
};

// By state, from 1.
// clang-format off
constexpr building_step steps[] = {
    {"Ground",               terrain_floor},
    {"Rails and roads",      terrain_railroad_strada},
    {"Ground detail",        terrain_floor2},
    {"Rail and road tiles",  autotiling_road_railroad},
    {"Train stop",           fermata_treno},
    {"Fine grid",            dalla_griglia_map_alla_griglia_tile},
    {"Water",                terrain_water},
    {"Ground tiles",         autotiling_terrain},
    {"Solids",               create_solid},
    {"Buildings",            place_building},
    {"Map objects",          place_map_obj},
    {"Decoration",           place_decoration},
    {"Adjustments",          aggiustamenti},
    {"Quest items",          place_quest_items},
    {"Grass",                place_grass},
    {"Finish",               finish},
    {"NPCs",                 dynamic_npc},
    {"NPC paths",            dynamic_npc_path},
    {"Last touches",         finish_2},
};
// clang-format on
static_assert(std::size(steps) + 1 == map_generator::waiting_for_player);
static_assert(steps[map_generator::trees_are_scattered - 1].name == "Decoration");

constexpr int most_restarts = 20;
// Between the indoor floor at 350 and the water at 275, so that the detail covers the floors but
// stays below water, roads and rails.
constexpr double floor_detail_depth = 300;

room_state<map_generator*> the_map;
// Kept outside the instance, because the count must outlast the room that is restarted.
run_state<int> restarts_in_a_row;
run_state<std::vector<step_time>> times;

area_id chosen_area()
{
    // The saved number may name no map, so it is checked before anything uses it. Without an entry
    // the raid goes to the forest.
    const auto area = area_id(db_read_ext("raid", "Map", "Map id", static_cast<int>(area_id::forest)).whole());
    if (map_exists(area))
        return area;
    trace("There is no map ", static_cast<int>(area), "; the raid leads to the forest");
    return area_id::forest;
}

// In pixels: 300 rows of 16 px cells as a rule, 500 for the mall and 700 for the city.
double indoor_band_height(area_id area) { return 4800 + (area == area_id::mall ? 3200 : area == area_id::city ? 6400 : 0); }

// Called in debug mode when F6 is pressed while F5 is held.
void toggle_free_camera(point at)
{
    const kind_id camera_test = kind_by_name("camera_test");
    if (exists(camera_test))
        destroy_all(camera_test);
    else
        create(camera_test, at, -at.y);
}

}

map_generator* raid_map() { return *the_map; }
const std::vector<step_time>& worldgen::step_times() { return *times; }

// The room's seed is chosen before any of its instances exists.
void map_generator::on_create()
{
    *the_map = this;
    // The time this raid had already lasted when the map was begun. leave_out_loading_time needs
    // it to set the clock back.
    survived_before_ = milliseconds() - raid_tally_now().run_start_time;
    times->clear();
    area = chosen_area();
    set_map_now(area);
    plan = area_data(area);
    depth = floor_detail_depth;
    // Silent until become_playable or on_clean_up applies the volume from the settings again.
    set_master_gain(0);
    set_timer(0, time_beetween_generation);
    create(kind_by_name("loading_map"), position(), -9999);

    map_height = plan.area_height;
    // Must come before create_grids and create_layers, which take the height of the whole room
    // from room_height().
    set_room_size(plan.area_width, map_height + indoor_band_height(area));
    // Between 18 and 32 cells of 96 px, so from 1728 to 3072 px.
    makeshift_camp_outpost_y = (25 + draw_whole(-7, 7)) * way_size;
    create_grids();
    create_layers();
    // Comes last, since it puts instances on layers by name.
    create_room_parts();
}

void map_generator::create_grids()
{
    const int width = plan.area_width, height = plan.area_height, whole_height = static_cast<int>(room_height());
    grid_map_w = width / 32;
    grid_map_h = height / 32;
    grid_tile_w = g_indoor_w = width / tile_size;
    grid_tile_h = height / tile_size;
    g_indoor_h = whole_height / tile_size;

    // The third value fills the grid, and the fourth is read beyond its edges. The outdoor map
    // starts as solid wall, and steps have to open it. `outside` equals neither `walkable` nor
    // `water`, so those tests fail beyond the edge without a check of their own.
    grid_map = {grid_map_w, grid_map_h, wall, outside};
    grid_tile = {grid_tile_w, grid_tile_h, wall, outside};
    grid_building = {grid_tile_w, grid_tile_h, vacant, outside};
    grid_floor2 = {grid_tile_w, grid_tile_h, floor_kind::none, floor_kind::none};
    grid_fence = {grid_tile_w, grid_tile_h, no_sprite, no_sprite};
    grid_prevent_spawn = grid_snow = {grid_tile_w, grid_tile_h, false, false};
    grid_water = {g_indoor_w, g_indoor_h, dry, outside};
    // Reads as free beyond its edges, so a search for room has to keep within the grid by itself,
    // as find_free_indoor does.
    grid_indoor = {g_indoor_w, g_indoor_h, false, false};
    grid_light_indoor = {g_indoor_w, g_indoor_h, 1, outside};
    grid_radiation = {width / radiation_cell, whole_height / radiation_cell, 0, 0};
    grid_strada = grid_parking = {width / way_size, whole_height / way_size, unpaved, outside};
    // Beyond the edge this gives `outside`, which differs from `unpaved` and would pass for a
    // rail. That is why is_rail asks first whether the cell is inside.
    grid_train = {width / way_size, height / way_size, unpaved, outside};
}

void map_generator::create_layers()
{
    // Width is always that of the area, while the height decides whether a layer ends with the
    // outdoor map or goes on over the interiors.
    const auto layer = [&](const char* name, double layer_depth, sprite_id tile_set, int size, double height) {
        create_layer(name, layer_depth);
        return &create_tile_map(name, {}, tile_set, size, plan.area_width / size, static_cast<int>(height) / size);
    };
    const double outdoors = map_height, everywhere = room_height();
    layer_tileset_floor = layer("floor_layer", 375, "ts_floor", tile_size, outdoors);
    layer_tileset_floor_indoor = layer("indoor_floor", 350, "ts_indoor", tile_size, everywhere);
    layer_tileset_water = layer("water_layer", 275, "ts_water", tile_size, everywhere);
    layer_tileset_boat = layer("boat_layer", 265, "ts_boat", tile_size, outdoors);
    layer_tileset_road = layer("road_layer", 250, plan.area_tileset_road, way_size, everywhere);
    layer_tileset_parking = layer("parking_layer", 225, "ts_parking", way_size, everywhere);
    layer_building_test = layer("building_test", 200, "ts_building_test", tile_size, everywhere);
    layer_tileset_railroad = layer("railroad_layer", 150, "ts_railroad", way_size, outdoors);
    layer_floor_detail = layer("floor_detail", 50, "ts_indoor", tile_size, everywhere);
    layer_tileset_wall_below_indoor = layer("indoor_wall_below", 25, "ts_indoor", tile_size, everywhere);
    layer_tileset_wall_above_indoor = layer("indoor_wall_above", -15890, "ts_indoor", tile_size, everywhere);
    layer_tileset_cartelli = layer("cartelli_layer", -15900, "ts_indoor", tile_size, everywhere);
    create_draw_layers();
    for (const char* floor : {"floor_layer", "indoor_floor"})  // painted once, with what lies on it
        show_layer(floor, false);
}

// The player waits unseen in the corner, until the train or a marker of the layout gives the place.
void map_generator::create_room_parts()
{
    player_create({0, 0}, player_get_local_index());
    for (const char* kind : {"controller", "sound_controller", "particles_controller"})
        create_on("layer_draw_inv_hud", kind_by_name(kind), {});
    create_on("layer_light", kind_by_name("light_controller"), {});
    create_on("layer_mouse", kind_by_name("mouse"), {});
    for (const char* kind : {"object_shadow", "shader_controller", "meteo_controller", "snow_draw", "minimap"})
        create(kind_by_name(kind), {});
}

void map_generator::on_timer(int)
{
    // The first call finds state 0 and runs nothing; it only moves on to step 1.
    if (state > 0) {
        const building_step& step = steps[state - 1];
        const double began = milliseconds();
        step.run(*this);
        times->push_back({step.name, milliseconds() - began});
    }
    // The step asked for a new room. No further timer is set, so no later step runs on the map
    // that was given up.
    if (restarts_)
        return;
    // After step 19 the state becomes 20 and the timer stops. A finished map also ends the row of
    // restarts, so the next one has all 20 again.
    if (++state < waiting_for_player)
        set_timer(0, time_beetween_generation);
    else
        *restarts_in_a_row = 0;
}

bool map_generator::restart()
{
    if (*restarts_in_a_row >= most_restarts) {
        trace("Warning! No usable map after ", most_restarts, " restarts; this one has to do");
        return false;
    }
    ++*restarts_in_a_row;
    restarts_ = true;
    set_next_raid_seed(static_cast<std::uint32_t>(game_random().next()));  // so the first seed still decides the raid
    // Before the tally is kept, so that the time spent on this attempt doesn't count. The next
    // on_create then reads the same time survived as this one did.
    leave_out_loading_time();
    raid_tally_keep();
    restart_room();
    return true;
}

// With 90 s survived before and 20 s of loading, the start moves to 90 s before now, as if the
// loading had taken no time.
void map_generator::leave_out_loading_time() const { raid_tally_now().run_start_time = milliseconds() - survived_before_; }

void map_generator::on_step()
{
    player_follow_local(*this);
    if (state == waiting_for_player) {
        set_master_gain(0);  // in each frame, because a pause at the prompt brings the sound back
        // The raid begins when a key is released. A window that loses the focus releases all of them, but a player who changes
        // to another window isn't ready.
        if (area == area_id::prologue || (window_focused() && any_input_released()))
            become_playable();
    }
    if (general_debug() && key_held(keys::f1 + 4) && key_pressed(keys::f1 + 5))
        toggle_free_camera(position());
}

void map_generator::become_playable()
{
    // Also tells on_clean_up that the volume has been given back.
    state = playable;
    leave_out_loading_time();
    settings_apply("master volume");
    emission_arm_roll();
    wake_parked_npcs();
    if (area == area_id::power_plant)
        unlocknpp_achievement();
}

// Both are needed: the state alone would hide the land even when the loading screen is already
// gone.
bool map_generator::is_behind_the_loading_screen() const { return state < waiting_for_player && exists(family::loading_map); }

void map_generator::on_draw() const
{
    if (can_draw_surf_floor2 && !is_behind_the_loading_screen())
        draw_floor_detail(*this);
}

void map_generator::on_clean_up()
{
    *the_map = nullptr;
    // The room can end while the sound is still off, by a restart for example. Without this the
    // next room would stay silent unless it set the volume itself.
    if (state != playable)
        settings_apply("master volume");
}

bool map_generator::is_inside_the_ring(cell c) const
{
    constexpr int ring = offset_solid_dai_margini;
    // On a map 200 cells wide, columns 7 to 193 are inside.
    return cell_area{ring + 1, ring + 1, grid_tile_w - ring - 1, grid_tile_h - ring - 1}.contains(c);
}

void map_generator::list_fields(field_table& fields)
{
    const auto list = [&](std::string_view name, auto member) {
        // Reads the member at each request, so the listed fields follow the map while it is built.
        fields.compute<map_generator>(name, [member](const map_generator& map) { return map.*member; });
    };
    list("state", &map_generator::state);
    list("area", &map_generator::area);
    list("map_height", &map_generator::map_height);
    list("grid_tile_w", &map_generator::grid_tile_w);
    list("grid_tile_h", &map_generator::grid_tile_h);
    list("train_start_x", &map_generator::train_start_x);
    list("train_start_y", &map_generator::train_start_y);
    list("train_stop_x", &map_generator::train_stop_x);
    list("train_stop_y", &map_generator::train_stop_y);
    list("makeshift_camp_outpost_y", &map_generator::makeshift_camp_outpost_y);
    // These three are static constants, which a pointer to member can't name, so they don't go
    // through `list`.
    fields.compute<map_generator>(
        "makeshift_camp_outpost_x", [](const map_generator& map) { return map.makeshift_camp_outpost_x; });
    fields.compute<map_generator>(
        "makeshift_camp_outpost_w", [](const map_generator& map) { return map.makeshift_camp_outpost_w; });
    fields.compute<map_generator>(
        "makeshift_camp_outpost_h", [](const map_generator& map) { return map.makeshift_camp_outpost_h; });
    fields.compute<map_generator>("marker_array", [](const map_generator& map) {
        // A new array for each request; changes made to it don't reach the map's own markers.
        const ref<array> markers = make_ref<array>();
        for (const building_marker& marker : map.marker_array)
            markers->push(ref<record>(new record{{"x", marker.x}, {"y", marker.y}, {"my_id", marker.my_id}}));
        return markers;
    });
}
