#pragma once
// Where the game is: the room, the corner of the hub, the map of a raid.

#include <optional>
#include <string_view>

constexpr const char* boot_room = "r_boot";
constexpr const char* menu_room = "r_menu";
constexpr const char* hub_room = "r_hub";
constexpr const char* raid_room = "room1";         // every raid is built in it
constexpr const char* test_room = "test_room";

bool is_in_menu();
bool is_in_hub();
bool is_in_raid();
bool is_in_hub_or_in_raid();
bool is_in_shooting_range();                       // the east of the hub, where one may fire
bool is_inside_bunker();                           // else in its yard

// Maps by number, as templates and saves know them; weather and forecasts know them by key.
namespace area_id {
enum : int { forest = 1, makeshift_camp = 2, industrial_area = 3, swamp = 4, mall = 6, city = 8, power_plant = 9, prologue = 10 };
}
bool map_exists(int area);
std::optional<int> get_map_now();                  // on a raid, also while it is being built
bool map_is(int area);
std::string_view from_map_enum_to_map_macro(int area);         // fatal for an unknown map
int from_map_macro_to_map_enum(std::string_view map);          // the forest for an unknown key, and for "forest"

std::string_view map_nome(int area);               // its name's language key; empty for maps without a name
