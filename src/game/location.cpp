/*
 * Answers where the player is and translates between map ids, their macro names and their language
 * keys. The place is worked out afresh on each call from the current room, the local player's
 * position or the raid's map, so nothing is kept here that could go stale. The translations all
 * search one small table.
 */
#include "game/location.h"

#include "core/log.h"
#include "engine/instance.h"
#include "engine/rooms.h"
#include "player/local_player.h"
#include "worldgen/map_generator.h"

#include <algorithm>

namespace {

// The border itself belongs to the range: x 1278 is inside, 1277.9 is not.
constexpr double shooting_range_begins = 1278;     // x
// Smaller y is the bunker, and 1146 itself already counts as yard.
constexpr double yard_begins = 1146;               // y

struct map_row { int area; std::string_view macro, name; };
// The forest has to stand above the prologue. Both have the macro forest, and a search by macro
// takes the first match, so swapping them would turn "forest" into the prologue's id.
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

// Null for an id without a row. The pointer leads into the constant table and stays valid.
const map_row* find_map(int area)
{
    const auto found = std::ranges::find(maps, area, &map_row::area);
    return found == std::end(maps) ? nullptr : &*found;
}

bool in_room(const char* name) { return current_room_name() == name; }

}

bool is_in_menu() { return in_room(menu_room); }
bool is_in_hub() { return in_room(hub_room); }
bool is_in_raid() { return in_room(raid_room); }
bool is_in_hub_or_in_raid() { return is_in_hub() || is_in_raid(); }

// Outside the hub the player isn't even looked up, because the same coordinates mean nothing in
// another room. No player also gives false.
bool is_in_shooting_range()
{
    const instance* player = is_in_hub() ? find_instance(player_get_local()) : nullptr;
    return player && player->x() >= shooting_range_begins;
}

bool is_inside_bunker()
{
    const instance* player = is_in_hub() ? find_instance(player_get_local()) : nullptr;
    return player && player->y() < yard_begins;
}

bool map_exists(int area) { return find_map(area) != nullptr; }

// Empty outside a raid, and also in the raid room as long as raid_map() gives nothing.
std::optional<int> get_map_now()
{
    const map_generator* raid = is_in_raid() ? raid_map() : nullptr;
    return raid ? std::optional(raid->area) : std::nullopt;
}

// An empty optional equals no number, so this is false for every id when there is no raid map.
bool map_is(int area) { return get_map_now() == area; }

std::string_view from_map_enum_to_map_macro(int area)
{
    const map_row* map = find_map(area);
    if (!map)
        trace_error("A map with enumerator id \"", area, "\" does not exists");
    return map->macro;
}

// An unknown macro is logged and becomes the forest, so callers can't tell it from a real "forest"
// by the result.
int from_map_macro_to_map_enum(std::string_view macro)
{
    const auto found = std::ranges::find(maps, macro, &map_row::macro);
    if (found != std::end(maps))
        return found->area;
    trace("There is no map \"", macro, "\"");
    return area_id::forest;
}

// Gives a language key, not text to show. An id without a row gives an empty view and no log
// entry.
std::string_view map_nome(int area)
{
    const map_row* map = find_map(area);
    return map ? map->name : std::string_view();
}
