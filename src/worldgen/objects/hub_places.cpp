/*
 * Looks up the hub's places by name and moves the local player there, provided that the player is
 * in the hub and the quest that opens the place, if it has one, is complete.
 */
#include "worldgen/objects/hub_places.h"

#include "core/find.h"
#include "core/log.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/location.h"

namespace {

struct hub_place {
    std::string_view name;
    point at;
    // Empty for a place that is open from the start.
    std::string_view quest = {};  // that opens it
};
// clang-format off
constexpr hub_place places[] = {
    {"Stash", {284, 870}}, {"Conductor", {693, 1343}}, {"Barman", {591, 904}}, {"Doctor", {986, 1032}}, {"Networker", {488, 1040}},
    {"Green Army", {86, 586}, "unlock_makeshift_camp"}, {"Crimson Corporation", {770, 815}, "new_arrivals"},
    {"Shooting Range", {1368, 716}},
};
// clang-format on

const hub_place* find_place(std::string_view name) { return find_in(places, name, &hub_place::name); }

}

bool teleport_allowed(std::string_view name)
{
    const hub_place* place = find_place(name);
    return !place || place->quest.empty() || quest_is_complete(place->quest);
}

void teleport_to(std::string_view name)
{
    player* const traveller = is_in_hub() ? local_player() : nullptr;
    if (!traveller || !teleport_allowed(name))
        return;
    const hub_place* const place = find_place(name);
    // An unknown name passes teleport_allowed and so gets this far. It is logged, and the player
    // then arrives on the spot where they already stand.
    if (!place)
        trace("Warning! Teleport target \"", name, "\" not recognised");
    traveller->teleport_used_frames = 1;
    player_arrive_at(*traveller, place ? place->at : traveller->position());
}
