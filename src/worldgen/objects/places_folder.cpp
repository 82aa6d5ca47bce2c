// The classes of what templates and the hub's plan put into the world. Their kinds stand in worldgen/folder.cpp.

#include "world/game_folder.h"
#include "worldgen/objects/doors.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/objects/props.h"
#include "worldgen/objects/quest_props.h"
#include "worldgen/objects/train.h"
#include "worldgen/templates/stamp_objects.h"

namespace {

// clang-format off
constexpr kind_class classes[] = {
    {"deserialize_parent", class_of<worldgen::stamp_object>},
    {"door_parent", class_of<locked_door>},
    {"indoor_specific_parent", class_of<paired_entrance>},
    {"indoor_specific_city_headquarter_to_plant", class_of<way_to_the_plant>},
    {R"(
        indoor_specific_city_start_block indoor_specific_city_start_central indoor_specific_city_start_construction)", class_of<city_start>},
    {"train", class_of<raid_train>},
    {"train_hub", class_of<hub_train>},

    {"avamposto_wood", class_of<outpost_wall>},
    {"tree_snow", class_of<snowy_tree>},
    {"tree_swamp", class_of<swamp_tree>},
    {"bodies_1x1 bodies_2x1", class_of<fly_blown_bodies>},
    {R"(
        bodies_cover_dx mall_ghoul_entrance mil_tower_no_solid quest_machinery_entrance stairs_up stairs_down subway_stairs
        floor_mattress tombino_city_subway tombino_mw_bunker)", class_of<set_back_prop>},
    {"tombino_gears", class_of<junk_manhole>},
    {"dead_crimson_corp_all dead_scientist_all", class_of<faction_corpse>},
    {"radio_tower", class_of<radio_tower>},
    {"stick", class_of<campfire>},
    {"spawner_chest_parent", class_of<chest_spawner>},

    {"barrier_outpost", class_of<outpost_barrier>},
    {"solid_bunker_green_army", class_of<army_gate>},
    {"solid_prologue_wolves solid_prologue_find_letter solid_prologue_letter_found", class_of<prologue_gate>},
    {"headquarter_block_down", class_of<hazard_strip>},
    {"faro", class_of<lighthouse>},
    {"main_switch", class_of<main_switch>},
    {"npp_door_sx npp_door_dx", class_of<npp_door>},
    {"hub_cc_base", class_of<crimson_corner>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {train_skin_functions};

}

// Hands out the tables above as one folder. The names have to agree with those in the objects' own
// files: set_back_props, chest_spawners, prologue_gates and the labels of the entrances are
// searched by the name of the kind, and one that finds no row goes without that setting, with no
// error to tell of it. One string may hold several names parted by white space, and the raw
// strings also begin with a line break.
const game_folder& places_folder()
{
    // Static, so that the reference returned below stays valid after the call, and constant, so
    // that callers can share it. In never_culled the two literals join into one string; the space
    // that ends the first keeps solid_prologue_letter_found and indoor_specific_city_start_block
    // apart.
    static constexpr game_folder folder{
        .classes = classes,
        // These vanish when the prologue goes on or the player enters the city, which may happen out of their sight.
        .never_culled =
            "solid_prologue_wolves solid_prologue_find_letter solid_prologue_letter_found "
            "indoor_specific_city_start_block indoor_specific_city_start_central indoor_specific_city_start_construction",
        .screen_functions = screen_functions,
    };
    return folder;
}
