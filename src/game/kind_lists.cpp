/*
 * Holds the names and shared settings of the kinds that are written out by hand, grouped so that
 * one row serves a whole string of names. kind_lists() hands the groups to register_kinds() in
 * written order, where each name gets its own copy of the group's row, so a change to a row
 * reaches every kind in that group. contract_places() works differently: it gives only the stems
 * of names, and add_contract_places() builds the kinds and their records from them. All of it is
 * constant data with static storage, so spans and views taken from here stay valid for the whole
 * run.
 */
#include "game/kind_lists.h"

namespace {

// The word none has to stand here. An empty sprite tells register_builder::add to look for a
// picture called s_ plus the kind's name, so a marker such as indoor would take on s_indoor if
// such a sprite were loaded. The row has no parent, and groups that need one go through
// marker_below. Rows further down that say only .sprite = "none" are not markers, as they leave
// visible at its default. add_contract_places() in kinds.cpp writes the same two settings out for
// its marks, so a change here has to be repeated there.
constexpr kind_row marker{.sprite = "none", .visible = false};             // others look for it

// Lets a marker belong to a family without repeating its settings: marker_below("base_parent")
// gives base_slot_1 to base_slot_7 the sprite none, no visibility and the parent base_parent. It
// has to stay constexpr because the table below is built from its results at compile time. The row
// keeps only a view of the parent's name, so pass a literal. A misspelt parent still compiles,
// since nothing here compares it with the names in the table.
constexpr kind_row marker_below(std::string_view parent)
{
    // Starting from a copy keeps both sorts of marker alike: a setting added to marker later also
    // reaches every group made through this function.
    kind_row row = marker;
    // The parent is the only difference from a plain marker. The name stays unset, because one row
    // serves many names and add_with_record fills it in for each.
    row.parent = parent;
    return row;
}

// A group's parent must be named in an earlier group: solid needs decor_parent from the first one
// and is itself needed by solid_bunker_green_army and, at the very end, by mod_generic_solid.
// Neighbouring literals are joined without a gap, so a continued string has to begin with a blank;
// without it base_parent and speaker_parent would become the single name
// base_parentspeaker_parent. Only spaces and line breaks part names, so a tab would end up inside
// one. Leave no blank around a colon either, or the record is cut off and read as a kind of its
// own. Each name may appear once in the whole table.
constexpr kind_list lists[] = {
    // Families
    {{}, "decor_parent npc_parent player_parent chest_general light bullet_parent grenade_parent hub_parent base_parent"
         " speaker_parent door_parent"},
    {marker, "spawner_chest_parent enemy_spawner_parent deserialize_parent indoor_specific_parent quest_object_parent"
             " quest_approach_parent interact_parent anomaly_fire_parent anomaly_gas_parent editor_fence_parent"},
    {{.parent = "decor_parent", .sprite = "none", .mask = "s_solid", .barrier = true}, "solid solid_can_see"},
    {{.parent = "decor_parent"}, "anomaly_emitter_parent"},
    {{.parent = "npc_parent"}, "npc_human_parent enemy_mutant_parent"},
    {{.parent = "light"}, "light_natale_parent"},

    // Solids, barriers, hazards; furniture and buildings stand in worldgen/decor_table.cpp
    {{.parent = "decor_parent"}, "wall_building quest_block_path_crystal"},
    {{.parent = "solid"}, "solid_bunker_green_army solid_prologue_wolves solid_prologue_find_letter solid_prologue_letter_found"},
    {marker, "prevent_spawn_48 emission_hitbox"},
    {marker_below("anomaly_fire_parent"), "anomaly_fire_generator_small anomaly_fire_generator_medium anomaly_fire_generator_big"},
    {marker_below("anomaly_gas_parent"), "anomaly_gas_generator_small anomaly_gas_generator_medium anomaly_gas_generator_big"},
    {marker, "anomaly_electric_generator"},
    {{.parent = "grenade_parent"}, "grenade_mine_pmn"},

    // Containers
    {{.parent = "chest_general"}, R"(
        chest_attachment:attachment chest_bag:bag chest_cabinet:cabinet chest_electronic_box:electronic_box
        chest_medication_box:medication chest_safe:safe chest_tool_box:tool_box chest_wood_box:wood_box chest_map:map_stash
        chest_cash_register:cash_register chest_library:library chest_medication_box_endgame:medication_endgame
        chest_repair_kit_endgame:repair_kit_chest_endgame chest_supermarket_shelves:scaffale_food
        chest_vending_machine:macchinetta_cibo chest_mw_bunker:mw_bunker chest_phantom_stash:phantom_stash
        armor_box_all backpack_box base_upgrade_box book_box key_box quest_item)"},
    {{.parent = "chest_general"}, R"(
        weapon_box_common weapon_box_ammo_2 weapon_box_ammo weapon_box_pistol weapon_box_rifle weapon_box_all
        weapon_box_legendary weapon_box_mod weapon_box_mod_ak weapon_box_moddable weapon_box_rare weapon_box_shotgun
        weapon_box_smg weapon_box_sniper weapon_box_upgrade)"},
    {{.parent = "chest_general"}, R"(
        chest_cristallo_red:cristallo_red chest_cristallo_verde:cristallo_verde chest_cristallo_blu:cristallo_blu
        chest_cristallo_viola:cristallo_viola chest_dopo_cristallo_viola:dopo_cristallo_viola)"},
    {{.parent = "chest_general"}, R"(
        chest_air_drop_med:air_drop_med chest_air_drop_supplies:air_drop_supplies chest_air_drop_ammo:air_drop_ammo
        chest_air_drop:air_drop chest_air_drop_natale:air_drop_natale)"},
    {{.parent = "chest_general"}, R"(
        chest_boar:boar chest_crimson_scientist:crimson_scientist_dead
        chest_crimson_scientist_quest_lab:crimson_scientist_quest_lab chest_forest_trader_morto:forest_trader_morto
        chest_green_army_morto:green_army_no_weapon chest_junk_trader_morto:junk_trader chest_junk_trader:junk_trader_chest
        chest_forest_trader_regalo:forest_trader_regalo chest_grigoriy_ring:junk_trader_quest_ring
        chest_key_sewer_passage:key_sewer_passage_chest chest_radio_cassette_take_u_there:radio_take_u_there
        chest_scatola_nera:quest_scatola_nera)"},
    {{.parent = "chest_general"}, R"(
        chest_material:base_material chest_material_2:base_material_2 chest_garden:base_garden chest_ammo:base_ammo
        chest_scav:base_scav)"},
    {{.parent = "chest_general"}, R"(
        chest_prologue_equipment:prologue_equipment chest_prologue_medication:prologue_medkit_box
        chest_prologue_letter:prologue_letter)"},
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
    // Only old saves and mods know them. Mall and swamp have always been crossed.
    {{.parent = "chest_general"}, R"(
        chest_retrive_analyzer_forest:quest_retrive_analyzer_forest
        chest_retrive_analyzer_industrial_area:quest_retrive_analyzer_industrial_area
        chest_retrive_analyzer_makeshift_camp:quest_retrive_analyzer_makeshift_camp
        chest_retrive_analyzer_mall:quest_retrive_analyzer_swamp chest_retrive_analyzer_swamp:quest_retrive_analyzer_mall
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
    {marker_below("enemy_spawner_parent"), R"(
        enemy_spawner_bandit enemy_spawner_bandit_regular enemy_spawner_green_army enemy_spawner_loner_enemy
        enemy_spawner_loner_enemy2 enemy_spawner_crimson enemy_spawner_watcher enemy_spawner_horizon
        enemy_spawner_general_bandit enemy_spawner_general_green_army enemy_spawner_general_hunter
        enemy_spawner_general_crimson enemy_spawner_general_watcher enemy_spawner_general_horizon
        enemy_spawner_boar enemy_spawner_ghoul enemy_spawner_ghoul_group enemy_spawner_blink enemy_spawner_big
        enemy_spawner_spider enemy_spawner_rat_v2 enemy_spawner_infestation
        enemy_spawner_electric_anomaly enemy_spawner_electric_anomaly_chance
        spawner_anomaly_fire_small spawner_anomaly_fire_medium spawner_anomaly_fire_big
        spawner_anomaly_gas_small spawner_anomaly_gas_medium spawner_anomaly_gas_big
        spawner_anomaly_fire_small_chance spawner_anomaly_fire_medium_chance spawner_anomaly_fire_big_chance
        spawner_anomaly_gas_small_chance spawner_anomaly_gas_medium_chance spawner_anomaly_gas_big_chance)"},
    // Dens
    {marker, "wolf_spawn boar_spawn crow_spawn ghoul_spawn blink_spawn devourer_spawn spine_spawn spawn_green_army spawn_crimson"
             " spawner_ghoul"},
    {{}, "spider_burrow"},
    // Places of bosses, waves, quests and story
    {marker, R"(
        enemy_spawner_killa enemy_spawner_boss_devil enemy_spawner_boss_city enemy_spawner_mall enemy_spawner_zazuz
        hub_unknown_spawner sewer_unknown_spawner rotking_spawner quest_machinery_underground_spawner
        quest_mall_ghoul_entrance_spawner spawn_brande_elicottero spawner_weather_station spawner_ghoul_quest_swamp)"},

    // Ways in and out
    {{}, "extraction_point"},
    {marker, R"(
        spawner_extraction spawner_extraction_npp spawner_extraction_quest_bridge_to_zazuz spawner_player_100 train_stop indoor)"},
    {marker_below("indoor_specific_parent"), R"(
        indoor_specific_city_block_apartment_1st_floor_stair_1 indoor_specific_city_headquarter_to_plant
        indoor_specific_lab_elevator indoor_specific_npp_blue indoor_specific_city_start_block
        indoor_specific_city_start_central indoor_specific_city_start_construction)"},
    {marker_below("deserialize_parent"), R"(
        deserialize_city_block_apartment_floor_1 deserialize_city_block_apartment_h1 deserialize_city_block_apartment_h2
        deserialize_city_block_apartment_v1 deserialize_city_block_apartment_v2
        deserialize_city_block_apartment_h1_side_entrance deserialize_city_block_apartment_v1_quest_revelations_2
        deserialize_city_fancy_I_side_entrance deserialize_city_park_cafe deserialize_city_park_construction
        deserialize_city_park_island deserialize_city_road_block_A deserialize_city_road_block_B
        deserialize_city_under_A deserialize_city_under_B deserialize_city_under_C deserialize_city_under_D
        deserialize_lab_elevator_floor deserialize_npp deserialize_npp_blue deserialize_npp_green deserialize_npp_red
        deserialize_outer_deity deserialize_power_plant_indoor deserialize_power_plant_train_station)"},
    // With the keys that open them
    {{.parent = "door_parent"}, R"(
        door_stazione_polizia_villaggio:key_stazione_polizia_villaggio door_lab_makeshift_camp:key_laboratory_makeshift_camp
        door_lab_supply_room:key_laboratory_supply_room door_lab_doc_room:key_laboratory_doc_room door_oil_blue:key_oil_blue
        door_oil_green:key_oil_green door_oil_violet:key_oil_violet door_sewer:key_sewer
        door_sewer_passage:key_sewer_passage door_gears:key_gears door_mall_guns_store:key_mall_guns_store
        door_mall_skaruvski:key_mall_svaroski door_mall_tech_store:key_mall_tech_store door_mall_u_office:key_mall_office
        door_mall_u_turbine:key_mall_turbine door_mall_u_extract:key_mall_extract
        door_city_police_station_armory:key_city_police_station_armory door_lab_elevator:key_laboratory_elevator)"},

    // People by tier. Two kinds of the Green Army have always been crossed.
    {{.parent = "npc_human_parent"}, R"(
        bandit_preset_rookie:bandit_rookie bandit_preset_intermediate:bandit_intermediate bandit_preset_skilled:bandit_skilled
        bandit_preset_expert:bandit_expert bandit_preset_veteran:bandit_veteran bandit_preset_master:bandit_master
        green_army_preset_rookie:green_army_intermediate green_army_preset_intermediate:green_army_rookie
        green_army_preset_skilled:green_army_skilled green_army_preset_expert:green_army_expert
        green_army_preset_veteran:green_army_veteran green_army_preset_master:green_army_master
        crimson_preset_rookie:crimson_rookie crimson_preset_intermediate:crimson_intermediate
        crimson_preset_skilled:crimson_skilled crimson_preset_expert:crimson_expert crimson_preset_veteran:crimson_veteran
        crimson_preset_master:crimson_master
        hunter_preset_rookie:hunter_rookie hunter_preset_intermediate:hunter_intermediate hunter_preset_skilled:hunter_skilled
        hunter_preset_expert:hunter_expert hunter_preset_veteran:hunter_veteran hunter_preset_master:hunter_master
        watcher_preset_rookie:watcher_rookie watcher_preset_intermediate:watcher_intermediate
        watcher_preset_skilled:watcher_skilled watcher_preset_expert:watcher_expert watcher_preset_veteran:watcher_veteran
        watcher_preset_master:watcher_master
        hunter_preset_master_assault:hunter_master hunter_preset_master_mobile:hunter_master
        hunter_preset_master_opportunist:hunter_master hunter_preset_master_patient:hunter_master
        hunter_preset_master_survivalist:hunter_master green_army_cyclops crimson_cyclops hunter_cyclops watcher_cyclops)"},
    // The raid draws their tier, and with it their record.
    {{.parent = "npc_human_parent"}, R"(
        enemy_human_bandit_novice: green_army_soldier1: loner_enemy: loner_enemy2: crimson_soldier: watcher_general:)"},
    {{.parent = "npc_human_parent"}, R"(
        enemy_human_bandit_regular:bandit_regular enemy_human_bandit_novice_bt:bandit_novice loner_novice loner_regular
        enemy_zombie:zombie enemy_tutorial:tutorial_enemy horizon_contractor horizon_contractor_sniper
        horizon_contractor_machine_gun crimson_guardia_ingresso:guardia_crimson_base)"},
    {{.parent = "npc_human_parent"}, R"(
        enemy_human_bandit_boss:bandit_boss enemy_human_bandit_boss_guard:bandit_boss_guard
        enemy_human_bandit_boss_outpost:bandit_boss_outpost boss_arman:arman boss_phantom:phantom boss_killa:killa
        boss_rotking:rotking boss_city:bandit_boss_city enemy_boss_city_guard:bandit_boss_city_guard watcher_devil
        horizon_commander_voss)"},
    {{.parent = "npc_human_parent"}, "scientist scientist_2 scientist__cristallo_viola:scientist_cristallo_viola_leader"},
    // In the hub
    {{.parent = "npc_human_parent"}, R"(
        tradr_bar:barman trader_medic:medic networker:daily_quest_giver capotreno leader_faction1 trader_faction1
        trader_faction1_attachment guardia_iniziale guardia_ingresso_1 guardia_ingresso_2 hub_loner_novice:hub_loner
        hub_loner_regular hub_green_army_soldier:hub_green_army hub_scientist green_army_guardia_ingresso dummy_bunker dummy
        leader_crimson_base trader_faction2 crimson_trader_bunker hub_crimson_soldier:hub_crimson engineer guide:guide_npc
        mercenary tovmark_object:tovmark green_army_branda_elicottero:green_army_vicino_branda_elicottero santa_claus)"},
    // In the world, for quests, in the prologue
    {{.parent = "npc_human_parent"}, R"(
        forest_trader junk_trader unknown_sewer crimson_trader_1 crimson_trader_2 quest_dealer
        crimson_soldier_quest_assassins_1:quest_kill_target_mall_cc_1
        crimson_soldier_quest_assassins_2:quest_kill_target_mall_cc_2
        crimson_soldier_quest_assassins_3:quest_kill_target_mall_cc_3
        green_army_quest_kill_target_mall:quest_kill_target_mall_ga crimson_quest_war:quest_cc_war
        green_army_quest_war:quest_ga_war green_army_spy:cc_spy green_army_bogdanov:bogdanov
        green_quest_swamp_leader:green_army_quest_swamp_leader green_quest_swamp:green_army_quest_swamp
        prologue_npc:tutorial_npc tutorial_npc green_army_prologue green_army_prologue_2 mod_npc:)"},
    {{.parent = "speaker_parent"}, "guy1 guy2 guy3 trader_random trader"},

    // Animals and monsters
    {{.parent = "enemy_mutant_parent"}, R"(
        enemy_wolf_brown:wolf_brown enemy_boar:boar enemy_rabbit:rabbit enemy_crow:crow enemy_ghoul:ghoul
        enemy_boar_zombie:boar_zombie enemy_ghoul_2:ghoul_2 enemy_rat:rat rat_v2 enemy_spider:spider enemy_spine:spine
        enemy_blink:blink enemy_big:big enemy_anomaly_electric:anomaly_electric enemy_anomaly_fire:anomaly_fire
        enemy_infestation:infestation_1 enemy_infestation_motel:infestation_1 enemy_infestation_port_1:infestation_1
        enemy_infestation_port_2:infestation_1 enemy_infestation_port_3:infestation_1
        enemy_crystal_violet:anomaly_crystal_violet enemy_crystal_violet_npp:anomaly_crystal_violet_npp)"},
    {{}, "infestation_crystal ghoul_dead wraith_fire_dead emitter_death_sound"},

    // Quest spots, by map
    {marker_below("quest_approach_parent"), "quest_approach_lost_convoy quest_approach_fix_radio_tower_1 quest_approach_motel_1"},
    {marker_below("quest_object_parent"), R"(
        quest_gps_outpost_for_cc quest_place_gps_port quest_infestation_port_1 quest_infestation_port_2
        quest_infestation_port_3 quest_crimson_equipment_deserialize
        quest_open_gate_sewer quest_missing_group_1 quest_find_convoy_ga quest_locate_spy_for_cc cristallo_viola_particles
        quest_outer_deity_interact quest_outer_deity_teleport_position
        quest_mall_locate_pub quest_mall_locate_abibas quest_mall_locate_lioju quest_mall_locate_pharmacy
        quest_mall_locate_skaruvski quest_mall_1st_bathroom quest_mall_2nd_bathroom quest_mall_3rd_bathroom
        quest_mall_4th_bathroom quest_mall_underground_extraction quest_repair_power_grid quest_mall_find_empty_room
        quest_mall_place_gps_truck quest_place_transmitter_1 quest_place_transmitter_2 quest_place_transmitter_3
        quest_place_CCTV_mall quest_mall_ga_base quest_mall_kill_target_cc_1 quest_mall_kill_target_cc_2
        quest_mall_kill_target_cc_3 quest_mall_retrieve_equipment
        quest_headquarter quest_city_zazuz_outpost quest_city_need_for_gasoline quest_city_health_emergency
        quest_machinery_1 quest_machinery_2 quest_machinery_3 quest_machinery_4 quest_machinery_5 quest_machinery_6
        quest_watcher_headquarter_map_pointer quest_towards_npp
        quest_npp_switch_blue quest_npp_switch_purple quest_npp_switch_green quest_npp_switch_red quest_npp_open_door
        quest_npp_teleport_back_position quest_npp_teleport_back_interactable npp_letter_mv2 quest_end_game_spawner
        quest_end_game interact_end_game_options
        quest_find_cctv_1 quest_find_cctv_2 quest_find_cctv_3 quest_crimson_place_camera
        quest_place_analyzer_1 quest_place_analyzer_2 quest_place_analyzer_3 quest_place_analyzer_4
        quest_battery_camera_music_player quest_activate_gps quest_destroy_ghoul_lair quest_destroy_ghoul_lair_esplosione)"},
    {marker_below("interact_parent"), R"(
        interact_lab_elevator_room_experiment_1 interact_lab_elevator_room_experiment_2
        interact_lab_elevator_room_experiment_3 interact_lab_elevator_room_experiment_4)"},
    {marker, "prologue prologue_anomaly_box prologue_anomaly_box_2"},
    // Placeholders, with the containers that stand there while a quest needs them
    {marker, R"(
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

    // Hub
    {marker, "player_room_spawn tradr_head hub_cc_base crea_cc_bunker jump_to_prologue"},
    {{.parent = "hub_parent"}, "table_workbench_hub shooting_range_monitor train_hub hub_main_door radio_hub terminal_natale_luci"},
    {{}, "hub_bush hub_exit_sprite radio_speaker_play_music radio_speaker_1 base_upgrade_prop stick radio_tower"},
    {marker_below("base_parent"),
        "base_slot_1 base_slot_2 base_slot_3 base_slot_4 base_slot_5 base_slot_6 base_slot_7"},

    // Player, weapons in flight, arms
    {{.parent = "player_parent"}, "player player_puppet"},
    {{.parent = "bullet_parent"}, "bullet_regular bullet_shotgun bullet_ghoul bullet_wraith_fire bullet_crystal_violet"},
    {{}, R"(
        bullet_shell bullet_hit_wall bullet_impact_sound muzzle_fire bolt grenade_effect_explosion
        grenade_effect_explosion_chemical grenade_effect_explosion_christmas grenade_effect_flash grenade_effect_smoke
        arms_drink arms_eat arms_smoke arms_guitar arms_scientist_working arms_grenade npc_weapon npc_draw_text
        draw_something radial_menu damage_bullet ammo_counter_fired aim_pointer_ani)"},

    // Lights and overlays
    {{.parent = "light"}, R"(
        light_general light_torch light_enemy_torch light_extraction_point light_wall_lamp_bulb light_wall_lamp_light
        light_wraith_fire light_wraith_fire_dead light_wraith_electricity light_electric_spark light_flashbang
        light_faro_swamp light_cristallo_viola light_lampione_2 light_anomaly_electric light_square_80x80
        light_black_128x128)"},
    {{.parent = "light_natale_parent"}, "light_natale_1 light_natale_2"},
    {{}, R"(
        hud_get_hit hud_get_hit_absorb hud_get_hit_flesh hud_effect_flash hud_white_fade hud_cristallo_viola
        hud_outer_deity sleep_fade blood)"},

    // Controllers
    {{.sprite = "none"}, "logo_screen main_menu controller"},
    {{.sprite = "none", .persistent = true},
        "gamepad cursor sprite_downloader action_prompt buffer_async LootLocker news mods platform_pump"},
    {{.sprite = "none"}, R"(
        ugc_steamworks_checker ugc_steamworks_installer ugc_steamworks_uploader sound_controller particles_controller
        light_controller shader_controller meteo_controller object_shadow minimap surface_aim camera mouse vertex_props
        map_generator loading_map vertex_grass snow_draw fog_setup exit_screen)"},
    {marker, R"(
        editor editor_launcher camera_test test_inv test example object215 object2151 bullet_collision_debug
        bullet_collision_debug2)"},
    {marker_below("editor_fence_parent"), R"(
        editor_fence_wood_big editor_fence_concrete1 editor_fence_military editor_floor2_dirt editor_floor2_concrete
        editor_floor2_grass_desert)"},
    // What mods build their own kinds on
    {{}, "mod_generic"},
    {{.parent = "solid"}, "mod_generic_solid"},
};

}

// The span takes its length from the array, so a new group needs no count adjusted anywhere. The
// order of the groups is part of the result, because register_kinds() adds them one after the
// other and the rows reach the engine in that order.
std::span<const kind_list> kind_lists() { return lists; }

// Buildings and corners that hold a container of the daily quests.
std::span<const std::string_view> contract_places()
{
    // Static, because the returned span only points at the array and would dangle if the array
    // ended with the call. Each entry is a stem: motel_1 becomes the container
    // dcm_chest_quest_motel_1 with the record quest_dcm_motel_1, and the mark dcm_motel_1 with
    // that container as its record. Renaming an entry therefore changes two kinds and both records
    // at once, and saves know kinds by name. Keep colons out of the stems, since the first colon
    // in the built text is taken as the start of the record. The stem zazuz_23 is compared by its
    // spelling in kinds.cpp and gets a container but no mark.
    static constexpr std::string_view places[] = {
        "sawmill_1", "sawmill_2", "forest_village_1", "forest_village_2", "radio_tower_1", "motel_1", "motel_2",
        "orel_outpost_1", "lab_1", "lab_2", "sewer_1", "sewer_2", "sewer_3",
        "mall_1", "mall_2", "mall_3", "mall_4", "mall_5", "mall_6", "mall_7", "mall_8", "mall_9", "mall_10", "mall_11",
        "mall_12", "mall_13", "mall_14", "mall_15", "mall_16", "ind_1", "ind_2", "ind_3", "ind_4", "ind_5", "ind_6",
        "zazuz_1", "zazuz_2", "zazuz_3", "zazuz_4", "zazuz_5", "zazuz_6", "zazuz_7", "zazuz_8", "zazuz_9", "zazuz_10",
        "zazuz_11", "zazuz_12", "zazuz_13", "zazuz_14", "zazuz_15", "zazuz_16", "zazuz_17", "zazuz_18", "zazuz_19",
        "zazuz_20", "zazuz_21", "zazuz_22", "zazuz_23", "zazuz_24"};
    // The array turns into a span of the same length, so places can be added above without
    // touching this line.
    return places;
}
