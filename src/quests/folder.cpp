/*
 * Describes the object kinds that quests need and bundles them as one game_folder. The fixed kinds
 * stand in a table of names, grouped by what they share, such as a parent. The containers of the
 * daily quests follow one naming pattern, so add_contract_places builds them from a list of
 * places. Another table ties kinds to the classes that implement them, and its names must be
 * spelled exactly as the kinds are. quests_folder hands out all of this together with the
 * functions of two screens.
 */
#include "dialogue/end_game.h"
#include "quests/quest_objects.h"
#include "world/game_folder.h"
#include "world/kind_register.h"

// Has to be declared outside the unnamed namespace below. Inside it, the name would mean a
// different function, private to this file and without a body. The signature must fit the element
// type of `screen_functions`: no parameters, and a function_table as the result.
function_table faction_screen_functions();
// Stands second in `screen_functions`, after the one for the factions. A further screen needs both
// a declaration here and an entry there.
function_table quest_screen_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{.parent = "chest_general"}, R"(
        chest_quest_concrete_bag:quest_concrete_bag chest_quest_tp:toilet_paper_quest chest_quest_document_2:quest_document_2
        chest_find_usb_sawmill:quest_find_usb_sawmill chest_quest_power_grid:quest_power_grid
        chest_quest_documents_police_station:quest_documents_police_station
        chest_quest_documents_fire_station:quest_documents_fire_station chest_quest_documents_school:quest_documents_school
        quest_chemical_document_chest:quest_chemical_document
        chest_quest_documents_revelations_1:quest_documents_revelations_1
        chest_quest_documents_revelations_2:quest_documents_revelations_2
        chest_quest_psy_helmet_circuit:quest_psy_helmet_circuit
        chest_quest_psy_helmet_key_elevator:quest_psy_helmet_key_elevator chest_laboratory_1:quest_laboratory_1
        chest_retrieve_document_village:quest_retrieve_document_village
        chest_quest_retrieve_equipment_ga:quest_retrieve_equipment_ga
        chest_quest_retrieve_equipment_cc:quest_retrieve_equipment_cc chest_quest_camera_battery:quest_camera_battery
        chest_quest_crimson_equipment_bag:quest_crimson_equipment_bag chest_quest_lab_flesh_sample:quest_lab_makeshift_camp
        chest_motel_2_document:quest_motel_2)"},
    {{.parent = "chest_general"}, R"(
        chest_retrive_analyzer_anomaly_fire_medium:quest_retrive_analyzer_anomaly_fire_medium
        chest_retrive_analyzer_anomaly_fire_big:quest_retrive_analyzer_anomaly_fire_big
        chest_retrive_analyzer_anomaly_gas_medium:quest_retrive_analyzer_anomaly_gas_medium
        chest_retrive_analyzer_anomaly_gas_big:quest_retrive_analyzer_anomaly_gas_big
        chest_retrive_equipment_1:quest_retrieve_equipment_1 chest_retrive_equipment_2:quest_retrieve_equipment_2)"},
    // Only old saves and mods know them.
    {{.parent = "chest_general"}, R"(
        chest_retrive_analyzer_forest:quest_retrive_analyzer_forest
        chest_retrive_analyzer_industrial_area:quest_retrive_analyzer_industrial_area
        chest_retrive_analyzer_makeshift_camp:quest_retrive_analyzer_makeshift_camp
        chest_retrive_analyzer_mall:quest_retrive_analyzer_mall chest_retrive_analyzer_swamp:quest_retrive_analyzer_swamp
        chest_retrive_forest:quest_retrive_backpack_forest chest_retrive_makeshift_camp:quest_retrive_backpack_makeshift_camp
        chest_retrive_industrial_area:quest_retrive_backpack_industrial_area
        chest_retrive_swamp:quest_retrive_backpack_swamp)"},
    {marker_below("chest_general"), "chest_no_chest"},
    {{}, "chest_player"},
    // Chance spawners
    {marker_below("spawner_chest_parent"), R"(
        spawner_chest_attachment spawner_chest_bag spawner_chest_electronic_box spawner_chest_tool_box
        spawner_chest_weapon_box_ammo_2 spawner_chest_weapon_box_common spawner_chest_medication_box
        spawner_chest_medication_box_endgame spawner_chest_safe)"},
    // Quest spots, by map
    {marker_below("quest_approach_parent"), "quest_approach_lost_convoy quest_approach_fix_radio_tower_1 quest_approach_motel_1"},
    {marker_below("quest_object_parent"), R"(
        quest_spawner_parent quest_spot_parent
        quest_gps_outpost_for_cc quest_place_gps_port quest_missing_group_1 quest_find_convoy_ga cristallo_viola_particles
        quest_outer_deity_interact quest_outer_deity_teleport_position
        quest_mall_locate_pub quest_mall_locate_abibas quest_mall_locate_lioju quest_mall_locate_pharmacy
        quest_mall_locate_skaruvski quest_mall_1st_bathroom quest_mall_2nd_bathroom quest_mall_3rd_bathroom
        quest_mall_4th_bathroom quest_mall_find_empty_room
        quest_mall_place_gps_truck
        quest_headquarter quest_city_zazuz_outpost quest_city_need_for_gasoline quest_city_health_emergency
        quest_watcher_headquarter_map_pointer quest_towards_npp
        quest_npp_open_door
        quest_npp_teleport_back_position quest_npp_teleport_back_interactable quest_end_game_spawner
        quest_end_game interact_end_game_options
        quest_place_analyzer_1 quest_place_analyzer_2 quest_place_analyzer_3 quest_place_analyzer_4
        quest_battery_camera_music_player quest_destroy_ghoul_lair quest_destroy_ghoul_lair_esplosione)"},
    {marker_below("quest_spot_parent"), R"(
        quest_open_gate_sewer quest_locate_spy_for_cc quest_mall_underground_extraction quest_repair_power_grid
        quest_place_transmitter_1 quest_place_transmitter_2 quest_place_transmitter_3 quest_place_CCTV_mall
        quest_machinery_1 quest_machinery_2 quest_machinery_3 quest_machinery_4 quest_machinery_5 quest_machinery_6
        quest_npp_switch_blue quest_npp_switch_purple quest_npp_switch_green quest_npp_switch_red
        quest_find_cctv_1 quest_find_cctv_2 quest_find_cctv_3 quest_crimson_place_camera)"},
    {marker_below("quest_spawner_parent"), R"(
        quest_infestation_port_1 quest_infestation_port_2 quest_infestation_port_3 quest_crimson_equipment_deserialize
        quest_mall_ga_base quest_mall_retrieve_equipment
        quest_mall_kill_target_cc_1 quest_mall_kill_target_cc_2 quest_mall_kill_target_cc_3)"},
    {{.parent = "quest_object_parent", .sprite = "s_item_letter_mv2_game", .visible = true}, "npp_letter_mv2"},
    {marker_below("interact_parent"), R"(
        interact_lab_elevator_room_experiment_1 interact_lab_elevator_room_experiment_2
        interact_lab_elevator_room_experiment_3 interact_lab_elevator_room_experiment_4)"},
    // Placeholders, with the containers that stand there while a quest needs them
    {marker_row, R"(
        quest_tp:chest_quest_tp quest_document_village_chest_spawner:chest_retrieve_document_village
        quest_document_2:chest_quest_document_2 quest_find_usb_sawmill:chest_find_usb_sawmill
        quest_laboratory_1:chest_laboratory_1 chest_quest_concrete_bag_spawner:chest_quest_concrete_bag
        quest_psy_helmet_key_elevator:chest_quest_psy_helmet_key_elevator
        quest_psy_helmet_circuit_spawner:chest_quest_psy_helmet_circuit
        quest_chemical_document_spawner:quest_chemical_document_chest quest_power_grid:chest_quest_power_grid
        quest_school_chest_spawner:chest_quest_documents_school
        quest_documents_police_station:chest_quest_documents_police_station
        quest_documents_fire_station:chest_quest_documents_fire_station
        quest_documents_revelations_1_spawner:chest_quest_documents_revelations_1
        quest_documents_revelations_2_spawner:chest_quest_documents_revelations_2)"},
};
// clang-format on

