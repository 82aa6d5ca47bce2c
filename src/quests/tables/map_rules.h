#pragma once
// Rules by which the map generator prepares a map for the open objectives of fixed quests, besides what it does for each type
// of objective. The objects come with the templates. A rule whose object the map lacks does nothing.

#include <string_view>

constexpr int unmarked = -1, objectives_own_radius = -2;

struct quest_map_rule {
    std::string_view quest;
    int objective;
    std::string_view object;
    bool is_placeholder;  // gives way to the container that its kind names
    int marker_radius = unmarked;
};

// clang-format off
constexpr quest_map_rule quest_map_rules[] = {
    {"building_outpost",         0, "chest_quest_concrete_bag_spawner",       true, 10},
    {"valuable_item",            0, "quest_tp",                               true, 4},
    {"document_village_1",       0, "quest_document_village_chest_spawner",   true},
    {"document_village_2",       0, "quest_document_2",                       true},
    {"documents_sawmill",        0, "quest_find_usb_sawmill",                 true},
    {"laboratory_key",           0, "quest_laboratory_1",                     true},
    {"power_grid_documents",     0, "quest_power_grid",                       true},
    {"police_station_documents", 0, "quest_documents_police_station",         true},
    {"fire_station_documents",   0, "quest_documents_fire_station",           true},
    {"chemical_document",        0, "quest_chemical_document_spawner",        true},
    {"the_school",               0, "quest_school_chest_spawner",             true},
    {"the_psy_helmet_1",         0, "quest_psy_helmet_key_elevator",          true},
    {"the_psy_helmet_2",         0, "quest_psy_helmet_circuit_spawner",       true},
    {"revelations",              0, "quest_documents_revelations_1_spawner",  true},
    {"revelations",              1, "quest_documents_revelations_2_spawner",  true},
    {"weird_phenomena",          1, "elicottero_distrutto",                   false, 11},
    {"watcher_headquarters",     0, "quest_watcher_headquarter_map_pointer",  false, 5},
    {"outer_deity",              0, "quest_outer_deity_interact",             false, 5},
    {"battery_camera",           0, "tombino_mw_bunker",                      false, 5},
    {"old_man",                  0, "house_trader_forest",                    false, 8},
    {"clear_swamp",              0, "faro",                                   false, 5},
    {"the_crystal",              0, "cristallo_viola",                        false, objectives_own_radius},
    {"mr_junk_ring",             0, "chest_grigoriy_ring",                    false, 10},
};
// clang-format on
