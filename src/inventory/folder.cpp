/*
 * Describes the inventory part of the game as constant tables and hands them out as one
 * game_folder. The kinds table lists container kinds under the parent "chest_general", some paired
 * with a second name after a colon, and the classes table ties kind names to C++ classes. The two
 * are no matched pair: "chest_player", "chest_no_chest" and "test_inv" have a class but no entry
 * among the kinds. Further tables hold the script function sources and the names of the gamedata
 * used, where only "chests" has a function of its own to call, chest_types_load.
 */
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container_kinds.h"
#include "world/game_folder.h"

// These three are declared here because screen_functions takes their addresses. Only the pointers
// are stored, so no function table is built until a reader of the folder calls them.
function_table inventory_functions();
function_table inventory_screen_functions();
function_table trading_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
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
};
// clang-format on

// clang-format off
constexpr kind_class classes[] = {
    {"chest_general", class_of<container>},
    {"chest_air_drop chest_air_drop_ammo chest_air_drop_med chest_air_drop_supplies", class_of<air_drop_crate>},
    {"weapon_box_common", class_of<common_weapon_box>},
    {"chest_grigoriy_ring", class_of<ring_container>},
    {"chest_no_chest", class_of<no_container>},
    {"chest_crimson_scientist", class_of<dead_scientist>},
    {"chest_map", class_of<hidden_stash>},
    {"chest_player", class_of<stash_box>},
    {"test_inv", class_of<inventory_test_marker>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    inventory_functions,
    inventory_screen_functions,
    trading_functions,
};

// clang-format off
constexpr gamedata_usage usages[] = {
    {.name = "chest_sounds"},
    {.name = "chests", .loaded = chest_types_load},
    {.name = "trader_pages"},
    {.name = "traders"},
    {.name = "loadouts"},
};
// clang-format on

}

// Each call returns the same object, which lives until the program ends, so callers may keep the
// reference.
const game_folder& inventory_folder()
{
    // Being constexpr, the folder needs constant expressions for all its members. A table that is
    // filled at run time would not compile here.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .screen_functions = screen_functions,
        .usages = usages,
    };
    return folder;
}
