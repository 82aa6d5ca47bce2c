/*
 * Answers where the game is. The room is told by its name, the part of the hub by the player's
 * coordinates, and the map by what `set_map_now` stored for this room. The keys and names of maps
 * come from one constant table.
 */
#include "world/location.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "engine/world/instance.h"
#include "engine/world/rooms.h"
#include "world/families.h"

namespace {

// The border itself belongs to the range: x = 1278 is inside. With `yard_begins` it is the other
// way round for the bunker, which ends just before y = 1146.
constexpr double shooting_range_begins = 1278;  // x
constexpr double yard_begins = 1146;            // y

struct map_row {
    area_id area;
    std::string_view macro, name;
};
// clang-format off
constexpr map_row maps[] = {
    {area_id::forest, "forest", "map.area.forest"},
    {area_id::makeshift_camp, "makeshift_camp", "quest.name.makeshift_camp"},
    {area_id::industrial_area, "industrial_area", "map.area.industrial_area"},
    {area_id::swamp, "swamp", "map.area.swamp"},
    {area_id::mall, "mall", "map.area.mall"},
    {area_id::city, "city", "map.area.zazuz"},
    {area_id::power_plant, "npp", "map.area.cnpp"},
    {area_id::prologue, "forest", ""},
};
// clang-format on

const map_row* find_map(area_id area) { return find_in(maps, area, &map_row::area); }

// Empty until `set_map_now` is called in the room, and `map_is` is then false for every map.
room_state<std::optional<area_id>> map_now;

bool in_room(const char* name) { return current_room_name() == name; }

}

bool is_in_menu() { return in_room(menu_room); }
bool is_in_hub() { return in_room(hub_room); }
bool is_in_raid() { return in_room(raid_room); }
bool is_in_hub_or_in_raid() { return is_in_hub() || is_in_raid(); }
bool game_is_paused() { return exists(family::main_menu); }

bool is_in_shooting_range()
{
    // Outside the hub the pointer stays null and the answer is false. Sleeping instances are
    // searched too, so a player who is asleep is still found.
    const instance* player = is_in_hub() ? first(family::player, who::asleep_too) : nullptr;
    return player && player->x() >= shooting_range_begins;
}

bool is_inside_bunker()
{
    const instance* player = is_in_hub() ? first(family::player, who::asleep_too) : nullptr;
    return player && player->y() < yard_begins;
}

// The numbers have gaps: 5 and 7, for example, have no row.
bool map_exists(area_id area) { return find_map(area) != nullptr; }

std::optional<area_id> get_map_now() { return *map_now; }
void set_map_now(area_id area) { *map_now = area; }
bool map_is(area_id area) { return get_map_now() == area; }

std::string_view from_map_enum_to_map_macro(area_id area)
{
    const map_row* map = find_map(area);
    if (!map)
        trace_error("A map with enumerator id \"", static_cast<int>(area), "\" does not exists");
    return map->macro;
}

area_id from_map_macro_to_map_enum(std::string_view macro)
{
    // The forest and the prologue share the key "forest"; the forest's row stands first and must
    // stay there. An unknown key is only logged.
    if (const auto* found = find_in(maps, macro, &map_row::macro))
        return found->area;
    trace("There is no map \"", macro, "\"");
    return area_id::forest;
}

std::string_view map_nome(area_id area)
{
    const map_row* map = find_map(area);
    return map ? map->name : std::string_view();
}
