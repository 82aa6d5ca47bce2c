/*
 * Builds the description of one map on request: a function for each area fills in an area_def, and
 * area_data picks the function. Values that a function leaves out keep the defaults of the struct.
 * The state of the quests is read while the row is built, so the same area can give a different
 * row later, and a row already handed out doesn't follow the story. The order of the calls within
 * a function matters, because it becomes the order in which the sites are built.
 */
#include "worldgen/tables/area_table.h"

#include "quests/quest_state.h"

namespace worldgen {

namespace {

// Values for building::marker, which follows the amount in the braces. A site with a marker
// therefore has to spell out its amount of 1 as well; the others keep -1.
constexpr int trader_marker = 1, junk_trader_marker = 2, crimson_outpost_marker = 4;

// Outside a raid both of these are false, so a false complete() doesn't prove that the quest is
// still to be done.
bool active(std::string_view quest) { return is_in_raid() && quest_is_active(quest); }
bool complete(std::string_view quest) { return is_in_raid() && quest_is_complete(quest); }

// Appends at the end, so whatever is added by an earlier call is built earlier.
void add(area_def& area, std::initializer_list<area_def::building> buildings)
{
    area.buildings.insert(area.buildings.end(), buildings);
}

// Works on its own copy and returns it, so it can wrap a site right inside a braced list.
area_def::building essential(area_def::building site)
{
    site.is_essential = true;
    return site;
}

// For the sites that come with a quest.
void add_if(bool condition, area_def& area, const area_def::building& building)
{
    // The copy that is stored is marked essential whatever the caller set. With a false condition
    // the area stays as it was.
    if (condition)
        area.buildings.push_back(essential(building));
}

// Squads of both sides come first while they are at war.
void add_war(area_def& area)
{
    // Either quest is enough, and both together still add just one pair of entries, five of each
    // side. They go in front of the objects the area already has.
    constexpr int spawn_green_army = 18, spawn_crimson = 19;
    if (active("the_war_cc") || active("the_war_ga"))
        area.objects.insert(area.objects.begin(), {{spawn_crimson, 5}, {spawn_green_army, 5}});
}

// A site for each open objective on this map that asks for a faction's lost equipment.
void quest_daily_retrieve_equipment_choose_building(area_def& area, area_id id)
{
    if (!map_is(id))
        return;
    // Two open objectives for the same faction give two sites. Objectives for other maps and those
    // no longer open are passed over.
    for (const quest_objective_place& place : quest_objectives_of_type(objective_type::retrieve_equipment)) {
        if (place.objective->map != static_cast<int>(id) || !place.is_open())
            continue;
        // The name has to match one of the two spellings below exactly; any other faction gets no
        // site.
        const std::string& faction = place.objective->faction;
        add_if(faction == "Green Army", area, {list_building_quest_retrieve_equipment_ga, 10, 10});
        add_if(faction == "Crimson Corporation", area, {list_building_quest_retrieve_equipment_cc, 10, 10});
    }
}

// clang-format off
area_def forest()
{
    // The weights of the decor are shares and not percent: here they add up to 899, of which id 1
    // has 700.
    area_def area{
        .area_tileset_floor_box = 6, .area_tileset_wall = "ts_wall_forest", .area_tileset_road = "ts_road_forest",
        .area_decor_number = 22000,
        .objects = {{2, 5}, {3, 4}, {10, 15}, {11, 2}, {12, 1}, {13, 5}, {14, 2}, {15, 1}},
        .decor = {{1, 700}, {3, 150}, {7, 30}, {8, 12}, {243, 1}, {290, 3}, {291, 3}},
    };
    add_war(area);
    // Quest sites are added before the general list below, so an active convoy quest puts its site
    // ahead even of the sawmill.
    add_if(active("lost_convoy"), area, {list_building_quest_lost_convoy, 10, 10});
    quest_daily_retrieve_equipment_choose_building(area, area_id::forest);
    add(area, {
        essential({list_building_sawmill, 50, 50}),
        essential({list_building_forest_trader_10x10, 10, 10, 1, trader_marker}),
        {list_building_boar_10x10, 15, 15},
        {list_building_forest_loner_10x10, 10, 10, 2},
        {list_building_forest_green_army_15x15, 15, 15},
        {list_building_forest_10x10, 10, 10, 4},
        {list_building_forest_15x15, 15, 15, 2},
        {list_building_lair_ghoul_5x5, 5, 5},
    });
    return area;
}

// The motel has three forms: during its quest, after it, and before it. The last one is also what
// comes out when there is no raid, since both questions then answer false.
template_list motel()
{
    if (active("motel_2"))
        return list_building_motel_quest_40x30;
    return complete("motel_2") ? list_building_motel_40x30 : list_building_motel_before_quest_40x30;
}

area_def makeshift_camp()
{
    // The tower and the motel stand in the initial list and so come before the quest sites. The
    // footprint is given by w and h alone, even where the list's name has another size: the tower
    // takes 30 by 30.
    area_def area{
        .area_decor_number = 18000,
        .objects = {{2, 4}, {3, 4}, {10, 10}, {11, 5}, {12, 1}, {13, 10}, {14, 5}, {15, 1}},
        .buildings = {essential({list_building_radio_tower_20x20, 30, 30}), essential({motel(), 40, 30})},
        .decor = {{1, 50}, {2, 50}, {17, 12}, {9, 2}, {10, 2}, {11, 2}, {525, 2}, {526, 2}, {527, 2}, {7, 4}, {8, 1}, {290, 3},
            {291, 3}},
    };
    add_war(area);
    add_if(active("place_gps_outpost_for_cc"), area, {list_building_quest_place_gps_outpost_for_cc, 22, 15});
    // The outpost takes the same 22 by 15 cells during the quest and after it, but has a marker
    // only afterwards. Before the quest there is none.
    add_if(complete("place_gps_outpost_for_cc"), area,
        {list_building_quest_place_gps_outpost_for_cc_after, 22, 15, 1, crimson_outpost_marker});
    quest_daily_retrieve_equipment_choose_building(area, area_id::makeshift_camp);
    add(area, {
        essential({list_building_junk_trader_5x5, 5, 5, 1, junk_trader_marker}),
        {list_building_makeshift_camp_35x35, 35, 35, 2},
        {list_building_boar_10x10, 15, 15},
        {list_building_makeshift_camp_20x20, 20, 20, 4},
        {list_building_forest_green_army_15x15, 15, 15, 2},
        {list_building_forest_10x10, 10, 10, 3},
    });
    return area;
}

area_def industrial_area()
{
    // The amounts on fixed slots add up to 1 + 2 + 2 = 5, one for each of the five grounds, so
    // raising one means lowering another. Quest sites are appended after this list and are built
    // last here.
    area_def area{
        .area_tileset_road = "ts_road_city",
        .area_decor_number = 15000,
        .objects = {{9, 2}, {2, 2}, {3, 2}, {10, 10}, {11, 5}, {12, 1}, {13, 10}, {14, 5}, {15, 1}},
        .buildings = {
            {.list = list_building_industrial_area_oil, .w = 60, .h = 60, .on_fixed_slot = true},
            {.list = list_building_industrial_area_general, .w = 60, .h = 60, .amount = 2, .on_fixed_slot = true},
            {.list = list_building_industrial_container, .w = 60, .h = 60, .amount = 2, .on_fixed_slot = true},
            {list_building_boar_10x10, 15, 15},
        },
        .decor = {{1, 40}, {2, 30}, {17, 7}, {7, 2}, {8, 1}, {9, 5}, {10, 5}, {11, 2}, {525, 2}, {526, 5}, {527, 5}},
    };
    add_war(area);
    quest_daily_retrieve_equipment_choose_building(area, area_id::industrial_area);
    return area;
}

area_def swamp()
{
    area_def area{
        .area_tileset_floor_box = 4, .has_walls = false,
        .area_decor_number = 8000,
        .objects = {{9, 4}, {3, 2}, {7, 2}, {6, 4}, {16, 2}, {10, 10}, {11, 5}, {12, 2}, {13, 7}, {14, 3}, {15, 2}},
        .buildings = {essential({list_building_sewer, 20, 20}), essential({list_building_sewer2, 10, 10})},
        .decor = {{5, 3}, {94, 35}, {2, 6}, {7, 10}, {8, 2}, {290, 4}, {291, 4}},
    };
    add_war(area);
    // These four sites depend on active quests only, so they are gone from the next row once the
    // quest is over.
    add_if(active("weird_phenomena"), area, {list_building_scatola_nera, 15, 15});
    add_if(active("missing_group_1"), area, {list_building_missing_group_1, 15, 15});
    add_if(active("locate_spy_for_cc"), area, {list_building_quest_locate_spy_for_cc, 10, 10});
    add_if(active("find_convoy_ga"), area, {list_building_quest_find_convoy_ga, 15, 10});
    quest_daily_retrieve_equipment_choose_building(area, area_id::swamp);
    add(area, {
        essential({list_building_junk_trader_quest, 10, 10}),
        {list_building_boar_10x10, 15, 15},
        {list_building_swamp_church, 20, 20, 2},
        {list_building_forest_10x10, 10, 10, 3},
    });
    return area;
}

area_def mall()
{
    area_def area{
        .area_tileset_road = "ts_road_city",
        .area_decor_number = 25000,
        .objects = {{2, 2}, {3, 2}, {6, 3}, {9, 3}, {10, 15}, {11, 7}, {12, 3}, {13, 13}, {14, 7}, {15, 3}, {16, 4}},
        .decor = {{1, 20}, {2, 32}, {17, 25}, {339, 5}, {9, 5}, {10, 5}, {11, 3}, {525, 2}, {526, 5}, {527, 5}, {253, 6},
            {290, 4}, {291, 4}},
    };
    add_war(area);
    quest_daily_retrieve_equipment_choose_building(area, area_id::mall);
    add(area, {{list_building_mall_15x15, 15, 15, 5}});
    return area;
}

area_def city()
{
    // The row has no buildings, and neither the war nor the lost equipment adds anything to it.
    return {
        .area_tileset_road = "ts_road_city",
        .area_decor_number = 7500,
        .objects = {{6, 1}},
        .decor = {{1, 20}, {2, 100}, {17, 50}, {524, 3}, {523, 3}, {300, 3}, {104, 25}},
    };
}

area_def power_plant()
{
    // No extraction points, objects, buildings or scenery. The player arrives by train only if the
    // quest is complete and a raid is on.
    return {
        .area_tileset_road = "ts_road_city",
        .area_extraction_amount = 0, .area_player_train_spawn = complete("watcher_headquarters"),
    };
}

area_def prologue()
{
    // A smaller map, 3600 a side against the usual 4800, with the floor, walls and nearly the
    // decor of the forest. It doesn't look at the quests at all.
    return {
        .area_width = 3600, .area_height = 3600,
        .area_tileset_floor_box = 6, .area_tileset_wall = "ts_wall_forest",
        .area_extraction_amount = 0, .area_player_train_spawn = false,
        .area_decor_number = 2000,
        .decor = {{1, 700}, {3, 150}, {7, 30}, {8, 12}, {290, 3}, {291, 3}},
    };
}
// clang-format on

}

// Returns a new row by value, which the caller may change without touching later ones. Ask again
// after a quest has changed.
area_def area_data(area_id area)
{
    switch (area) {
    case area_id::makeshift_camp: return makeshift_camp();
    case area_id::industrial_area: return industrial_area();
    case area_id::swamp: return swamp();
    case area_id::mall: return mall();
    case area_id::city: return city();
    case area_id::power_plant: return power_plant();
    case area_id::prologue: return prologue();
    // An area without a case of its own also ends up as a forest, without any warning, so a new
    // area_id needs a case here.
    default: return forest();
    }
}

}