// Buildings and corners that hold a container of the daily quests.
// clang-format off
constexpr std::string_view contract_places[] = {
    "sawmill_1", "sawmill_2", "forest_village_1", "forest_village_2", "radio_tower_1", "motel_1", "motel_2",
    "orel_outpost_1", "lab_1", "lab_2", "sewer_1", "sewer_2", "sewer_3",
    "mall_1", "mall_2", "mall_3", "mall_4", "mall_5", "mall_6", "mall_7", "mall_8", "mall_9", "mall_10", "mall_11",
    "mall_12", "mall_13", "mall_14", "mall_15", "mall_16", "ind_1", "ind_2", "ind_3", "ind_4", "ind_5", "ind_6",
    "zazuz_1", "zazuz_2", "zazuz_3", "zazuz_4", "zazuz_5", "zazuz_6", "zazuz_7", "zazuz_8", "zazuz_9", "zazuz_10",
    "zazuz_11", "zazuz_12", "zazuz_13", "zazuz_14", "zazuz_15", "zazuz_16", "zazuz_17", "zazuz_18", "zazuz_19",
    "zazuz_20", "zazuz_21", "zazuz_22", "zazuz_23", "zazuz_24",
};
// clang-format on

// Adds the container of each place and, for all places but one, the placeholder where it can stand.
void add_contract_places(kind_register_builder& register_of_kinds)
{
    // The 59 places give 59 containers and 58 placeholders. The names are built from the place
    // alone, so a place entered twice would register the same names twice.
    for (const std::string_view place : contract_places) {
        // An owning string is needed for the concatenation below: `+` joins a literal to a
        // std::string, but not to a string_view.
        const std::string name(place);
        // For "sewer_1" this registers "dcm_chest_quest_sewer_1:quest_dcm_sewer_1" under the same
        // parent as the quest containers that are written out in `kinds`. The text has the form of
        // one entry there: two names joined by a colon, without a space, since spaces separate
        // entries. A place must therefore not contain a space or a colon.
        register_of_kinds.add({.parent = "chest_general"}, "dcm_chest_quest_" + name + ":quest_dcm_" + name);
        // The placeholder for "sewer_1" is "dcm_sewer_1:dcm_chest_quest_sewer_1". The part after
        // the colon must equal the container's name above letter by letter; if only one of them
        // changed, the placeholder would name a container that this loop doesn't add. The
        // exception goes by the exact spelling, so renaming "zazuz_23" in the list alone would
        // give it a placeholder.
        if (place != "zazuz_23")
            register_of_kinds.add(marker_row, "dcm_" + name + ":dcm_chest_quest_" + name);
    }
}

