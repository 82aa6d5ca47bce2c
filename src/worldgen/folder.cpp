/*
 * Tells the game which kinds the world generator brings, what each has for a parent, sprite and
 * mask, which classes stand behind them, and which kinds are never culled. Kinds that are written
 * out stand in one constant list, as names parted by spaces, where a door has its key behind a
 * colon. Kinds that come out of the stamp and decor tables are added by a function, which is
 * handed the builder of the register. `worldgen_folder` ties the lists and that function together
 * in one constant, and is the one thing here that other files can call.
 */
#include "world/game_folder.h"
#include "world/kind_register.h"
#include "worldgen/ground/props.h"
#include "worldgen/ground/snow_drawing.h"
#include "worldgen/ground/swamp/ground_mist.h"
#include "worldgen/ground/wild/dense_wood.h"
#include "worldgen/ground/wild/grass.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/objects/hub_things.h"
#include "worldgen/tables/decor_table.h"
#include "worldgen/templates/stamp_objects.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    // Solids and barriers; furniture and buildings stand in tables/decor_table.cpp, stamp objects in templates/stamp_objects.cpp
    {{.parent = "decor_parent"}, "quest_block_path_crystal train_hub"},
    {{}, "wall_building"},
    {{.parent = "solid"}, "solid_prologue_wolves solid_prologue_find_letter solid_prologue_letter_found"},
    {marker_row, "prevent_spawn_48 emission_hitbox"},
    // Ways in and out
    {{.sprite = "none"}, "extraction_point"},
    {marker_row, R"(
        spawner_extraction spawner_extraction_npp spawner_extraction_quest_bridge_to_zazuz spawner_player_100 train_stop)"},
    {{.sprite = "none", .mask = "s_solid", .visible = false}, "indoor"},
    {{.parent = "indoor_specific_parent", .mask = "s_solid"}, R"(
        indoor_specific_city_block_apartment_1st_floor_stair_1 indoor_specific_city_headquarter_to_plant
        indoor_specific_lab_elevator indoor_specific_npp_blue indoor_specific_city_start_block
        indoor_specific_city_start_central indoor_specific_city_start_construction indoor_specific_power_plant
        indoor_specific_city_subway_1 indoor_specific_city_subway_2 indoor_specific_city_subway_3)"},
    // With the keys that open them
    {{.parent = "door_parent"}, R"(
        door_stazione_polizia_villaggio:key_stazione_polizia_villaggio door_lab_makeshift_camp:key_laboratory_makeshift_camp
        door_lab_supply_room:key_laboratory_supply_room door_lab_doc_room:key_laboratory_doc_room door_oil_blue:key_oil_blue
        door_oil_green:key_oil_green door_oil_violet:key_oil_violet door_sewer:key_sewer
        door_sewer_passage:key_sewer_passage door_gears:key_gears door_mall_guns_store:key_mall_guns_store
        door_mall_skaruvski:key_mall_svaroski door_mall_tech_store:key_mall_tech_store door_mall_u_office:key_mall_office
        door_mall_u_turbine:key_mall_turbine door_mall_u_extract:key_mall_extract
        door_city_police_station_armory:key_city_police_station_armory door_lab_elevator:key_laboratory_elevator)"},
    // Hub
    {{.parent = "solid", .sprite = "s_hub_barricade"}, "solid_bunker_green_army"},
    {{.parent = "solid", .mask = "none"}, "hub_fixture"},  // the hub's plan gives this and the next one their sprites
    {{.parent = "decor_parent", .sprite = "none"}, "hub_overhead"},
    {marker_row, "tradr_head hub_cc_base crea_cc_bunker jump_to_prologue"},
    {{.parent = "hub_parent"}, "table_workbench_hub shooting_range_monitor hub_main_door radio_hub terminal_natale_luci"},
    {{}, "hub_bush hub_exit_sprite radio_speaker_play_music radio_speaker_1 base_upgrade_prop stick radio_tower"},
    {marker_below("editor_fence_parent"), "editor_fence_wood_big editor_fence_concrete1 editor_fence_military"},
    {marker_row, "editor_floor2_dirt editor_floor2_concrete editor_floor2_grass_desert"},
    {{.sprite = "none"}, "map_generator ground_mist dense_wood"},
};
// clang-format on

void add_kinds_of_tables(kind_register_builder& register_of_kinds)
{
    // Stamp rows need nothing but their name: all share one marker row below `deserialize_parent`.
    for (const worldgen::stamp_row& row : worldgen::stamp_rows())
        register_of_kinds.add(marker_below("deserialize_parent"), row.kind);
    // Each row of the decor table is turned into a kind here, so a new piece of decor needs a row
    // there and no entry in `kinds`.
    for (const auto& [id, kind, traits] : decor_rows()) {
        // The id that `decor_id_of` gives for a kind picks the one row that counts. The other row
        // of a doubled kind has a different id and is passed over, so the kind is not added twice.
        if (id != decor_id_of(kind))  // two kinds stand in two rows of the table
            continue;
        // Plain decor is the starting point; the two tests below change it for solid things and
        // anomalies.
        kind_row row{.parent = "decor_parent", .sprite = traits.sprite};
        // Solid decor changes its parent and gives up its mask, but keeps the sprite from the
        // table.
        if (traits.solid) {
            row.parent = "solid";
            row.mask = "none";  // its own shape blocks, not a cell
        }
        // This has to come after the test for solid things, since it replaces the parent chosen
        // there. A solid row whose kind starts with "anomaly_" ends up with
        // `anomaly_emitter_parent` and still has the mask "none".
        if (kind.starts_with("anomaly_"))
            row.parent = "anomaly_emitter_parent";
        // `row` is made afresh for each kind, so a mask set for one never carries over to the
        // next.
        register_of_kinds.add(row, kind);
    }
}

// clang-format off
constexpr kind_class classes[] = {
    {"decor_parent hub_bush", class_of<decor>},
    {"hub_exit_sprite", class_of<hub_exit_sign>},
    {"hub_main_door", class_of<hub_main_door>},
    {"hub_parent", class_of<hub_thing>},
    {"indoor", class_of<entrance>},
    {"map_generator", class_of<map_generator>},
    {"extraction_point", class_of<extraction_point>},
    {"ground_mist", class_of<ground_mist>},
    {"dense_wood", class_of<dense_wood>},
    {"snow_draw", class_of<snow_draw>},
    {"vertex_grass", class_of<vertex_grass>},
    {"vertex_props", class_of<vertex_props>},
};
// clang-format on

}

// Hands out the same constant on each call, by reference.
const game_folder& worldgen_folder()
{
    // Static, because a reference to it is returned: a plain local would be gone when the function
    // ends. As a constant it also needs `kinds` and `classes` to be known at compile time, which
    // is why the rows of the tables come in through a function instead.
    static constexpr game_folder folder{
        .kinds = kinds,
        .add_more_kinds = add_kinds_of_tables,
        .classes = classes,
        .never_culled = "map_generator train extraction_point vertex_grass ground_mist dense_wood",
    };
    return folder;
}
