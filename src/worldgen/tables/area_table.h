#pragma once
// How each map is put together: its size and tiles, and what is built and scattered on it.

#include "world/location.h"
#include "worldgen/tables/template_lists.h"

#include <vector>

namespace worldgen {

struct area_def {
    struct map_object {
        int id;  // of map_object_table.h
        int amount;
    };
    struct building {
        template_list list;
        int w, h;  // the footprint, in cells
        int amount = 1;
        int marker = -1;             // on the minimap
        bool on_fixed_slot = false;  // one of the five fixed grounds of the industrial area
        bool is_essential = false;   // quests lead there
    };
    struct weighted_decor {
        int id;  // of decor_table.h
        int weight;
    };

    int area_width = 4800, area_height = 4800;
    int area_tileset_floor_box = 2;  // the ground's tile
    const char* area_tileset_wall = "ts_wall";
    const char* area_tileset_road = "ts_road";
    bool has_walls = true;
    int area_extraction_amount = 2;
    bool area_player_train_spawn = true;
    int area_decor_number = 0;  // how many pieces of scenery are tried
    std::vector<map_object> objects = {};
    std::vector<building> buildings = {};  // built in this order, so the first ones find more room
    std::vector<weighted_decor> decor = {};
};

// The row of an area. It depends on the present state of the quests, which counts only in a raid.
area_def area_data(area_id area);

}
