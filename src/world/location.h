#pragma once
// Tells which room the game is in, which part of the hub the player is in, and which map a raid is on.

#include <optional>
#include <string_view>

constexpr const char* boot_room = "r_boot";
constexpr const char* menu_room = "r_menu";
constexpr const char* hub_room = "r_hub";
constexpr const char* raid_room = "room1";  // every raid is built in it
constexpr const char* test_room = "test_room";

bool is_in_menu();
bool is_in_hub();
bool is_in_raid();
bool is_in_hub_or_in_raid();
bool game_is_paused();        // true in the menu's own room too
bool is_in_shooting_range();  // the east of the hub, where shooting is allowed
bool is_inside_bunker();      // the part of the hub under the ground; false in its yard and outside the hub

// The numbers of the maps, as quests, mods and saves know them. Weather and forecasts know maps by their keys, such as "swamp".
enum class area_id : int {
    forest = 1,
    makeshift_camp = 2,
    industrial_area = 3,
    swamp = 4,
    mall = 6,
    city = 8,
    power_plant = 9,
    prologue = 10
};
bool map_exists(area_id area);
std::optional<area_id> get_map_now();  // only on a raid, and already while its map is being built
void set_map_now(area_id area);        // by the generator, for the rest of the room
bool map_is(area_id area);
std::string_view from_map_enum_to_map_macro(area_id area);  // fatal for an unknown map
area_id from_map_macro_to_map_enum(std::string_view map);   // the forest for an unknown key, and for "forest"

std::string_view map_nome(area_id area);  // its name's language key; empty for maps without a name
