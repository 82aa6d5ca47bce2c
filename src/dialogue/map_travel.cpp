/*
 * Decides which maps the player may travel to and starts the trip. A map is open when no quest
 * closes it, when its quest is complete or in debug mode. A request to travel is tested for place,
 * unlocking and luggage in that order, and the first failure gives the message.
 */
#include "dialogue/map_travel.h"

#include "core/find.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "quests/quest_state.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_exits.h"

namespace {

constexpr area_id stops[] = {area_id::forest, area_id::makeshift_camp, area_id::industrial_area, area_id::swamp, area_id::mall,
    area_id::city, area_id::power_plant};

struct closed_map {
    area_id map;
    std::string_view quest;  // the map is closed until this quest is complete
};
// clang-format off
constexpr closed_map closed_maps[] = {
    {area_id::makeshift_camp, "unlock_makeshift_camp"}, {area_id::industrial_area, "kill_orel"}, {area_id::swamp, "kill_orel"},
    {area_id::mall, "gate_sewer"}, {area_id::city, "bridge_to_zazuz"},
};
// clang-format on

}

std::string npc_dialogue_map_get_name(area_id map)
{
    return exists(family::controller, who::asleep_too) ? std::string(map_nome(map)) : "???";
}

bool story_has_opened(area_id map)
{
    // A map without an entry, such as the forest, is open from the start.
    const auto* closed = find_in(closed_maps, map, &closed_map::map);
    return !closed || quest_is_complete(closed->quest);
}

bool npc_dialogue_map_is_unlocked(area_id map) { return general_debug() || story_has_opened(map); }

bool can_go_to_map()
{
    if (!inventory_category_exists("container"))
        return true;
    draw_text_with_box("You cant leave with a container in the inventory.");
    return false;
}

// The list of stops holds even in debug mode: an area that isn't in it is refused as not unlocked.
void npc_dialogue_map_go(area_id map)
{
    if (is_in_raid())  // a mod's speaker may offer this in a raid, where it can't work
        draw_text_with_box("talk.only_from_the_bunker");
    else if (!npc_dialogue_map_is_unlocked(map) || !contains(stops, map))
        draw_text_with_box("Not yet unlocked");
    else if (can_go_to_map())
        the_exits().go_to_map(map, false);
}