// clang-format off
constexpr kind_class classes[] = {
    {"quest_spawner_parent", class_of<quest_spawner>},
    {"quest_spot_parent", class_of<quest_spot>},
    {"spawner_ghoul_quest_swamp", class_of<swamp_ghoul_wave>},
    {"spawner_extraction_quest_bridge_to_zazuz", class_of<bridge_exit_spawner>},
    {"quest_block_path_crystal", class_of<crystal_path_block>},
    {"contenitore_cristallo_viola cristallo_viola_dopo_missione", class_of<glowing_crystal>},
    {"cristallo_viola_particles", class_of<crystal_glitter>},
    {"quest_battery_camera_music_player", class_of<guitar_music>},
    {"machinery_quest_machinery", class_of<stopped_machinery>},
    {"quest_towards_npp", class_of<way_to_the_npp>},
    {"quest_end_game", class_of<final_encounter>},
    {"npp_letter_mv2", class_of<sealed_letter>},
    {"quest_destroy_ghoul_lair", class_of<lair_fuse>},
    {"quest_destroy_ghoul_lair_esplosione", class_of<lair_explosion>},
    {"crea_cc_bunker", class_of<crimson_trader_spawner>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {faction_screen_functions, quest_screen_functions};

}

// Returns the same object on every call, so a caller may keep the reference for the whole run. The
// call itself registers nothing; it only hands out the description.
const game_folder& quests_folder()
{
    // `static` gives the folder the lifetime that the returned reference needs. As it is
    // `constexpr` too, it is complete before any code runs and doesn't depend on the order in
    // which other files initialise their globals. That works because the tables are constants
    // themselves, while add_contract_places and the screen functions are held by address and not
    // called here. A table that is added has to be a constant with static storage as well.
    static constexpr game_folder folder{
        .kinds = kinds,
        .add_more_kinds = add_contract_places,
        .classes = classes,
        .screen_functions = screen_functions,
    };
    return folder;
}
